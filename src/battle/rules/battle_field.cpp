/*
 * Sets up a battle and answers simple questions about it. The constructor makes the new battle the
 * current one, which the rules reach through I(), and reserves the AI's work lists. CreateEnemy
 * builds an enemy from its table row and the battle owns it, while CreatePlayer prepares a member
 * that belongs to the caller. Both place the combatant on the grid, roll its speed and enter it in
 * its side's list before the view shows it.
 */
#include "battle/rules/battle_field.h"

#include "battle/rules/common/terms.h"
#include "engine/base/text/log.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "tables/Enemy.h"
#include "tables/EnemyPoint.h"
#include "tables/Skill.h"

using namespace BattleRules;

namespace {

BattleField* current = nullptr;

// One silent view serves every battle that is created without a screen. It is static, so it
// outlives them as the constructor requires.
BattleView& SilentView() {
    static BattleView view;
    return view;
}

// Returns the percentage by which a combatant's speed differs in this battle.
int RollSpeed() {
    constexpr std::array thresholds{5, 15, 30, 70, 85, 95};
    // The index is the number of thresholds that the draw has reached: 3 gives 0, 15 gives 2, 50
    // gives 3 and 95 gives 6. The speed table therefore needs seven entries.
    const auto index = std::ranges::upper_bound(thresholds, Draw(0, 100)) - thresholds.begin();
    return GlobalDefine::BATTLE_SPEED_VALUE[static_cast<std::size_t>(index)];
}

// The reverse of x + 3 * y: cell 5 is x 2, y 1.
void PutOnCell(CharacterInfo& chara, int cell) {
    chara.battleNo = cell;
    chara.BtlPosX = cell % 3;
    chara.BtlPosY = cell / 3;
}

void Equip(CharacterInfo& enemy, const db::Enemy& row) {
    // The order of the pieces is the order of the equipment slots. Only an empty right hand gets a
    // substitute.
    const std::array pieces{row.EquipRight ? row.EquipRight : EquipLabel::EQUIP_NOWEAPON,
                            row.EquipLeft,
                            row.EquipHead,
                            row.EquipBody,
                            row.EquipFoot,
                            row.EquipAccessory};
    for (std::size_t slot = 0; slot < pieces.size(); ++slot) enemy.saveParam.equip[slot] = {.label = pieces[slot]};
}

void Teach(CharacterInfo& enemy, const db::Enemy& row) {
    const auto& levels = Game().mapMode == MAP_MODE::HARD ? row.HardLv : row.NormalLv;
    for (int i = 0; i < std::ssize(row.Skill); ++i) {
        const SkillLabel skill = row.Skill[i];
        // An empty slot or a level of 0 in the current difficulty means that the enemy lacks the
        // skill.
        if (!skill || levels[i] <= 0) continue;
        enemy.saveParam.skillList.Add(skill, levels[i]);
        // Relies on Add having just put the skill at the end of the list. A passive skill needs a
        // blank slot; without one it stays known, but is not equipped.
        if (!IsPassive(Row(skill)))
            enemy.battleActiveSkillList.push_back(enemy.saveParam.skillList.back());
        else if (const int slot = MCharaParam::GetBlankPassiveSlot(enemy, skill); slot >= 0)
            enemy.saveParam.passiveSkill[static_cast<std::size_t>(slot)] = skill;
    }
}

// A slot that never drops anything counts as known from the first meeting.
void RecordMeeting(const db::Enemy& row) {
    using enum MBook::eBookMons;
    MBook::Set(row.EnemyLabel, ENCNT);
    for (std::size_t slot = 0; const auto bit : {DROP1, DROP2, DROP3})
        if (row.DropPar[slot++] == 0) MBook::Set(row.EnemyLabel, bit);
}

// A member who enters fallen gets no upkeep, so nothing else would clear what its last battle left.
void ForgetLastBattle(CharacterInfo& member) {
    member.battleFuncParam.Initialize();
    member.muscleCount = member.escapeCount = 0;
    member.turnFunc = member.guard = member.gatsNG = member.setGuats = false;
    member.damageList.clear();
    member.damageListWait = 0;
}

}  // namespace

