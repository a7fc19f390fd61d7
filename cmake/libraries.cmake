find_package(PkgConfig REQUIRED)
find_package(fmt REQUIRED)
find_package(SQLite3 REQUIRED)
find_package(pugixml REQUIRED)
find_package(glm REQUIRED)
find_package(Freetype REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
find_package(CURL REQUIRED)
add_library(curl_headers INTERFACE)  # the game loads the library itself, when it has something to fetch
target_include_directories(curl_headers INTERFACE ${CURL_INCLUDE_DIRS})
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

# Their own CMake files are missing or broken in Debian 12.
foreach(library sdl2 epoxy openal libzip libwebp sndfile librsvg-2.0 gdk-pixbuf-2.0)
  string(REGEX REPLACE "-2.0$" "" name ${library})
  pkg_check_modules(${name} REQUIRED IMPORTED_TARGET GLOBAL ${library})
endforeach()
