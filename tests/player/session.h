#pragma once

#include <deque>
#include <stdexcept>

#include "core/game/global_param.h"
#include "pilot/pilot.h"
#include "player/journal.h"

class ScrollView;

// Thrown when the play cannot go on.
struct Stuck : std::runtime_error {
    using runtime_error::runtime_error;
};

// Thrown to end the program in the middle of whatever the player is doing, who then continues from the last save.
struct Quit {};

// One run of the program in the hands of the player: the pilot's gestures at a human pace, with a watchdog, layout
// checks and pictures.
class Session final : public Pilot {
public:
    explicit Session(Journal& journal) : journal(journal) {}

    // The player reads the game, and changes it only through the input layer.
    static const GlobalParam& Game() { return *GlobalParam::I(); }

    // Reads scripts, agrees to dialogs and fights battles until the player is in control again, or the credits run.
    void Proceed();

    // Each acts, then proceeds.
    void Press(std::string_view path);
    bool PressIfPossible(std::string_view path);
    void Back();
    // Taps a row until the condition holds: the first tap may only select it.
    void Choose(Object& row, const std::function<bool()>& isChosen);
    void Choose(std::string_view path, const std::function<bool()>& isChosen);

    // Drags the list below that path until it shows the row. Fails if there is none.
    Object& RowAt(std::string_view list, int index);
    Object& RowNamed(std::string_view list, const std::string& name);

    void ScrollTo(const Object& object);  // in a scroll view

    void SetQuantity(int count);  // in the open quantity window, as far as it goes
    bool CanPress(std::string_view path) const { return FindPressable(path) != nullptr; }

    // Ticks a deed off the checklist, or fails if it did not have its effect.
    void Confirm(Deed deed, bool hadEffect);
    bool IsNew(Deed deed) const { return journal.checklist.IsNew(deed); }
    bool IsDue(Deed deed) const { return journal.checklist.IsDue(deed); }

    // Checks the layout of the screen, which must be at rest, and takes a picture the first time for each name.
    void Look(std::string_view name);
    void Photograph(std::string_view name);
    void Pause(double seconds) { Frames(static_cast<int>(seconds / frame)); }
    [[noreturn]] void Fail(const std::string& why) override;

    Journal& journal;
    bool wasDefeated = false;  // a battle was lost and the last save loaded; the caller clears it

private:
    void AfterFrame() override;
    std::size_t Fingerprint() const;
    Object* FindPressable(std::string_view path) const;
    Object* FindRow(std::string_view list, const std::function<int(Object& row)>& compare);
    void Scroll(const ScrollView& view, float direction);
    bool HandleInterruption();
    void AnswerDialog();
    void ReadOn();
    std::string ScreenName() const;

    long m_Frames = 0, m_LastAdvance = 0;
    std::deque<std::size_t> m_RecentStates;  // one a second
};
