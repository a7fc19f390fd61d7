#pragma once

#include <functional>

#include "engine/base/life.h"

class UIListCategory;
struct CharacterInfo;

// A button with the name of each member, for the pages that show one member at a time.
class MemberBar final : public Living {
public:
    // Starts on the member of the status page if the page is, or was opened from, that one; else on the first.
    void Open(bool followsStatus, std::function<void()> onChange);
    int Position() const { return m_Category; }
    CharacterInfo& Member() const;

    void Show();  // borrows the pooled buttons, also from a bar that is still hiding
    void Hide();
    void Release();

    void Fields(auto& f) { f("uiListCategory", uiListCategory); }

private:
    void OnCategory(int id);

    Ref<UIListCategory> uiListCategory;
    std::function<void()> m_OnChange;
    int m_Category = 0;
};
