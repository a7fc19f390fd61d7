# cmake -Dof=FILES -Dname=madeBy -Dto=FILE -P digest.cmake: writes a header with a digest of those files.
foreach(source ${of})
  file(SHA1 ${source} digest)
  string(APPEND digests ${digest})
endforeach()
string(SHA1 digest "${digests}")
file(WRITE ${to} "constexpr const char* ${name} = \"${digest}\";\n")
