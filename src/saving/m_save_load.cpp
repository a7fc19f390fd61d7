#include "saving/m_save_load.h"

#include <algorithm>

#include "core/audio/sound_manager.h"
#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/game/global_static_param.h"
#include "core/game/save_failure.h"
#include "core/publisher/vorna_billing.h"
#include "core/scenes/scene_change_manager.h"
#include "data/excel.h"
#include "ports/debug.h"
#include "ports/field.h"
#include "ports/ui.h"
#include "rules/m_chara_param.h"
#include "saving/slot_store.h"
#include "tables/SceneFile.h"
#include "tables/Skill.h"

namespace {

constexpr int autoSlot = GlobalDefine::SAVE_AUTO_SLOT, battleSlot = GlobalDefine::SAVE_BATTLE_SLOT;

bool IsSlot(int slot) {
    if (slot >= 0 && slot < GlobalDefine::SAVE_SLOT_COUNT) return true;
    Log::Error("There is no save slot {}", slot);
    return false;
}

bool IsMap(SceneFileLabel scene) { return scene >= SceneFileLabel::GRASSLAND_A01; }

// The slot keeps the place of its last save where none is taken now: in towns, and after the ending. On another map
// that place would be in a wall.
void TakePlace(SaveSlotData& data, SceneFileLabel scene, bool takes) {
    if (const auto player = takes ? Ports::Field::mapPlayer() : std::nullopt) {
        data.playerPosition = player->position;
        data.playerRotation = {player->direction.x, player->direction.y};
    } else if (IsMap(scene) && scene != data.mapLabel) {
        data.playerPosition = {0, 0, 0};
    }
}

void Fill(SaveSlotData& data, const GlobalParam& game, int slot) {
    TakePlace(data, game.activeSceneLabel, slot != battleSlot && game.menuSaveLoadType != eMenuSaveLoadType::Ending);
    static_cast<SavedState&>(data) = game;
    data.randomPos = game.random.GetNowPos();
    data.mapLabel = game.activeSceneLabel;
    for (std::size_t i = 0; i < data.playerSaveParam.size(); ++i)
        data.playerSaveParam[i] = game.playerInfo[i].saveParam;
    data.proficiencySaveSkill = game.proficiencySkill;
}

// The tables may have changed since the game was saved: skills may have fewer levels, and characters fewer HP.
void FitToTables(CharacterInfo& member) {
    for (const auto& skill : member.saveParam.skillList)
        skill->lv = std::min(skill->lv, Excel::I()->GetData(skill->label).SkillLvMax);
    MCharaParam::AddExp(member, 0);
    MCharaParam::CutPointsToMaxima(member);
}

void TakeParty(GlobalParam& game, const SaveSlotData& data) {
    for (std::size_t i = 0; i < game.playerInfo.size(); ++i) {
        CharacterInfo& member = game.playerInfo[i];
        member.characterType = eCharacterType::Player;
        member.saveParam = data.playerSaveParam[i];
        member.battleNo = -1;
        member.dID = static_cast<int>(i);
        member.enemyLabel = EnemyLabel::NONE;
    }
    for (CharacterInfo& member : game.playerInfo) {
        FitToTables(member);
        MCharaParam::PlayerSkillSet(member, false);
    }
}

void TakeState(GlobalParam& game, const SaveSlotData& data) {
    game.InitializeFlagReset();
    game.Initialize();
    static_cast<SavedState&>(game) = data;
    game.activeSceneLabel = data.mapLabel;
    game.playerPosition = data.playerPosition;
    game.playerRotation = data.playerRotation;
    game.proficiencySkill = data.proficiencySaveSkill;
    TakeParty(game, data);
    game.jewel = Vorna_Billing::I()->GetPoint();
    game.random.Initialize(data.randomPos);
}

}  // namespace

void MSaveLoad::Forget() {
    SlotStore::I().Forget();
    GlobalStaticParam::Forget();
}

void MSaveLoad::ReadHeaders() { GlobalParam::I()->saveSlotHeader = SlotStore::I().Headers(); }

void MSaveLoad::TellOfProblems() {
    const auto tellOfFailure = [] {
        if (Preferences::Current().Flush()) return;
        const qLanguageText text =
            SaveFailure("今はゲームをセーブできません。", "Your progress cannot be saved at the moment.");
        Ports::Dialog::Tell(text.ja, text.en, {});
    };
    const std::string recovered = Preferences::Current().Get(Preferences::recoveredKey);
    if (recovered.empty()) return tellOfFailure();
    const auto told = [=] {
        const SaveSlotHeaderSet headers = SlotStore::I().Headers();
        Preferences::Current().Remove(Preferences::recoveredKey);
        if (SlotStore::I().WriteHeaders(headers)) return;
        tellOfFailure();
    };
    const bool isWhole = recovered == Preferences::fully;
    Ports::Dialog::Tell(isWhole ? "セーブデータが壊れているか、見つかりませんでした。\n控えのデータから復元しました。"
                                : "セーブデータが壊れているか、見つかりませんでした。\n"
                                  "読み出せる範囲で復元しましたが、\n"
                                  "一部が失われている場合があります。",
                        isWhole ? "Your saved data was damaged or missing.\nIt has been restored from its copy."
                                : "Your saved data was damaged or missing.\n"
                                  "What could be read has been restored,\n"
                                  "but some of it may be lost.",
                        Callback<>(GameSystem::I(), told));
}

