/*
 * Fills the panel for one monster and gates its parts by what MBook has recorded: a meeting opens
 * the habitat, the categories and the figure, a kill opens the memo and the resistances, and each
 * drop slot and the theft have a bit of their own. Initialize runs the Show steps in turn and then
 * replaces the figure, a battle template fitted into createModelParent. m_CreateObject refers to
 * that figure, which SetView(false) or the next Initialize destroys.
 */
#include "panels/details/ui_info_enemy.h"

#include <algorithm>
#include <filesystem>

#include "core/audio/play_sound.h"
#include "core/packages/pool_resources.h"
#include "engine/base/objects/world.h"
#include "engine/stage/animation/animator.h"
#include "panels/fill.h"
#include "rules/drops.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "tables/Dungeon.h"
#include "tables/Enemy.h"
#include "tables/EnemyCategory.h"
#include "tables/EnemyCategoryLabel.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

using namespace GlobalDefine;
using namespace Panel;
using Rules::Row;
using Text = SystemStringLabel;
using enum MBook::eBookMons;

namespace {

void SetLoot(Label* text, Image* icon, const DropItemInfo& loot, bool known) {
    const auto show = [&](const auto& thing) {
        MItem::SetName(text, icon, thing, FCOLOR_DEFAULT(), true, true, known);
    };
    // A monster without this loot gets an empty row even when nothing is recorded; only real loot
    // passes `known` on to the masking.
    if (loot.label_id == 0) return SetEmpty(text, icon);
    Rules::VisitLabel(loot, [&](auto label) {
        if constexpr (std::is_same_v<decltype(label), EquipLabel>)
            show(EquipInfo{.label = label});
        else
            show(label);
    });
}

// Figures share one canvas size but range from a rat to a dragon, so the visible part of the first frame is fitted.
void FitFigure(Object& figure, glm::vec2 room) {
    constexpr float largestScale = 1.5f;
    const Image* body = figure.GetComponentInChildren<Image>();
    if (!body || !body->sprite) return;
    const Sprite& sprite = *body->sprite;
    // The trim holds the empty margins: x and y at the low edges, z and w at the high ones. With
    // size 400x400 and trim (100, 50, 100, 150) the visible part runs from (100, 50) to (300,
    // 250).
    const glm::vec2 low(sprite.trim.x, sprite.trim.y), high = sprite.size - glm::vec2(sprite.trim.z, sprite.trim.w);
    // An empty visible part would make the divisions by `size` below divide by zero.
    if (high.x <= low.x || high.y <= low.y) return;

    const glm::vec2 bodySize = body->GetObject().Size(), toBody = bodySize / sprite.size;
    const glm::vec2 size = (high - low) * toBody;
    // The centre is measured from the pivot, in units of the body. In the same example, a 200x200
    // body with pivot 0.5 gives a size of 100x100 and a centre of (100, 75) - (100, 100) = (0,
    // -25).
    const glm::vec2 center = (low + high) / 2.0f * toBody - body->GetObject().place.pivot * bodySize;
    // A room of 300x200 would allow factors 3 and 2, so the cap of 1.5 wins; the position (0,
    // 37.5) then cancels the scaled offset of the centre.
    const float scale = std::min({largestScale, room.x / size.x, room.y / size.y});
    figure.place.scale = {scale, scale, 1};
    figure.place.position = {-center * scale, 0};
}

}  // namespace

void UIInfoEnemy::Initialize(EnemyLabel label, bool title_enable, std::string_view /*layer_name*/, bool book_flag,
                             bool library_flag) {
    const bool met = MBook::Get(label, ENCNT);
    if (label == EnemyLabel::NONE || (book_flag && !met)) return SetView(false);
    SetView(true);

    titleGroup->alpha = title_enable ? 1 : 0;
    if (title_enable) {
        SetBookNumber(noText, label);
        MItem::SetName(nameText, iconImage, label, FCOLOR_DEFAULT(), true);
    }
    ShowHabitat(label, met);
    ShowLoot(label);
    ShowCategories(label, library_flag || met);
    ShowMemoAndResistances(label, library_flag || MBook::Get(label, DEAD));

    // The old figure goes first, because CreateCharaObject overwrites the reference that is needed
    // to destroy it.
    DeleteCharaObject();
    if (met) CreateCharaObject(label);
}

