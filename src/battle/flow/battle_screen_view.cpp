#include "battle/flow/battle_screen_view.h"

#include <filesystem>

#include "battle/flow/battle_manager.h"
#include "battle/flow/hud/battle_name_window_manager.h"
#include "battle/flow/hud/battle_status_window_manager.h"
#include "battle/flow/view/battle_character_controller.h"
#include "battle/rules/battle_view.h"
#include "core/audio/play_sound.h"
#include "core/packages/pool_resources.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "tables/Enemy.h"
#include "tables/EnemyCategoryLabel.h"
#include "tables/Job.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

constexpr SELabel criticalSound = SELabel::SE_BATTLE_079, fleeSound = SELabel::SE_BATTLE_016;

bool IsMember(const CharacterInfo& chara) { return chara.characterType == eCharacterType::Player; }
bool IsOpening() { return Battle().GetState() == BattleState::INIT; }

void PlayOnce(SELabel sound) {
    if (sound && Battle().ClaimSound(sound)) PlaySound(sound);
}

std::string FigureName(const CharacterInfo& chara) {
    if (IsMember(chara) && chara.dID == 0) return "00_player";
    const std::string& path = IsMember(chara)
                                  ? At(Rules::Row(chara.saveParam.mainJob).TemplatePath, chara.saveParam.gen)
                                  : Rules::Row(chara.enemyLabel).TemplatePath;
    return std::filesystem::path(path).stem();
}

// A combatant whose template is missing fights unseen.
BattleCharacterController& CreateFigure(const CharacterInfo& chara) {
    auto* figure = Pool_Resources::I().Load2Create<BattleCharacterController>("battle_image", FigureName(chara));
    return figure ? *figure : World::Current().Create("Unseen").AddComponent<BattleCharacterController>();
}

SELabel FallSound(const CharacterInfo& chara) {
    if (IsMember(chara)) return chara.saveParam.gen == 0 ? SELabel::SE_BATTLE_077 : SELabel::SE_BATTLE_078;
    // By EnemyCategoryLabel: none, beast, insect, dragon, plant, demihuman, magical being, flyer, undead.
    static constexpr std::array<SELabel, 9> sounds{
        SELabel::SE_BATTLE_077, SELabel::SE_BATTLE_063, SELabel::SE_BATTLE_065,
        SELabel::SE_BATTLE_066, SELabel::SE_BATTLE_067, SELabel::SE_BATTLE_068,
        SELabel::SE_BATTLE_070, SELabel::SE_BATTLE_064, SELabel::SE_BATTLE_072};
    const auto& kinds = Rules::Row(chara.enemyLabel).EnemyCategory;
    if (kinds[1] == EnemyCategoryLabel::ENEMY_CATEGORY_07) {                                   // flying
        if (kinds[0] == EnemyCategoryLabel::ENEMY_CATEGORY_01) return SELabel::SE_BATTLE_064;  // birds and bats
        if (kinds[0] == EnemyCategoryLabel::ENEMY_CATEGORY_08) return SELabel::SE_BATTLE_073;  // ghosts
    }
    return At(sounds, kinds[0]);
}

// Hits and spells are heard through their effects. These events have none, or a silent one.
SELabel SoundOf(DamageColorType popUp) {
    const bool isUpkeep = Battle().GetState() == BattleState::TURN;
    switch (popUp) {
        case DamageColorType::Miss:
            return SELabel::SE_BATTLE_012;
        case DamageColorType::Guard:
            return SELabel::SE_BATTLE_015;
        case DamageColorType::HpDmg:
            return isUpkeep ? SELabel::SE_BATTLE_037 : SELabel::NONE;
        case DamageColorType::HpHeal:
        case DamageColorType::MpHeal:
            return isUpkeep ? SELabel::SE_BATTLE_018 : SELabel::NONE;
        default:
            return SELabel::NONE;
    }
}

int HpMax(const CharacterInfo& chara) { return MCharaParam::GetParam(chara, CharaParamType::HpMax); }

class ScreenView final : public BattleView {
public:
    void ShowPopUp(CharacterInfo& chara, DamageViewParam popUp) override {
        PlayOnce(SoundOf(popUp.colorType));
        if (popUp.colorType == DamageColorType::Miss && FigureOf(chara).battleCharacterController)
            FigureOf(chara).battleCharacterController->Dodge();
        Battle().battleDamagePoolManager->StartDmg(chara, std::move(popUp));
    }

    int CountPopUps(const CharacterInfo* chara) const override {
        const auto& pool = *Battle().battleDamagePoolManager;
        return chara ? pool.GetUseListCount(FigureOf(*chara).battleGridObject.point2D) : pool.GetUseListCount();
    }

