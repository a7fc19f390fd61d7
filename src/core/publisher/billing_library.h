#pragma once

#include <span>
#include <string_view>

#include "engine/base/objects/callback.h"
#include "engine/base/objects/life.h"

// Stands in for the publisher's billing library, which this machine lacks: the same calls, the balance under a key of
// its own in the preferences store, and a shop that sells nothing but explains how jewels are earned. In debug builds
// it gives the packs away.
class VornaBilling : public Living {
public:
    void setMaxPoint(int points) { m_MaxPoint = points; }  // packs that would lead beyond it are not sold
    int getMaxPoint() const { return m_MaxPoint; }
    void requestBilling(std::span<const std::string_view> productIds);
    void requestRestore();  // purchases apply at once, so this only reports that

    // A real store is another window, so the game regains the focus when it closes. This one is inside the game.
    Callback<> onStoreClosed;

    int getPoint() const;      // everybody starts with some
    int usePoint(int points);  // refuses more than the balance and changes nothing then
    int appendPoint(int points);

private:
    void ExplainJewels();
    int Store(int balance);

    int m_MaxPoint = 0;
};
