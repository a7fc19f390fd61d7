# cmake -Dof=FOLDER -Dname=madeBy -Dto=FILE -P digest.cmake: writes a header with a digest of the sources in a folder.
file(GLOB_RECURSE sources ${of}/*.cpp ${of}/*.h)
foreach(source ${sources})
  file(SHA1 ${source} digest)
  string(APPEND digests ${digest})
endforeach()
string(SHA1 digest "${digests}")
file(WRITE ${to} "constexpr const char* ${name} = \"${digest}\";\n")
