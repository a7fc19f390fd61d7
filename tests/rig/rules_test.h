#pragma once

#include <functional>
#include <gtest/gtest.h>
#include <vector>

#include "rig/log_watch.h"
#include "rig/neutral_tables.h"
#include "state/game_state.h"
#include "tables/all_rows.h"

// A fresh game over tables whose rows are neutral, until a test writes into some.
class RulesTest : public testing::Test {
protected:
    RulesTest() {
        NeutralTables();
        game.Initialize();
    }
    ~RulesTest() override {
        for (const auto& clear : m_Clear) clear();
    }

    // Row(EquipLabel::EQUIP_BOW_01).EquipATK = {10, 20}: holds for this test.
    template <class Label>
    auto& Row(Label label) {
        using Type = std::remove_cvref_t<decltype(NeutralTables().GetData(label))>;
        auto& row = const_cast<Type&>(NeutralTables().GetData(label));
        m_Clear.push_back([&row, label, name = row.LabelName()] {
            row = {};
            row.SetLabel(label, name);
        });
        return row;
    }

    GameState game;

private:
    std::vector<std::function<void()>> m_Clear;
};
