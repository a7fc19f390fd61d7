#include "town/temple/town_05_state_faith.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "panels/details/ui_info_god.h"
#include "tables/SystemStringLabel.h"
#include "town/temple/temple_rules.h"

using Rules::Member;
using Text = SystemStringLabel;

namespace {

constexpr Catalog::Tab page[]{{.title = Text::LABEL_FAITH_LIST}};

GodLabel GodAt(int index) { return static_cast<GodLabel>(index + 1); }

}  // namespace

void Town_05_State_Faith::BuildPanels() {
    m_List.Open(page, {.build = [] { return GodLabel::Num - 1; },
                       .bind = [this](const auto& row) { BindRow(row); },
                       .select = [this](int index) { return ShowGod(index); },
                       .confirm = [this](int index) { ChooseGod(index); }});
    BuildCards(Text::SCENE_TITLE_FAITH, Text::ANNOUNCE_HOSPITAL02);
}

void Town_05_State_Faith::FillCard(UICharaCaed_vertical& card, int position) {
    card.SetParamFaith(Member(position), {this, &Town_05_State_Faith::OnCharaSelect}, position,
                       Member(position).saveParam.god);
}

void Town_05_State_Faith::OnCharaSelect(int position) {
    if (IsOnPage()) return;
    PlaySound(Sound::confirm);
    m_SelectCard = position;
    OpenPage(Text::ANNOUNCE_HOSPITAL03);
    m_List.Select(std::max(Member(position).saveParam.god - 1, 0));
    m_List.Show();
}

void Town_05_State_Faith::BindRow(const CatalogList::RowView& row) {
    const GodLabel god = GodAt(row.index);
    row->UpdateParam(god, row.index, row.selectNo, god == Member(m_SelectCard).saveParam.god, row.tap);
}

int Town_05_State_Faith::ShowGod(int index) {
    auto* panel = m_List.Window().CreateInfoWindow<UIInfoGod>("UIInfoGod", 0);
    if (!panel) return -1;
    panel->Initialize(GodAt(index));
    return 0;
}

void Town_05_State_Faith::ChooseGod(int index) {
    PlaySound(Sound::confirm);
    Temple::ChangeFaith(Member(m_SelectCard), GodAt(index));
    ReturnToCards();
}
