#include "start/loading_sequence.h"

#include <fmt/format.h>
#include <ranges>

#include "core/audio/sound_manager.h"
#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/game/global_static_param.h"
#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/pool_resources.h"
#include "core/publisher/vorna_billing.h"
#include "core/publisher/vorna_eula.h"
#include "core/publisher/vorna_news.h"
#include "core/scenes/canvas_controllers.h"
#include "ports/debug.h"
#include "saving/slot_store.h"
#include "script/install.h"
#include "start/start_manager.h"
#include "tables/Effect.h"
#include "tables/Enemy.h"
#include "tables/Equip.h"
#include "tables/EquipCategoryLabel.h"
#include "tables/Formation.h"
#include "tables/Job.h"
#include "tables/SE.h"
#include "ui/parts/object_pool_manager.h"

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
    Routine LoadIcons();
    Routine LoadFigures();
    Routine MakeSharedObjects();

    void Show(int position, const std::string& step) const;
    void Advance(const std::string& step) { Show(++m_LoadPos, step); }
    Routine Slice() {
        if (m_Slice.IsOver()) co_await NextFrame();
    }
    Routine Step(std::string step) {
        Advance(step);
        co_await Slice();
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
    co_await Step("Vorna_Billing");
    Vorna_Billing::I()->Init();
    co_await Slice();
    co_await Step("Vorna_Eula");
    Vorna_Eula::I()->vEulaInit();
    co_await Slice();
    co_await Step("Vorna_Eula.isUpdateEnd");
    co_await WaitUntil{[] { return Vorna_Eula::I()->isUpdateEnd(); }};
    co_await Step("Vorna_News");
    Vorna_News::I()->Initialize();
    co_await Slice();
    co_await Step("SaveDeta Initialize");
    SlotStore::I().Forget();  // new holders; nothing is read before the title asks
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
        {this, [this, before] { Advance(fmt::format("Load Excel[{}]", m_LoadPos - before + 1)); }});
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
        co_await Step(fmt::format("Load SE[{}]", i + 1));
    }
    co_await Step("Load SE");
    SoundManager::I()->Initialize();
}

// All rows of a table but the NONE row.
template <class Row>
auto RowsOf(const DataObject<Row>& table) {
    return table.ListArray | std::views::drop(1);
}

void LoadIcon(std::string_view name) { GlobalParam::I()->LoadSystemAtlas01(name); }

Routine Loading::LoadIcons() {
    for (int i = 0; i < icons; ++i) {
        LoadIcon(fmt::format("icon_{:04}", i));
        if (i % iconsAStep == 0) co_await Step(fmt::format("Load Icon[{}]", i + 1));
    }
    for (const auto& formation : RowsOf(Excel::I()->FormationDataObject)) LoadIcon(formation.IconName);
}

int FramesOfWeapon(EquipCategoryLabel category) {
    if (category == EquipCategoryLabel::EQUIP_CATEGORY_SHIELD) return 1;
    if (category == EquipCategoryLabel::EQUIP_CATEGORY_SPEAR) return 2;
    return category == EquipCategoryLabel::EQUIP_CATEGORY_BOW ? 5 : 3;
}

Routine Loading::LoadFigures() {
    co_await Step("Load PlayerImage");
    for (const char* name : {"Player_icon_0000", "00_player_win_01", "00_player_win_02"}) LoadIcon(name);
    for (const auto& job : RowsOf(Excel::I()->JobDataObject))
        for (const auto* genders : {&job.BattleIconName, &job.Win01_Image, &job.Win02_Image})
            for (const auto& name : *genders) LoadIcon(name);

    co_await Step("Load EnemyImage");
    for (const auto& enemy : RowsOf(Excel::I()->EnemyDataObject)) LoadIcon(enemy.BattleIconName);

    co_await Step("Load WeaponImage");
    for (const auto& equip : RowsOf(Excel::I()->EquipDataObject)) {
        if (equip.WeaponName.empty()) continue;
        for (int frame = 1; frame <= FramesOfWeapon(equip.EquipCategory); ++frame)
            GlobalParam::I()->LoadWeaponAtlas(fmt::format("{}_{:02}", equip.WeaponName, frame));
    }
}

void Make(const char* package, const char* name, Component* parent) {
    Pool_Resources::I().Load2Create(package, name, &parent->GetObject());
}

// A copy is awake as soon as it is made: nobody has to wait for these singletons.
Routine Loading::MakeSharedObjects() {
    co_await Step("Load Effect PreLoad");
    Make("effect", "_PreLoad", FadeCanvasController::I());
    co_await Step("ProfilingUI");
    if (SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) {
        Make("ui_template", "ProfilingUI", FrontCanvasController::I());
        co_await Step("FieldMapUISet");
        Ports::Debug::SetFPSView(GlobalParam::I()->debugFlag[0] != 0);
        Ports::Debug::SetButtonView(GlobalParam::I()->debugFlag[1] != 0);
    }
    Make("ui_template", "FieldMapUISet", FieldCanvasController::I());
    for (const char* name : {"KeyAnnounceButtonManager", "TopWindowManager", "DialogMessageManager",
                             "UIFieldStatusWindowManager", "UISortDialog"}) {
        co_await Step(name);
        Make("ui_template", name, FrontCanvasController::I());
    }
    for (const char* name : {"FrontTopMessage", "ObjectPoolManager"})
        Make("ui_template", name, FrontCanvasController::I());
    CreateScriptServices();
    co_await Step("Active Wait");
    if (ObjectPoolManager::IsActive(false))
        co_await ObjectPoolManager::I()->Initialize({this, [this] { Advance("ObjectPoolManager"); }});
}

Routine Loading::Run() {
    co_await Connect();
    co_await LoadTables();
    co_await LoadEffects();
    co_await LoadSounds();
    co_await LoadIcons();
    co_await LoadFigures();
    co_await MakeSharedObjects();
    Show(m_LoadPosMax, "End");
    co_await Slice();
}

}  // namespace

Routine LoadGame() {
    Loading loading;
    co_await loading.Run();
}
