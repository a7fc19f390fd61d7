#include <algorithm>
#include <array>

#include "game/party.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Parts.h"
#include "tables/Skill.h"

namespace {

class Smithy : public NewGame {};

TEST_F(Smithy, APieceBringsMoreThanItsMaterials) {
    for (const auto& piece : Excel::I()->EquipDataObject.ListArray) {
        if (piece.BookID == 0) continue;
        int parts = 0;
        for (std::size_t i = 0; i < piece.PartsRecipe.size(); ++i)
            parts += piece.PartsNum[i] * Excel::I()->GetData(piece.PartsRecipe[i]).SellPrice;
        EXPECT_GT(parts, 0) << piece.EquipLabel_string;
        EXPECT_GT(piece.Price[0], parts * 5 / 4) << piece.EquipLabel_string;
    }
}

TEST_F(Smithy, WorkedPartsAreWorthTheirRawOnes) {
    for (const auto& part : Excel::I()->PartsDataObject.ListArray) {
        if (part.CraftParts == PartsLabel::NONE) continue;
        int raw = 0;
        for (std::size_t i = 0; i < part.PartsRecipe.size(); ++i)
            raw += part.PartsNum[i] * Excel::I()->GetData(part.PartsRecipe[i]).SellPrice;
        EXPECT_GE(Excel::I()->GetData(part.CraftParts).SellPrice * part.CraftNum, raw) << part.PartsLabel_string;
    }
}

TEST_F(Smithy, EverybodyWearsTheirFirstPieces) {
    for (const auto& member : game.playerInfo)
        for (const auto& piece : member.saveParam.equip)
            if (piece.label > EquipLabel::EQUIP_NOWEAPON) {
                EXPECT_TRUE(MItem::CheckEquipType(member, piece.label));
                EXPECT_GE(MItem::SubEquipHave(piece), 0) << "worn, and in the bag";
            }
}

// The first pieces have such small numbers that a sixth more can be nothing.
TEST_F(Smithy, EveryWornPieceIsBetterWhenMastered) {
    constexpr std::array columns{&db::Equip::EquipATK, &db::Equip::EquipDEF, &db::Equip::EquipMAT, &db::Equip::EquipMDF,
                                 &db::Equip::EquipHIT, &db::Equip::EquipAVD, &db::Equip::EquipSPD, &db::Equip::EquipLUK,
                                 &db::Equip::EquipCRT, &db::Equip::EquipGRD};
    for (const auto& piece : Excel::I()->EquipDataObject.ListArray) {
        if (piece.BookID == 0 || piece.EquipCategory > EquipCategoryLabel::EQUIP_CATEGORY_ACCESSORY) continue;
        EXPECT_TRUE(std::ranges::any_of(columns, [&](auto column) { return (piece.*column)[1] > (piece.*column)[0]; }))
            << piece.EquipLabel_string;
    }
}

// A battle gives two points, and a part of one would be lost.
TEST_F(Smithy, EveryLevelOfTheSkillForMasteryCounts) {
    constexpr SkillLabel eagerStudent = SkillLabel::SKILL_088_SAGE_PROFICIENCYUP;
    const auto& percents = Excel::I()->GetData(eagerStudent).ValA;
    for (const auto& piece : Excel::I()->EquipDataObject.ListArray) {
        if (piece.BookID == 0) continue;
        int last = 0;
        for (const int percent : percents) {
            int& points = game.proficiencyList[piece.EquipLabel].param = 0;
            MItem::AddProficiency(piece.EquipLabel, 1, 1, 100 + percent);
            EXPECT_GT(points, std::max(last, piece.ProficiencyBattle)) << piece.EquipLabel_string << " +" << percent;
            last = points;
        }
    }
}

}  // namespace
