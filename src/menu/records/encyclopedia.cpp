/*
 * Shows four categories of records in one RecordListWindow, each with its own detail panel.
 * Entries travel as plain ints, and VisitLabel turns them back into the label type of the current
 * category, so that overloads pick the matching panel. An entry therefore has a meaning only
 * together with the category it came from.
 */
#include "core/audio/play_sound.h"
#include "menu/records/record_panels.h"
#include "panels/details/ui_info_enemy.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_parts.h"
#include "panels/details/ui_info_rune.h"
#include "rules/m_book.h"
#include "tables/SystemStringLabel.h"

using MenuRules::eBookType;
using Text = SystemStringLabel;

// `visit` is compiled for all four label types, so it must accept each of them, whichever category
// is showing.
void BookParam::VisitLabel(int entry, const auto& visit) const {
    switch (Type()) {
        case eBookType::PARTS:
            return visit(static_cast<PartsLabel>(entry));
        case eBookType::EQUIP:
            return visit(static_cast<EquipLabel>(entry));
        case eBookType::ENEMY:
            return visit(static_cast<EnemyLabel>(entry));
        case eBookType::RUNE:
            return visit(static_cast<RuneLabel>(entry));
    }
}

void BookParam::Initialize() {
    m_EquipPage = 0;
    std::vector<RecordListWindow::Category> categories;
    // The vector's size before each push is the category's number, 0 to 3, so the captions must
    // stand in the order of eBookType.
    for (const Text caption :
         {Text::TEXT_ENCYCL_PARTS, Text::TEXT_ENCYCL_EQUIP, Text::TEXT_ENCYCL_MONSTER, Text::TEXT_ENCYCL_RUNE})
        categories.push_back({caption, caption, MenuRules::ListRecords(static_cast<eBookType>(categories.size()))});

    const auto fillRow = [this](RecordRow& row, int, int entry) {
        VisitLabel(entry, [&](auto label) { row.GetComponent<UIBookListParam>()->Initialize(label); });
    };
    const auto showDetail = [this](int entry) {
        // An entry that is not known opens no panel, and without this the previous record would
        // stay on view.
        HideDetails();
        if (MenuRules::IsKnown(Type(), entry)) VisitLabel(entry, [this](auto label) { ShowDetail(label); });
    };
    list->Initialize(std::move(categories),
                     {fillRow, showDetail, [this](int entry) { return MenuRules::IsKnown(Type(), entry); }});
}

void BookParam::HideDetails() {
    for (InfoPanel* panel : std::initializer_list<InfoPanel*>{uiInfoParts, uiInfoEquip, uiInfoEnemy, uiInfoRune})
        panel->SetView(false);
}

void BookParam::ShowDetail(PartsLabel label) {
    uiInfoParts->Initialize(label, true);
    MBook::UpdateNewRecipe(label);
}

void BookParam::ShowDetail(EquipLabel label) {
    uiInfoEquip->Initialize(label, true, m_EquipPage, {this, &BookParam::OnEquipPage});
    MBook::UpdateNewRecipe(label);
}

// Unlike the other three, this updates no new mark.
void BookParam::ShowDetail(EnemyLabel label) { uiInfoEnemy->Initialize(label, false, "UI", true, false); }

void BookParam::ShowDetail(RuneLabel label) {
    uiInfoRune->Initialize(label, true);
    MBook::UpdateNew(label);
}

void BookParam::OnEquipPage() {
    PlaySound(Sound::confirm);
    // Switches between pages 0 and 1. The page is kept for the next equipment shown and returns to
    // 0 in Initialize.
    m_EquipPage = 1 - m_EquipPage;
    uiInfoEquip->SetPageParam(m_EquipPage);
}
