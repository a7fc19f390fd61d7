/*
 * Checks the recycling list, the window built around it with its tabs and detail panels, the
 * category bar and the sort dialog. Row objects come from a small pool and are bound to new
 * numbers as the list scrolls, so tests record which numbers are bound and to which object. Detail
 * panels and category buttons are likewise lent by a shared pool, and the tests follow them from
 * one borrower to the next. Layout and scrolling react on the next frame, while much of the
 * window's state changes within the call.
 */
#include <set>

#include "rig/ui_test.h"
#include "tables/SystemStringLabel.h"
#include "ui/lists/ui_list_category.h"
#include "ui/lists/ui_scroll_list.h"
#include "ui/lists/ui_scroll_list_dialog.h"
#include "ui/lists/ui_sort_dialog.h"
#include "ui/parts/object_pool_manager.h"

namespace {

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

// A window 480 high over rows of 80, nine of them pooled.
class ListTest : public UiTest {
protected:
    ListTest() {
        world.templates.LoadText(R"(<templates>
<template name="Row" anchor="0,1 1,1" pivot="0.5,1" size="0,80"><AlphaGroup/><InfiniteScrollItemBase/></template>
<template name="Flat"><InfiniteScrollItemBase/></template>
<template name="List" size="400,480"><use template="RowList" name="List" fill="0">
  <at path="Window/Rows"><InfiniteScroll viewItemCount="9"/></at></use></template></templates>)",
                                 "list.xml");
        Object& object = *world.Instantiate("List", &canvas.GetObject());
        list = object.GetComponentInChildren<InfiniteScroll>();
        bar = FindIn(object, "List/Bar")->GetComponent<AlphaGroup>();
    }
    // Creates the rows and goes to the top. The first bindings are then forgotten, so that a test
    // sees only those its own scrolling causes; the map still knows which object shows which
    // number.
    void Start(int count, const char* row = "Row") {
        list->CreateObject(count,
                           {list,
                            [this](int number, Object& object) {
                                bound.push_back(number);
                                rows[number] = &object;
                            }},
                           row);
        list->InitializeScroll(0);
        bound.clear();
    }
    // Moves the content itself, as a drag would, and gives the list a frame to notice.
    void ScrollTo(float position) {
        list->GetObject().place.position.y = position;
        Frames(1);
    }

    InfiniteScroll* list;
    AlphaGroup* bar;
    std::vector<int> bound;
    std::map<int, Ref<Object>> rows;
};

TEST_F(ListTest, RowsComeBackAtTheOtherEnd) {
    Start(30);
    const Ref<Object> head = rows[0];
    ScrollTo(160);
    EXPECT_TRUE(bound.empty()) << "two rows stay beyond the beginning";
    // Row 0 moves to the end only when more than two rows of 80 lie above the window, so 160 is
    // not yet enough. As row 9 it stands at -9 * 80 = -720.
    ScrollTo(161);
    EXPECT_EQ(bound, std::vector{9});
    EXPECT_EQ(rows[9], head);
    EXPECT_EQ(head->place.position.y, -720);
    // Going back, row 1 is the first of the pool and begins at 80. Below that position row 0 is
    // needed again, so small movements around 160 do not swap rows to and fro.
    ScrollTo(79);
    EXPECT_EQ(bound, (std::vector{9, 0}));
    EXPECT_EQ(head->place.position.y, 0);
    EXPECT_EQ(head->GetComponent<InfiniteScrollItemBase>()->Number, 0);
}

TEST_F(ListTest, AFarJumpBindsOnlyThePooledRows) {
    Start(566);
    ScrollTo(550 * 80);
    // 44000 / 80 is row 550, and two rows are kept above it, so the pool covers 548 to 556. The
    // order of binding is left open here; the size shows that no row was bound twice on the way.
    EXPECT_EQ(std::set(bound.begin(), bound.end()), (std::set{548, 549, 550, 551, 552, 553, 554, 555, 556}));
    EXPECT_EQ(bound.size(), 9u);
    bound.clear();
    list->InitializeScroll(20000);
    // 20000 / 80 = 250, again with two rows above, and this time bound in ascending order.
    EXPECT_EQ(bound, (std::vector{248, 249, 250, 251, 252, 253, 254, 255, 256}));
}

