#pragma once

#include <string>
#include <vector>

#include "core/game/global_define.h"
#include "engine/stage/text/label.h"
#include "ui/animation/ui_animation.h"
#include "ui/lists/infinite_scroll.h"

// What all list windows share: a recycling list under a name and column labels. They know nothing of the data: the
// screen fills a row when its binder is asked for it.
class UIScrollListBase : public Component {
public:
    using Binder = GlobalDefine::CallbackScrollListChildCallback;

    void ChangeListMax(int list_max);  // the list stays where it is, as far as it goes
    int GetListMax() const { return m_ListMax; }
    void InitializeScroll(float init_select_pos) { infiniteScroll->InitializeScroll(init_select_pos); }
    void ToScroll(int select_no) { infiniteScroll->ToScroll(select_no); }
    void UpdateCall() { infiniteScroll->UpdateCall(); }
    void SetView(bool flag);
    Routine EndAnimationWait();  // hides the window once its clip has ended

    void InitializeWindowName(SystemStringLabel label);
    void SetLabelName(int no, SystemStringLabel label);
    void HideLabelName(int no);

    void Fields(auto& f) {
        f("hideObject", hideObject);
        f("infiniteScroll", infiniteScroll);
        f("listNoneText", listNoneText, Optional);
        f("windowNameText", windowNameText);
        f("labelNameText", labelNameText, Optional);
    }

protected:
    explicit UIScrollListBase(const char* name) : m_Name(name) {}

    void Begin(int list_max, const std::string& listChildTemplate, SystemStringLabel window_name, Binder callback);
    Routine UntilStill() {
        co_await WaitUntil{[this] { return !uiListAnimation->isAnimation(); }};
    }
    // One of the window's labels, shown; null and a line in the log for a number that it does not have.
    Label* FindLabel(const std::vector<Ref<Label>>& labels, int no) const;

    const char* m_Name;  // in the log
    Ref<AlphaGroup> hideObject;
    Ref<InfiniteScroll> infiniteScroll;
    Ref<Label> listNoneText, windowNameText;
    std::vector<Ref<Label>> labelNameText;
    Ref<UIAnimation> uiListAnimation;

private:
    void ShowNoneText();

    int m_ListMax = 0;
};
