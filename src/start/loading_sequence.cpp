#include "start/loading_sequence.h"

#include <fmt/format.h>

#include "core/asset_bundle_system_manager.h"
#include "core/canvas_controllers.h"
#include "core/game_system.h"
#include "core/global_param.h"
#include "core/global_static_param.h"
#include "core/pool_resources.h"
#include "core/sound_manager.h"
#include "core/system_define.h"
#include "core/vorna_billing.h"
#include "core/vorna_eula.h"
#include "core/vorna_news.h"
#include "script/register.h"
#include "start/start_manager.h"
#include "tables/Effect.h"
#include "tables/SE.h"
#include "ui/object_pool_manager.h"

namespace {

// The last effect and sound that every screen may need at once; the others are read when they are first used.
constexpr int commonEffects = 18, commonSounds = 35;
constexpr int icons = 445, iconsAStep = 40;

class Loading : public Living {
public:
    Routine Run();

private:
    Routine Connect();
    Routine LoadTables();
    Routine LoadEffects();
    Routine LoadSounds();
    Routine LoadPictures();
    Routine MakeSharedObjects();

    void Advance(const std::string& step) {
        ++m_LoadPos;
        Show(m_LoadPos, step);
    }
    void Show(int position, const std::string& step) const;
    Routine Slice() {
        if (m_Slice.IsOver()) co_await NextFrame();
    }

    static constexpr int m_LoadPosMax = 190;  // counts as 100 %
    int m_LoadPos = 0;
    WorkSlice m_Slice{[] { return World::Current().clock.SinceSceneLoaded(); }};
};

void Loading::Show(int position, const std::string& step) const {
    if (StartManager::IsActive(false)) StartManager::I()->SetLoadingText(position * 100 / m_LoadPosMax, 100, step);
}

Routine Loading::Connect() {
    GlobalStaticParam::Initialize();
    Advance("Vorna_Billing");
    Vorna_Billing::I()->Init();
    co_await Slice();
    Advance("Vorna_Eula");
    Vorna_Eula::I()->vEulaInit();
    co_await Slice();
    Advance("Vorna_Eula.isUpdateEnd");
    co_await WaitUntil{[] { return Vorna_Eula::I()->isUpdateEnd(); }};
    Advance("Vorna_News");
    Vorna_News::I()->Initialize();
    Advance("SaveDeta Initialize");
    co_await Slice();
}

Routine Loading::LoadTables() {
    GameSystem::I()->excel = std::make_unique<ExcelDBController>(
        [](std::string_view name) {
            const Package* package = AssetBundleSystemManager::I()->GetAssetBundle("exceldb");
            return package ? package->Read(name) : std::nullopt;
        },
        [] { return World::Current().clock.SinceSceneLoaded(); });
    Show(m_LoadPos, "Load Excel");
    const int before = m_LoadPos;
    co_await GameSystem::I()->excel->LoadExcelData(
        {this, [this, before] { Advance(fmt::format("Load Excel[{}]", m_LoadPos - before)); }});
}

void LoadSound(SELabel label) {
    const std::string& path = Excel::I()->GetData(label).FilePath;
    Pool_Resources::I().Load("sound", path.substr(path.rfind('/') + 1), true);
}

Routine Loading::LoadEffects() {
    Show(m_LoadPos, "Load Effect");
    for (int i = 0; i <= commonEffects; ++i) {
        const auto& effect = Excel::I()->GetData(static_cast<EffectLabel>(i));
        const std::string& file = effect.FilePath[effect.FilePath[1].empty() ? 0 : 1];
        if (file.empty()) continue;
        Pool_Resources::I().Load("effect", file, true);
        co_await Slice();
        for (const SELabel sound : effect.SE) {
            if (sound == SELabel::NONE) continue;
            LoadSound(sound);
            co_await Slice();
        }
        Advance(fmt::format("Load Effect[{}]", i + 1));
    }
}

Routine Loading::LoadSounds() {
    for (int i = 1; i <= commonSounds; ++i) {
        LoadSound(static_cast<SELabel>(i));
        Advance(fmt::format("Load SE[{}]", i + 1));
        co_await Slice();
    }
    Advance("Load SE");
    co_await Slice();
    SoundManager::I()->Initialize();
}

// All icons lie on the pages of two sheets, which are read as a whole; the progress counts as if they came one by one.
Routine Loading::LoadPictures() {
    Pool_Resources::I().Load("atlas_image", "system", true);
    for (int i = 0; i < icons; ++i) {
        GlobalParam::I()->LoadSystemAtlas01(fmt::format("icon_{:04}", i));
        if (i % iconsAStep != 0) continue;
        Advance(fmt::format("Load Icon[{}]", i + 1));
        co_await Slice();
    }
    Advance("Load PlayerImage");
    co_await Slice();
    Advance("Load EnemyImage");
    co_await Slice();
    Advance("Load WeaponImage");
    Pool_Resources::I().Load("atlas_image", "weapon", true);
    co_await Slice();
}

Object* Make(const char* package, const char* name, Component* parent) {
    return Pool_Resources::I().Load2Create(package, name, &parent->GetObject());
}

Routine Loading::MakeSharedObjects() {
    Advance("Load Effect PreLoad");
    co_await Slice();
    Make("effect", "_PreLoad", FadeCanvasController::I());
    Advance("ProfilingUI");
    co_await Slice();
    if (SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) {
        Make("ui_template", "ProfilingUI", FrontCanvasController::I());
        Advance("FieldMapUISet");
        co_await Slice();
    }
    Make("ui_template", "FieldMapUISet", FieldCanvasController::I());
    for (const char* name : {"KeyAnnounceButtonManager", "TopWindowManager", "DialogMessageManager",
                             "UIFieldStatusWindowManager", "UISortDialog"}) {
        Advance(name);
        co_await Slice();
        Make("ui_template", name, FrontCanvasController::I());
    }
    for (const char* name : {"FrontTopMessage", "ObjectPoolManager"})
        Make("ui_template", name, FrontCanvasController::I());
    CreateScriptServices();
    Advance("Active Wait");
    co_await Slice();
    if (ObjectPoolManager::IsActive(false))
        co_await ObjectPoolManager::I()->Initialize({this, [this] { Advance("ObjectPoolManager"); }});
}

Routine Loading::Run() {
    co_await Connect();
    co_await LoadTables();
    co_await LoadEffects();
    co_await LoadSounds();
    co_await LoadPictures();
    co_await MakeSharedObjects();
    Show(m_LoadPosMax, "End");
    co_await Slice();
}

}  // namespace

Routine LoadGame() {
    Loading loading;
    co_await loading.Run();
}