    void PlayMotion(CharacterInfo& chara, eCharacterAnimationType motion, bool showWeapon) override {
        if (!FigureOf(chara).battleCharacterController) return;
        FigureOf(chara).battleCharacterController->AnimationStart(motion, showWeapon);
        if (motion == eCharacterAnimationType::down && !IsOpening()) PlayOnce(FallSound(chara));
    }

    void ShowEffect(EffectLabel effect, eCharacterType userSide, const CharacterInfo& target, bool isHeard) override {
        Battle().CreateEffect(effect, userSide, target.characterType, target.BtlPosX, target.BtlPosY, isHeard);
    }

    void Shake() override {
        GameSystem::I()->SetVibration(GlobalDefine::BATTLE_VIBRATION_TIME);
        Battle().SetVibration(GlobalDefine::BATTLE_QUAKE_TIME);
        PlayOnce(criticalSound);
    }

    void ShowCombatant(CharacterInfo& chara) override {
        if (IsMember(chara)) {
            BattleStatusWindowManager::I()->SetChara(chara.saveParam.fID, &chara);
            BattleStatusWindowManager::I()->SetBalloon(chara.saveParam.fID, false);
        }
        const BattleGridSet* cell = Battle().FindCell(chara.characterType, chara.BtlPosX, chara.BtlPosY);
        if (!cell) return Log::Error("[BattleManager] {} has no cell", MCharaParam::GetNameEn(chara));
        BattleCharacterController& figure = CreateFigure(chara);
        figure.Setup(cell->point2D, cell->point3D, chara);
        if (!IsOpening()) figure.FadeIn();
        Battle().SetHpGauge(chara, chara.saveParam.hpNow, HpMax(chara));
    }

    void HideEnemy(CharacterInfo& enemy, bool hasFled) override {
        if (!FigureOf(enemy).battleCharacterController) return;
        Battle().DelHpGauge(enemy);
        hasFled ? FigureOf(enemy).battleCharacterController->RunAway()
                : FigureOf(enemy).battleCharacterController->FadeOut();
        PlayOnce(hasFled ? fleeSound : FallSound(enemy));
    }

    void UpdateGauges(CharacterInfo& chara) override {
        if (const auto& cell = FigureOf(chara).battleGridObject.point2D)
            cell->hpGuageCon->SetHp(chara.saveParam.hpNow, HpMax(chara), true);
        if (IsMember(chara)) BattleStatusWindowManager::I()->SetChara(chara.saveParam.fID, &chara);
    }

    void SetBalloon(const CharacterInfo& member, bool shown) override {
        BattleStatusWindowManager::I()->SetBalloon(member.saveParam.fID, shown);
    }

    void DeactivateStatusWindow(const CharacterInfo& member) override {
        BattleStatusWindowManager::I()->SetWindowActive(member.saveParam.fID, false);
    }

    void ShowNotice(const qLanguageText& text, std::string_view icon) override {
        Battle().uiFuncWindowManager->SetParam(text, std::string(icon), -1);
    }

    void ShowStolenGoods(EnemyLabel enemy, std::function<void()> take) override {
        using Text = SystemStringLabel;
        DialogMessageManager& dialog = *DialogMessageManager::I();
        const db::Enemy& row = Rules::Row(enemy);
        dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
        if (row.StealItem) dialog.objectAreaMiddle->SetParam(Text::BOX_CATEGORY_ITEM, row.StealItem, 1);
        if (row.StealParts) dialog.objectAreaMiddle->SetParam(Text::BOX_CATEGORY_PARTS, row.StealParts, 1);
        if (row.StealRune) dialog.objectAreaMiddle->SetParam(Text::BOX_CATEGORY_RUNE, row.StealRune, 1);
        const auto onTap = [take = std::move(take)] {
            PlaySound(Sound::confirm);
            DialogMessageManager::I()->EndDialog();
            take();
        };
        dialog.StartDialog(Text::LABEL_DIALOG_GET_TITLE, {&Battle(), onTap}, false);
    }

    bool IsDialogOpen() const override { return !BattleManager::DialogCloses().condition(); }

    void OpenLibrary(CharacterInfo& enemy) override { BattleNameWindowManager::I()->LibraryOpen(enemy); }
    bool IsLibraryOpen() const override { return BattleNameWindowManager::I()->IsInfoOpen(); }
};

}  // namespace

BattleView& BattleScreenView() {
    static ScreenView view;
    return view;
}
