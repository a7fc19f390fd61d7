/*
 * Plays the clips found on an object and below it. Play gathers them and sets them waiting, and
 * StepAll then moves each enabled timeline on, taking its clips from waiting through running to
 * over. A timeline stops by itself when no clip is left that is not over.
 */
#include "engine/stage/timeline.h"

#include "engine/base/object.h"
#include "engine/stage/running_list.h"

#include <algorithm>

namespace {

RunningList<Timeline> g_Running;

void Collect(const Object& tree, std::vector<Ref<TimelineClip>>& clips) {
    for (const auto& component : tree.Components())
        if (auto* clip = dynamic_cast<TimelineClip*>(component.get())) clips.emplace_back(clip);
    for (const auto& child : tree.Children()) Collect(*child, clips);
}

}  // namespace

void Timeline::OnEnable() { g_Running.Add(this); }
void Timeline::OnDisable() { g_Running.Remove(this); }

void Timeline::StepAll(float seconds) {
    g_Running.Each([seconds](Timeline& timeline) { timeline.Step(seconds); });
}

void Timeline::Play() {
    m_Clips.clear();
    Collect(GetObject(), m_Clips);
    m_Time = 0;
    m_Playing = m_Fresh = true;
    for (const auto& clip : m_Clips) {
        clip->m_State = TimelineClip::Waiting;
        clip->OnTimelineStart();
    }
}

void Timeline::Step(float seconds) {
    if (!m_Playing) return;
    // The first step after Play adds no time, so a clip that starts at 0 gets its first frame at
    // 0.
    if (!std::exchange(m_Fresh, false)) m_Time += seconds;
    bool goesOn = false;
    for (const auto& clip : m_Clips) {
        if (!clip || clip->m_State == TimelineClip::Over) continue;
        const float time = m_Time - clip->start;
        if (time >= 0 && clip->m_State == TimelineClip::Waiting) {
            clip->m_State = TimelineClip::Running;
            clip->OnClipStart();
        }
        // A long step cannot jump over a clip: with start 2 and duration 1, a step from 1.9 to 3.5
        // starts it, gives it the frame at 1 and ends it.
        if (time >= 0) clip->OnClipFrame(std::min(time, clip->duration));
        if (time >= clip->duration) clip->m_State = TimelineClip::Over;
        goesOn = goesOn || clip->m_State != TimelineClip::Over;
    }
    m_Playing = goesOn;
}
