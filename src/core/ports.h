#pragma once

#include <glm/vec3.hpp>
#include <string_view>

#include "engine/base/callback.h"
#include "engine/base/port.h"
#include "engine/base/routine.h"
#include "tables/all_tables.h"

// What the frame of every screen asks of bars, dialog, scripts, maps and saving. Each service finds its own objects and
// does nothing where they don't exist.
struct Ports {
    struct {
        Port<void(bool init_callback)> EndAnimation;
        Port<bool()> isAnimation;
    } headerBar;  // TopWindow_Controller

    struct {
        Port<void()> EndKeyButton;
        Port<void()> SkipToEnd;
    } keyGuide;  // KeyAnnounceButtonManager

    struct {
        Port<bool()> isActive;
        // The standard question: no (0, also the back key) or yes (1). The answer closes the dialog.
        Port<void(SystemStringLabel text, Callback<int> answer)> Ask;
        Port<void(std::string_view jp, std::string_view en, Callback<> tapped)> Tell;
        Port<void()> EndDialog;
        Port<void()> CloseDialog;
    } dialog;  // DialogMessageManager

    struct {
        Port<bool()> isEnable;
        Port<void()> Stop;  // it waits where it stands
        Port<void()> CloseSystem;
        Port<void()> OnPointerUp;
        Port<bool(ScpLabel label, Callback<> ended)> Start;  // false when there is no such script
    } script;                                                // ScpController

    struct {
        Port<void()> StopWindows;  // the stick and the notices
        Port<void()> HideMap;      // player, camera, cursor, controls, minimap
        Port<void()> ResetStick;
        Port<void(bool flag)> SetOKButtonInteractable;
        Port<void()> ResetStart;                         // the next map begins with its first phase
        Port<void(glm::vec3 position)> SetWarpPosition;  // where the next map puts the player
    } field;

    struct {
        Port<bool(int slot, bool ending, float badgeHeight)> Save;
        Port<bool(int slot)> Load;
        Port<bool()> SystemSave;
        Port<void()> SystemLoad;
        Port<void()> LoadHeaders;  // of all slots, into GlobalParam
    } saving;                      // MSaveLoad

    struct {
        Port<void(bool flag)> SetFPSView;
        Port<void(bool flag)> SetButtonView;
        Port<void()> MoveToFront;
    } profiling;  // ProfilingUI, the frame-rate overlay of debug builds

    Port<Routine()> LoadGame;  // the loading sequence: everything that screens rely on
};

Ports& ThePorts();
