#pragma once

#include <functional>
#include <vector>

#include "catalog/catalog_list.h"
#include "catalog/detail_panels.h"

// The list window of the three rune screens. It shows either pieces, spare and worn, or the runes in the inventory.
class RuneWorkList {
public:
    struct PieceRules {
        std::function<bool(const EquipInfo&)> isListed;
        std::function<bool(const EquipInfo&)> isEnabled;
        std::function<void(EquipUpgradeInfo)> choose;  // a second tap on an enabled row
    };
    void OpenPieces(int& sortKey, PieceRules rules);
    void OpenRunes(std::function<bool(RuneLabel)> isEnabled, std::function<void(RuneLabel)> choose);

    void Fields(auto& f) { list.Fields(f); }

    CatalogList list;
    DetailPanels details;

private:
    std::vector<EquipUpgradeInfo> m_EquipInfoList;
    std::vector<RuneLabel> m_RuneList;
};
