#pragma once

#include "blacksmith/rules/stock.h"
#include "rig/rules_test.h"
#include "rules/m_item.h"

// A party of fighters with 300 HP, and helpers for filling its bag.
class WorkshopRulesTest : public RulesTest {
protected:
    WorkshopRulesTest() {
        auto& job = Row(JobLabel::JOB_01_FIGHTER);
        job.InitHP = job.LimitHP = {300, 300};
        job.InitMP = job.LimitMP = {40, 40};
        game.shopRank = ShopRankLabel::RANK_01;
        for (int no = 0; CharacterInfo & member : game.playerInfo) {
            member.characterType = eCharacterType::Player;
            member.dID = member.saveParam.fID = no++;
            member.saveParam.mainJob = JobLabel::JOB_01_FIGHTER;
            member.saveParam.lv = 1;
        }
    }

    // Makes the label a piece that the party can own and wear.
    db::Equip& Define(EquipLabel label, EquipCategoryLabel category, int price = 100, int demand = 100) {
        db::Equip& row = Row(label);
        row.BookID = label;
        row.EquipCategory = category;
        row.Price = {price, price};
        row.Demand = {demand, demand};
        row.EquipLimit.fill(true);
        return row;
    }

    EquipInfo& Worn(int member, EquipParts slot) {
        return game.playerInfo[member].saveParam.equip[static_cast<std::size_t>(slot)];
    }

    void Shelve(int shelf, EquipLabel label, int count, int pricePer = 100) {
        game.registerList[shelf] = {{label}, count, pricePer};
    }
};
