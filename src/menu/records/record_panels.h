#pragma once

#include "menu/records/record_details.h"
#include "menu/records/record_list.h"
#include "menu/rules/rewards.h"

class UIInfoEnemy;
class UIInfoEquip;
class UIInfoParts;
class UIInfoRune;

// One of the three views of the records page: a list on the left and details on the right.
class RecordPanel : public Component {
public:
    virtual void Initialize() = 0;  // at every opening; builds the lists
    virtual void OnHide() {}

    void Fields(auto& f) {
        f("list", list);
        f("uiAnimation", uiAnimation);
    }

    std::vector<Ref<UIAnimation>> uiAnimation;

protected:
    Ref<RecordListWindow> list;
};

// The encyclopedia of parts, equipment, monsters and runes. Showing an entry clears its new mark.
class BookParam final : public RecordPanel {
public:
    void Initialize() override;
    void OnHide() override { HideDetails(); }

    void Fields(auto& f) {
        RecordPanel::Fields(f);
        f("uiInfoParts", uiInfoParts);
        f("uiInfoEquip", uiInfoEquip);
        f("uiInfoEnemy", uiInfoEnemy);
        f("uiInfoRune", uiInfoRune);
    }

private:
    MenuRules::eBookType Type() const { return static_cast<MenuRules::eBookType>(list->Type()); }
    void VisitLabel(int entry, const auto& visit) const;
    void HideDetails();
    void ShowDetail(PartsLabel label);
    void ShowDetail(EquipLabel label);
    void ShowDetail(EnemyLabel label);
    void ShowDetail(RuneLabel label);
    void OnEquipPage();

    Ref<UIInfoParts> uiInfoParts;
    Ref<UIInfoEquip> uiInfoEquip;
    Ref<UIInfoEnemy> uiInfoEnemy;
    Ref<UIInfoRune> uiInfoRune;
    int m_EquipPage = 0;
};

// The story's events and quests, as far as the player has met them.
class NoteParam final : public RecordPanel {
public:
    void Initialize() override;

    void Fields(auto& f) {
        RecordPanel::Fields(f);
        f("uiInfoStory", uiInfoStory);
    }

private:
    Ref<UIInfoStory> uiInfoStory;
};

// The trophies and their rewards. A level counts as claimed when its dialog opens; the goods arrive when it closes.
class TrophyParam final : public RecordPanel {
public:
    void Initialize() override;

    void Fields(auto& f) {
        RecordPanel::Fields(f);
        f("uiInfoTrophy", uiInfoTrophy);
        f("uiButtonAllGet", uiButtonAllGet);
    }

private:
    void OnItemGet(int rowNo);
    void ItemGet(TrophyTableLabel trophy);
    void OnItemAllGet();
    Routine EndClaimAll(MenuRules::ClaimBatch batch);
    void Receive(const MenuRules::Goods& goods);
    void UpdateAllGetButton();

    Ref<UIInfoTrophy> uiInfoTrophy;
    Ref<UIButton> uiButtonAllGet;
};
