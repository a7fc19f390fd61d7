/*
 * Holds a list row that can present many kinds of record, from skills and items to shop goods. A
 * screen binds a record with its index, the selection and a callback, and a tap later hands the
 * stored index back through that callback. The check box has a second path of its own, which
 * reports a skill's label and the row itself. Both paths use what the last binding left in the
 * members, so a row has to be bound before it can be tapped and bound again when its record
 * changes.
 */
#pragma once

#include "core/packages/sprite_changer.h"
#include "engine/base/objects/object.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "tables/ScpLabel.h"
#include "ui/lists/infinite_scroll.h"
#include "ui/lists/list_row_content.h"
#include "ui/lists/ui_list_window.h"

// The row of nearly all lists. A screen's binder calls the UpdateParam that fits its data: `id` is the row's index,
// `select_id` that of the selected one (-1: none), `color_enable` false shades it. Parts that a template leaves out are
// skipped.
class UIScrollListChild_Base final : public InfiniteScrollItemBase {
public:
    using CallbackTap = GlobalDefine::CallbackSelectIDBool;  // false: a tap
    using CallbackCheck = Callback<SkillLabel, UIScrollListChild_Base&>;

    void UpdateParam(eAIType label, int id, int select_id, bool setting_enable, CallbackTap callback);
    void UpdateParam(ArenaLeagueLabel label, int id, int select_id, bool enable_color, CallbackTap callback);
    void UpdateParam(ArenaShopLabel label, int id, int select_id, bool color_enable, CallbackTap callback);
    void UpdateParam(BillingShopLabel label, int id, int select_id, bool color_enable, CallbackTap callback);
    void UpdateParam(GodLabel label, int id, int select_id, bool setting_enable, CallbackTap callback);
    // Differs from the overload above only by the missing flag, so the number of arguments picks
    // between them.
    void UpdateParam(GodLabel label, int id, int select_id, CallbackTap callback);
    void UpdateParam(ScpLabel scp_label, int id, int select_id, bool color_enable, CallbackTap callback);

    // Records that hold one of several things; an empty one changes nothing.
    void UpdateParam(const RecipeInfo& pInfo, int id, int select_id, bool new_icon, bool color_enable,
                     CallbackTap callback);
    void UpdateParam(const ItemListInfo& pInfo, int id, int select_id, bool color_enable, CallbackTap callback);
    // color_enable and shop_type stand side by side, and bool and int convert into each other
    // silently: a call with the two swapped still compiles.
    void UpdateParam(const ShopInfo& pInfo, int id, int select_id, bool color_enable, int shop_type,
                     CallbackTap callback);

    void UpdateParamItem(ItemLabel label, int id, int select_id, bool color_enable, CallbackTap callback);
    void UpdateParamItem(RuneLabel label, int id, int select_id, bool color_enable, CallbackTap callback);
    void UpdateParamItem(const EquipInfo& pInfo, int id, int select_id, bool color_enable, CallbackTap callback);
    // use_num comes before id here. All three numbers are plain ints, so the compiler won't notice
    // a wrong order.
    void UpdateParamBattleItem(ItemLabel label, int use_num, int id, int select_id, bool color_enable,
                               CallbackTap callback);
    void UpdateParamItemBuildBase(const EquipUpgradeInfo& pInfo, int id, int select_id, bool color_enable,
                                  CallbackTap callback);
    void UpdateParamReverseCreate(PartsLabel label, int id, int select_id, bool color_enable, CallbackTap callback);
    // Shelf stock; sub_have is the number of pieces on other shelves.
    void UpdateParam(const EquipInfo& pInfo, int id, int select_id, int sub_have, bool new_icon, bool color_enable,
                     CallbackTap callback);

    // Takes two callbacks: `callback` for a tap on the row, `checkCallback` for its check box.
    void UpdateParam(SkillLabel skill_label, const CharacterInfo& pChara, int id, int select_id, bool color_enable,
                     CallbackTap callback, CallbackCheck checkCallback);
    void UpdateParamSkillEquip(SkillLabel skill_label, int id, int select_id, bool color_enable, CallbackTap callback);
    void UpdateCheckParam(SkillLabel skill_label, const CharacterInfo& pChara);  // may automatic modes use it?

    // Reports the index and not the record, so the receiver must look it up in the same list, in
    // the same order, as when the row was bound.
    void OnSelect() { m_Callback(m_SelectID, false); }
    // Passes the row along so that the receiver can refresh this one alone, for instance with
    // UpdateCheckParam, without binding the whole list again.
    void OnCheckSelect() { m_CheckCallback(m_SkillLabel, *this); }

    void OnAwake() override;

    void Fields(auto& f) {
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("numText", numText);
        // The parts from here to selectText may be missing from a template, so their references
        // have to be tested before use. The name, icon, number, window and new mark are required.
        f("equipText", equipText, Optional);
        f("equipSlash", equipSlash, Optional);
        f("questIcon", questIcon, Optional);
        f("questNum", questNum, Optional);
        f("charaText", charaText, Optional);
        f("equipGroup", equipGroup, Optional);
        f("monyText", monyText, Optional);
        f("monyIcon", monyIcon, Optional);
        f("arrowImage", arrowImage, Optional);
        f("jewelGroup", jewelGroup, Optional);
        f("jewelText", jewelText, Optional);
        f("checkCanvas", checkCanvas, Optional);
        f("checkButton", checkButton, Optional);
        f("checkImage", checkImage, Optional);
        f("selectText", selectText, Optional);
        f("listWindow", listWindow);
        f("newIcon", newIcon);
    }

private:
    // Takes a ListRowContent in place of a label, so this step doesn't depend on which kind of
    // record the row was bound to.
    void Show(const ListRowContent& row, int id, int select_id, bool color_enable, CallbackTap callback);
    void ShowCount(const ListRowContent& row);
    void ShowPrice(const ListRowContent& row);
    void ShowCheckBox(bool flag);

    Ref<Label> nameText, numText, equipText, equipSlash, questNum, charaText, monyText, jewelText, selectText;
    Ref<Image> iconImage, questIcon, monyIcon, checkImage;
    Ref<Object> equipGroup, jewelGroup, newIcon;
    Ref<SpriteChanger> arrowImage;
    Ref<AlphaGroup> checkCanvas;
    Ref<Button> checkButton;
    UIListWindow listWindow;

    CallbackTap m_Callback;
    // Goes with m_Callback: replace both together, or a tap reports the index of an earlier
    // binding. The initial 0 is also a valid index and doesn't mark an unbound row.
    int m_SelectID = 0;
    CallbackCheck m_CheckCallback;
    SkillLabel m_SkillLabel = SkillLabel::NONE;
};
