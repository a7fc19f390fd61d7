#pragma once

#include <deque>

#include "engine/base/objects/object.h"

// The HP bar of a cell. An animated change takes about 15 frames; further ones wait their turn.
class BattleHpGaugeController final : public Component {
public:
    void SetActive(bool flag);
    void SetHp(int now, int max, bool animated);
    float Width() const { return maskTransform->place.size.x; }

    void Fields(auto& f) {
        f("maskTransform", maskTransform);
        f("m_MinSize", m_MinSize);
        f("m_MaxSize", m_MaxSize);
    }

private:
    void Cancel();
    float WidthFor(int now, int max) const;
    Routine Animate(int max);

    Ref<Object> maskTransform;
    float m_MinSize = 5;  // while any HP is left
    float m_MaxSize = 72;

    RoutineHandle m_IEnumerator;
    std::deque<int> m_NowList;  // the first is the one being animated
};
