#include "catalog/recipe_list.h"

#include "catalog/categories.h"
#include "catalog/recipes.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "tables/Parts.h"
#include "tables/SystemString.h"
#include "ui/bars/key_announce_button_manager.h"

using Text = SystemStringLabel;

void RecipeList::Open(std::span<const Catalog::Tab> tabs, DetailPanels& details,
                      std::function<std::vector<RecipeInfo>()> build, Confirm confirm,
                      std::function<void(int tab)> tabChanged) {
    CatalogList::Handlers handlers;
    handlers.build = [this, build] {
        m_RecipeList = build();
        return static_cast<int>(m_RecipeList.size());
    };
    handlers.bind = [this](const CatalogList::RowView& row) {
        const RecipeInfo& recipe = m_RecipeList[row.index];
        const bool canCraft = MFunc::GetCreateRecipeMin(recipe) > 0;
        row->UpdateParam(recipe, row.index, row.selectNo, MBook::GetNew(recipe), canCraft, row.tap);
    };
    handlers.select = [this, &details](int index) {
        MBook::UpdateNew(m_RecipeList[index]);
        return details.Show(list.Window(), m_RecipeList[index]);
    };
    if (confirm) handlers.confirm = [this, confirm](int index) { confirm(m_RecipeList[index]); };
    handlers.tabChanged = std::move(tabChanged);
    list.Open(tabs, std::move(handlers));
}

void MaterialRecipeList::Open(PartsLabel material, bool& craftableOnly, DetailPanels& details,
                              RecipeList::Confirm confirm) {
    static constexpr Catalog::Tab page[]{
        {Text::NONE, Text::LABEL_LIST_CREATE_REVERSE, Text::LABEL_LIST_OWNED_EQUIP, true, Catalog::recipes}};
    m_BasePartsLabel = material;
    const auto build = [this, material, &craftableOnly] {
        return Catalog::RecipesUsing(material, List().Category(), craftableOnly);
    };
    m_Recipes.Open(page, details, build, std::move(confirm));
    List().SetFilter(craftableOnly, Text::BUTTON_FILTER_CRAFT);
    List().Show();
    ShowKeyGuide();
}

void MaterialRecipeList::Close() {
    m_BasePartsLabel = PartsLabel::NONE;
    List().Hide();
}

void MaterialRecipeList::ShowKeyGuide() const {
    const qLanguageText& name = Rules::Row(m_BasePartsLabel).PartsName;
    const qLanguageText& text = Rules::Row(Text::ANNOUNCE_BLACKSMITH09).text;
    KeyAnnounceButtonManager::I()->SetTextMessage(name.ja + text.ja, name.en + text.en);
}
