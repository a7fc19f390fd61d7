/*
 * Fills a two-page panel for one piece of equipment. Both Initialize forms decide whether the
 * piece may be shown and then hand it to Show, which stores a copy in m_EquipInfo, fills the
 * header and calls SetPageParam. That method fills the chosen page from the stored copy and can be
 * called again to turn the page, so a piece has to be shown first. Fixed data comes from the table
 * row, while the added runes come from the copy.
 */
#include "panels/details/ui_info_equip.h"

#include <fmt/core.h>

#include "engine/base/at.h"
#include "panels/fill.h"
#include "rules/game.h"
#include "rules/item_kinds.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Job.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

using namespace GlobalDefine;
using namespace Panel;
using Rules::Row;
using Text = SystemStringLabel;

namespace {

// Icon number of the first job; the job at index 13 gets 133 + 13, that is icon_0146.
constexpr int firstJobIcon = 133;

// Valid only for texts whose enumerators are consecutive; a text inserted into such a run shifts
// the later ones.
Text Offset(Text first, int steps) { return static_cast<Text>(first + steps); }

Text CategoryName(EquipCategoryLabel category) {
    // The texts follow the order of the categories, except for the last one.
    if (category == EquipCategoryLabel::EQUIP_CATEGORY_MONSTER) return Text::BUTTON_CATEGORY_MONSTER;
    // The category's value is the distance from BUTTON_CATEGORY_ALL: 0 gives that text itself, 3
    // the third one after it.
    return Offset(Text::BUTTON_CATEGORY_ALL, category);
}

Text MasteryReward(EquipLabel label) {
    const int type = MItem::GetProficiencyNewType(label);
    if (type == 2) return Text::TEXT_INFO_LIMITBREAK03;
    return type == 1 ? Text::TEXT_INFO_LIMITBREAK02 : Text::TEXT_INFO_LIMITBREAK01;
}

// The last rune that gives an element overrides the piece's own.
ElementTypeLabel ElementOf(const EquipInfo& piece) {
    const auto& row = Row(piece.label);
    ElementTypeLabel element = row.ElmentType;
    // The list order is the precedence, with the runes added to the piece last. With an own
    // element of 1, a unique rune that gives 3 and a magic1 that gives 5, the result is 5; a rune
    // that gives 0 changes nothing.
    for (const RuneLabel rune : {row.EnchantMagicAbilityUnique, row.EnchantMagicAbility[0], row.EnchantMagicAbility[1],
                                 piece.magic1, piece.magic2})
        if (const ElementTypeLabel given = Rules::ElementOf(rune)) element = given;
    return element;
}

// A system text in both languages with something before and after it.
qLanguageText Enclosed(const std::string& before, Text label, const std::string& after) {
    const qLanguageText& text = Row(label).text;
    return {before + text.ja + after, before + text.en + after};
}

qLanguageText Percentage(int value) {
    return Enclosed(fmt::format("{}<size=18><color=#808060>", value), Text::LABEL_OFFERING_PERCENT, "</size></color>");
}

}  // namespace

void UIInfoEquip::Initialize(EquipLabel label, bool book_flag, int page, UIButtonBase::CallbackDefault callback) {
    if (label == EquipLabel::NONE || (book_flag && MBook::Get(label) == 0 && MBook::GetRecipe(label) == 0))
        return SetView(false);
    Show({.label = label}, page, std::move(callback));
}

void UIInfoEquip::Initialize(const EquipInfo& pInfo, bool book_flag, int page, UIButtonBase::CallbackDefault callback) {
    if (pInfo.label == EquipLabel::NONE || (book_flag && MBook::Get(pInfo.label) == 0)) return SetView(false);
    Show(pInfo, page, std::move(callback));
}

void UIInfoEquip::Show(const EquipInfo& piece, int page, UIButtonBase::CallbackDefault callback) {
    // Stored before anything else, since SetPageParam and the page methods read the piece from
    // here, also when the page is turned later.
    m_EquipInfo = piece;
    const auto& row = Row(piece.label);
    SetView(true);
    LabelSetText(nameText, row.EquipName, MItem::GetProficiencyNo(piece.label) > 0 ? "+" : "");
    SetIcon(equipIcon, row.IconName);
    SetBookNumber(noText, row.BookID);
    pageButton->SetCallback(std::move(callback));
    SetPageParam(page);
}