bool MSaveLoad::Save(int slot, bool ending, float auto_save_pos_y) {
    if (!IsSlot(slot)) return false;
    GlobalParam& game = *GlobalParam::I();
    Ports::Field::SetEnemyInfo();

    auto& record = game.saveSlotData[static_cast<std::size_t>(slot)];
    auto data = record ? std::make_unique<SaveSlotData>(*record) : std::make_unique<SaveSlotData>();
    Fill(*data, game, slot);
    SaveSlotHeaderSet headers = SlotStore::I().Headers();
    headers.header[static_cast<std::size_t>(slot)] = HeaderOf(*data, ending);
    if (slot < GlobalDefine::SAVE_SLOT_MAX) headers.selectSlot = slot;
    const bool written = SlotStore::I().Write(slot, *data, headers);
    if (written) record = std::move(data);
    if (slot == autoSlot) GameSystem::I()->ViewAutoSave(auto_save_pos_y, written);
    game.saveSlotHeader = SlotStore::I().Headers();
    return written;
}

void MSaveLoad::AutoSave(float badgeHeight) {
    if (!SystemDefine::I().GetSystemDefineData("AUTO_SAVE_MINI")) AutoSaveAlways(badgeHeight);
}

void MSaveLoad::AutoSaveAlways(float badgeHeight, bool ending) {
    static_cast<void>(Save(autoSlot, ending, badgeHeight));  // it shows a failure itself
}

bool MSaveLoad::Load(int slot) {
    if (!IsSlot(slot)) return false;
    const SaveSlotData* stored = SlotStore::I().Read(slot);
    if (!stored) {
        Log::Warning("Slot {} holds no game that can be read", slot);
        SlotStore::I().MarkEmpty(slot);
        ReadHeaders();
        return false;
    }
    GlobalParam& game = *GlobalParam::I();
    auto& record = game.saveSlotData[static_cast<std::size_t>(slot)];
    record = std::make_unique<SaveSlotData>(*stored);
    // A game without a scene begins in the town.
    if (Excel::I()->GetData(record->mapLabel).SceneName.empty()) record->mapLabel = SceneFileLabel::TOWN_TOP;
    TakeState(game, *record);

    SaveSlotHeaderSet headers = SlotStore::I().Headers();
    if (slot < GlobalDefine::SAVE_SLOT_MAX) headers.selectSlot = slot;
    if (slot != battleSlot && !SlotStore::I().WriteHeaders(headers)) Log::Warning("The last slot could not be noted");
    game.saveSlotHeader = SlotStore::I().Headers();
    if (slot != battleSlot)
        SceneChangeManager::I()->SceneChange(std::string(Excel::I()->GetData(game.activeSceneLabel).SceneName), false);
    return true;
}

bool MSaveLoad::SystemSave() {
    const bool written = SystemSaveSilently();
    if (!written) GameSystem::I()->ViewAutoSave(0, false);
    return written;
}

bool MSaveLoad::SystemSaveSilently() {
    const GlobalParam& game = *GlobalParam::I();
    OptionData& options = GlobalStaticParam::OptionData();
    options.debugFlag.assign(game.debugFlag.begin(), game.debugFlag.end());
    options.recipeCookingFilter = game.recipeCookingFilter;
    options.cookingRegiFilter = game.cookingRegiFilter;
    options.kokoEatFilter = game.kokoEatFilter;
    options.cookingEatFilter = game.cookingEatFilter;
    return GlobalStaticParam::SaveOption() && Preferences::Current().Flush();
}

void MSaveLoad::SystemLoad() {
    GlobalStaticParam::LoadOption();
    OptionData& options = GlobalStaticParam::OptionData();
    options.enable = true;

    GlobalParam& game = *GlobalParam::I();
    for (auto* filter :
         {&options.recipeCookingFilter, &options.cookingRegiFilter, &options.kokoEatFilter, &options.cookingEatFilter})
        if (filter->sortOder.size() == 5) filter->sortOder.assign(6, 0);  // one order fewer in older records
    game.TakeSwitchesFromOptions();
    Ports::Debug::SetFPSView(game.debugFlag[0] != 0);
    Ports::Debug::SetButtonView(game.debugFlag[1] != 0);

    SoundManager::I()->SetBGMVolume(static_cast<float>(options.BgmVal) / 10);
    SoundManager::I()->SetSEVolume(static_cast<float>(options.SeVal) / 10);
    GameSystem::I()->SetAppQualityLevel();
    GlobalStaticParam::SaveLanguage(GlobalStaticParam::LoadLanguage());
    SetCurrentLanguage(GlobalStaticParam::language());
}
