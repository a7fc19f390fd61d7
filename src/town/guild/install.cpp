#include "town/install.h"

#include "engine/base/templates/template_binder.h"
#include "town/guild/town_01_controller.h"
#include "town/guild/town_01_state_job.h"
#include "town/guild/town_01_state_quest.h"
#include "town/guild/town_01_state_skill.h"

void InstallGuild() {
    RegisterComponents<Town_01_Controller, Town_01_State_Quest, Town_01_State_Skill, UIScrollListChild_SkillGuild,
                       Town_01_State_Job, UIJobChangeSlot, UIJobChangeSelect, UIJobChangeStatus>();
}
