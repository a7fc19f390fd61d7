/*
 * Fills one CatalogList with either pieces or runes by giving it a set of handlers. The build
 * handler makes the row data, and the others find their entry in it by row index. The callers'
 * functions are copied into the handlers, which run after the Open call has returned. The sort key
 * is held by reference instead and must outlive the list's use of it.
 */
#include "blacksmith/runes/rune_work_list.h"

#include "blacksmith/frame/sort_captions.h"
#include "blacksmith/rules/rune_work.h"
#include "catalog/categories.h"
#include "core/audio/play_sound.h"
#include "rules/m_book.h"
#include "rules/m_compare.h"

using Text = SystemStringLabel;

namespace {

// Works on a copy, so the shared catalog tabs keep their price columns.
constexpr Catalog::Tab WithoutPrices(Catalog::Tab tab) {
    tab.priceColumns = false;
    return tab;
}

constexpr std::array pieceTabs{WithoutPrices(Catalog::weaponTab), WithoutPrices(Catalog::armourTab)};
constexpr Catalog::Tab runePage[]{{Text::NONE, Text::LABEL_LIST_RUNE, Text::LABEL_LIST_OWNED, false, Catalog::runes}};

}  // namespace

void RuneWorkList::OpenPieces(int& sortKey, PieceRules rules) {
    CatalogList::Handlers handlers;
    // Because the key is a reference, a new sort order takes effect at the next build without
    // opening the list again.
    handlers.build = [this, &sortKey, isListed = rules.isListed] {
        m_EquipInfoList = Runes::Pieces(list.Category());
        // Unlisted pieces go before the count is returned, so row indices and vector entries
        // agree.
        std::erase_if(m_EquipInfoList, [&](const EquipUpgradeInfo& piece) { return !isListed(piece.equip); });
        Rules::SortByKey(m_EquipInfoList, sortKey, MCompare::ordersUpgradeEquip);
        return static_cast<int>(m_EquipInfoList.size());
    };
    handlers.bind = [this, isEnabled = rules.isEnabled](const CatalogList::RowView& row) {
        const EquipUpgradeInfo& piece = m_EquipInfoList[row.index];
        row->UpdateParamItemBuildBase(piece, row.index, row.selectNo, isEnabled(piece.equip), row.tap);
    };
    handlers.select = [this](int index) {
        MBook::UpdateNew(m_EquipInfoList[index].equip);
        return details.Show(list.Window(), m_EquipInfoList[index].equip);
    };
    handlers.confirm = [this, rules](int index) {
        // A disabled row can still be selected to see its details, but confirming it does nothing
        // and makes no sound.
        if (!rules.isEnabled(m_EquipInfoList[index].equip)) return;
        PlaySound(Sound::confirm);
        // The piece is handed over by value, so the receiver can keep it when the list is rebuilt.
        rules.choose(m_EquipInfoList[index]);
    };
    list.Open(pieceTabs, std::move(handlers));
    // Only the piece list has a sort choice; runes stay in the order in which Runes::Owned returns
    // them.
    list.SetSort(sortKey, SortCaptions::numberNameOwned);
}

void RuneWorkList::OpenRunes(std::function<bool(RuneLabel)> isEnabled, std::function<void(RuneLabel)> choose) {
    CatalogList::Handlers handlers;
    handlers.build = [this] {
        m_RuneList = Runes::Owned(list.Category());
        return static_cast<int>(m_RuneList.size());
    };
    handlers.bind = [this, isEnabled](const CatalogList::RowView& row) {
        const RuneLabel rune = m_RuneList[row.index];
        row->UpdateParamItem(rune, row.index, row.selectNo, isEnabled(rune), row.tap);
    };
    handlers.select = [this](int index) {
        MBook::UpdateNew(m_RuneList[index]);
        return details.Show(list.Window(), m_RuneList[index]);
    };
    handlers.confirm = [this, isEnabled, choose](int index) {
        // Asked again at the tap and not taken from the drawn row, so the answer fits the present
        // state.
        if (!isEnabled(m_RuneList[index])) return;
        PlaySound(Sound::confirm);
        choose(m_RuneList[index]);
    };
    list.Open(runePage, std::move(handlers));
}
