#include "engine/base/objects/routine.h"

#include <algorithm>

#include "engine/base/objects/object.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"

namespace {

bool HostRuns(const RoutineHandle::Run& run) {
    if (!run.component) return true;
    return run.host.Alive() && run.component->GetObject().IsActiveInHierarchy() &&
           run.component->GetObject().TimesSwitchedOff() == run.timesOff;
}

}  // namespace

bool Routine::OwnerDied() const {
    return m_Frame && !m_Frame.promise().owner.Empty() && !m_Frame.promise().owner.Alive();
}

bool Routine::Step() {
    if (!m_Frame || m_Frame.done() || OwnerDied()) return false;
    if (m_Frame.promise().StillWaiting()) return true;
    m_Frame.resume();
    return !m_Frame.done();
}

void Routine::DropOrphans() {
    if (!m_Frame) return;
    auto& nested = m_Frame.promise().nested;
    if (nested.OwnerDied())
        nested = Routine();
    else
        nested.DropOrphans();
}

bool Routine::promise_type::StillWaiting() {
    if (nested.m_Frame) {
        if (nested.Step()) return true;
        nested = Routine();
    }
    frames = std::max(frames - 1, 0);
    if (frames > 0) return true;
    if (wakeAt > 0) {
        if (World::Current().clock.Time() < wakeAt) return true;
        wakeAt = 0;
    }
    if (condition) {
        if (!condition()) return true;
        condition = nullptr;
    }
    return false;
}

Routine::promise_type::Wait Routine::promise_type::await_transform(WaitFrames wait) {
    frames = wait.count;
    return {wait.count <= 0};
}

Routine::promise_type::Wait Routine::promise_type::await_transform(WaitSeconds wait) {
    // Summed frame times miss a round number by a rounding error; that must not cost a frame.
    constexpr double slack = 1e-6;
    wakeAt = World::Current().clock.Time() + wait.seconds - slack;
    return {false};
}

Routine::promise_type::Wait Routine::promise_type::await_transform(WaitUntil wait) {
    if (wait.condition()) return {true};
    condition = std::move(wait.condition);
    return {false};
}

Routine::promise_type::Wait Routine::promise_type::await_transform(Routine routine) {
    if (!routine.Step()) return {true};
    nested = std::move(routine);
    return {false};
}

Routine::promise_type::Wait Routine::promise_type::await_transform(const RoutineHandle& handle) {
    return await_transform(WaitUntil{[handle] { return !handle.IsRunning(); }});
}

bool RoutineHandle::IsRunning() const {
    return m_Run && !m_Run->ended && HostRuns(*m_Run) && !m_Run->routine.OwnerDied();
}

void RoutineHandle::Stop() {
    if (!m_Run) return;
    m_Run->ended = true;
    if (!m_Run->stepping) m_Run->routine = Routine();  // one that stops itself runs on to its next wait
}

void Routines::StepOne(RoutineHandle::Run& run) {
    if (run.stepping) return;
    if (run.ended || !HostRuns(run)) {
        run.ended = true;
    } else {
        run.stepping = true;
        const bool goesOn = run.routine.Step();
        run.stepping = false;
        run.ended = run.ended || !goesOn;
    }
    if (!run.ended) return;
    run.routine = Routine();
    m_SomeEnded = true;
}

RoutineHandle Routines::Start(const Component* host, Routine routine) {
    auto run = std::make_shared<RoutineHandle::Run>();
    if (host) {
        run->host = host->GetLife();
        run->component = host;
        run->timesOff = host->GetObject().TimesSwitchedOff();
        if (!host->GetObject().IsActiveInHierarchy())
            Log::Warning("A routine was started on \"{}\", which is switched off: it never runs",
                         host->GetObject().Name());
    }
    run->routine = std::move(routine);
    run->startedIn = World::Current().clock.FrameCount();
    m_List.push_back(run);
    StepOne(*run);
    return RoutineHandle(run);
}

void Routines::StepAll() {
    const long now = World::Current().clock.FrameCount();
    for (std::size_t i = 0; i < m_List.size(); ++i) {
        if (m_List[i]->startedIn == now) break;  // the rest was started later still
        const auto run = m_List[i];              // the list may grow while it runs
        StepOne(*run);
    }
}

void Routines::Sweep(bool somebodyDied) {
    if (somebodyDied)
        for (const auto& run : m_List) {
            if (!HostRuns(*run) || run->routine.OwnerDied()) {
                run->ended = m_SomeEnded = true;
                run->routine = Routine();
            } else {
                run->routine.DropOrphans();
            }
        }
    if (!std::exchange(m_SomeEnded, false)) return;
    std::erase_if(m_List, [](const auto& run) { return run->ended; });
}

void Routines::Clear() {
    const auto dying = std::move(m_List);
    m_List.clear();
    for (const auto& run : dying) {
        run->ended = true;
        run->routine = Routine();
    }
}
