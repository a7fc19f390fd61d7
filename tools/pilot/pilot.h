#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/objects/world.h"
#include "engine/base/storage/preferences.h"
#include "engine/base/text/language.h"
#include "engine/stage/input/controls.h"

// The prepared games that a run can begin with: see prepared_games.h.
enum class PreparedGame { NewParty, LateGame };

// Runs the whole program with its real packages, without a window or sound, at 30 frames to a simulated second, and
// acts through the input layer as a player does. There is one at a time. Needs the project's folder as the working
// directory and the packages in build/packages.
//
// Objects are addressed by a path of names, "Dialog/Yes". Each name may be any depth below the one before, and only
// active objects count. "Row#2" is the third match on the screen, counted from the top, then from the left.
class Pilot {
public:
    static constexpr double frame = 1.0 / 30;

    struct Setup {
        Language language = Language::EN;    // of the device
        bool debugMode = false;              // the build flag DEBUG_MODE
        std::string debugScene;              // the setting: where a debug build starts instead of the title
        std::filesystem::path playerFolder;  // keeps saves and options between runs; empty: they stay in memory
    };

    Pilot();
    virtual ~Pilot();

    // Starts the program and waits until its first scene accepts a tap.
    void Start(const Setup& setup);
    // Puts a prepared game in place of the running one; the screen stays the title until Open. Starts the program first
    // if necessary.
    void Begin(PreparedGame game);
    // Changes to a scene, such as "Town_05" or "Grassland_A01", and waits until it accepts input.
    void Open(std::string_view scene);

    void Frames(int count, double seconds = frame);
    std::chrono::nanoseconds LastFrameTime() const { return m_LastFrameTime; }  // real time
    // Each returns false, after calling Fail, when so many seconds of the game pass first.
    bool WaitUntil(const std::function<bool()>& condition, std::string_view what, double seconds = 30);
    bool WaitFor(std::string_view path, double seconds = 30);
    bool Settle();  // until no scene, fade or screen state is changing, and panels have finished moving

    // Taps wait up to five seconds for a target that can be hit, and return two frames after the release.
    bool Tap(std::string_view path);
    bool TapText(std::string_view text);  // the label that says exactly this, or else the first that contains it
    void TapAt(glm::vec2 point);          // canvas units from the centre, y up
    // A finger that rests for some frames before it lets go leaves a list without speed.
    void Drag(glm::vec2 from, glm::vec2 to, int restFrames = 0);
    void HoldStick(glm::vec2 direction, int frames);
    void PressBack();  // waits for the input gate
    // Taps through messages, taking the first answer of every choice, until no script runs.
    bool ReadScript(double seconds = 600);

    Object* Find(std::string_view path) const;  // null where there is none
    std::vector<Object*> FindAll(std::string_view path) const;
    std::string TextOf(std::string_view path) const;  // of the first label on or below that object
    std::vector<std::string> ShownTexts() const;      // back to front, also those that a panel covers
    bool Shows(std::string_view part) const;          // some shown text contains it
    const std::string& Scene() const;                 // the main scene
    static glm::vec2 CenterOf(const Object& object);
    static bool CanTap(const Object& object);  // a tap on its centre would reach it now

    void SwitchLanguage(Language language);

    World world;
    Controls controls{world};

protected:
    virtual void Fail(const std::string& why);  // logs an error
    // Returns how long the coming frame lasts: shorter than asked for behind a dark screen, as in the program. A run in
    // real time waits here.
    virtual double WaitForFrame(double seconds);
    virtual void AfterFrame() {}

private:
    bool TapFirst(const std::function<std::vector<Object*>()>& candidates, std::string_view what);
    void LayOutBuiltIn(const Setup& setup);

    std::filesystem::path m_Folder;  // temporary; empty before Start
    std::optional<Preferences> m_Preferences;
    double m_Now = 0;
    std::chrono::nanoseconds m_LastFrameTime{};
};
