/*
 * Runs the two battle test scenes, one for skills and one for single effects. The base class binds
 * the buttons, keeps the user's side and records the effects it creates. OnPlay starts a Play
 * routine and keeps its handle in m_Playing. OnStop is the common end, reached by the stop button
 * or by the routine itself: it clears the effects, puts the stage back in place and enables the
 * play button again.
 */
#include "debug/test_scenes/battle_stage.h"

#include "core/scenes/scene_functions.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"
#include "rules/game.h"
#include "tables/Effect.h"
#include "tables/Equip.h"
#include "tables/Skill.h"
#include "tables/SystemStringLabel.h"

using Rules::Row;

namespace {

// The next or the previous label of a table, cycling past NONE.
template <class Label>
Label Cycled(Label label, int direct) {
    constexpr int last = Label::Num - 1;
    // With last = 9, a step of +1 from 9 gives 10 and wraps to 1, and a step of -1 from 1 gives 0
    // and wraps to 9. A step of 0 returns the label as it is, even NONE.
    const int next = label + direct;
    return static_cast<Label>(direct == 0 ? next : next < 1 ? last : next > last ? 1 : next);
}

bool IsPlayer(eCharacterType side) { return side == eCharacterType::Player; }

}  // namespace

void BattleTestStage::Start() {
    previousButton->SetCallback({this, &BattleTestStage::OnLabelChange}, -1);
    nextButton->SetCallback({this, &BattleTestStage::OnLabelChange}, +1);
    BindPair(PlayButtons, {this, &BattleTestStage::OnPlay}, {this, &BattleTestStage::OnStop});
    BindPair(UserButtons, {this, &BattleTestStage::OnUsePlayer}, {this, &BattleTestStage::OnUseEnemy});
    // A step of 0 shows the present row, and the two calls after it bring the play and user
    // buttons into a state that matches the fields.
    OnLabelChange(0);
    OnStop();
    OnUsePlayer();
}

void BattleTestStage::OnStop() {
    m_Playing.Stop();
    // The list is emptied by the exchange before its effects are destroyed, so a second OnStop
    // finds nothing left to destroy.
    for (const auto& effect : std::exchange(m_CreateList, {})) World::Current().Destroy(effect.Get());
    // A shake that is cut short would otherwise leave the stage off its place.
    vibrationObject->place.position = {0, 0, 0};
    DisableOne(PlayButtons, false);
}

void BattleTestStage::BindPair(ButtonPair pair, Callback<> first, Callback<> second) {
    buttonSet[pair]->SetCallback(std::move(first));
    buttonSet[pair + 1]->SetCallback(std::move(second));
}

// Exactly one button of the pair stays usable. For PlayButtons, true means playing: play is
// disabled and stop enabled.
void BattleTestStage::DisableOne(ButtonPair pair, bool first) {
    buttonSet[pair]->SetInterractable(!first);
    buttonSet[pair + 1]->SetInterractable(first);
}

void BattleTestStage::Choose(eCharacterType& choice, eCharacterType side, ButtonPair pair) {
    choice = side;
    // The button of the chosen side is both disabled and highlighted, so only the other side can
    // be pressed.
    DisableOne(pair, IsPlayer(side));
    buttonSet[pair]->SetSelectEffect(IsPlayer(side));
    buttonSet[pair + 1]->SetSelectEffect(!IsPlayer(side));
}

void BattleTestStage::CreateEffect(EffectLabel label, eCharacterType targetType) {
    Object* effect = MFunc::CreateEffect(label, m_UseType, IsPlayer(targetType) ? playerGridObject : enemyGridObject);
    // A label may yield no object, and then there is nothing to mirror or to destroy later.
    if (!effect) return;
    if (IsPlayer(m_UseType)) effect->place.scale.x *= -1;  // like the party's figures
    m_CreateList.push_back(effect);
}

