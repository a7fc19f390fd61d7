// Draws templates, scenes and running screens to PNG files: see `shot` without arguments.

#include <fmt/core.h>
#include <string_view>

#include "studio.h"

int main(int count, char** arguments) {
    if (count < 2 || std::string_view(arguments[1]) == "--help") {
        PrintUsage();
        return 2;
    }
    Photographer photographer;
    Studio studio(photographer);
    for (int i = 1; i < count; ++i) studio.Do(arguments[i]);
}