TEST_F(ListTest, ScrollsJustFarEnough) {
    Start(30);
    list->ToScroll(10);
    // Row 10 ends at 11 * 80 = 880; with a window of 480 the list must stand at 400 to show it
    // whole. Row 5 then fills 400 to 480 and is already in sight.
    EXPECT_EQ(list->GetScrollPosition(), 400);
    bound.clear();
    list->ToScroll(5);
    EXPECT_EQ(list->GetScrollPosition(), 400);
    EXPECT_TRUE(bound.empty()) << "a row in sight is left alone";
    list->ToScroll(30);
    // Rows end at 29, so asking for 30 stops at the lowest position, 30 * 80 - 480 = 1920.
    EXPECT_EQ(list->GetScrollPosition(), 1920);
    Frames(1);
    EXPECT_EQ(bar->alpha, 1);
    // Five rows need 400 of the 480, so the old position is drawn back to 0 when the list is set
    // up again.
    list->SetListMax(5);
    list->InitializeScroll(list->GetScrollPosition());
    EXPECT_EQ(list->GetScrollPosition(), 0);
    Frames(1);
    EXPECT_EQ(bar->alpha, 0) << "no bar where all fits";
    const auto& all = list->GetObject().Children();
    // Nine row objects remain in the pool although the list has five entries; the spare ones are
    // made transparent, not removed.
    EXPECT_EQ(std::count_if(all.begin(), all.end(),
                            [](const auto& row) { return row->template GetComponent<AlphaGroup>()->alpha == 1; }),
              5)
        << "rows beyond the end are hidden";
}

TEST_F(ListTest, RowsWithoutASizeAreLoggedOnce) {
    // The expected message has to be announced before the call that logs it. The frames at the end
    // would bring out a repetition.
    ExpectError("[InfiniteScroll] \"Flat\" has no size");
    Start(30, "Flat");
    EXPECT_FALSE(list->isStart());
    Frames(2);
}

class ListWindowTest : public UiTest {
protected:
    ListWindowTest() {
        world.templates.LoadText(R"(<templates>
<template name="Row" anchor="0,1 1,1" pivot="0.5,1" size="0,64"><AlphaGroup/><InfiniteScrollItemBase/></template>
<template name="DetailA"><AlphaGroup/></template><template name="DetailB"><AlphaGroup/></template>
<template name="Pools"><ObjectPoolManager uiScrollListInfoList="DetailA DetailB" uiScrollListCategoryTemplate="CategoryButton"/>
</template></templates>)",
                                 "window.xml");
        pool = world.Instantiate("Pools")->GetComponent<ObjectPoolManager>();
        // The pool fills itself in a routine and reports its progress through the callback, which
        // counts what has been made.
        pool->StartRoutine(pool->Initialize({pool, [this] { ++made; }}));
        param.listChildTemplate = "Row";
    }
    void Open(UIScrollList& list, int count) {
        list.Initialize(count, 2, param, Text::LABEL_SORT_TITLE, {&list, [this](int, Object&) { ++binds; }},
                        {&list, [this](int id) { tabs.push_back(id); }});
    }
    UIAnimation& Info(int id) {
        return *FindIn(Window().GetObject(), "Info" + std::to_string(id))->GetComponent<UIAnimation>();
    }
    UIScrollList& Window() { return *window; }

    ObjectPoolManager* pool;
    // Created before the constructor body runs, and so before the pool exists.
    UIScrollList* window = &Make<UIScrollList>("ListWindow");
    UIScrollParam param;
    int made = 0, binds = 0;
    std::vector<int> tabs;
};

