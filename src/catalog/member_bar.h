#pragma once

#include <functional>

#include "engine/base/objects/life.h"

class UIListCategory;
struct CharacterInfo;

// A button with the name of each member, for the screens that show one member at a time.
class MemberBar final : public Living {
public:
    void Open(int position, std::function<void()> onChange);  // `onChange` follows a tap on another member
    int Position() const { return m_Category; }
    CharacterInfo& Member() const;

    void Show();                 // borrows the pooled buttons, also from a bar that is still hiding
    void Disable(int position);  // until the next Show
    void Hide();
    void Release();

    void Fields(auto& f) { f("uiListCategory", uiListCategory); }

private:
    void OnCategory(int id);

    Ref<UIListCategory> uiListCategory;
    std::function<void()> m_OnChange;
    int m_Category = 0;
};
