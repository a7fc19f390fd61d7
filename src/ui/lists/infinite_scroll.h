#pragma once

#include <string>
#include <vector>

#include "engine/base/objects/callback.h"
#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/scroll_view.h"

// On the root of every list row: which row of the list its object shows.
class InfiniteScrollItemBase : public Component {
public:
    int Number = -1;  // -1: none yet

    void SetCanvasActive(bool flag);
};

// A list of any length on a few row objects: one that leaves the window at one end comes back at the other as another
// row, filled by the binder. It is placed on the content of a scroll view. Instead of rows it can hold one large object
// lent by the object pool.
class InfiniteScroll final : public Component {
public:
    using UpdateCallback = Callback<int, Object&>;

    // Starts the list: InitializeScroll then fills the rows, which are created only once. The binder is called only for
    // rows that exist.
    void CreateObject(int list_max, UpdateCallback callback, const std::string& listChildTemplate);
    void SetListMax(int list_max);
    void InitializeScroll(float initPosition);  // binds every row again, the list moved there as far as it goes
    void ToScroll(int select_pos);              // just far enough to show that row whole
    void UpdateCall();                          // binds every row again without scrolling
    float GetScrollPosition() const { return maskObject->Position(); }

    void RentalObject(const std::string& rental_name);
    Object* GetRentalObject() const { return m_RentalObject; }
    void DestroyObject();

    int ViewItemCount() const { return viewItemCount; }
    bool isStart() const { return m_IsStart; }

    void Update() override { Recycle(); }
    void OnDestroy() override { DestroyObject(); }

    void Fields(auto& f) {
        f("maskObject", maskObject);
        f("viewItemCount", viewItemCount);
    }

private:
    int Axis() const { return maskObject->vertical ? 1 : 0; }
    float ViewSize() const { return maskObject->GetObject().Size()[Axis()]; }
    int HeadAt(float position, int head) const;
    void ShowRow(Object& row, int number);
    void Recycle();

    Ref<ScrollView> maskObject;
    int viewItemCount = 9;  // as many rows as the window can show, and two more

    int m_ListMax = 30;
    UpdateCallback m_UpdateCallback;
    std::vector<Ref<Object>> itemList;  // in the order of their numbers
    int currentItemNo = 0;              // of the first of them
    float m_OneItemSize = 0;
    std::string m_RentalObjectName;
    Ref<Object> m_RentalObject;
    bool m_IsStart = false;
};
