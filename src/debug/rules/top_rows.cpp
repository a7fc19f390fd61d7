#include <algorithm>
#include <fmt/format.h>

#include "core/audio/play_sound.h"
#include "core/platform/device.h"
#include "core/publisher/vorna_billing.h"
#include "debug/profiling_ui.h"
#include "debug/rules/debug_rows.h"
#include "debug/rules/party.h"
#include "engine/base/objects/world.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "tables/ShopRank.h"

using namespace GlobalDefine;
using Rules::Game;

namespace {

int& Switch(eDebugType type) { return Game().debugFlag[static_cast<std::size_t>(type)]; }

// What the four buttons of a value do: set the least, step down, step up, set the most.
template <class T>
T Stepped(int button, T value, T step, T least, T most) {
    if (button == 0) return least;
    if (button == 3) return most;
    return std::clamp(button == 1 ? value - step : value + step, least, most);
}

std::array<std::string, 4> StepCaptions(int step) {
    return {"0", fmt::format("-{}", step), fmt::format("+{}", step), "MAX"};
}

// What the next shop rank asks for, or `atTop` where there is none.
int NextRank(int db::ShopRank::* column, int atTop) {
    const db::ShopRank* next = MFunc::GetNextRank();
    return next ? next->*column : atTop;
}

DebugRow::Value Counter(int GameState::* field, int step, std::function<int()> most) {
    return {StepCaptions(step), [=] { return std::to_string(Game().*field); },
            [=](int button) { Game().*field = Stepped(button, Game().*field, step, 0, most()); }};
}

DebugRow::Value Counter(int GameState::* field, int step, int most) {
    return Counter(field, step, [most] { return most; });
}

// The program's loop takes the rate over when the debug screen closes.
DebugRow::Value FrameRate() {
    const auto press = [](int button) {
        int& rate = Switch(eDebugType::Fps);
        rate = button == 3 ? 60 : Stepped(button, rate, 5, 10, 200);
        TheDevice().SetVerticalSyncFor(rate);
    };
    return {{"10", "-5", "+5", "60"}, [] { return std::to_string(Switch(eDebugType::Fps)); }, press};
}

DebugRow::Value TimeScale() {
    const auto text = [] { return fmt::format("{:.1f}", World::Current().clock.timeScale); };
    const auto press = [](int button) {
        float& scale = World::Current().clock.timeScale;
        scale = button == 0 ? 1 : Stepped(button, scale, 0.2f, 0.1f, 10.0f);
    };
    return {{"1.0", "-0.2", "+0.2", "10.0"}, text, press};
}

DebugRow::Value ShopRank() {
    const auto press = [](int button) {
        const int rank = Stepped<int>(button, Game().shopRank, 1, 1, 10);
        Game().shopRank = static_cast<ShopRankLabel>(rank);
        MTrophy::SetParam(TrophyTableLabel::TROPHY_TABLE_M7SHOP_01, rank);
    };
    return {{"1", "-1", "+1", "10"}, [] { return std::to_string(Game().shopRank); }, press};
}

// Its steps have no limits.
DebugRow::Value Contribution() {
    constexpr FlagLabel flag = FlagLabel::OfferingPoint;
    const auto press = [](int button) {
        const int value = MFunc::GetFlagParam(flag);
        const std::array values{0, value - 1, value + 1, NextRank(&db::ShopRank::ServicesPoint, 0)};
        MFunc::SetFlagParam(flag, values[button]);
    };
    return {StepCaptions(1), [] { return std::to_string(MFunc::GetFlagParam(flag)); }, press};
}

DebugRow::Value Jewels() {
    const auto press = [](int button) {
        Vorna_Billing& billing = *Vorna_Billing::I();
        if (button < 2)
            billing.UsePoint(button == 0 ? billing.GetPoint() : 10);
        else
            billing.AppendPoint(button == 2 ? 10 : JEWEL_MAX);
        billing.Refresh();
    };
    return {StepCaptions(10), [] { return std::to_string(Game().jewel); }, press};
}

DebugRow::Choice OnOff(eDebugType type, std::function<void(bool)> apply = nullptr) {
    const auto press = [=](int choice) {
        Switch(type) = choice;
        if (apply) apply(choice != 0);
    };
    return {{"OFF", "ON"}, [type] { return Switch(type); }, press};
}

DebugRow::Action WithSound(std::string caption, std::function<void()> action) {
    return {std::move(caption), [action = std::move(action)] {
                PlaySound(SELabel::SE_SYSTEM_001);
                action();
            }};
}

DebugRow::Action Run(std::function<void()> action) { return WithSound("実行", std::move(action)); }

template <class Label, ITEM_TYPE type>
void GiveOneOfEach() {
    Rules::ForEachLabel<Label>([](Label label) { MItem::AddItem(type, label, 1); });
}

void TeachEveryRecipe() {
    GiveOneOfEach<EquipLabel, ITEM_TYPE::RECIPE_EQUIP>();
    GiveOneOfEach<PartsLabel, ITEM_TYPE::RECIPE_PARTS>();
}

}  // namespace

