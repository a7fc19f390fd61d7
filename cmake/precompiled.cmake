# Precompiled headers, see cmake/precompiled/. They cut a screen's file from 2 s to well under 1 s. A source file still
# includes what it uses: configure with -DCMAKE_DISABLE_PRECOMPILE_HEADERS=ON to check that.

# precompiled_header(screens LINKS ...): compiles cmake/precompiled/screens.h once, for all who use it.
function(precompiled_header name)
  cmake_parse_arguments(arg "" "" "LINKS" ${ARGN})
  file(CONFIGURE OUTPUT precompiled_${name}.cpp CONTENT "")
  add_library(precompiled_${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/precompiled_${name}.cpp)
  target_include_directories(precompiled_${name} PRIVATE ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(precompiled_${name} PRIVATE ${arg_LINKS})
  target_precompile_headers(precompiled_${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/precompiled/${name}.h)
  # Clang refuses a precompiled header when a comment in it has changed since, but the compiler cache keeps one for all
  # versions of the comments unless it is told to distinguish them. Its older entries stay in another namespace.
  if(CCACHE)
    set(launcher ${CMAKE_COMMAND} -E env CCACHE_COMMENTS=1 CCACHE_NAMESPACE=comments ${CMAKE_CXX_COMPILER_LAUNCHER})
    set_target_properties(precompiled_${name} PROPERTIES CXX_COMPILER_LAUNCHER "${launcher}")
  endif()
  _optimise_like(precompiled_${name} ${name})
endfunction()

# use_precompiled(screens TARGET...)
function(use_precompiled name)
  foreach(target ${ARGN})
    target_precompile_headers(${target} REUSE_FROM precompiled_${name})
    _optimise_like(${target} ${name})
  endforeach()
endfunction()

# The quick preset optimises the engine and the tools, where the time goes, but not the screens.
function(_optimise_like target name)
  if(NOT name STREQUAL base)
    target_compile_options(${target} PRIVATE $<$<CONFIG:Quick>:-O0>)
  endif()
endfunction()
