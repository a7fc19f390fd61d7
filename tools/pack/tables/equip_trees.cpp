#include "tables/equip_trees.h"

#include <algorithm>
#include <fmt/format.h>
#include <glm/common.hpp>
#include <glm/vec2.hpp>
#include <pugixml.hpp>
#include <sstream>

#include "pack.h"
#include "tables/EquipCategoryLabel.h"
#include "tables/EquipLabel.h"

// The pieces of a category wind through a grid in the order in which they unlock one another: left to right, then right
// to left in the next row, so that a line of descent is one unbroken path. Lengths are canvas units from the tree's top
// centre, y down.
namespace {

constexpr int columns = 4;
constexpr glm::vec2 nodeSize{276, 72}, pitch{300, 102};
constexpr float topMargin = 6, lineWidth = 4;

class Tree {
public:
    Tree(Tables& tables, int category) : m_Tables(tables) {
        for (const db::Equip& row : tables.Equip.rows)
            if (row.EquipCategory == category && row.EquipLabel > EquipLabel::EQUIP_NOWEAPON)
                m_Pieces.push_back(row.EquipLabel);
        for (const EquipLabel piece : m_Pieces) Place(piece);
    }

    void Write(pugi::xml_node root) const {
        const int rows = (static_cast<int>(m_Pieces.size()) + columns - 1) / columns;
        root.append_attribute("dock") = "top";
        root.append_attribute("size") = Pair({columns * pitch.x, static_cast<float>(rows) * pitch.y}).c_str();
        for (const EquipLabel piece : m_Pieces)
            for (const EquipLabel next : Row(piece).UpgradeEquip) {
                if (Has(next)) WriteLink(root, piece, next);
                if (next && !Has(next)) WriteSignpost(root, piece, next);
            }
        // The screen fills the nodes in label order.
        for (std::size_t i = 0; i < m_Pieces.size(); ++i)
            Use(root, "EquipTreeNode", fmt::format("Node{}", i), CentreOf(m_Pieces[i])).append_attribute("size") =
                Pair(nodeSize).c_str();
        const std::string nodes = fmt::format("Node{{0..{}}}", m_Pieces.size() - 1);
        root.append_child("UIEquipTree").append_attribute("child") = nodes.c_str();
    }

private:
    const db::Equip& Row(EquipLabel piece) const { return m_Tables.Equip.rows[piece]; }
    bool Has(EquipLabel piece) const { return std::ranges::binary_search(m_Pieces, piece); }
    int CellOf(EquipLabel piece) const { return static_cast<int>(std::ranges::find(m_Cells, piece) - m_Cells.begin()); }

    void Place(EquipLabel piece) {
        if (!Has(piece) || CellOf(piece) < std::ssize(m_Cells)) return;
        m_Cells.push_back(piece);
        for (const EquipLabel next : Row(piece).UpgradeEquip) Place(next);
    }

    glm::vec2 CentreOf(EquipLabel piece) const {
        const int row = CellOf(piece) / columns, step = CellOf(piece) % columns;
        const int column = row % 2 == 0 ? step : columns - 1 - step;
        return glm::vec2(static_cast<float>(column) - (columns - 1) / 2.0f, row) * pitch +
               glm::vec2(0, topMargin + nodeSize.y / 2);
    }

    static std::string Pair(glm::vec2 value) { return fmt::format("{},{}", value.x, value.y); }

    static pugi::xml_node Use(pugi::xml_node root, const char* block, const std::string& name, glm::vec2 at) {
        auto node = root.append_child("use");
        node.append_attribute("template") = block;
        node.append_attribute("name") = name.c_str();
        node.append_attribute("anchor") = "top";
        node.append_attribute("pos") = Pair({at.x, -at.y}).c_str();
        return node;
    }

    // Neighbours are joined directly; any other link follows the gaps between the nodes.
    void WriteLink(pugi::xml_node root, EquipLabel piece, EquipLabel next) const {
        const glm::vec2 from = CentreOf(piece), to = CentreOf(next);
        std::vector<glm::vec2> path{from, to};
        if (CellOf(next) != CellOf(piece) + 1) {
            const float below = from.y + pitch.y / 2, lane = to.x - pitch.x / 2, above = to.y - pitch.y / 2;
            path = {from, {from.x, below}, {lane, below}, {lane, above}, {to.x, above}, to};
        }
        for (std::size_t i = 1; i < path.size(); ++i)
            Use(root, "EquipTreeLine", "Line", (path[i - 1] + path[i]) / 2.0f).append_attribute("size") =
                Pair(glm::abs(path[i] - path[i - 1]) + lineWidth).c_str();

        const glm::vec2 way = glm::sign(to - path[path.size() - 2]);
        Use(root, "EquipTreeArrow", "Arrow", to - way * (nodeSize / 2.0f + 8.0f)).append_attribute("rotation") =
            way.x * 90;
    }

    // A piece that unlocks one of another category names that category.
    void WriteSignpost(pugi::xml_node root, EquipLabel piece, EquipLabel next) const {
        const SystemStringLabel name = m_Tables.EquipCategory.rows[Row(next).EquipCategory].EquipCategoryName;
        const qLanguageText& text = m_Tables.SystemString.rows[name].text;
        const glm::vec2 at = CentreOf(piece) + glm::vec2(0, pitch.y / 2);
        auto label = Use(root, "EquipTreeSignpost", "Signpost", at).append_child("at");
        label.append_attribute("path") = "Text";
        label.append_attribute("text") = std::string(text.ja).c_str();
        label.append_attribute("english") = std::string(text.en).c_str();
    }

    Tables& m_Tables;
    std::vector<EquipLabel> m_Pieces;  // in label order
    std::vector<EquipLabel> m_Cells;   // in the order of the path through the grid
};

}  // namespace

void AddEquipTrees(Pack& pack, Tables& tables) {
    pugi::xml_document document;
    auto templates = document.append_child("templates");
    for (int category = 1; category <= EquipCategoryLabel::EQUIP_CATEGORY_TOOL; ++category) {
        const std::string name = fmt::format("EquipTree{:02}", category);
        auto root = templates.append_child("template");
        root.append_attribute("name") = name.c_str();
        Tree(tables, category).Write(root);
        pack.Provide("ui_template/" + name);
    }
    std::ostringstream text;
    document.save(text, "");
    pack.Add("ui_template", "equip_trees.xml", text.str());
}