TEST_F(ListWindowTest, OneDetailPanelShowsAtATime) {
    Open(*window, 3);
    window->StartAnimationWait();
    const auto poses = [&] { return std::pair(Info(0).GetAnimationPlayType(), Info(1).GetAnimationPlayType()); };
    window->StartAnimation(0);
    EXPECT_EQ(poses(), std::pair(START, NONE));
    Frames(20);
    // Choosing the panel that already shows must not start its clip again.
    window->ChangeActiveInfo(0);
    EXPECT_FALSE(Info(0).isAnimation());
    window->ChangeActiveInfo(1);
    EXPECT_EQ(poses(), std::pair(END, START));
    // When one panel replaces another, the old one skips its closing clip. With -1 nothing takes
    // its place, so the closing clip plays.
    EXPECT_FALSE(Info(0).isAnimation()) << "the old one goes at once";
    window->ChangeActiveInfo(-1);
    EXPECT_TRUE(Info(1).isAnimation());
    EXPECT_EQ(poses(), std::pair(END, END));
    window->ChangeActiveInfo(1);
    EXPECT_EQ(poses(), std::pair(END, START));

    Open(*window, 0);
    window->EndAnimation();
    window->StartAnimation(0);
    EXPECT_EQ(Info(0).GetAnimationPlayType(), END) << "an empty list has nothing to tell";
}

TEST_F(ListWindowTest, TabsCountInTheOrderInWhichTheyCome) {
    Open(*window, 3);
    window->AddTab(Text::BUTTON_YES);
    window->AddBlankTab();
    window->AddTab(qLanguageText{"技", "Skill"});
    window->SetActiveTab(0);
    EXPECT_EQ(Find("Tab1"), nullptr) << "a blank tab is hidden";
    Frames(1);  // the tabs close up
    Tap("Tab2");
    // The blank tab uses up number 1 although it takes no room, so the third tab reports 2.
    EXPECT_EQ(tabs, std::vector{2});
    EXPECT_EQ(FindIn(*Find("Tab2"), "Body/Frame")->GetComponent<SpriteChanger>()->GetSpriteNo(), 1);
    EXPECT_EQ(FindIn(*Find("Tab0"), "Body/Frame")->GetComponent<SpriteChanger>()->GetSpriteNo(), 0);
    // Label names have the places 0 to 4. The first number beyond them is logged.
    ExpectError("[UIScrollList] ラベル名の指定が範囲を超えています max = 5 / set = 5");
    window->SetLabelName(5, Text::BUTTON_YES);
}

TEST_F(ListWindowTest, RowsTakeTheRoomOfTheButtonsWhileNoneShows) {
    // Reads the size anew at each call. No frame runs in this test, so the rows must be resized
    // within the calls themselves.
    const auto height = [&] { return FindIn(window->GetObject(), "Frame/Clip/List")->Size().y; };
    const float aboveButtons = height();
    Open(*window, 30);
    const float alone = height();
    EXPECT_GT(alone, aboveButtons + 60);
    window->InitializeRecipeButton({});
    EXPECT_EQ(height(), alone) << "it is not shown yet";
    window->StartRecipeButtonAnimation(START);
    EXPECT_EQ(height(), aboveButtons);
    window->InitializeSortButton({});
    // The sort button still claims the room after the recipe button has gone; the rows grow only
    // when both have been ended.
    window->StartRecipeButtonAnimation(END);
    EXPECT_EQ(height(), aboveButtons);
    window->StartSortButtonAnimation(END);
    EXPECT_EQ(height(), alone);
}

TEST_F(ListWindowTest, DetailPanelsAreLentAndComeBack) {
    EXPECT_EQ(made, 3) << "two panels, and the category buttons as one";
    EXPECT_TRUE(pool->isInitialized());
    Open(*window, 3);
    // The reference becomes empty when the object is destroyed, which lets the checks below tell a
    // returned panel from a lost one.
    const Ref<Object> panel = &window->CreateInfoWindow<AlphaGroup>("DetailA", 0)->GetObject();
    EXPECT_EQ(panel->Parent(), &Info(0).GetObject());
    window->DestroyList();
    EXPECT_FALSE(panel->IsInside(window->GetObject()));

    // A window that was handed the panel returns it, even one that was never initialised.
    auto& next = Make<UIScrollList>("ListWindow");
    next.SetInfoWindow(&window->CreateInfoWindow<AlphaGroup>("DetailA", 0)->GetObject(), 0);
    window->DestroyList();
    next.DestroyList();
    EXPECT_TRUE(panel->IsInside(pool->GetObject()));

    // The next window has taken it over before the first one is gone.
    Open(*window, 3);
    window->CreateInfoWindow<AlphaGroup>("DetailA", 0);
    Open(next, 3);
    // The pool holds one DetailA, so this takes the same panel from the first window. Destroying
    // that window afterwards must not pull it out of the second.
    next.CreateInfoWindow<AlphaGroup>("DetailA", 0);
    world.Destroy(&window->GetObject());
    EXPECT_TRUE(panel->IsInside(next.GetObject()));
    world.Destroy(&next.GetObject());
    // Lets the destruction finish before the panel is checked.
    Frames(1);
    EXPECT_TRUE(panel) << "lent objects outlive their borrower";

    ExpectError("[ObjectPoolManager] 存在しません::DetailC");
    pool->ReturnO_UIScrollListInfo("DetailC");
    world.Destroy(panel);
    EXPECT_NE(pool->Rental_UIScrollListInfo("DetailA", &canvas.GetObject()), nullptr)
        << "one that is gone is made anew";
}

