#include "core/audio/play_sound.h"
#include "menu/records/record_panels.h"
#include "rules/drops.h"
#include "rules/game.h"
#include "rules/m_quest.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/top_window_controller.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"
#include "ui/lists/ui_scroll_list_child_one.h"

using MenuRules::eTrophyType;
using MenuRules::Goods;
using Text = SystemStringLabel;

namespace {

constexpr SELabel claimJingle = SELabel::JIN_002;

Text CategoryOf(const DropItemInfo& kind) {
    if (kind.type == ITEM_TYPE::EQUIP) return Text::BOX_CATEGORY_EQUIP;
    if (kind.type == ITEM_TYPE::PARTS) return Text::BOX_CATEGORY_PARTS;
    return kind.type == ITEM_TYPE::RUNE ? Text::BOX_CATEGORY_RUNE : Text::BOX_CATEGORY_ITEM;
}

// A single kind of goods is shown in the middle line; several begin in the top one.
void ShowGoods(DialogMessageManager& dialog, const Goods& goods) {
    const std::array lines{dialog.objectAreaTop, dialog.objectAreaMiddle, dialog.objectAreaBottom1,
                           dialog.objectAreaBottom2};
    dialog.bottomLineImage->SetEnabled(false);
    for (std::size_t line = goods.size() == 1; const DropItemInfo& kind : goods)
        Rules::VisitLabel(kind, [&](auto label) { lines[line++]->SetParam(CategoryOf(kind), label, kind.num); });
}

}  // namespace

void TrophyParam::Initialize() {
    const auto fillRow = [this](RecordRow& row, int rowNo, int entry) {
        row.GetComponent<UITrophyListParam>()->Initialize(static_cast<TrophyTableLabel>(entry),
                                                          {this, &TrophyParam::OnItemGet}, rowNo);
    };
    const auto showDetail = [this](int entry) { uiInfoTrophy->Initialize(static_cast<TrophyTableLabel>(entry)); };
    list->Initialize(
        {{Text::LIST_TAB_TROPHY_SHOP, Text::TEXT_TROPHY_SHOP, MenuRules::ListRecords(eTrophyType::SHOP)},
         {Text::LIST_TAB_TROPHY_ADVENTURE, Text::TEXT_TROPHY_ADVENTURE, MenuRules::ListRecords(eTrophyType::BATTLE)}},
        {fillRow, showDetail, [](int) { return true; }});

    uiButtonAllGet->SetText(Text::BUTTON_REWARD_ALL);
    uiButtonAllGet->SetCallback({this, &TrophyParam::OnItemAllGet});
    UpdateAllGetButton();
}

void TrophyParam::UpdateAllGetButton() {
    uiButtonAllGet->SetInterractable(!MenuRules::PlanClaimAll().levels.empty(), GlobalDefine::FCOLOR_DEFAULT());
}

void TrophyParam::OnItemGet(int rowNo) {
    const auto trophy = static_cast<TrophyTableLabel>(list->EntryOfRow(rowNo));
    const Goods goods = MenuRules::GoodsOf(MenuRules::NextReward(trophy));
    if (MenuRules::Fits(goods)) return ItemGet(trophy);

    PlaySound(Sound::confirm);
    auto& dialog = *DialogMessageManager::I();
    const auto onAnswer = [this, &dialog, trophy](int answer) {
        PlaySound(answer == 1 ? Sound::confirm : Sound::cancel);
        if (answer != 1) return dialog.EndDialog();
        dialog.CloseDialog();
        ItemGet(trophy);
    };
    dialog.buttonArea->InitializeYesNo();
    dialog.textTop->SetParam(Text::TEXT_DIALOG_CHECK_TREASURE_OVER);
    ShowGoods(dialog, goods);
    dialog.StartDialog(Text::LABEL_DIALOG_CHECK_TITLE, 0, {this, onAnswer}, false);
}

void TrophyParam::ItemGet(TrophyTableLabel trophy) {
    PlaySound(claimJingle);
    const Goods goods = MenuRules::GoodsOf(MenuRules::NextReward(trophy));
    ++Rules::Game().trophyGet[trophy];

    auto& dialog = *DialogMessageManager::I();
    const auto onTap = [this, &dialog, goods] {
        PlaySound(Sound::confirm);
        dialog.EndDialog();
        Receive(goods);
        MQuest::Quest_CheckEnd();
    };
    dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
    ShowGoods(dialog, goods);
    if (goods.empty()) dialog.textMiddle->SetDebugParam("※ 報酬が設定されていません");
    dialog.StartDialog(Text::LABEL_DIALOG_GET_TITLE, {this, onTap}, false);
}

void TrophyParam::OnItemAllGet() {
    const MenuRules::ClaimBatch batch = MenuRules::PlanClaimAll();
    for (const TrophyTableLabel trophy : batch.levels) ++Rules::Game().trophyGet[trophy];
    PlaySound(claimJingle);

    const auto bind = [goods = batch.goods](int index, Object& row) {
        row.GetComponent<UIScrollListChild_One>()->UpdateParam(goods[index]);
    };
    const auto onOk = [this, batch] {
        PlaySound(Sound::confirm);
        StartRoutine(EndClaimAll(batch));
    };
    DialogMessageManager::I()->StartDialogList(Text::LABEL_LIST_GET_TITLE, static_cast<int>(batch.goods.size()),
                                               {this, bind}, {this, onOk}, false);
}

Routine TrophyParam::EndClaimAll(MenuRules::ClaimBatch batch) {
    Receive(batch.goods);
    auto* dialog = DialogMessageManager::I();
    if (batch.leftSome) {
        dialog->CloseDialog();
        ShowNotice(Text::TEXT_DIALOG_CHECK_REWARD_OVER, {this, [] { PlaySound(Sound::confirm); }});
    } else {
        dialog->EndDialog();
    }
    do co_await NextFrame();
    while (dialog->isActive());
    MQuest::Quest_CheckEnd();
}

void TrophyParam::Receive(const Goods& goods) {
    MenuRules::AddGoods(goods);
    UpdateAllGetButton();
    list->Redraw();
    TopWindow_Controller::I()->UpdateParam();
}
