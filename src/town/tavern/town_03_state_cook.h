#pragma once

#include <vector>

#include "catalog/catalog_list.h"
#include "catalog/member_bar.h"
#include "town/frame/party_work_state.h"
#include "town/tavern/cook_panels.h"
#include "town/tavern/meals.h"

// The tavern's meals: three dishes for one member, or the full course for all. The cards show the meal being eaten.
class Town_03_State_Cook final : public PartyWorkState {
public:
    void OnBack() override;
    void OnFilterTap();

    static void Handlers(auto& h) { h("OnFilterTap", &Town_03_State_Cook::OnFilterTap); }
    void Fields(auto& f) {
        PartyWorkState::Fields(f);
        f("downPrice", downPrice);
        m_Members.Fields(f);
        f("scrollParam", m_List);
        f("m_Info", m_Info);
        f("tapFilter", tapFilter);
    }

private:
    void BuildPanels() override;
    void FillCard(UICharaCaed_vertical& card, int position) override;
    void FillPriceBar() override;
    void HidePage() override;
    void ReleasePage() override;

    Tavern::Course Course() const { return static_cast<Tavern::Course>(m_List.Tab()); }
    void OnCharaSelect(int position);
    void StartOrder();
    bool CanPick(int index) const;
    int _CreateCookList();
    void BindRow(const CatalogList::RowView& row);
    int ShowOrder();
    void Pick(int index);

    void OnEat();
    void OnFullCourse();
    void StartMeal(Tavern::Meal meal);
    Routine Eat(Tavern::Meal meal);
    void Serve(Tavern::Meal& meal);

    MemberBar m_Members;
    CatalogList m_List;
    Ref<UIInfoCook> m_Info;
    Ref<Object> tapFilter;  // covers the screen while the experience is counted up

    std::vector<CookLabel> m_CookList;
    Tavern::Order m_Order;
    RoutineHandle m_Eating;
    bool m_FilterTapWait = false;  // the count-up runs at its normal pace
};
