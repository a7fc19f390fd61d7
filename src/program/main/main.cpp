#include <SDL.h>
#include <csignal>
#include <cstdlib>
#include <dlfcn.h>
#include <fcntl.h>
#include <optional>
#include <pthread.h>
#include <sys/prctl.h>
#include <unistd.h>
#include <vector>

#include "core/common/q_save_data.h"
#include "core/common/system_define.h"
#include "core/packages/pool_resources.h"
#include "core/platform/app_folders.h"
#include "core/platform/device.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/package.h"
#include "engine/base/storage/preferences.h"
#include "engine/base/text/log.h"
#include "engine/stage/audio/sound_output.h"
#include "engine/stage/input/controls.h"
#include "engine/stage/render/assets.h"
#include "engine/stage/render/heap.h"
#include "engine/stage/render/window.h"
#include "program/frame_pacer.h"
#include "program/start_game.h"
#include "saving/slot_store.h"

namespace {

constexpr int stopSignals[] = {SIGTERM, SIGINT};
volatile std::sig_atomic_t g_StopAsked = 0;

// A debug build has a folder of its own, so that its switches and changed games never reach a player's.
void FindFolders() {
    char* program = SDL_GetBasePath();
    const std::filesystem::path base = program ? program : ".";
    AppFolders::I() = {base / "builtin", base / "shipped", base / "player"};
    const bool isDebug = SystemDefine::I().GetSystemDefineData("DEBUG_MODE");
    char* player = SDL_GetPrefPath("Vorna", isDebug ? "Quorvellane-debug" : "Quorvellane");
    if (player) AppFolders::I().persistent = player;
    SDL_free(program);
    SDL_free(player);
}

bool IsDeviceJapanese() {
    SDL_Locale* locales = SDL_GetPreferredLocales();
    const bool isJapanese = locales && locales->language && std::string_view(locales->language) == "ja";
    SDL_free(locales);
    return isJapanese;
}

// Whoever starts the game may have closed the standard streams. A connection that got the number of one of them would
// receive the log.
void KeepStandardStreams() {
    int file = 0;
    while (file >= 0 && file <= STDERR_FILENO) file = open("/dev/null", O_RDWR);
    close(file);
}

int Fail(const std::string& why) {
    Log::Error("{}", why);
    // The message has a loop and a process of its own. They end with this one.
    for (const int signal : stopSignals) std::signal(signal, SIG_DFL);
    pthread_atfork(nullptr, nullptr, [] { prctl(PR_SET_PDEATHSIG, SIGTERM); });
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Quorvellane", why.c_str(), nullptr);
    return 1;
}

// Xlib's own handler ends the program when the X server refuses a request. That must happen once another program has
// destroyed the window, or the game would go on unseen.
using XErrorHandler = int (*)(void* display, void* error);
XErrorHandler SetXErrorHandler(XErrorHandler handler) {
    using Set = XErrorHandler (*)(XErrorHandler);
    void* xlib = dlopen("libX11.so.6", RTLD_LAZY);
    const auto set = xlib ? reinterpret_cast<Set>(dlsym(xlib, "XSetErrorHandler")) : nullptr;
    return set ? set(handler) : nullptr;
}

// Where there is no GLX, EGL may work, and where the card is too old or its driver broken, drawing without it. What the
// player has set counts first.
std::string Open(std::optional<Window>& window) {
    const auto open = [&] { return window.emplace().Open({.title = "Quorvellane"}); };
    const XErrorHandler usual = SetXErrorHandler([](void*, void*) { return 0; });  // some servers refuse GLX
    std::string problem = open();
    std::vector<const char*> added;
    for (const char* wish : {SDL_HINT_VIDEO_X11_FORCE_EGL, "LIBGL_ALWAYS_SOFTWARE"})
        if (!problem.empty() && !std::getenv(wish)) {
            setenv(wish, "1", 1);
            added.push_back(wish);
            problem = open();
        }
    SetXErrorHandler(usual);
    for (const char* wish : added) unsetenv(wish);  // or a browser that the game opens would get them
    return problem;
}

void ShowIcon(Window& window) {
    const auto start = Package::Open(AppFolders::I().builtIn / "start");
    const auto picture = start ? start->Read("window_icon.webp") : std::nullopt;
    if (auto icon = DecodePicture(picture.value_or(""))) window.SetIcon(std::move(*icon));
}

int Play() {
    std::optional<Window> opened;
    if (const auto problem = Open(opened); !problem.empty()) return Fail(problem);
    Window& window = *opened;
    if (const auto problem = qSavedataCript::Problem(); !problem.empty()) return Fail(problem);
    ShowIcon(window);

    TheDevice().isJapanese = IsDeviceJapanese;
    TheDevice().SetVerticalSync = [&](int refreshes) { window.SetVerticalSync(refreshes); };
    TheDevice().SetPictureScale = [&](float scale) { window.SetPictureScale(scale); };
    Preferences preferences(AppFolders::I().persistent / "preferences.db", CanReadStored);
    if (preferences.IsInUseElsewhere())
        return Fail(IsDeviceJapanese() ? "ゲームはすでに起動しています。" : "The game is already running.");
    setenv("ALSOFT_CONF", (AppFolders::I().builtIn / "sound.conf").c_str(), false);
    [[maybe_unused]] const auto* sound = SoundOutput::Open().release();  // open to the end of the program
    // If the display is lost, the window library calls exit(). Its cleanup would crash the thread that plays sound.
    std::atexit([] { std::_Exit(1); });
    World world;
    Controls controls(world);
    FramePacer pacer;
    world.OnPhase(Phase::Draw, [&] {
        if (pacer.IsPictureDue()) window.Draw();
    });
    if (const auto problem = StartGame(world); !problem.empty()) return Fail(problem);

    while (!g_StopAsked && !world.WantsToQuit() && window.PollEvents(controls.input)) {
        const double seconds = pacer.WaitForNext();
        if (window.IsPaused()) continue;
        world.Frame(seconds);
        window.Present();
    }
    world.Quit();
    const bool isKept = preferences.Flush();
    if (!isKept) Log::Error("What was changed last is not kept");
    Pool_Resources::I().Forget();
    return isKept ? 0 : 1;
}

}  // namespace

int main(int, char**) {
    KeepStandardStreams();
    for (const int signal : stopSignals) std::signal(signal, [](int) { g_StopAsked = 1; });
    // A write to a closed connection or log fails then. SIG_IGN would reach the browser, too.
    std::signal(SIGPIPE, [](int) {});
    PrepareHeap();
    FindFolders();
    std::quick_exit(Play());  // without waiting for a sound or name server that does not respond
}
