set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
  message(FATAL_ERROR "Build with clang 16: g++ 12 destroys temporaries of some co_await lines twice.")
endif()

find_program(CCACHE ccache)
# Paths below the checkout count as relative ones, so that several checkouts share what they compile.
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

# Rule arithmetic is single precision, each operation rounded by itself: no contraction, no fast-math.
add_compile_options(-ffp-contract=off -Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -Werror
                    -Wshadow-field -Woverloaded-virtual -Wimplicit-fallthrough)
add_link_options(-fuse-ld=lld-16)

set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
set(sanitizers -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
set(CMAKE_CXX_FLAGS_DEV "-O1 -gline-tables-only")
add_compile_options("$<$<CONFIG:Dev>:${sanitizers}>")
add_link_options("$<$<CONFIG:Dev>:${sanitizers}>")
