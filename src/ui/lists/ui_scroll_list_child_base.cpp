/*
 * Writes the content of one list row into its labels, icons and groups. The UpdateParam overloads
 * turn their data into a ListRowContent and meet in Show, which fills the row, stores the callback
 * with the index and sets the selection. Rows are reused, so optional parts are switched off as
 * well as on, and a number below its least value hides its label. Parts that are tested for null
 * may be absent from a row's layout. What a single kind of row adds, such as the check box, is
 * done after Show.
 */
#include "ui/lists/ui_scroll_list_child_base.h"

#include <algorithm>
#include <cmath>

#include "core/game/global_define.h"
#include "engine/base/at.h"
#include "engine/base/text/text_values.h"
#include "rules/game.h"
#include "tables/ScpLabel.h"
#include "tables/Skill.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"
#include "ui/parts/screen_functions.h"

namespace {

// Tones without a case of their own take the default colour.
Color ToColor(ListRowContent::Tone tone) {
    switch (tone) {
        case ListRowContent::Tone::Red:
            return GlobalDefine::FCOLOR_RED();
        case ListRowContent::Tone::Blue:
            return GlobalDefine::FCOLOR_BLUE();
        default:
            return GlobalDefine::FCOLOR_DEFAULT();
    }
}

// A number below `least` switches the label off.
void ShowNumber(Label* label, int number, int least, ListRowContent::Tone tone = ListRowContent::Tone::Default) {
    if (!label) return;
    // Set both ways, since the row may have shown a number for its previous data; the text and
    // colour of a hidden label are left alone.
    label->SetEnabled(number >= least);
    if (number < least) return;
    label->SetNumber(number);
    label->color = ToColor(tone);
}

// Gives the name the room up to the next column. One that is a little too long is written smaller rather than on two
// lines.
void FitName(Label& name, const Object& next) {
    constexpr float normal = 24, smallest = 20;
    // Reaching up to the next column makes sense only under one shared parent; otherwise the name
    // keeps its width and text size.
    if (next.Parent() != name.GetObject().Parent()) return;
    MFunc::ReachUpTo(name.GetObject(), &next);
    // Back to 24 before measuring, or the smaller size left by an earlier name would falsify
    // PreferredWidth.
    name.textSize = normal;
    // Room of 220 for a name 250 wide gives 24 * 220 / 250 = 21.12, so 21. A width of 300 gives
    // 17, which is below 20, and the name stays at 24. One that fits gives 24 or more and is
    // capped at 24. The lower bound of 1 avoids dividing by zero for an empty name.
    const float fitting = std::floor(normal * name.GetObject().Size().x / std::max(name.PreferredWidth(), 1.0f));
    if (fitting >= smallest) name.textSize = std::min(fitting, normal);
}

bool HasAutomaticUse(SkillLabel label) {
    // A single entry other than 0 is enough.
    const auto& uses = Rules::Row(label).AIType;
    return std::any_of(uses.begin(), uses.end(), [](int use) { return use != 0; });
}

}  // namespace

void UIScrollListChild_Base::OnAwake() {
    // A row without a Button or without a check button simply goes without that connection.
    if (auto* button = GetComponent<Button>()) button->onTap.Add({this, &UIScrollListChild_Base::OnSelect});
    if (checkButton) checkButton->onTap.Add({this, &UIScrollListChild_Base::OnCheckSelect});
}

void UIScrollListChild_Base::Show(const ListRowContent& row, int id, int select_id, bool color_enable,
                                  CallbackTap callback) {
    // Without a name text, nameText and iconImage keep what they have; the ScpLabel overload
    // writes its own name after Show.
    if (row.name.text) MItem::ShowName(nameText, iconImage, row.name, GlobalDefine::FCOLOR_DEFAULT());
    // Done after ShowName, which would otherwise overwrite it. It needs a name text: for 3 pieces
    // the LABEL_INFO_X text is appended in both languages and "3" is passed along, while a single
    // piece keeps the plain name.
    if (row.pieces > 1) {
        const qLanguageText &name = *row.name.text, &times = Rules::Row(SystemStringLabel::LABEL_INFO_X).text;
        GlobalDefine::LabelSetText(nameText, name.ja + times.ja, name.en + times.en, std::to_string(row.pieces));
    }
    ShowCount(row);
    // Measures the final name, so it follows both writes above. The name may reach as far as the
    // quest icon if the row shows one, otherwise as far as the number.
    if (numText) FitName(*nameText, questIcon && row.need > 0 ? questIcon->GetObject() : numText->GetObject());
    ShowPrice(row);
    if (selectText) {
        selectText->SetEnabled(row.mark != SystemStringLabel::NONE);
        GlobalDefine::LabelSetText(selectText, row.mark);
    }
    newIcon->SetActive(row.isNew);
    // Off for each kind of row at first; the skill overload switches it on again after Show.
    ShowCheckBox(false);

    m_Callback = std::move(callback);
    m_SelectID = id;
    // Asks the member, since the parameter has been moved from.
    if (!m_Callback)
        if (auto* group = GetComponent<AlphaGroup>()) group->takesTouches = false;  // until the list shows it again
    // A false color_enable only shades the row; the callback and the index are stored either way.
    listWindow.SetParam(id == select_id, color_enable);
    if (id == select_id) GetObject().MoveToFront();  // its pulse is over the neighbours
}

