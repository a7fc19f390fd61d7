/*
 * Draws the minimap by projecting world positions through a camera that is just a point and a
 * size. SetScreenFlag lays out the window for one of three zooms, and LateUpdate then moves the
 * camera, eases its size and places the picture to match. Icons use the same projection through
 * PlaceMarker. The buttons write the options, save them and lay the window out again from them.
 * Pictures and window places must be set before ViewStart, which applies them and starts the
 * fades.
 */
#include "field/hud/minimap.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "core/audio/play_sound.h"
#include "core/common/system_define.h"
#include "core/game/global_define.h"
#include "core/game/global_param.h"
#include "core/platform/device.h"
#include "field/game_access.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "saving/m_save_load.h"
#include "state/current_options.h"

using enum qLib_MiniMap::ZoomType;

namespace {

constexpr float cornerZoom = 15, largeZoom = 45;  // camera sizes of the corner map and of the large ones
// Shares of the remaining zoom distance covered per unit of frame time.
constexpr float cornerZoomSpeed = 15, largeZoomSpeed = 30;
constexpr float largeWindow = 688, fadeTime = 0.25f;
constexpr glm::vec2 smallestCanvas{1280, 720};
constexpr Color cornerBackground{0, 0, 0, 0.5f}, largeBackground{0, 0, 0, 0.9f};

OptionData& Options() { return GlobalStaticParam::OptionData(); }

// Any stored number other than 1 or 2 counts as the corner map. The numbers follow the order of
// ZoomType, which OnButtonZoom relies on when it steps to the next.
qLib_MiniMap::ZoomType ZoomOption() {
    const int zoom = Options().miniMapZoomType;
    return zoom == 1 ? ZOOM_MAP : zoom == 2 ? ZOOM_DUNGEON : ZOOM_NORMAL;
}

qLib_MiniMap::ViewType ViewOption() {
    return Options().miniMapViewType == 1 ? qLib_MiniMap::ViewType::D2Color : qLib_MiniMap::ViewType::D3Mode;
}

}  // namespace

int qLib_MiniMapScreenShot::GetResolution(eRESOLUTION_TYPE type) {
    // As unsigned, a negative value becomes huge and gets the fallback of 1024 too. T_0512 is step
    // 2, so 2048 is halved twice to 512.
    const auto step = static_cast<unsigned>(type);
    return step <= static_cast<unsigned>(eRESOLUTION_TYPE::T_0256) ? 2048 >> step : 1024;
}

// The source needs at least one pixel. Each target pixel blends the four source pixels around its
// place: going from 4 wide to 8, x = 3 falls at 1.5, halfway between pixels 1 and 2.
Pixels qLib_MiniMapScreenShot::ResizeTexture(const Pixels& source, int width, int height) {
    const auto pixel = [&](glm::ivec2 at) {
        // At the right and bottom edges the neighbour would lie outside the source, so the last
        // pixel is repeated.
        at = glm::min(at, source.size - 1);
        const std::uint8_t* bytes = &source.rgba[static_cast<std::size_t>(at.y * source.size.x + at.x) * 4];
        return glm::vec4(bytes[0], bytes[1], bytes[2], bytes[3]);
    };
    Pixels resized{{width, height}, {}};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const glm::vec2 at = glm::vec2(x, y) / glm::vec2(resized.size) * glm::vec2(source.size);
            const glm::ivec2 low(at);
            const auto row = [&](int down) {
                return glm::mix(pixel(low + glm::ivec2(0, down)), pixel(low + glm::ivec2(1, down)), glm::fract(at.x));
            };
            // Rounds first because the cast to a byte would cut off the fraction.
            const glm::vec4 color = glm::round(glm::mix(row(0), row(1), glm::fract(at.y)));
            for (int i = 0; i < 4; ++i) resized.rgba.push_back(static_cast<std::uint8_t>(color[i]));
        }
    return resized;
}

// The other button types keep the caption they already have.
void qLib_MiniMapDebugButton::UpdateText() {
    if (buttonType == DebugButtonType::Encount)
        setText->SetText(Field::IsDebugSwitchOn(eDebugType::EncountSkip) ? "Enemy\nSkip" : "Enemy\nEncount");
    if (buttonType == DebugButtonType::Fps) setText->SetText(fmt::format("MaxFPS\n{}", TheDevice().targetFrameRate));
}