void BattleSkillTest::Start() {
    BattleTestStage::Start();
    // This pair takes indices 4 and 5, so buttonSet needs six entries in this scene, while the
    // base class uses the first four.
    BindPair(TargetButtons, {this, &BattleSkillTest::OnTargetPlayer}, {this, &BattleSkillTest::OnTargetEnemy});
    OnTargetEnemy();
    const db::Equip& weapon = Row(haveWeapon);
    playerFigure->SetWeaponImage(MItem::GetEquipAnimationType(weapon.EquipCategory), weapon.WeaponName);
}

void BattleSkillTest::OnLabelChange(int direct) {
    skillLabel = Cycled(skillLabel, direct);
    GlobalDefine::LabelSetText(nameText, Row(skillLabel).SkillName);
}

void BattleSkillTest::OnPlay() {
    DisableOne(PlayButtons, true);
    m_Playing = StartRoutine(Play());
}

Routine BattleSkillTest::Play() {
    co_await PresentAction(ActionScript::OfSkill(skillLabel), Stage());
    // Returns both figures to their waiting animation, which OnStop does not do.
    for (const auto& figure : {playerFigure, enemyFigure}) figure->AnimationStart(eCharacterAnimationType::wait, false);
    OnStop();
}

ActionStage BattleSkillTest::Stage() {
    const Ref<BattleDamageController> popUp = IsPlayer(m_TargetType) ? playerDamageController : enemyDamageController;
    ActionStage stage;
    stage.user = IsPlayer(m_UseType) ? playerFigure : enemyFigure;
    stage.side = m_UseType;
    stage.weapon = haveWeapon;
    // When the user targets its own side, the opponent stays unset. With Player for both, the
    // damage still appears, on the player's pop-up.
    if (m_TargetType != m_UseType) stage.opponent = IsPlayer(m_TargetType) ? playerFigure : enemyFigure;
    stage.showEffect = [this](EffectLabel label, EffectPlace place) {
        CreateEffect(label, place == EffectPlace::User ? m_UseType : m_TargetType);
    };
    // No damage is calculated: the pop-up shows the values set in the scene. It is captured by
    // copy, because Stage has returned by the time the action calls this.
    stage.strike = [this, popUp] {
        popUp->StartDmg(damageParam, static_cast<DamageColorType>(damageType), damageAnimation, damageCritical,
                        SystemStringLabel::NONE);
        return true;
    };
    stage.isStriking = [popUp] { return popUp->GetActive(); };
    return stage;
}

void BattleEffectTest::OnLabelChange(int direct) {
    effectLabel = Cycled(effectLabel, direct);
    // Stepping skips NONE, so this shows only if the scene starts with that label.
    if (!effectLabel) return nameText->SetText("None Data");
    nameText->SetText(std::string(NameOf(effectLabel)));
    Log::Notice("{} DataLoad", NameOf(effectLabel));
}

void BattleEffectTest::OnPlay() {
    OnStop();
    DisableOne(PlayButtons, true);
    m_Playing = StartRoutine(Play());
}

Routine BattleEffectTest::Play() {
    const db::Effect& row = Row(effectLabel);
    Log::Notice("EffectFileLoad :: {}", row.FilePath[IsPlayer(m_UseType) ? 0 : 1]);
    CreateEffect(effectLabel, IsPlayer(m_UseType) ? eCharacterType::Enemy : eCharacterType::Player);
    ScreenShake shake;
    shake.Start(row.VibrationTime, {row.VibrationWidth, row.VibrationHeight}, row.VibrationDelay);

    const Clock& clock = World::Current().clock;
    const double began = clock.RealTime();
    // A MaxTime of -1 plays until the stop button is pressed. Otherwise a value of 2 keeps the
    // loop going until more than 2 seconds have passed.
    while (row.MaxTime == -1 || clock.RealTime() - began <= row.MaxTime) {
        shake.Step(*vibrationObject);
        co_await NextFrame();
    }
    OnStop();
}
