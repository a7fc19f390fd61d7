#include "panels/members/member_fill.h"

#include "rules/game.h"
#include "rules/growth.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "tables/ExpTable.h"
#include "tables/Job.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/ui_gauge.h"

namespace Panel {

namespace {

void SetPoints(Label* nowText, Label* maxText, UIGauge& gauge, int now, int max, bool low) {
    SetAmount(nowText, now, low);
    if (maxText) maxText->SetNumber(max);
    gauge.SetGuage(now, max);
}

}  // namespace

void SetFace(Image* image, const CharacterInfo& member, int type) {
    const auto& param = member.saveParam;
    SetIcon(image, MFunc::GetFaceFileName(Rules::Row(param.mainJob), param.gen, type, member.dID == 0));
}

void SetJobName(Label* text, JobLabel job) {
    if (job == JobLabel::NONE) return LabelSetText(text, SystemStringLabel::TEXT_HYPHEN5);
    LabelSetText(text, Rules::Row(job).JobName);
}

void SetExperience(Label* text, UIGauge& gauge, const CharacterInfo& member) {
    if (IsAtTopLevel(member)) {
        text->SetNumber(0);
        return gauge.SetGuage(100, 100);
    }
    const auto& param = member.saveParam;
    const int needed = Rules::Row(static_cast<ExpTableLabel>(param.lv + 1)).NextPoint;
    text->SetNumber(needed - param.exp);
    gauge.SetGuage(param.exp, needed);
}

void SetHp(Label* nowText, Label* maxText, UIGauge& gauge, const CharacterInfo& member) {
    SetPoints(nowText, maxText, gauge, member.saveParam.hpNow, MCharaParam::GetParam(member, CharaParamType::HpMax),
              MBattle::CheckDying(member));
}

void SetMp(Label* nowText, Label* maxText, UIGauge& gauge, const CharacterInfo& member) {
    SetPoints(nowText, maxText, gauge, member.saveParam.mpNow, MCharaParam::GetParam(member, CharaParamType::MpMax),
              MBattle::CheckDyingMp(member));
}

bool IsAtTopLevel(const CharacterInfo& member) { return member.saveParam.lv >= Rules::LevelMax; }

}  // namespace Panel
