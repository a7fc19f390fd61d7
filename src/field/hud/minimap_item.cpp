/*
 * Gives a map object its icon on the minimap and keeps it in place. Start waits for the minimap,
 * then Initialize creates the icon under the minimap's IconsParent. From then on LateUpdate asks
 * PlaceMarker where it belongs each frame, while SetIconView decides by the party's skill whether
 * it has any colour. The remaining methods do nothing to an icon that was never created.
 */
#include "field/hud/minimap_item.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "core/game/global_param.h"
#include "field/figures/map_figure.h"
#include "field/game_access.h"
#include "field/hud/minimap.h"
#include "rules/m_chara_param.h"

namespace {

constexpr std::string_view iconPrefix = "UI_img_fld_minimap_icon_";

int ExplorerLevel() {
    constexpr SkillLabel cartography = SkillLabel::SKILL_119_EXPLORER_MINIMAP;
    // Above the highest level in LevelToSee, so every kind shows.
    if (Field::IsDebugSwitchOn(eDebugType::MiniMapOpen)) return 5;
    int level = 0;
    for (const CharacterInfo& member : Field::Game().playerInfo)
        if (MCharaParam::isPassiveSkillEquip(member, cartography))
            level = std::max(level, MCharaParam::GetSkill_ValA(member, cartography));
    return level;
}

int LevelToSee(std::string_view sprite) {
    constexpr std::pair<std::string_view, int> levels[] = {
        {"gather", 1}, {"enemy", 2}, {"treasure", 3}, {"boss", 4}, {"event", 4}};
    if (!sprite.starts_with(iconPrefix)) return 0;
    // The rest of the name must match in full: the prefix followed by "boss" needs level 4.
    // Unlisted names need 0 and show for any party.
    for (const auto& [kind, level] : levels)
        if (sprite.substr(iconPrefix.size()) == kind) return level;
    return 0;
}

}  // namespace

Routine qLib_MiniMapItem::InitializeWhenReady() {
    co_await WaitUntil{[] { return qLib_MiniMap::Find() != nullptr; }};
    Initialize();
}

void qLib_MiniMapItem::Initialize() {
    // The flag is set even when there is no template, so later calls do nothing.
    if (std::exchange(m_Initialized, true) || m_IconTemplate.empty()) return;
    Object* icon = World::Current().Instantiate(m_IconTemplate, qLib_MiniMap::I()->IconsParent);
    if (!icon) return;
    Field::Game().miniMapIconObjectList.emplace_back(icon);
    m_MiniMapItemChildImage = icon->GetComponent<Image>();
    SetIconView();
}

void qLib_MiniMapItem::Destroy() {
    if (m_MiniMapItemChildImage) World::Current().Destroy(&m_MiniMapItemChildImage->GetObject());
    // An Initialize that runs after this finds no template and creates no icon.
    m_IconTemplate.clear();
}

void qLib_MiniMapItem::SetActive(bool flag) {
    if (m_MiniMapItemChildImage) m_MiniMapItemChildImage->GetObject().SetActive(flag);
}

void qLib_MiniMapItem::SetKind(std::string_view kind) {
    m_IconSprite = Field::Game().GetSystemAtlas01(fmt::format("{}{}", iconPrefix, kind));
    SetIconView();
}

void qLib_MiniMapItem::SetIconView() {
    if (!m_MiniMapItemChildImage || !m_IconSprite) return;
    m_MiniMapItemChildImage->sprite = m_IconSprite;
    // Hides by a clear colour, apart from SetActive. The skill is read only here, so a change of
    // it shows at the next call.
    m_MiniMapItemChildImage->color =
        ExplorerLevel() >= LevelToSee(m_IconSprite->name) ? m_IconColor : Color{0, 0, 0, 0};
}

void qLib_MiniMapItem::LateUpdate() {
    const qLib_MiniMap* minimap = qLib_MiniMap::Find();
    if (!m_MiniMapItemChildImage || !minimap || !minimap->IsCameraOn()) return;
    const auto [position, inside] = minimap->PlaceMarker(GetObject().WorldPosition());
    Place& place = m_MiniMapItemChildImage->GetObject().place;
    place.position = {position, 0};
    // An icon outside the window shrinks to nothing rather than being switched off, which leaves
    // SetActive's state alone.
    place.size = inside ? m_IconSize * minimap->GetIconScale() : glm::vec2(0);
    if (!m_TurnsWith) return;
    const glm::vec2 facing = m_TurnsWith->GetDirect();
    // Facing {0, 1} gives 90 degrees and {1, 0} gives 0.
    place.rotation = glm::degrees(std::atan2(facing.y, facing.x));
}
