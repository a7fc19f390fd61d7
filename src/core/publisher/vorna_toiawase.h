#pragma once

#include "core/common/singleton_component.h"

// Opens the publisher's inquiry mail.
class Vorna_Toiawase final : public SingletonComponent<Vorna_Toiawase> {
public:
    void Otoiawase();
};