void UIScrollListChild_Base::ShowCount(const ListRowContent& row) {
    // A count of 0 is shown; only a negative one hides the label.
    ShowNumber(numText, row.count, 0, row.countTone);
    // A word replaces the number, so it comes after ShowNumber, which may have switched numText
    // off. A row with such a word needs a numText.
    if (row.countText != SystemStringLabel::NONE) {
        GlobalDefine::LabelSetText(numText, row.countText);
        numText->color = GlobalDefine::FCOLOR_DEFAULT();
        numText->SetEnabled(true);
    }
    // Here the least value is 1, so 0 hides the number, and the slash goes with it; the needed
    // pieces and their icon below follow the same rule.
    ShowNumber(equipText, row.worn, 1);
    if (equipSlash) equipSlash->SetEnabled(row.worn > 0);
    if (charaText) {
        charaText->SetEnabled(row.wearer != nullptr);
        if (row.wearer) charaText->SetText(*row.wearer);
    }
    if (questIcon) questIcon->SetEnabled(row.need > 0);
    ShowNumber(questNum, row.need, 1);
}

void UIScrollListChild_Base::ShowPrice(const ListRowContent& row) {
    // A price of 0 is shown, while -1 hides the group, the number and the icon; the jewel price
    // works the same way.
    if (equipGroup) equipGroup->SetActive(row.price >= 0);
    ShowNumber(monyText, row.price, 0, row.priceTone);
    if (monyIcon) monyIcon->SetEnabled(row.price >= 0 && row.isMoney);
    // The demand is also the sprite number, so a negative one switches the arrow off and does not
    // reach ChangeSprite.
    if (arrowImage) arrowImage->SetEnable(row.demand >= 0);
    if (arrowImage && row.demand >= 0) arrowImage->ChangeSprite(row.demand);
    if (jewelGroup) jewelGroup->SetActive(row.jewel >= 0);
    ShowNumber(jewelText, row.jewel, 0, row.jewelTone);
}

void UIScrollListChild_Base::ShowCheckBox(bool flag) {
    if (checkCanvas) checkCanvas->GetObject().SetActive(flag);
}

