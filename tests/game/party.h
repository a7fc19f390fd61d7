#pragma once

#include <gtest/gtest.h>

#include "rig/game_tables.h"
#include "rules/m_chara_param.h"
#include "state/game_state.h"

// A new game with the game's own tables: five members, one of each first job, in what their jobs wear at the start.
class NewGame : public testing::Test {
protected:
    NewGame() {
        GameTables();
        MCharaParam::InitPlayerList(false);
        for (int no = 0; auto& member : game.playerInfo) {
            MCharaParam::CharaCreate(member, "Kai", no % 2, no, GodLabel::GOD_01_SUN, 1);
            MCharaParam::SetInitEquip(member);
            ++no;
        }
    }

    GameState game;
};
