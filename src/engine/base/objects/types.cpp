#include "engine/base/objects/types.h"

#include <map>

namespace {

std::map<std::string_view, ComponentType>& AllTypes() {
    static std::map<std::string_view, ComponentType> types;
    return types;
}

}  // namespace

void RegisterComponentType(const ComponentType& type) { AllTypes().insert_or_assign(type.name, type); }

const ComponentType* FindComponentType(std::string_view name) {
    const auto found = AllTypes().find(name);
    return found == AllTypes().end() ? nullptr : &found->second;
}
