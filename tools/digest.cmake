file(SHA256 ${of} digest)
file(WRITE ${to} "#pragma once\n\ninline constexpr const char* madeBy = \"${digest}\";\n")
