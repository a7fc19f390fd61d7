#include "ports/upward_port.h"

#include <fmt/core.h>

namespace Ports {

namespace {

std::vector<Registered*>& All() {
    static std::vector<Registered*> ports;
    return ports;
}

}  // namespace

Registered::Registered(std::source_location declaredAt) : m_DeclaredAt(declaredAt) { All().push_back(this); }

std::vector<std::string> FindUnset() {
    std::vector<std::string> places;
    for (const Registered* port : All())
        if (!port->IsSet())
            places.push_back(fmt::format("{}:{}", port->m_DeclaredAt.file_name(), port->m_DeclaredAt.line()));
    return places;
}

void ClearAll() {
    for (Registered* port : All()) port->Clear();
}

}  // namespace Ports
