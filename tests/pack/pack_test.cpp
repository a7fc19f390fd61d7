#include "pack.h"

#include <algorithm>
#include <atomic>
#include <gtest/gtest.h>

#include "core/packages/package_places.h"
#include "engine/base/storage/package.h"
#include "engine/base/storage/whole_file.h"
#include "engine/stage/render/assets.h"
#include "engine/stage/render/texture.h"
#include "media/art.h"
#include "media/figure.h"
#include "media/library.h"
#include "media/pulls.h"
#include "media/recipe.h"
#include "rig/log_watch.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* square =
    R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><rect id="inner" x="2" width="4" height="4" fill="$1"/></svg>)";

// A small content folder of its own, compiled as often as a test likes.
class PackTest : public testing::Test {
protected:
    PackTest() : folder(fs::temp_directory_path() / "pack-test") {
        fs::remove_all(folder);
        for (const char* name : {"content/art", "content/ui", "out"}) fs::create_directories(folder / name);
        Write("art/square.svg", square);
        Write("ui/style.xml", R"(<style><colors accent="#ff8000"/></style>)");
    }
    ~PackTest() override { fs::remove_all(folder); }

    void Write(const std::string& file, const std::string& text) { WriteFile(folder / "content" / file, text); }

    // What the compiler told, empty when it wrote the packages.
    std::string Compile() {
        testing::internal::CaptureStderr();
        Pack pack(folder / "content", folder / "out");
        CompileArt(pack);
        for (const auto& [name, line] : uses) pack.Need(name, "content/some.txt", line);
        const bool written = pack.Write();
        std::string told = testing::internal::GetCapturedStderr();
        EXPECT_EQ(written, told.empty()) << told;
        return told;
    }

    fs::path PackageFile(const std::string& name) const { return folder / "out" / PackagePlaces::VersionName / name; }
    fs::path ServedFile(const std::string& name) const {
        return folder / "out/served" / PackagePlaces::VersionName / name;
    }

    const fs::path folder;
    std::vector<std::pair<std::string, int>> uses;
};

TEST(Pulls, MoveWhatIsThereAndLeaveTheRest) {
    const Picture dots(glm::ivec2(20, 9));
    dots.Row(4)[5] = dots.Row(4)[15] = 0xffffffff;
    const Picture pulled = Pulled(dots, "5/4/2/0/5+1/1/0/1/2");
    EXPECT_EQ(pulled.Row(4)[7], 0xffffffff);
    EXPECT_EQ(pulled.Row(4)[15], 0xffffffff) << "out of reach";
    for (const char* unreadable : {"", "1/2/3", "1/2/3/4/0"}) EXPECT_FALSE(Pulled(dots, unreadable)) << unreadable;
}

TEST_F(PackTest, ASheetIsReadAsItsRecipeTells) {
    Write("art/a.txt",
          "[sheet icons/all size=20 density=2]\n"
          "list paints $accent\n"
          "list paints #0000ff\n"
          "icon_{01..02}  square.svg colors=$paints   # two of them\n");
    Write("art/b.txt", "[sheet icons/all size=10]\nframe border=3 square.svg colors=#fff\n");
    ASSERT_EQ(Compile(), "");

    auto package = Package::Open(PackageFile("icons"));
    ASSERT_TRUE(package);
    EXPECT_EQ(package->Name(), "icons");
    const auto sheet = LoadSheet(*package, "all");
    ASSERT_TRUE(sheet);
    const auto icon = sheet->Find("icon_01"), frame = sheet->Find("frame");
    ASSERT_TRUE(icon && frame && sheet->Find("icon_02"));
    EXPECT_EQ(icon->size, glm::vec2(20));
    EXPECT_EQ(icon->trim, glm::vec4(5, 10, 5, 0)) << "only the visible square lies on the page";
    EXPECT_EQ(frame->trim, glm::vec4(0)) << "a frame keeps its margins";
    EXPECT_EQ(frame->border, glm::vec4(3));

    const auto readPage = package->ReadLater("all.a.0.webp");
    package.reset();
    const auto pixels = DecodePicture(readPage());
    ASSERT_TRUE(pixels);
    EXPECT_EQ(pixels->size, icon->page->Size());
    const glm::ivec2 middle = (icon->uvMin + icon->uvMax) / 2.0f * glm::vec2(pixels->size);
    const auto* color = &pixels->rgba[static_cast<std::size_t>(middle.y * pixels->size.x + middle.x) * 4];
    EXPECT_EQ(std::vector(color, color + 4), (std::vector<std::uint8_t>{255, 128, 0, 255}));
}

TEST_F(PackTest, OnlyWhatChangedIsMadeAgain) {
    const std::string one = "[pictures one/all size=8]\npicture square.svg colors=#fff\n";
    Write("art/a.txt", one + "[pictures two/all size=8]\npicture square.svg colors=#eee\n");
    ASSERT_EQ(Compile(), "");
    const auto first = ReadWhole(PackageFile("one")), index = ReadWhole(PackageFile("AssetBundleInfo.json"));
    const auto written = fs::last_write_time(PackageFile("one"));

    Write("art/a.txt", one + "[pictures two/all size=8]\npicture square.svg colors=#000\n");
    ASSERT_EQ(Compile(), "");
    EXPECT_EQ(fs::last_write_time(PackageFile("one")), written);
    EXPECT_NE(ReadWhole(PackageFile("AssetBundleInfo.json")), index);

    fs::remove_all(folder / "out");
    ASSERT_EQ(Compile(), "");
    EXPECT_EQ(ReadWhole(PackageFile("one")), first) << "equal sources, equal bytes";

    AssetBundleInfo info;
    ASSERT_TRUE(AssetBundleInfo::Accept(FileExistsRead(PackageFile("AssetBundleInfo.json")).value_or(""), info));
    EXPECT_TRUE(Package::Open(PackageFile("one"), info.GetRecord("one")->u1));
    AllowErrors("other content");
    EXPECT_FALSE(Package::Open(PackageFile("one"), info.GetRecord("two")->u1));

    Write("art/a.txt", one);
    ASSERT_EQ(Compile(), "");
    EXPECT_FALSE(fs::exists(PackageFile("two"))) << "what nobody makes any more is gone";

    Write(
        "art/square.svg",
        R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path d="M0 0h8v8H0z" fill="$accent" color="$1"/></svg>)");
    ASSERT_EQ(Compile(), "");
    const auto orange = ReadWhole(PackageFile("one"));
    Write("ui/style.xml", R"(<style><colors accent="#00ff0080"/></style>)");
    ASSERT_EQ(Compile(), "");
    EXPECT_NE(ReadWhole(PackageFile("one")), orange) << "drawings follow the style sheet";
}

TEST_F(PackTest, WhatTwoPackagesShareIsMadeOnce) {
    Pack pack(folder / "content", folder / "out");
    std::atomic<int> made = 0;
    for (const std::string name : {"one", "two"}) {
        pack.Add(name, name, name);
        pack.Make(name, "recipe", "a.txt", 1, [&] { return Pack::Assets{{"shared", std::to_string(++made)}}; });
    }
    EXPECT_TRUE(pack.Write());
    EXPECT_EQ(made, 1);
    EXPECT_EQ(Package::Open(PackageFile("two"))->Read("shared"), "1");
}

TEST_F(PackTest, ThePackagesOfTheLastListStayForThoseWhoAreDownloading) {
    const auto publish = [&](const std::string& color) {
        Write("art/a.txt", "[pictures one/all size=8]\npicture square.svg colors=" + color + "\n");
        EXPECT_EQ(Compile(), "");
        AssetBundleInfo info;
        EXPECT_TRUE(AssetBundleInfo::Accept(FileExistsRead(ServedFile(PackagePlaces::IndexName())).value_or(""), info));
        return ServedFile(info.records.at(0).FileName());
    };
    const fs::path first = publish("#fff"), second = publish("#000");
    EXPECT_EQ(publish("#000"), second);
    EXPECT_TRUE(fs::exists(first) && fs::exists(second));
    publish("#f00");
    EXPECT_TRUE(!fs::exists(first) && fs::exists(second));
    EXPECT_EQ(std::distance(fs::directory_iterator(ServedFile("")), {}), 3) << "the list, a package and an old one";
}

TEST_F(PackTest, AfterAChangeOfItsNumberTheSetSharesWhatHasNotChanged) {
    const auto compile = [this](const char* color) {
        Write("art/a.txt", std::string("[pictures same/all size=8]\npicture square.svg colors=#fff\n") +
                               "[pictures other/all size=8]\npicture square.svg colors=" + color + "\n");
        EXPECT_EQ(Compile(), "");
    };
    compile("#000");
    fs::rename(PackageFile(""), folder / "out/1");
    fs::rename(ServedFile(""), folder / "out/served/1");
    for (const char* other : {"out/served/licences", "out/2024"}) fs::create_directory(folder / other);
    const auto written = fs::last_write_time(folder / "out/1/same");

    compile("#f00");
    EXPECT_EQ(fs::last_write_time(PackageFile("same")), written);
    EXPECT_FALSE(fs::exists(folder / "out/1"));
    EXPECT_FALSE(fs::exists(folder / "out/served/1")) << "it may have changed since its release";
    EXPECT_TRUE(fs::exists(folder / "out/served/licences"));
    EXPECT_TRUE(fs::exists(folder / "out/2024")) << "it holds no packages";
}

TEST_F(PackTest, WhatAFullDiskHadNoRoomForIsMadeAtTheNextRun) {
    Write("art/a.txt", "[pictures one/all size=8]\npicture square.svg colors=#fff\n");
    ASSERT_EQ(Compile(), "");
    const auto whole = ReadWhole(PackageFile("one"));
    std::vector<fs::path> inTheWay;
    for (const auto& file : fs::directory_iterator(folder / "out/made"))
        if (!file.path().has_extension()) inTheWay.push_back(file.path().string() + ".part");
    ASSERT_EQ(inTheWay.size(), 1u);

    fs::remove_all(folder / "out");
    fs::create_directories(inTheWay[0] / "full");
    EXPECT_NE(Compile().find("cannot be written"), std::string::npos);
    fs::remove_all(inTheWay[0]);
    EXPECT_EQ(Compile(), "");
    EXPECT_TRUE(ReadWhole(PackageFile("one")) == whole);
}

TEST_F(PackTest, AFigureFindsItsPicturesByTheirNames) {
    for (const char* name : {"wolf", "wolf-attack-1", "wolf-attack-2", "wolf-attack-3", "wolf-attack-4",
                             "wolf-attack-10", "wolf-attack-ne-1", "wolf-bite", "wolf-attack-defend", "wolf-great",
                             "wolf-great-die-1", "bat-se-1", "bat-se-2"})
        Write(std::string("art/") + name + ".png", "");
    const Library library(folder / "content");
    const auto frames = [&](const std::string& stem, std::string_view motion) {
        std::string list;
        for (const auto& file : FigureFrames(library, stem, *std::ranges::find(motions, motion, &Motion::name)))
            list += file.substr(stem.size(), file.size() - stem.size() - 4) + " ";
        return list;
    };
    EXPECT_EQ(frames("wolf", "melee"), "-attack-1 -attack-2 -attack-3 -attack-4 -attack-10 ")
        << "the longest series, in order";
    EXPECT_EQ(frames("wolf", "hurt"), "-attack-defend ");
    EXPECT_EQ(frames("wolf", "fall"), "") << "another wolf falls";
    EXPECT_EQ(frames("wolf", "wait"), " ");
    EXPECT_EQ(frames("bat-se", "wait"), "-1 -2 ");
}

TEST_F(PackTest, OnlyAFigureMayBeCalledLikeAPicture) {
    const std::string pictures = "[pictures a/b]\nx square.svg\n";
    for (const auto& [others, isFine] :
         {std::pair{"[figures a/b]\nx wolf", true}, {"[sheet a/c]\nx square.svg", false}}) {
        Write("art/a.txt", pictures + others);
        Pack pack(folder / "content", folder / "out");
        testing::internal::CaptureStderr();
        ReadRecipes(pack, "art");
        EXPECT_EQ(testing::internal::GetCapturedStderr().empty(), isFine) << others;
    }
}

TEST_F(PackTest, ANewerArtSetMayCallItsPicturesOtherwise) {
    Write("art/bats/bat-1.webp", "");
    Write("library.txt", "# moved\nundead/bat = bats/bat\n");
    const Library library(folder / "content");
    EXPECT_EQ(library.Find("undead/bat-1.png"), folder / "content/art/bats/bat-1.webp");
    EXPECT_EQ(library.Series("undead/bat"), std::vector<std::string>{"undead/bat-1.png"});
}

TEST_F(PackTest, MistakesAreToldWithTheirPlace) {
    struct Case {
        const char *recipe, *told;
    };
    for (const Case& c : {
             Case{"[sheet a/b]\nx sqare.svg",
                  "content/art/a.txt:2: error: no source sqare.svg; the nearest is square.svg"},
             Case{"[sheet a/b]\nx square.svg colour=#fff", "a.txt:2: error: square.svg: unknown option"},
             Case{"[sheet a/b]\nx square.svg turn=left", "a.txt:2: error: square.svg: turn=left cannot be read"},
             Case{"[sheet a/b]\n\nx{1..3} square.svg colors={#fff,#000}", "a.txt:3: error: "},
             Case{"[sheet a/b]\nx square.svg#outer", "square.svg has no part outer"},
             Case{"x square.svg", "a.txt:1: error: expected a [block]"},
             Case{"[shet a/b]\nx square.svg", "a.txt:1: error: unknown kind shet"},
             Case{"[sheet a/b]\nx broken.png", "a.txt:2: error: broken.png cannot be read"},
             Case{"[sheet a/b]\ny square.svg\nx broken.svg", "a.txt:3: error: broken.svg: this is no well"},
             Case{"[pictures a/b]\nx square.svg alpha=0", "a.txt:2: error: x shows nothing"},
             Case{"[sheet a/b]\nx square.svg\ny square.svg\nx square.svg",
                  "a.txt:4: error: x is made twice, first in content/art/a.txt:2"},
             Case{"[sheet a/b]\nx square.svg colors=$acent", "a.txt:2: error: $acent is neither a value"},
             Case{"[sheet a/b]\nx askew.svg", "a.txt:2: error: askew.svg: has no value for $acent"},
             Case{"[sheet a/b]\nx square.svg colors=#6fd8f", "a.txt:2: error: square.svg: fill=\"#6fd8f\" is no"},
             Case{"[sheet a/b]\nx saved.svg colors=#fff", "a.txt:2: error: saved.svg: has no $1"},
             Case{"[sheet a/b]\nx saved.svg text=5", "a.txt:2: error: saved.svg: has no $text"},
             // What was written for the whole block is told once, with its line.
             Case{"[sheet a/b size=0]\nx square.svg\ny square.svg",
                  "content/art/a.txt:1: error: size=0 must be from 1 to 10000\n"},
             Case{"[sheet a/b each.turn=900]\nx square.svg", "a.txt:1: error: square.svg: turn=900 must be from"},
             Case{"[pictures a/b]\nx density=nan square.svg", "a.txt:2: error: density=nan must be from"},
             Case{"[pictures a/b size=1720,800]\nx density=15 square.svg",
                  "a.txt:2: error: at density=15 this has 25800"},
             Case{"[sheet a/b size=20]\nx border=12 square.svg", "a.txt:2: error: the border is wider"},
         }) {
        Write("art/broken.png", "no picture");
        Write("art/broken.svg", "<svg><g></svg>");
        Write("art/saved.svg", "<svg><!-- $1, $text --></svg>");
        Write("art/askew.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"><path fill="$acent"/></svg>)");
        Write("art/a.txt", c.recipe);
        EXPECT_NE(Compile().find(c.told), std::string::npos) << c.recipe;
        EXPECT_FALSE(fs::exists(PackageFile("a")));
    }
    Write("art/a.txt", "[sheet a/b]\nicon_07 square.svg colors=#fff\n");
    uses = {{"a/icon_07", 3}, {"a/icon_08", 4}};
    EXPECT_EQ(Compile(), "content/some.txt:4: error: nothing makes a/icon_08; the nearest is a/icon_07\n");
}

TEST_F(PackTest, AStaticServerFindsEveryFileUnderTheNameThatTheGameAsksFor) {
    for (const char* color : {"#fff", "#000"}) {
        Write("art/a.txt", std::string("[sheet icons/all size=10]\nicon square.svg colors=") + color + "\n");
        ASSERT_EQ(Compile(), "");
        AssetBundleInfo index;
        ASSERT_TRUE(
            AssetBundleInfo::Accept(FileExistsRead(ServedFile(PackagePlaces::IndexName())).value_or(""), index));
        EXPECT_EQ(ReadWhole(ServedFile(index.records[0].FileName())), ReadWhole(PackageFile("icons")));
    }
}

}  // namespace