void qLib_MiniMap::OnAwake() {
    m_RootCanvasGroup = RootObject->GetComponent<AlphaGroup>();
    // Saved before any layout changes it, since SetScreenFlag starts from this place each time.
    m_CornerPlace = RootObject->place;
    CanvasDisable();
}

void qLib_MiniMap::Initialize3(glm::vec2 area_pos, glm::vec2 dungeon_pos) {
    m_InitAnchoredPosition_Area = area_pos;
    m_InitAnchoredPosition_Dungeon = dungeon_pos;
    CanvasDisable();
}

void qLib_MiniMap::SetScreenShotPlane(const qLib_MiniMapScreenShot* pictures) {
    // A component with neither of the two ordinary pictures counts as none, even if it has a
    // dungeon picture.
    m_Pictures = pictures && (pictures->ScreenShopTexture1 || pictures->ScreenShopTexture2) ? pictures : nullptr;
    UICameraImage->sprite = nullptr;
}

void qLib_MiniMap::CanvasDisable() {
    // Both fades must stop first, or a running one would raise the alpha and take touches again.
    m_LayerFade.Stop();
    m_WindowFade.Stop();
    TopCanvasGroup->alpha = m_RootCanvasGroup->alpha = 0;
    TopCanvasGroup->takesTouches = MMCamera.on = false;
}

void qLib_MiniMap::ViewStart() {
    CanvasDisable();
    MMCamera.on = true;
    // Sets m_Zoom, from which FadeWindowIn takes its final alpha.
    SetScreenFlag(ZoomOption(), ViewOption());
    m_DebugButton->GetObject().SetActive(SystemDefine::I().GetSystemDefineData("DEBUG_MODE"));
    m_DebugButton->UpdateText();
    UpdatePadSign();
    m_LayerFade = StartRoutine(FadeIn(TopCanvasGroup, 1));
    FadeWindowIn();
}

void qLib_MiniMap::FadeWindowIn() {
    // Otherwise the old fade and the new one would both raise the same alpha.
    m_WindowFade.Stop();
    TopCanvasGroup->takesTouches = false;
    m_RootCanvasGroup->alpha = 0;
    m_WindowFade = StartRoutine(FadeIn(m_RootCanvasGroup, GetMiniMapAlpha(m_Zoom)));
}

Routine qLib_MiniMap::FadeIn(Ref<AlphaGroup> group, float goal) {
    co_await WaitFrames{2};
    // The alpha rises at one rate whatever the goal: with fadeTime 0.25, a goal of 1 takes 0.25
    // and a goal of 0.5 takes 0.125. The minimum stops it from overshooting.
    while (group->alpha < goal) {
        group->alpha = std::min(goal, group->alpha + Field::FrameTime() / fadeTime);
        co_await NextFrame();
    }
    // The layer and window fades both do this, so touches come on when the first of them ends.
    TopCanvasGroup->takesTouches = true;
}

void qLib_MiniMap::SetScreenFlag(ZoomType zoom, ViewType view) {
    m_Zoom = zoom;
    // Starting from the corner place undoes the size, scale and position of a large form.
    Place& place = RootObject->place = m_CornerPlace;
    if (isFullScreen()) {
        place.size = glm::vec2(largeWindow);
        place.scale = glm::vec3(isDungeonScreen() ? GlobalDefine::MINIMAP_SCALE : 1);
        // The places are given for the smallest canvas; a larger one has its extra room on both sides.
        const glm::vec2 margin = (RootObject->Parent()->Size() - smallestCanvas) * glm::vec2(0.5f, -0.5f);
        // On a canvas of 1600 by 900 the extra room is 320 by 180, so the margin is {160, -90}.
        place.position = {margin + (isDungeonScreen() ? m_InitAnchoredPosition_Dungeon : m_InitAnchoredPosition_Area),
                          0};
    }
    MaskImage->outline = isFullScreen() ? WorldMapBackGroundSprite : MiniMapBackGroundSprite;
    Image& background = *RootObject->GetComponent<Image>();
    background.sprite = MaskImage->outline;
    background.color = isFullScreen() ? largeBackground : cornerBackground;
    SetMiniMapTextureAndColor(zoom, view);
    for (const auto& decoration : m_Decorations)
        decoration->SetActive(m_ModeType == ModeType::Fantastic && !isFullScreen());
}

