#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/objects/life.h"

class Clock;
class Component;
class RoutineHandle;

// What a routine may wait for; each of them lasts at least one frame, but for a condition that already holds.
struct NextFrame {};
struct WaitFrames {
    int count;
};
struct WaitSeconds {  // of scaled game time
    double seconds;
};
struct WaitUntil {  // tested at once, then once a frame
    std::function<bool()> condition;
};

// A timed sequence, written as straight-line code:
//
//     Routine Page::Open() {
//         ShowFrame();
//         co_await NextFrame();
//         co_await ShowCards();      // another routine, run to its end
//     }
//
// Component::StartRoutine runs its first step within the call, then one step a frame. It ends early with its host
// (destroyed or inactive) and with the object whose member function it is; whoever awaits it then goes on. Parameters
// go by value, and a capturing lambda must never be one: both would be gone by the second step.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Frame frame) : m_Frame(frame) {}
    Routine(Routine&& other) noexcept : m_Frame(std::exchange(other.m_Frame, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_Frame, other.m_Frame);
        return *this;
    }
    ~Routine() {
        if (m_Frame) m_Frame.destroy();
    }

    // Returns false once it has ended, by itself or because its owner is gone.
    bool Step();

    // Destroys every nested routine whose owner was destroyed; called before the owner's memory is freed.
    void DropOrphans();
    bool OwnerDied() const;

private:
    Frame m_Frame;
};

struct Routine::promise_type {
    // The promise sees the routine's arguments, for a member function its object first: that one is the owner.
    template <class... Args>
    explicit promise_type(Args&&... args) {
        if constexpr (sizeof...(Args) > 0) BindOwner(args...);
    }

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    [[noreturn]] void unhandled_exception() { std::terminate(); }

    struct Wait {
        bool ready;
        bool await_ready() const noexcept { return ready; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const noexcept {}
    };

    Wait await_transform(NextFrame) { return {false}; }
    Wait await_transform(WaitFrames wait);
    Wait await_transform(WaitSeconds wait);
    Wait await_transform(WaitUntil wait);
    Wait await_transform(Routine routine);
    Wait await_transform(const RoutineHandle& handle);

    bool StillWaiting();

    Life owner;                       // empty for a free function
    Routine nested;                   // the one it waits for
    std::function<bool()> condition;  // goes on once it is true
    double wakeAt = 0;                // scaled time
    int frames = 0;                   // left to wait

private:
    template <class First, class... Rest>
    void BindOwner(First& first, Rest&...) {
        if constexpr (std::derived_from<First, Living>) owner = first.GetLife();
    }
};

// A started routine. Holding the handle does not keep it running.
class RoutineHandle {
public:
    struct Run {
        Life host;
        const Component* component = nullptr;  // null: hosted by the world itself
        int timesOff = 0;  // of the host's object at the start: any switching off since ends the routine
        Routine routine;
        long startedIn = 0;  // frame
        bool ended = false;
        bool stepping = false;
    };

    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<Run> run) : m_Run(std::move(run)) {}

    bool IsRunning() const;
    void Stop();

private:
    std::shared_ptr<Run> m_Run;
};

// All running routines, stepped in the order in which they were started.
class Routines {
public:
    RoutineHandle Start(const Component* host, Routine routine);
    void StepAll();
    void Sweep(bool somebodyDied);  // at the end of a frame, before destroyed objects are freed
    std::size_t Count() const { return m_List.size(); }
    void Clear();

private:
    void StepOne(RoutineHandle::Run& run);

    std::vector<std::shared_ptr<RoutineHandle::Run>> m_List;
    bool m_SomeEnded = false;
};
