#pragma once

#include <source_location>
#include <string>
#include <vector>

#include "engine/base/objects/port.h"

// A port is a call from a lower folder to one that is built on top of it. Each header of this folder lists the ports of
// one provider, which sets them in its Install function. A call downward needs no port: include the header.
namespace Ports {

// Lists every port, so that a test can find the ones that nobody has set.
class Registered {
public:
    Registered(const Registered&) = delete;
    Registered& operator=(const Registered&) = delete;

protected:
    explicit Registered(std::source_location declaredAt);
    virtual ~Registered() = default;

private:
    friend std::vector<std::string> FindUnset();
    friend void ClearAll();

    virtual bool IsSet() const = 0;
    virtual void Clear() = 0;

    std::source_location m_DeclaredAt;
};

template <class Signature>
class Upward final : public Port<Signature>, Registered {
public:
    explicit Upward(std::source_location declaredAt = std::source_location::current()) : Registered(declaredAt) {}
    using Port<Signature>::operator=;

private:
    bool IsSet() const override { return static_cast<bool>(*this); }
    void Clear() override { Port<Signature>::operator=(nullptr); }
};

std::vector<std::string> FindUnset();  // as "file:line" of their declarations
void ClearAll();

}  // namespace Ports