void UIScrollListChild_Base::UpdateParam(eAIType label, int id, int select_id, bool setting_enable,
                                         CallbackTap callback) {
    // The setting goes into the content of the row; the row itself is bound as enabled and so is
    // not shaded when the setting is off.
    Show(ListRow::Of(label, setting_enable), id, select_id, true, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(ArenaLeagueLabel label, int id, int select_id, bool enable_color,
                                         CallbackTap callback) {
    Show(ListRow::Of(label), id, select_id, enable_color, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(ArenaShopLabel label, int id, int select_id, bool color_enable,
                                         CallbackTap callback) {
    Show(ListRow::Of(label), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(BillingShopLabel label, int id, int select_id, bool color_enable,
                                         CallbackTap callback) {
    Show(ListRow::Of(label), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(GodLabel label, int id, int select_id, bool setting_enable,
                                         CallbackTap callback) {
    // As for eAIType, the setting is part of the content and does not shade the row.
    Show(ListRow::Of(label, setting_enable), id, select_id, true, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(GodLabel label, int id, int select_id, CallbackTap callback) {
    // Without a setting the row is built like one whose setting is off.
    UpdateParam(label, id, select_id, false, std::move(callback));
}

// By its name in the data; there is no text for it.
void UIScrollListChild_Base::UpdateParam(ScpLabel scp_label, int id, int select_id, bool color_enable,
                                         CallbackTap callback) {
    // Runs first with an empty content, which clears the other parts; the name and its colour are
    // then written directly.
    Show({}, id, select_id, color_enable, std::move(callback));
    nameText->SetText(std::string(NameOf(scp_label)));
    nameText->color = GlobalDefine::FCOLOR_DEFAULT();
}

void UIScrollListChild_Base::UpdateParam(const RecipeInfo& pInfo, int id, int select_id, bool new_icon,
                                         bool color_enable, CallbackTap callback) {
    // Equipment is asked before parts. If both are NONE, Show is not called and the row keeps its
    // earlier content, index and callback.
    if (pInfo.equip != EquipLabel::NONE)
        Show(ListRow::OfRecipe(pInfo.equip, new_icon), id, select_id, color_enable, std::move(callback));
    else if (pInfo.parts != PartsLabel::NONE)
        Show(ListRow::OfRecipe(pInfo.parts, new_icon), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(const ItemListInfo& pInfo, int id, int select_id, bool color_enable,
                                         CallbackTap callback) {
    // The first field that is not NONE decides, in the order item, parts, equip, rune; with none
    // set the row stays as it was.
    if (pInfo.item != ItemLabel::NONE)
        Show(ListRow::Of(pInfo.item), id, select_id, color_enable, std::move(callback));
    else if (pInfo.parts != PartsLabel::NONE)
        Show(ListRow::Of(pInfo.parts), id, select_id, color_enable, std::move(callback));
    else if (pInfo.equip.label != EquipLabel::NONE)
        Show(ListRow::Of(pInfo.equip), id, select_id, color_enable, std::move(callback));
    else if (pInfo.rune != RuneLabel::NONE)
        Show(ListRow::Of(pInfo.rune), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(const ShopInfo& pInfo, int id, int select_id, bool color_enable, int shop_type,
                                         CallbackTap callback) {
    // One generic body for five kinds of goods. It moves the callback out of a captured reference,
    // so it may run only once per call, which the else-if chain below ensures.
    const auto show = [&](const auto& thing) {
        Show(ListRow::OfShop(thing, shop_type), id, select_id, color_enable, std::move(callback));
    };
    // The order differs from that of ItemListInfo: the book follows the parts, and equip is asked
    // last.
    if (pInfo.item != ItemLabel::NONE)
        show(pInfo.item);
    else if (pInfo.parts != PartsLabel::NONE)
        show(pInfo.parts);
    else if (pInfo.book != BookLabel::NONE)
        show(pInfo.book);
    else if (pInfo.rune != RuneLabel::NONE)
        show(pInfo.rune);
    else if (pInfo.equip.label != EquipLabel::NONE)
        show(pInfo.equip);
}

void UIScrollListChild_Base::UpdateParamItem(ItemLabel label, int id, int select_id, bool color_enable,
                                             CallbackTap callback) {
    // Builds the same content as the item case of ItemListInfo, for a label already at hand.
    Show(ListRow::Of(label), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParamItem(RuneLabel label, int id, int select_id, bool color_enable,
                                             CallbackTap callback) {
    Show(ListRow::Of(label), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParamItem(const EquipInfo& pInfo, int id, int select_id, bool color_enable,
                                             CallbackTap callback) {
    Show(ListRow::Of(pInfo), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParamBattleItem(ItemLabel label, int use_num, int id, int select_id,
                                                   bool color_enable, CallbackTap callback) {
    // The use_num value goes into the content, while id remains the index stored for the tap.
    Show(ListRow::OfBattleItem(label, use_num), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParamItemBuildBase(const EquipUpgradeInfo& pInfo, int id, int select_id,
                                                      bool color_enable, CallbackTap callback) {
    Show(ListRow::OfUpgrade(pInfo), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParamReverseCreate(PartsLabel label, int id, int select_id, bool color_enable,
                                                      CallbackTap callback) {
    Show(ListRow::OfMaterial(label), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(const EquipInfo& pInfo, int id, int select_id, int sub_have, bool new_icon,
                                         bool color_enable, CallbackTap callback) {
    // Both sub_have and new_icon travel inside the content, so Show needs no parameters for them.
    Show(ListRow::OfShelfStock(pInfo, sub_have, new_icon), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateParam(SkillLabel skill_label, const CharacterInfo& pChara, int id, int select_id,
                                         bool color_enable, CallbackTap callback, CallbackCheck checkCallback) {
    // Has to come first, because Show hides the check box that is switched on below.
    Show(ListRow::Of(skill_label, pChara), id, select_id, color_enable, std::move(callback));
    // Show leaves this callback and the skill label alone, so a row bound later to other data
    // keeps them while its box is hidden.
    m_CheckCallback = std::move(checkCallback);
    m_SkillLabel = skill_label;
    // A skill whose AIType entries are all 0 gets no box.
    ShowCheckBox(HasAutomaticUse(skill_label));
    UpdateCheckParam(skill_label, pChara);
}

void UIScrollListChild_Base::UpdateParamSkillEquip(SkillLabel skill_label, int id, int select_id, bool color_enable,
                                                   CallbackTap callback) {
    // Nothing follows Show here, so the check box stays hidden, unlike in the overload that takes
    // a character.
    Show(ListRow::OfSlot(skill_label), id, select_id, color_enable, std::move(callback));
}

void UIScrollListChild_Base::UpdateCheckParam(SkillLabel skill_label, const CharacterInfo& pChara) {
    // Reads the saved setting at each call, so calling this alone refreshes the tick without
    // binding the row again.
    if (checkImage) checkImage->SetEnabled(At(pChara.saveParam.aiUseSkill, skill_label));
}
