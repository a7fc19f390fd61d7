#pragma once

#include <functional>
#include <gtest/gtest.h>
#include <vector>

#include "data/excel.h"
#include "rig/log_watch.h"
#include "state/game_state.h"
#include "tables/all_rows.h"

// A fresh game over tables of which every row is neutral, until a test writes into some.
class RulesTest : public testing::Test {
protected:
    RulesTest() {
        Tables();
        game.Initialize();
    }
    ~RulesTest() override {
        for (const auto& clear : m_Clear) clear();
    }

    // Row(EquipLabel::EQUIP_BOW_01).EquipATK = {10, 20}: holds for this test.
    template <class Label>
    auto& Row(Label label) {
        auto& row = const_cast<std::remove_cvref_t<decltype(Tables().GetData(label))>&>(Tables().GetData(label));
        m_Clear.push_back([&row, label, name = row.LabelName()] {
            row = {};
            row.SetLabel(label, name);
        });
        return row;
    }

    GameState game;

private:
    // Made once a program: there are more than ten thousand rows.
    static ExcelDBController& Tables() {
        static ExcelDBController tables([](std::string_view) { return std::nullopt; }, [] { return 0.0; });
        static const bool filled = [] {
#define FILL(Table) Fill(tables.Table##DataObject.ListArray);
            FOR_EACH_TABLE(FILL)
#undef FILL
            return true;
        }();
        (void)filled;
        return tables;
    }

    template <class Row>
    static void Fill(std::vector<Row>& rows) {
        rows.resize(Row::Label::Num);
        for (int i = 0; i < Row::Label::Num; ++i) {
            const auto label = static_cast<typename Row::Label>(i);
            rows[static_cast<std::size_t>(i)].SetLabel(label, EnumNames(label)[static_cast<std::size_t>(i)]);
        }
    }

    std::vector<std::function<void()>> m_Clear;
};