BattleField::BattleField() : BattleField(SilentView()) {}

BattleField::BattleField(BattleView& shown) : view(shown) {
    // The newest battle replaces any earlier one as the current battle.
    current = this;

    // Room for every skill on every cell, so that no decision of the AI allocates.
    constexpr std::size_t cells = 9, skills = SkillLabel::Num;
    for (auto* list : SkillLists()) list->reserve(skills);
    for (auto* list : {&aiPlayerList, &aiEnemyList, &targetList.charaList}) list->reserve(2 * cells);
    aiTargetList.list.reserve(skills * cells);
}

BattleField::~BattleField() {
    // An older battle may be destroyed after a newer one was created, and must not clear the newer
    // one's pointer.
    if (current == this) current = nullptr;
}

BattleField* BattleField::I() { return current; }

CharacterInfo* BattleField::CreateEnemy(EnemyLabel label, int pos, int lv) {
    if (!label) {
        Log::Error("[BattleManager] CreateEnemy：：召喚ラベルがNONEです");
        return nullptr;
    }
    const db::Enemy& row = Row(label);
    // One boss makes it a boss battle for good, which rules out escape and switches the members'
    // AI percentages.
    bossBattle = bossBattle || row.BossFlag;

    // Growing a deque at its end does not move its elements, so the pointers in the other lists
    // stay valid when more enemies are summoned.
    CharacterInfo& enemy = m_Enemies.emplace_back();
    enemy.characterType = eCharacterType::Enemy;
    enemy.enemyLabel = label;
    enemy.dID = enemy.saveParam.fID = pos;
    enemy.saveParam.lv = lv;
    enemy.saveParam.sName = row.CharacterName.Text();
    PutOnCell(enemy, pos);
    // Read before equipment and skills are given: those raise the maximum, but not the starting value.
    enemy.saveParam.hpNow = GetParam(enemy, HpMax);
    enemy.saveParam.mpNow = GetParam(enemy, MpMax);
    enemy.battleSpeed = RollSpeed();
    enemy.stilItemHave = true;
    Equip(enemy, row);
    Teach(enemy, row);
    RecordMeeting(row);

    // Entered and shown only now, when HP, equipment and skills are complete.
    enemyList.push_back(&enemy);
    view.ShowCombatant(enemy);
    return &enemy;
}

void BattleField::CreatePlayer(CharacterInfo& member) {
    ForgetLastBattle(member);
    PutOnCell(member, MFunc::GetFormationMapPos(Game().selectFormation, member.saveParam.fID + 1));
    member.battleSpeed = RollSpeed();
    member.deadFlag = !IsStanding(member);
    MCharaParam::PlayerSkillSet(member, true);
    // One member with the skill is enough, and later members cannot take the advantage away again.
    haveAnalize = haveAnalize || MCharaParam::isPassiveSkillEquip(member, SKILL_109_TAMER_ENEMYINFO) ||
                  (DebugSwitch(eDebugType::HpBarOpen) && Ports::System::debugMode());

    playerList.push_back(&member);
    view.ShowCombatant(member);
    // Must follow ShowCombatant, which creates the model that plays the motion.
    if (member.deadFlag) view.PlayMotion(member, eCharacterAnimationType::down, false);
}

bool BattleField::GetEscapeEnable() const {
    // The label is tested before its row is looked up, so a battle without an enemy point depends
    // on the boss flag alone.
    return !bossBattle && !(Game().enemyPointLabel && Row(Game().enemyPointLabel).NoEscapeFlag);
}

const std::vector<CharacterInfo*>& BattleField::Side(eCharacterType side) const {
    return side == eCharacterType::Player ? playerList : enemyList;
}

int BattleField::CountStanding(eCharacterType side) const {
    return static_cast<int>(std::ranges::count_if(Side(side), [](const auto* chara) { return IsStanding(*chara); }));
}
