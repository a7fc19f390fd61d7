/*
 * Plays clips against one running time: Play gathers them afresh and sets them waiting, and Step
 * moves each through running to over, until none is left.
 */
#include "engine/stage/animation/timeline.h"

#include <algorithm>

#include "engine/base/objects/world.h"

namespace {

void Collect(const Object& tree, std::vector<Ref<TimelineClip>>& clips) {
    for (const auto& component : tree.Components())
        if (auto* clip = dynamic_cast<TimelineClip*>(component.get())) clips.emplace_back(clip);
    for (const auto& child : tree.Children()) Collect(*child, clips);
}

}  // namespace

void Timeline::Play() {
    m_Clips.clear();
    Collect(GetObject(), m_Clips);
    m_Time = 0;
    m_Fresh = true;
    // A second Play while running restarts the clips without registering Step twice.
    if (!std::exchange(m_Playing, true)) World::Current().StepInPhase<&Timeline::Step>(Phase::Timeline, *this);
    for (const auto& clip : m_Clips) {
        clip->m_State = TimelineClip::Waiting;
        clip->OnTimelineStart();
    }
}

bool Timeline::Step() {
    // The first step adds nothing, so a clip that starts at 0 sees time 0.
    if (!std::exchange(m_Fresh, false)) m_Time += World::Current().clock.Delta();
    bool goesOn = false;
    for (const auto& clip : m_Clips) {
        if (!clip || clip->m_State == TimelineClip::Over) continue;
        const float time = m_Time - clip->start;
        if (time >= 0 && clip->m_State == TimelineClip::Waiting) {
            clip->m_State = TimelineClip::Running;
            clip->OnClipStart();
        }
        // One slow step may do it all: if m_Time jumps from 0.9 to 2, a clip at 1 lasting 0.5
        // starts, gets 0.5 and is over.
        if (time >= 0) clip->OnClipFrame(std::min(time, clip->duration));
        if (time >= clip->duration) clip->m_State = TimelineClip::Over;
        goesOn = goesOn || clip->m_State != TimelineClip::Over;
    }
    return m_Playing = goesOn;
}