TEST_F(ListWindowTest, CategoriesShareTheBar) {
    auto& bar = Make<UIListCategory>("CategoryBar");
    bar.GetObject().SetSize({600, 64});
    struct Case {
        float margin, width;
        std::array<float, 4> x;
    };
    // Width is (600 - 3 * margin) / 4: 150 without a margin and 570 / 4 = 142.5 with 10. The first
    // centre lies half a button from the left edge, at -300 + 71.25 = -228.75, and the next ones
    // follow 152.5 apart.
    for (const Case& c : {Case{0, 150, {-225, -75, 75, 225}}, Case{10, 142.5f, {-228.75f, -76.25f, 76.25f, 228.75f}}}) {
        bar.Initialize(4, c.margin, {&bar, [this](int id) { tabs.push_back(id); }});
        const auto& buttons = FindIn(bar.GetObject(), "Bar")->Children();
        // Setting up the bar a second time replaces its buttons instead of adding four more.
        ASSERT_EQ(buttons.size(), 4u);
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(buttons[i]->Size().x, c.width);
            EXPECT_EQ(buttons[i]->place.position.x, c.x[i]);
        }
    }
    Tap(glm::vec2(76, 0));
    EXPECT_EQ(tabs, std::vector{2});

    // A bar that closes late leaves alone what the next one has taken.
    auto& next = Make<UIListCategory>("CategoryBar");
    next.Initialize(3, 0, {});
    // Three of the old bar's four buttons already belong to the new one; closing the old bar may
    // give back only what it still holds.
    bar.Destroy();
    EXPECT_EQ(FindIn(next.GetObject(), "Bar")->Children().size(), 3u);
    EXPECT_EQ(FindIn(bar.GetObject(), "Bar")->Children().size(), 0u);
}

TEST_F(ListWindowTest, TheSortDialogShowsTheKeysThatAreNamed) {
    auto& sort = MakeScreen<UISortDialog>("UISortDialog");
    int chosen = -1;
    sort.StartDialog({&sort, [&](int id) { chosen = id; }}, {&sort, [&] { sort.EndDialog(); }});
    for (int id = 0; id < 6; ++id) sort.SetText(id, Text::BUTTON_SORT_ID_UP);
    sort.SetCheckEnabled(2);
    EXPECT_NE(Find("Key5"), nullptr);
    EXPECT_EQ(Find("Key6"), nullptr);
    Frames(12);
    // Choosing a key reports its number and leaves the dialog open; it is the callback for Ok that
    // ends it.
    Tap("Key4");
    EXPECT_EQ(chosen, 4);
    EXPECT_TRUE(sort.isActive());
    Tap("Ok");
    Frames(12);
    EXPECT_FALSE(sort.isActive());
    EXPECT_EQ(Find("Key0"), nullptr);

    sort.StartDialog({}, {});
    Frames(12);
    // Three presses with 4 frames each make 12 frames, the time the first closing was given. A
    // press that restarted the clips would leave the dialog active.
    for (int press = 0; press < 3; ++press) {
        controls.input.PressBack();
        Frames(4);
    }
    EXPECT_FALSE(sort.isActive()) << "further presses do not start the closing clips again";
}

}  // namespace
