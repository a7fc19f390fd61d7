#include <fmt/core.h>
#include <gtest/gtest.h>

#include "core/common/sbt.h"
#include "core/common/system_define.h"
#include "core/packages/asset_bundle_info.h"
#include "core/packages/crc_helper.h"
#include "core/packages/q_data_list.h"
#include "rig/log_watch.h"
#include "tables/ItemLabel.h"

namespace {

TEST(Packages, ChecksumsNameTheirFiles) {
    EXPECT_EQ(CRCHelper::Compute("123456789"), 0xFC891918u);
    EXPECT_EQ(CRCHelper::Compute2("123456789"), 0xCBF43926u);
    EXPECT_EQ(CRCHelper::CalculateCRC32(CRCHelper::Compute2("1234"), "123456789", 4, 5), 0xCBF43926u);
    EXPECT_EQ(CRCHelper::Compute("56789", CRCHelper::Compute("1234")), 0xFC891918u);
    EXPECT_EQ(CRCHelper::Compute(""), 0u);
    EXPECT_EQ(CRCHelper::Compute("112AssetBundleInfo.json"), 0xd4cec04du);
    EXPECT_EQ((AssetBundleRecord{"a", 0xABCD, 0, 0}).FileName(), "abcd.asset") << "no leading zeros";
}

TEST(Packages, AnIndexIsCheckedBeforeUse) {
    struct Case {
        const char* why;
        std::string file;
        bool accepted;
    };
    const auto list = [](int version, const std::string& records) {
        return fmt::format("\xEF\xBB\xBF{{\"version\":{},\"records\":[{}]}}", version, records);
    };
    constexpr int ours = BuildParam::ASSET_BUNDLE_VERSION;
    const auto index = [&](int version, const char* name, const char* size) {
        return list(version, fmt::format(R"({{"s1":"{}","u1":4294967295,"u2":2,"l1":{}}})", name, size));
    };
    for (const Case& c : {
             Case{"good", index(ours, "town_01", "5"), true},
             Case{"other version", index(ours - 1, "town_01", "5"), false},
             Case{"without the mark it loses its first characters", index(ours, "town_01", "5").substr(3), false},
             Case{"a name that leaves the folder", index(ours, "../town", "5"), false},
             Case{"an impossible size", index(ours, "town_01", "-5"), false},
             Case{"empty", "", false},
             Case{"sizes that sum past 32 bits", list(ours, R"({"s1":"a","l1":2000000000},{"s1":"b","l1":2000000000})"),
                  false},
             Case{"of a package listed twice the first record counts",
                  list(ours, R"({"s1":"a","u1":4294967295,"l1":2},{"s1":"a","u1":3,"l1":2})"), true},
             Case{"two packages in one file", list(ours, R"({"s1":"a","u1":1,"l1":2},{"s1":"b","u1":1,"l1":2})"),
                  false},
             Case{"cut short", index(ours, "town_01", "5").substr(0, 30), false},
         }) {
        AssetBundleInfo info;
        EXPECT_EQ(AssetBundleInfo::Accept(c.file, info), c.accepted) << c.why;
        EXPECT_EQ(info.records.size(), c.accepted ? 1u : 0u) << c.why;
        if (c.accepted) EXPECT_EQ(info.records[0].u1, 0xFFFFFFFFu);
    }
}

TEST(BuildFlags, AreAskedByExactName) {
    SystemDefineList list;
    list.m_List = {{"DEBUG_MODE", true}, {"DEBUG_MODE", false}};
    EXPECT_TRUE(list.GetSystemDefineData("DEBUG_MODE")) << "the first of two wins";
    ExpectError("指定のSystemDefineは存在しません >> debug_mode");
    EXPECT_FALSE(list.GetSystemDefineData("debug_mode"));
}

TEST(DataList, ReadsTheNearestItemAndWritesNoneOutside) {
    const auto items = std::make_shared<std::vector<int>>();
    qDataList<int, ItemLabel> list(items);
    EXPECT_EQ(list.Get(0), nullptr);
    for (const int item : {1, 2, 3}) list.Add(item);
    list.Set(ItemLabel::NONE, 7);
    list.Set(3, 9);
    EXPECT_EQ(*items, (std::vector{7, 2, 3}));
    EXPECT_EQ(*list.Get(-1), 7);
    EXPECT_EQ(*list.Get(3), 3);
}

std::string Inner() { return Sbt::i() + "inner" + 7; }

TEST(Texts, AreBuiltFromPieces) {
    EXPECT_EQ((Sbt::i() + "a" + 5 + "b" + 1.5f + true).ToString(), "a5b1.5True");
    EXPECT_EQ((Sbt::i() + "outer " + Inner() + " end").ToString(), "outer inner7 end") << "builds may nest";
    EXPECT_EQ((Sbt::i() + "  ab ").Trim().ToString(), "ab");
    EXPECT_EQ((Sbt::i() + "   ").Trim().ToString(), "   ") << "nothing but blanks stays";
    EXPECT_EQ((Sbt::i() + "aBc1").ToUpper().ToString(), "ABC1");
    EXPECT_EQ((Sbt::i() + "#N# of #N#").Replace("#N#", "#N#N").ToString(), "#N#N of #N#N");
    EXPECT_EQ(WrappingString::Error("x"), "<color=#ff8000ff>x</color>");
}

}  // namespace