// Page 0 is the first page and any other number the second. Only the page being shown is filled,
// so turning the page has to go through here; switching bodyGroup alone would show old contents.
void UIInfoEquip::SetPageParam(int page) {
    const auto& row = Row(m_EquipInfo.label);
    const bool isFirst = page == 0;
    bodyGroup[0]->SetActive(isFirst);
    bodyGroup[1]->SetActive(!isFirst);
    const char* pageNumber = isFirst ? "1/2" : "2/2";
    pageButton->SetText(pageNumber, pageNumber);
    if (isFirst) {
        ShowRecipe(row);
        ShowProduct(row);
    } else {
        ShowStatistics(row);
        ShowAbilities(row);
        ShowJobs(row);
    }
}

void UIInfoEquip::ShowRecipe(const db::Equip& row) {
    SetRecipeCaptions(recipeLabel);
    for (std::size_t i = 0; i < recipeGroup.size(); ++i) {
        const PartsLabel parts = row.PartsRecipe[i];
        recipeGroup[i]->SetActive(parts != PartsLabel::NONE);
        if (parts == PartsLabel::NONE) continue;
        const int have = MItem::GetInfo(parts).have;
        SetName(recipeText[i], recipetIcon[i], Row(parts).PartsName, Row(parts).IconName);
        recipeNumText[i]->SetNumber(row.PartsNum[i]);
        // The last argument marks a shortage: with 3 needed, owning 2 sets it and owning 3 does
        // not.
        SetAmount(recipeHaveText[i], have, have < row.PartsNum[i]);
    }
}

void UIInfoEquip::ShowProduct(const db::Equip& row) {
    const EquipLabel label = m_EquipInfo.label;
    LabelSetText(productLabel, Text::LABEL_INFO_PRODUCT);
    LabelSetText(rareLabel, Text::BOX_INFO_RARE);
    // Each sprite stands for two points of rarity. Rarity 5 gives 5, 3, 1, -1, -3 before clamping,
    // hence frames 2, 2, 1, 0, 0; anything above 10 looks like 10.
    for (int i = 0; i < std::ssize(rareSprite); ++i) rareSprite[i]->ChangeSprite(std::clamp(row.Rarity - 2 * i, 0, 2));

    LabelSetText(categoryLabel, Text::BOX_INFO_CATEGORY);
    LabelSetText(categoryNameText, CategoryName(row.EquipCategory));
    LabelSetText(priceLabel, Text::BOX_INFO_PRICE);
    priceNumText->SetNumber(MItem::GetEquipPrice(m_EquipInfo, 100));

    LabelSetText(proficiencyLabel, Text::BOX_INFO_PROFICIER);
    proficiencyNumText->SetText(fmt::format("{:.1f}", MItem::GetProficiencyPar(label)));
    proficiencyNumText->color = MItem::GetProficiencyNo(label) > 0 ? FCOLOR_RED() : FCOLOR_DEFAULT();
    LabelSetText(proficiencyInfoText, MasteryReward(label));

    LabelSetText(infoLabel, Text::LABEL_INFO_HELP);
    LabelSetText(infoText, row.EquipInfo);
}

