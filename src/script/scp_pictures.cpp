// The "img" commands: pictures and picture templates in numbered slots on the front canvas. A line that names something
// that was not loaded is logged and skipped, and so is a second load.

#include "core/packages/pool_resources.h"
#include "core/scenes/canvas_controllers.h"
#include "data/excel.h"
#include "engine/base/text/language.h"
#include "script/scp_commands.h"
#include "script/scp_controller.h"
#include "script/scp_func.h"
#include "tables/Fig.h"

namespace {

ScpController& Script() { return *ScpController::I(); }
Object* FrontCanvas() { return &FrontCanvasController::I()->GetObject(); }

// Empty for a name that the table lacks.
std::string_view FileOf(std::string_view rowName) {
    const auto* row = Excel::I()->GetDataFig(rowName, true);
    if (!row) return {};
    return CurrentLanguage() == Language::EN ? row->FilePath_en : row->FilePath_jp;
}

// What the script keeps under that key; null after logging when there is nothing.
template <class Map>
typename Map::mapped_type FindLoaded(const Map& loaded, const typename Map::key_type& key) {
    if (const auto found = loaded.find(key); found != loaded.end() && found->second) return found->second;
    Log::Error("[ScpFuncImage] {} is not loaded", key);
    return nullptr;
}

glm::vec3 ReadPosition(ScpCall& call) {
    const int x = call.Number(), y = call.Number();
    return {x, y, 0};
}

// Both loads happen on the line's second frame.
int WaitOneFrame(ScpCall&) { return 0; }

bool LoadPicture(ScpCall& call) {
    const std::string name(call.Text());
    if (Script().imageList.contains(name))
        Log::Error("[ScpFuncImage] {} is loaded", name);
    else if (const auto file = FileOf(name); !file.empty())
        Script().imageList[name] = Pool_Resources::I().Load2Data<Sprite>("event_image", file);
    return true;
}

bool LoadTemplate(ScpCall& call) {
    const std::string_view name = call.Text();
    const int slot = call.Number();
    if (Script().eventTemplateList.contains(slot)) {
        Log::Error("[ScpFuncImage] {} is loaded", name);
        return true;
    }
    const auto file = FileOf(name);
    if (Object* copy = file.empty() ? nullptr : Pool_Resources::I().Load2Create("ui_template", file, FrontCanvas())) {
        copy->SetActive(false);
        Script().eventTemplateList[slot] = copy;
    }
    return true;
}

int ShowPicture(ScpCall& call) {
    const SpritePtr picture = FindLoaded(Script().imageList, std::string(call.Text()));
    const int slot = call.Number();
    const glm::vec3 position = ReadPosition(call);
    if (!picture) return 0;
    Ref<Image>& image = Script().eventImageList[slot];
    if (!image) image = Pool_Resources::I().Load2Create<Image>("event_image", "EventImage", FrontCanvas());
    if (!image) return 0;
    image->sprite = picture;
    image->SetEnabled(true);
    image->SetNativeSize();
    image->GetObject().place.position = position;
    return 0;
}

int ShowTemplate(ScpCall& call) {
    const Ref<Object> copy = FindLoaded(Script().eventTemplateList, call.Number());
    const glm::vec3 position = ReadPosition(call);
    if (!copy) return 0;
    copy->place.position = position;
    copy->SetActive(true);
    return 0;
}

int HidePicture(ScpCall& call) {
    if (const Ref<Image> image = FindLoaded(Script().eventImageList, call.Number())) {
        image->sprite = nullptr;
        image->SetEnabled(false);
    }
    return 0;
}

int HideTemplate(ScpCall& call) {
    if (const Ref<Object> copy = FindLoaded(Script().eventTemplateList, call.Number())) copy->SetActive(false);
    return 0;
}

constexpr ScpHandler commands[] = {
    {"LOAD", WaitOneFrame, LoadPicture},         {"VIEW", ShowPicture},         {"HIDE", HidePicture},
    {"LOAD_PREFAB", WaitOneFrame, LoadTemplate}, {"VIEW_PREFAB", ShowTemplate}, {"HIDE_PREFAB", HideTemplate},
};

}  // namespace

void AddPictureCommands() { ScpFuncImage.Add(commands); }