void qLib_MiniMap::SetMiniMapTextureAndColor(ZoomType zoom, ViewType view) {
    using namespace GlobalDefine;
    constexpr std::array tints{MINIMAP_COLOR_BLUE, MINIMAP_COLOR_RED, MINIMAP_COLOR_GREEN, MINIMAP_COLOR_YELLOW,
                               MINIMAP_COLOR_GRAY};
    if (!m_Pictures) return;
    Image& image = *UICameraImage;
    // The dungeon picture wins over the chosen view. Without one, the dungeon zoom uses the same
    // pictures as the other zooms.
    const bool wholeDungeon = zoom == ZOOM_DUNGEON && m_Pictures->FullScreenTexture;
    if (wholeDungeon || view == ViewType::D3Mode) {
        image.sprite = wholeDungeon ? m_Pictures->FullScreenTexture : m_Pictures->ScreenShopTexture1;
        // Removes a tint left by the flat picture.
        image.color = {};
        return;
    }
    image.sprite = m_Pictures->ScreenShopTexture2;
    // An option outside the list, negative ones included, leaves the colour as it was.
    if (const auto tint = static_cast<std::size_t>(Options().miniMapColor); tint < tints.size())
        image.color = tints[tint];
}

bool qLib_MiniMap::isFullScreen() const { return m_Zoom != ZOOM_NORMAL; }
bool qLib_MiniMap::isDungeonScreen() const { return m_Zoom == ZOOM_DUNGEON; }

bool qLib_MiniMap::ShowsDungeonPicture() const {
    return isDungeonScreen() && m_Pictures && m_Pictures->FullScreenTexture;
}

float qLib_MiniMap::GetMiniMapAlpha(ZoomType zoom) {
    // An option of 5 adds 0.25, giving 0.75 in the corner and 0.5 on the large maps.
    return (zoom == ZOOM_NORMAL ? 0.5f : 0.25f) + static_cast<float>(Options().miniMapAlpha) * 0.05f;
}

float qLib_MiniMap::GetZoomParam(ZoomType zoom) const { return zoom == ZOOM_NORMAL ? cornerZoom : largeZoom; }

float qLib_MiniMap::GetIconScale() const {
    // Dividing by MINIMAP_SCALE makes up for the scale that SetScreenFlag gives the dungeon
    // window.
    return isDungeonScreen() ? 0.75f / GlobalDefine::MINIMAP_SCALE : isFullScreen() ? 0.75f : 1;
}

glm::vec3 qLib_MiniMap::PlaneScale() const {
    if (!m_Pictures) return {0, 1, 0};
    const glm::vec2 scale =
        ShowsDungeonPicture() ? m_Pictures->FullScreenTextureSize / 100.0f : m_Pictures->size / 10.0f;
    return {-scale.x, 1, -scale.y};
}

void qLib_MiniMap::LateUpdate() {
    if (!m_Target || !m_UpdateStart || !MMCamera.on) return;
    FollowTarget();
    const float speed = isFullScreen() ? largeZoomSpeed : cornerZoomSpeed;
    // With a frame time of 0.02 the corner share is 0.3, so a size of 45 heading for 15 goes to
    // 36. The cap of 1 keeps a long frame from passing the goal.
    const float share = m_ModeType == ModeType::Fastest ? 1 : std::min(1.0f, Field::FrameTime() * speed);
    MMCamera.size = glm::mix(MMCamera.size, GetZoomParam(m_Zoom), share);

    if (!m_Pictures) return;
    Place& picture = UICameraImage->GetObject().place;
    picture.position = {Project(m_Pictures->GetObject().WorldPosition()), 0};
    // The factor -10 undoes the sign and the tens of PlaneScale. A picture of 90 units at camera
    // size 45 gives 90 / 90, exactly the window's size.
    picture.size = Flat(PlaneScale()) * -10.0f / (2 * MMCamera.size) * IconsParent->Size();
}

