#pragma once

#include <array>
#include <functional>
#include <vector>

#include "menu/records/record_rows.h"
#include "menu/rules/records.h"
#include "tables/SELabel.h"
#include "ui/lists/ui_scroll_list_tab.h"

// A category tab: the list tab on the same object, with a caption whose colour follows the face.
class UIBookTab final : public Component {
public:
    void Initialize(SystemStringLabel label, GlobalDefine::CallbackSelectID callback,
                    int callback_id);  // NONE hides it
    void SetSprite(eUIScrollListTab sprite_type);

    void Fields(auto& f) { f("tabNameText", tabNameText); }

private:
    Ref<Label> tabNameText;
};

// The list that the encyclopedia, the event notes and the trophies share: category tabs, five rows a page, the
// completion, and the buttons that step and turn pages. Its RecordPanel supplies the entries and draws them.
class RecordListWindow final : public Component {
public:
    struct Category {
        SystemStringLabel tab, title;
        MenuRules::RecordList list;
    };

    // Entries are the labels in the list of the current category.
    struct Handlers {
        std::function<void(RecordRow& row, int rowNo, int entry)> fillRow;
        std::function<void(int entry)> showDetail;  // 0 in an empty category
        std::function<bool(int entry)> stopsAt;     // stepping skips the others
    };

    void Initialize(std::vector<Category> categories, Handlers handlers);  // on the first entry of the first category
    void Redraw();                                                         // the detail, then the rows

    int Type() const { return m_Type; }  // index of the current category
    int EntryOfRow(int rowNo) const;

    void OnAwake() override;

    void Fields(auto& f) {
        f("bookTab", bookTab);
        f("rows", rows, Optional);
        f("bgTitleText", bgTitleText);
        f("btTitleCompleteImage", btTitleCompleteImage);
        f("bgTitlePerGroup", bgTitlePerGroup);
        f("bgTitlePerNum10", bgTitlePerNum10);
        f("bgTitlePerNum01", bgTitlePerNum01);
        f("bgTitlePageNum1", bgTitlePageNum1);
        f("bgTitlePageNum2", bgTitlePageNum2);
        f("uiButtonBack", uiButtonBack);
        f("uiButtonNext", uiButtonNext);
        f("uiButtonLeft", uiButtonLeft);
        f("uiButtonRight", uiButtonRight);
    }

private:
    void SetType(int type);
    void Select(int index, SELabel sound);
    void OnTypeChange(int type);
    void OnItemSelect(int rowNo);
    void OnSelectMove(int direct);
    void OnPageChange(int direct);

    const std::vector<int>& Entries() const { return m_Categories[m_Type].list.entries; }
    int Count() const { return static_cast<int>(Entries().size()); }
    int FirstOnPage() const { return m_Selected - m_Selected % MenuRules::recordsPerPage; }

    std::array<Ref<UIBookTab>, 4> bookTab;
    std::vector<Ref<RecordRow>> rows;
    Ref<Label> bgTitleText, bgTitlePerNum10, bgTitlePerNum01, bgTitlePageNum1, bgTitlePageNum2;
    Ref<Object> btTitleCompleteImage, bgTitlePerGroup;
    Ref<UIButton> uiButtonBack, uiButtonNext, uiButtonLeft, uiButtonRight;

    std::vector<Category> m_Categories;
    Handlers m_Handlers;
    int m_Type = 0;
    int m_Selected = 0;  // index in the category; it also determines the page
};