void UIInfoEnemy::SetView(bool flag) {
    InfoPanel::SetView(flag);
    if (!flag) DeleteCharaObject();
}

void UIInfoEnemy::OnAnimation() {
    if (!m_Animator) return;
    PlaySound(Sound::confirm);
    m_Animator->Play("attack");
}

void UIInfoEnemy::ShowHabitat(EnemyLabel label, bool known) {
    LabelSetText(popLabel, Text::LABEL_INFO_POPUP);
    const DungeonLabel habitat = Row(label).EncountMap;
    // A monster without a habitat looks the same as one whose habitat is not known yet.
    if (!known || habitat == DungeonLabel::NONE) return SetUnknown(popText, popIcon);
    SetName(popText, popIcon, Row(habitat).DungeonName, Row(habitat).IconName);
}

void UIInfoEnemy::ShowLoot(EnemyLabel label) {
    const auto& row = Row(label);
    constexpr std::array dropBits{DROP1, DROP2, DROP3};
    LabelSetText(dropLabel, Text::LABEL_INFO_DROP);
    // Slot i pairs with dropBits[i]; a drop is named only when the kill and that slot's own bit
    // are both recorded.
    for (std::size_t i = 0; i < dropBits.size(); ++i)
        SetLoot(dropText[i], dropIcon[i], Rules::DropOf(row, i),
                MBook::Get(label, DEAD) && MBook::Get(label, dropBits[i]));

    LabelSetText(stealLabel, Text::LABEL_INFO_STEAL);
    SetLoot(stealText, stealIcon, Rules::Loot(row.StealRune, row.StealEquip, row.StealItem, row.StealParts),
            MBook::Get(label, STIL));
}

void UIInfoEnemy::ShowCategories(EnemyLabel label, bool known) {
    LabelSetText(typeLabel, Text::LABEL_INFO_ENEMYTYPE);
    for (std::size_t i = 0; i < typeText.size(); ++i) {
        const EnemyCategoryLabel category = Row(label).EnemyCategory[i];
        // NONE is tested before `known`, so an unused slot is blank, not masked, even for an
        // unknown monster.
        if (category == EnemyCategoryLabel::NONE)
            SetEmpty(typeText[i], typeIcon[i]);
        else if (known)
            SetName(typeText[i], typeIcon[i], Row(category).EnemyCategoryName, Row(category).IconName);
        else
            SetUnknown(typeText[i], typeIcon[i]);
    }
}

void UIInfoEnemy::ShowMemoAndResistances(EnemyLabel label, bool known) {
    const auto& row = Row(label);
    LabelSetText(memoLabel, Text::LABEL_INFO_MEMO);
    if (known)
        SetText(memoText, row.EnemyMemo, FCOLOR_DEFAULT());
    else
        SetUnknown(memoText, nullptr);

    LabelSetText(resistLabel, Text::LABEL_INFO_RESIST);
    for (std::size_t i = 0; i < resistText.size(); ++i) {
        SetIcon(resistIcon[i], RESIST_ICON[i]);
        if (known)
            SetText(resistText[i], ResistGrade(row.Resist[i]), FCOLOR_DEFAULT());
        else
            SetText(resistText[i], qLanguageText{"???", "???"}, FCOLOR_GRAY());
    }
}

void UIInfoEnemy::CreateCharaObject(EnemyLabel label) {
    // The table holds a path, but the loader gets only the bare file name: "a/b/m01.prefab"
    // becomes "m01".
    const std::string file = std::filesystem::path(Row(label).TemplatePath).stem();
    m_CreateObject = Pool_Resources::I().Load2Create("battle_image", file, createModelParent);
    if (!m_CreateObject) return;
    m_CreateObject->SetLayer(createModelParent->Layer());

    // The copy only moves: whatever else the template has for a battle is switched off.
    m_Animator = m_CreateObject->GetComponentInChildren<Animator>();
    for (const auto& component : m_CreateObject->Components())
        if (component.get() != m_Animator.Get()) component->SetEnabled(false);
    FitFigure(*m_CreateObject, createModelParent->Size());
}

void UIInfoEnemy::DeleteCharaObject() { World::Current().Destroy(m_CreateObject); }
