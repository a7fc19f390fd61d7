# Patterns begin with [!.] to leave out hidden files: some editors keep one beside a file that is not saved yet.

# sources_below(VARIABLE FOLDER): the sources in a folder and in those below it that are not hidden.
function(sources_below variable folder)
  file(GLOB_RECURSE sources RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS ${folder}/[!.]*.cpp)
  list(FILTER sources EXCLUDE REGEX "/[.]")
  set(${variable} ${sources} PARENT_SCOPE)
endfunction()

# code_folder(engine/base LINKS ... [EXCEPT SUBFOLDER]): the library engine_base of all sources below src/engine/base.
function(code_folder folder)
  cmake_parse_arguments(arg "" "EXCEPT" "LINKS" ${ARGN})
  string(REPLACE "/" "_" name ${folder})
  sources_below(sources src/${folder})
  if(arg_EXCEPT)
    list(FILTER sources EXCLUDE REGEX "^src/${folder}/${arg_EXCEPT}/")
  endif()
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PUBLIC ${arg_LINKS})
endfunction()

# generated_tables(tables content/schema): adds the code that tools/schema writes for the tables described there, so that
# "tables/Item.h" and "tables/ItemLabel.h" can be included.
function(generated_tables library schemas)
  set(out ${CMAKE_BINARY_DIR}/generated)
  set(code ${out}/tables/all_tables.h ${out}/tables/all_rows.h ${out}/tables/all_labels.h ${out}/tables/label_names.cpp
      ${out}/tables/columns.cpp)
  file(GLOB descriptions CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${schemas}/[!.]*.txt)
  foreach(description ${descriptions})
    cmake_path(GET description STEM table)
    list(APPEND code ${out}/tables/${table}.h ${out}/tables/${table}Label.h)
  endforeach()
  # The time of the folder changes when a table is removed.
  add_custom_command(OUTPUT ${code} COMMAND schema ${CMAKE_SOURCE_DIR}/${schemas} ${out}/tables
                     DEPENDS schema ${descriptions} ${CMAKE_SOURCE_DIR}/${schemas} VERBATIM)
  target_sources(${library} PRIVATE ${code})
  target_include_directories(${library} PUBLIC ${out})
endfunction()

# test_folder(base [SCREENS] LINKS ...): the test program test_base of all sources below tests/base, if there are any.
# SCREENS: it links src/ui and takes the larger precompiled header.
function(test_folder folder)
  cmake_parse_arguments(arg "SCREENS" "" "LINKS" ${ARGN})
  string(REPLACE "/" "_" name test_${folder})
  sources_below(sources ${folder})
  if(NOT sources)
    return()
  endif()
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${arg_LINKS} test_rig)
  if(arg_SCREENS)
    use_precompiled(tests ${name})
  else()
    use_precompiled(base ${name})
    target_compile_options(${name} PRIVATE $<$<CONFIG:Quick>:-O1>)
  endif()
  add_test(NAME ${folder} COMMAND ${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()
