#pragma once

#include <functional>

#include "catalog/tab.h"
#include "engine/base/objects/life.h"

class UIListCategory;

// Keeps the chosen button of a row of category buttons. Several of these may take turns on one UIListCategory: hide
// one, then show the other.
class CategoryBar final : public Living {
public:
    void Set(Catalog::Categories categories);  // chooses the first; they must outlive the bar
    const Catalog::Category& Chosen() const;   // Catalog::everything when there are no buttons

    void Show();
    void Hide();
    bool isAnimation() const;
    void Release();  // returns the buttons to their pool

    Ref<UIListCategory> view;        // may be missing
    std::function<void()> onChange;  // after the player has chosen another button

private:
    void Draw();
    void OnCategory(int id);

    Catalog::Categories m_Categories;
    int m_Category = 0;
    bool m_IsShown = false;
};
