# Debian 12 has clang 16, and Debian 13 clang 19.
find_program(CMAKE_C_COMPILER NAMES clang-16 clang-19 REQUIRED)
find_program(CMAKE_CXX_COMPILER NAMES clang++-16 clang++-19 REQUIRED)
