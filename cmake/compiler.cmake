set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
  message(FATAL_ERROR "Configure with tools/build, which chooses clang: g++ 12 destroys temporaries of some co_await lines twice.")
endif()

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
endif()

# Rule arithmetic is single precision, each operation rounded by itself: no contraction, no fast-math.
add_compile_options(-ffp-contract=off -Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -Werror
                    -Wshadow-field -Woverloaded-virtual -Wimplicit-fallthrough)
add_compile_options("SHELL:-Xclang -fno-pch-timestamp")  # so that the compiler cache can keep precompiled headers
add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)  # the program names its sources, not its builder's folders
add_compile_options(-pthread)  # some libraries ask for it, and a precompiled header must agree with its users
string(REGEX MATCH "^[0-9]+" clang_version ${CMAKE_CXX_COMPILER_VERSION})
add_link_options(-fuse-ld=lld-${clang_version})

# As Debian builds its programs: an overrun buffer ends the program. It costs up to 2 % more instructions.
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG -fstack-protector-strong -D_FORTIFY_SOURCE=2")
set(CMAKE_CXX_FLAGS_QUICK "-O2 -gline-tables-only")
set(sanitizers -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
set(CMAKE_CXX_FLAGS_DEV "-O1 -gline-tables-only")
add_compile_options("$<$<CONFIG:Dev>:${sanitizers}>")
add_link_options("$<$<CONFIG:Dev>:${sanitizers}>")