// The large maps follow the target only as far as the picture reaches.
void qLib_MiniMap::FollowTarget() {
    const glm::vec3 target = m_Target->WorldPosition();
    if (!isFullScreen()) {
        MMCamera.position = {target.x, 2 * target.y + cornerZoom + largeZoom * 0.5f, target.z};
        return;
    }
    const glm::vec2 centre = m_Pictures ? Flat(m_Pictures->GetObject().WorldPosition()) : glm::vec2(0);
    // A picture 200 wide at camera size 45 leaves 55 to each side of its centre. A picture smaller
    // than the view, or none, gives 0 and the camera stays at the centre.
    const glm::vec2 range = glm::max((m_Pictures ? m_Pictures->size : glm::vec2(0)) * 0.5f - MMCamera.size, 0.0f);
    const glm::vec2 place = centre + glm::clamp(Flat(target) - centre, -range, range);
    MMCamera.position = {place.x, target.y, place.y};
}

glm::vec2 qLib_MiniMap::Project(glm::vec3 point) const {
    // The window spans twice the camera size: at size 15 in a window 200 wide, a point 7.5 units
    // from the centre lands 50 from it.
    return Flat(point - MMCamera.position) / (2 * MMCamera.size) * IconsParent->Size();
}

qLib_MiniMap::MarkerPlace qLib_MiniMap::PlaceMarker(glm::vec3 point) const {
    const glm::vec2 half = IconsParent->Size() * 0.5f;
    glm::vec2 position = Project(point);
    if (!isDungeonScreen()) {
        // A far point stops exactly on the edge, and the strict comparisons below then count it as
        // outside.
        position = glm::clamp(position, -half, half);
    } else if (const MapController* map = MapController::Find()) {
        // The game's correction comes before the map's own, and swapping them would give another
        // place. Without a map controller neither applies.
        position = position * Field::Game().minimapScale + Field::Game().minimapPos;
        position = position * map->minimapScale + map->minimapPos;
    }
    // The corner map is round: with a half width of 100, {80, 80} is about 113 from the centre and
    // so outside, though the square clamp leaves it alone.
    const bool inside = isFullScreen() ? std::abs(position.x) < half.x && std::abs(position.y) < half.y
                                       : glm::length(position) < half.x;
    return {position, inside};
}

void qLib_MiniMap::OnButtonZoom() {
    PlaySound(Sound::confirm);
    // Steps 0, 1, 2 and back to 0.
    Options().miniMapZoomType = (static_cast<int>(ZoomOption()) + 1) % 3;
    SetScreenFlag(ZoomOption(), ViewOption());
    MSaveLoad::SystemSave();
    FadeWindowIn();
}

void qLib_MiniMap::OnButtonPicture() {
    if (!m_Pictures) return;
    PlaySound(Sound::confirm);
    Options().miniMapViewType = 1 - static_cast<int>(ViewOption());
    MSaveLoad::SystemSave();
    SetScreenFlag(ZoomOption(), ViewOption());
    // The window's place doesn't change, so its alpha is set at once without a new fade.
    m_RootCanvasGroup->alpha = GetMiniMapAlpha(m_Zoom);
}

void qLib_MiniMap::OnButtonPad() {
    if (auto* player = MapPlayerController::Find()) player->OnMapPadButtonTap();
    // Comes after the player's handler so that the sign shows the mode as that call leaves it.
    UpdatePadSign();
}

void qLib_MiniMap::UpdatePadSign() { m_PadSign->ChangeSprite(static_cast<int>(Options().padMode)); }

void qLib_MiniMap::OnButtonEncount() {
    Field::Game().debugFlag[static_cast<std::size_t>(eDebugType::EncountSkip)] =
        Field::IsDebugSwitchOn(eDebugType::EncountSkip) ? 0 : 1;
    m_DebugButton->UpdateText();
    MSaveLoad::SystemSave();
}