void UIInfoEquip::ShowStatistics(const db::Equip& row) {
    struct Statistic {
        Text caption;
        // One value for each proficiency number, 0 and 1; the reference points into the table row,
        // which outlives the loop.
        const std::array<int, 2>& byMastery;
        bool isPercent = false;
    };
    const Statistic statistics[]{{Text::BOX_ATK, row.EquipATK},       {Text::BOX_DEF, row.EquipDEF},
                                 {Text::BOX_MAT, row.EquipMAT},       {Text::BOX_MDF, row.EquipMDF},
                                 {Text::BOX_HIT, row.EquipHIT},       {Text::BOX_AVD, row.EquipAVD},
                                 {Text::BOX_SPD, row.EquipSPD},       {Text::BOX_LUK, row.EquipLUK},
                                 {Text::BOX_CRT, row.EquipCRT, true}, {Text::BOX_GRD, row.EquipGRD, true}};

    LabelSetText(specLabel, Text::LABEL_INFO_SPEC);
    const int mastery = MItem::GetProficiencyNo(m_EquipInfo.label);
    int used = 0;
    for (const Statistic& statistic : statistics) {
        const int value = statistic.byMastery[mastery];
        if (value == 0) continue;
        // Zero values take no row, so ATK 12, HIT 5 and CRT 3 with the rest at zero fill rows 0 to
        // 2. Past the sixth row At finds nothing, which ends the loop before the arrays are
        // overrun; the order of the list decides which values come first.
        if (!At(specNumGroup, used)) break;
        LabelSetText(specNumLabel[used], statistic.caption);
        if (statistic.isPercent)
            LabelSetText(specNumText[used], Percentage(value));
        else
            specNumText[used]->SetNumber(value);
        ++used;
    }
    // Rows left over are hidden, or they would still show the values of an earlier piece.
    for (int i = 0; i < std::ssize(specNumGroup); ++i) specNumGroup[i]->SetActive(i < used);
}

void UIInfoEquip::ShowAbilities(const db::Equip& row) {
    LabelSetText(enchantLabel, Text::LABEL_INFO_PROPERTY);
    SetElement(elementLabel, elementText, elementIcon, ElementOf(m_EquipInfo));

    LabelSetText(enchantUniqueLabel, Text::BOX_INFO_UNIQUE);
    if (row.EnchantMagicAbilityUnique == RuneLabel::NONE)
        LabelSetText(enchantUniqueText, Text::TEXT_INFO_DUPLICATE_NO);
    else
        LabelSetText(enchantUniqueText, Row(row.EnchantMagicAbilityUnique).EnchantMagicAbilityName);

    const std::array runes{m_EquipInfo.magic1, m_EquipInfo.magic2};
    for (std::size_t i = 0; i < runes.size(); ++i) {
        LabelSetText(enchantAddLabel[i], Text::BOX_INFO_ADD);
        if (runes[i] == RuneLabel::NONE)
            LabelSetText(enchantAddText[i], Enclosed("<color=#808060>", Text::TEXT_HYPHEN5, "</color>"));
        else
            LabelSetText(enchantAddText[i], Row(runes[i]).EnchantMagicAbilityName);
    }
}

void UIInfoEquip::ShowJobs(const db::Equip& row) {
    LabelSetText(equiplimitLabel, Text::LABEL_INFO_EQUIP_LIMIT);
    const bool byName = CurrentLanguage() == Language::JP;
    for (int i = 0; i < std::ssize(equiplimitText); ++i) {
        // The first row is job label 1, while EquipLimit and the job texts count from 0.
        const bool isOpen =
            MFunc::IfFlagParam(Row(static_cast<JobLabel>(i + 1))) || Rules::DebugSwitch(eDebugType::JobAllOpen);
        const bool canWear = row.EquipLimit[i];

        equiplimitText[i]->SetEnabled(byName);
        // The 14 job names take texts 01 to 14, and text 15 stands for a closed job. Such a job is
        // grey whether or not it could wear the piece, so the colour does not tell.
        SetText(equiplimitText[i], isOpen ? Offset(Text::TEXT_EQUIP_LIMIT01, i) : Text::TEXT_EQUIP_LIMIT15,
                isOpen && canWear ? FCOLOR_DEFAULT() : FCOLOR_GRAY());

        // A row uses either its name or its icon. The question icon gets true in place of canWear,
        // so it does not tell either.
        if (byName)
            equiplimitImage[i]->SetEnable(false);
        else if (isOpen)
            equiplimitImage[i]->Initialize(fmt::format("icon_{:04}", firstJobIcon + i), canWear);
        else
            equiplimitImage[i]->Initialize(QUESTION_ICON, true);
    }
}
