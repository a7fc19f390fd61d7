#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/common/singleton_component.h"
#include "engine/base/objects/callback.h"

class UIButton;

// Interface objects that are costly to make and needed again and again: made once, lent by name to whichever screen
// asks. A second loan of a name moves the same object on; one that was destroyed with its borrower is made again.
class ObjectPoolManager final : public SingletonComponent<ObjectPoolManager> {
public:
    Routine Initialize(Callback<> created);  // calls back for each object, and once for all category buttons
    bool isInitialized() const { return m_Initialized; }

    // Under the parent, on its layer. Null for an unknown name.
    Object* Rental_Bustup(std::string_view object_name, Object* parent);
    bool Return_Bustup(std::string_view object_name);
    Object* Rental_UIScrollListInfo(std::string_view object_name, Object* parent);
    void ReturnO_UIScrollListInfo(std::string_view object_name);
    Object* Rental_UIEquipTree(std::string_view object_name, Object* parent);
    void ReturnO_UIEquipTree(std::string_view object_name);
    UIButton* Rental_UIScrollListCategory(int id, Object* parent);
    void Return_UIScrollListCategory(int id);
    void Return_UIScrollListCategory();

    void OnDestroy() override;

    int uiScrollListCategoryNum = 11;

    void Fields(auto& f) {
        f("uiScrollListInfoList", uiScrollListInfoList);
        f("uiScrollListCategoryTemplate", uiScrollListCategoryTemplate);
        f("uiScrollListCategoryNum", uiScrollListCategoryNum);
        f("bustupList", bustupList);
        f("uiEquipTreeList", uiEquipTreeList);
    }

private:
    struct Entry {
        std::string name, templateName;
        Ref<Object> object;
    };
    struct Pool {
        std::vector<Entry> list;
        Ref<Object> holder;  // of those not lent; inactive, so they cost nothing

        Entry* Find(std::string_view name);
        Object* Lend(Entry& entry, Object* parent);
        void TakeBack(Entry& entry);
        void Make(Entry& entry);
    };

    static Object* Lend(Pool& pool, std::string_view name, Object* parent);
    static void TakeBack(Pool& pool, std::string_view name);
    Entry* Category(int id);

    // Names of templates.
    std::vector<std::string> uiScrollListInfoList, bustupList, uiEquipTreeList;
    std::string uiScrollListCategoryTemplate;

    Pool m_Info, m_Category, m_Bustup, m_EquipTree;
    bool m_Initialized = false;
};
