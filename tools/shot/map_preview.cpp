#include "map_preview.h"

#include <algorithm>
#include <fmt/core.h>
#include <glm/trigonometric.hpp>
#include <pugixml.hpp>
#include <sstream>

#include "core/packages/package_places.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/asset_source.h"
#include "engine/base/storage/package.h"
#include "engine/base/text/text_values.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/render/assets.h"
#include "engine/stage/text/label.h"
#include "engine/stage/view/map_camera.h"
#include "engine/stage/view/terrain.h"
#include "engine/walk/walk_mesh.h"

namespace {

constexpr float cellSize = 2;

constexpr auto helpers = R"(<templates>
<template name="PreviewFigure">
    <Billboard shadow="1" showsThrough="true"/>
    <image name="Body" size="400,400" pivot="0.5,0.4"/>
</template>
<template name="PreviewTag">
    <Billboard lit="false" showsThrough="true"/>
    <image name="Pin" size="36,36" rotation="45" filled="true" color="#ffffff"/>
    <image name="Plate" pos="0,70" size="330,76" filled="true" color="#000000a0"/>
    <label name="Name" pos="0,70" size="2000,90" textSize="56" align="center" color="#ffffff"/>
</template>
<template name="PreviewDot">
    <Billboard lit="false" flat="true"/>
    <image name="Dot" size="12,16" filled="true"/>
</template>
</templates>)";

glm::vec3 PositionOf(pugi::xml_node node) {
    glm::vec3 position(0);
    FromText(node.attribute("pos").value(), position);
    return position;
}

}  // namespace

MapPreview::~MapPreview() { m_World.Destroy(m_Root); }

bool MapPreview::Open(const std::string& label, bool isHard) {
    const std::string name = PackagePlaces::PackageOfScene(label);
    const auto package = Package::Open(fmt::format("build/packages/{}/{}", PackagePlaces::VersionName, name));
    pugi::xml_document document;
    if (!package || !document.load_string(package->Read("scene.xml").value_or("").c_str())) return false;
    const pugi::xml_node scene = document.child("scene");

    pugi::xml_node terrain = scene.find_child_by_attribute("name", "Terrain");
    terrain.set_name("template");
    std::ostringstream text;
    terrain.print(text);
    m_World.templates.Forget("preview/");
    m_World.templates.LoadText(text.str(), "preview/terrain");
    m_World.templates.LoadText(helpers, "preview/helpers");
    m_Root = m_World.Instantiate("Terrain");
    const pugi::xml_node controller = scene.select_node(".//MapController").node();
    const pugi::xml_node light = controller.child(isHard ? "lightmapLoadData_H" : "lightmapLoadData_N");
    SceneLighting::Current().maps = {{LoadPicture(*package, light.attribute("farLightmaps").value()),
                                      LoadPicture(*package, light.attribute("nearLightmaps").value())}};
    m_Root->GetComponent<Terrain>()->lightmapIndex = 0;

    m_Camera = &m_World.Create("Camera", m_Root);
    m_Camera->AddComponent<MapCamera>();
    m_Figure = m_World.Instantiate("PreviewFigure", m_Root);
    m_Figure->GetComponentInChildren<Image>()->sprite = FindSheet("01_fighter_m_figure")->states[0].frames[0];
    m_Tags = &m_World.Create("Tags", m_Root);
    m_FirstCell = PositionOf(scene.find_child_by_attribute("name", "FirstCell"));
    for (const pugi::xml_node node : scene.children()) {
        std::string tag = node.attribute("name").value();
        if (const auto own = tag.find(label + "_"); own != tag.npos) tag.erase(own, label.size() + 1);
        if (node.attribute("pos") && tag != "FirstCell") AddTag(tag, PositionOf(node));
    }
    const pugi::xml_node start =
        scene.find_child_by_attribute("name", controller.attribute("initJumpPoint").value() + 1);
    const glm::vec3 arrival = PositionOf(start) + PositionOf(start.child("at"));
    MarkWalkMesh(name, arrival);
    LookAtPoint(arrival);
    return true;
}

void MapPreview::AddTag(const std::string& name, glm::vec3 position) {
    constexpr std::pair<std::string_view, Color> colors[] = {{"ENEMY", {1, 0.4f, 0.35f}},
                                                             {"PARTS", {0.5f, 1, 0.5f}},
                                                             {"TREASURE", {1, 0.85f, 0.2f}},
                                                             {"POINT", {0.5f, 0.8f, 1}}};
    Object& tag = *m_World.Instantiate("PreviewTag", m_Tags);
    tag.place.position = position;
    Label& label = *tag.GetComponentInChildren<Label>();
    label.SetText(name);
    tag.Find("Plate")->SetSize({label.PreferredWidth() + 20, 76});
    for (const auto& [kind, color] : colors)
        if (name.starts_with(kind)) label.color = tag.Find("Pin")->GetComponent<Image>()->color = color;
}

// White dots where the player can get to, red ones on walkable ground that is cut off.
void MapPreview::MarkWalkMesh(const std::string& package, glm::vec3 start) {
    const auto mesh = WalkMesh::Load(ReadAsset(package + "/walk").value_or(""));
    for (float z = m_FirstCell.z; mesh && z >= -m_FirstCell.z; z -= 1)
        for (float x = m_FirstCell.x; x <= -m_FirstCell.x; x += 1) {
            const glm::vec3 point(x, m_FirstCell.y, z);
            if (!mesh->Contains(point)) continue;
            Object& dot = *m_World.Instantiate("PreviewDot", m_Tags);
            dot.place.position = point;
            dot.GetComponentInChildren<Image>()->color =
                mesh->Connected(start, point) ? Color{1, 1, 1, 0.45f} : Color{1, 0, 0, 1};
        }
}

void MapPreview::LookAt(glm::vec2 cell) { LookAtPoint(m_FirstCell + glm::vec3(cell.x, 0, -cell.y) * cellSize); }

void MapPreview::LookAtPoint(glm::vec3 point) {
    m_Figure->place.position = point;
    m_Camera->place.position = point + glm::vec3(0, MapCamera::usualFocusHeight, 0) + MapCamera::usualOffset;
    m_Camera->GetComponent<MapCamera>()->pitch = 45;
    m_Camera->GetComponent<MapCamera>()->fieldOfView = 30;
    m_Tags->SetActive(false);
}

void MapPreview::LookFromAbove() {
    constexpr float pitch = 53, fieldOfView = 4, margin = 4;
    const glm::vec2 screen = CurrentScreen().Units();
    const float halfHeight = std::max((m_FirstCell.z + margin) * std::sin(glm::radians(pitch)),
                                      (margin - m_FirstCell.x) * screen.y / screen.x);
    const float distance = halfHeight / std::tan(glm::radians(fieldOfView) / 2);
    m_Camera->place.position = Lens::LookingAt({0, m_FirstCell.y, 0}, distance, pitch, fieldOfView, screen).Eye();
    m_Camera->GetComponent<MapCamera>()->pitch = pitch;
    m_Camera->GetComponent<MapCamera>()->fieldOfView = fieldOfView;
    m_Tags->SetActive(true);
}
