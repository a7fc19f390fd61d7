#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/objects/object.h"

// What a test has looked for by name: an object, or null where there is none. To use the missing one throws, which
// fails this test alone. A null pointer would end the program, and the folder's other tests with it.
class Found {
public:
    Found(Object* object, std::string_view name) : m_Object(object), m_Name(name) {}

    operator Object*() const { return m_Object; }
    Object& operator*() const { return *operator->(); }
    Object* operator->() const {
        return m_Object ? m_Object : throw std::runtime_error("there is no object " + m_Name);
    }

private:
    Object* m_Object;
    std::string m_Name;
};

// The object at that path below another one.
inline Found FindIn(const Object& root, std::string_view path) { return {root.Find(path), path}; }
