# code_folder(engine/base LINKS ...): the library engine_base of all sources in src/engine/base.
function(code_folder folder)
  cmake_parse_arguments(arg "" "" "LINKS" ${ARGN})
  string(REPLACE "/" "_" name ${folder})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PUBLIC ${arg_LINKS})
endfunction()

# generated_tables(tables content/schema): adds the code that tools/schema writes for the tables described there, so that
# "tables/Item.h" and "tables/ItemLabel.h" can be included.
function(generated_tables library schemas)
  set(out ${CMAKE_BINARY_DIR}/generated)
  set(code ${out}/tables/all_tables.h ${out}/tables/all_rows.h ${out}/tables/label_names.cpp ${out}/tables/columns.cpp)
  file(GLOB descriptions CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${schemas}/*.txt)
  foreach(description ${descriptions})
    cmake_path(GET description STEM table)
    list(APPEND code ${out}/tables/${table}.h ${out}/tables/${table}Label.h)
  endforeach()
  add_custom_command(OUTPUT ${code} COMMAND schema ${CMAKE_SOURCE_DIR}/${schemas} ${out}/tables
                     DEPENDS schema ${descriptions} VERBATIM)
  target_sources(${library} PRIVATE ${code})
  target_include_directories(${library} PUBLIC ${out})
endfunction()

# test_folder(base LINKS ...): the test program test_base of all sources in tests/base.
function(test_folder folder)
  cmake_parse_arguments(arg "" "" "LINKS" ${ARGN})
  string(REPLACE "/" "_" name test_${folder})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${arg_LINKS} test_rig)
  add_test(NAME ${folder} COMMAND ${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()