std::vector<DebugRow> DebugRows::Top(const std::function<void(DebugState)>& open) {
    using enum eDebugType;
    const auto goTo = [&](DebugState page) { return WithSound("移動", [open, page] { open(page); }); };
    const auto salesLimit = [] { return NextRank(&db::ShopRank::Sales, RANK_MONY_MAX); };
    const auto satisfactionLimit = [] { return NextRank(&db::ShopRank::HappyPoint, 0); };
    return {
        {"FPS表示", OnOff(DebugView1, [](bool on) { ProfilingUI::I()->SetFPSView(on); })},
        {"言語切り替えボタン表示", OnOff(DebugView2, [](bool on) { ProfilingUI::I()->SetButtonView(on); })},
        {fmt::format("FPS操作(vc:{})", TheDevice().VerticalSync()), FrameRate()},
        {"タイムスケール", TimeScale()},
        {"お金操作", Counter(&GameState::mony, 100, MONY_MAX)},
        {"ランク操作", ShopRank()},
        {"売り上げ操作", Counter(&GameState::rankMony, 1000, salesLimit)},
        {"貢献度操作", Contribution()},
        {"満足度操作", Counter(&GameState::happyPoint, 100, satisfactionLimit)},
        {"ジュエル操作", Jewels()},
        {"闘技場ポイント操作", Counter(&GameState::arenaPoint, 10, ARENA_POINT_MAX)},
        {"闘技場挑戦回数操作", Counter(&GameState::arenaNum, 1, ARENA_NUM_MAX)},
        {"未実装", {}},  // eDebugType has no value 12
        {"エンカウントスキップ", OnOff(EncountSkip)},
        {"ダンジョン１日制限無視", OnOff(DungeonFlag)},
        {"戦闘で全てのスキルが使えるようになる", OnOff(BattleSkillAll)},
        {"戦闘有利セット\n(味方の命中100％ 回避100％ 敵1撃死 \n逃走100％ 盗み100％ 速度99 100%奇襲)", OnOff(BattleSet)},
        {"全図鑑オープン", OnOff(BookAll)},
        {"全お話ノートオープン", OnOff(NoteAll)},
        {"全トロフィー受け取り可能", OnOff(TrophyAll)},
        {"全ダンジョンオープン", OnOff(DungeonMapAll)},
        {"地図スキルのレベル無視", OnOff(MiniMapOpen)},
        {"熟練度いっぱつMAX", OnOff(EquipExpMax)},
        {"全闘技場無制限", OnOff(ArenaOpen)},
        {"全職業オープン", OnOff(JobAllOpen)},
        {"魔物学の常時発動", OnOff(HpBarOpen)},
        {"陣形全オープン", OnOff(FormationOpen)},
        {"信仰能力全オープン", OnOff(GodOpen)},
        {"全員のレベルを一気に99にする", Run(DebugParty::RaiseAllToTop)},
        {"全アイテム入手", Run(GiveOneOfEach<ItemLabel, ITEM_TYPE::ITEM>)},
        {"全装備入手", Run(GiveOneOfEach<EquipLabel, ITEM_TYPE::EQUIP>)},
        {"全素材入手", Run(GiveOneOfEach<PartsLabel, ITEM_TYPE::PARTS>)},
        {"全レシピ入手", Run(TeachEveryRecipe)},
        {"全ルーン石入手", Run(GiveOneOfEach<RuneLabel, ITEM_TYPE::RUNE>)},
        {"アイテムリスト", goTo(DebugState::ITEM)},
        {"フラグリスト", goTo(DebugState::FLAG)},
        {"宝箱フラグリスト", goTo(DebugState::TREASURE)},
        {"キャラリスト", goTo(DebugState::CHARA)},
    };
}
