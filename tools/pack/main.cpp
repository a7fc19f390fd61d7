// pack CONTENT OUT: compiles content/ into packages.

#include <fmt/core.h>

#include "pack.h"

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: pack CONTENT OUT\n");
        return 2;
    }
    Pack pack(arguments[1], arguments[2]);
    if (pack.Errors() > 0) return 1;
    if (pack.Write()) return 0;
    fmt::print(stderr, "{}: the packages cannot be written\n", arguments[2]);
    return 1;
}
