#include "texts.h"

#include <filesystem>
#include <fmt/core.h>
#include <gtest/gtest.h>

#include "engine/base/storage/whole_file.h"
#include "pack.h"
#include "tables/tables.h"

namespace fs = std::filesystem;

namespace {

class FileChecks : public testing::Test {
protected:
    FileChecks() {
        fs::remove_all(folder);
        fs::create_directories(folder / "content/tables");
    }
    ~FileChecks() override { fs::remove_all(folder); }

    std::string ReportOf(bool (*check)(Pack&)) const {
        testing::internal::CaptureStderr();
        Pack pack(folder / "content", folder / "out");
        const bool isGood = check(pack);
        std::string reported = testing::internal::GetCapturedStderr();
        EXPECT_EQ(isGood, reported.empty()) << reported;
        return reported;
    }

    const fs::path folder = fs::temp_directory_path() / "file-checks-test";
};

TEST_F(FileChecks, WhatAnotherEncodingDidToATextIsRefused) {
    struct Case {
        const char *why, *file, *text, *problem;
    };
    for (const Case& c : {
             Case{"Shift-JIS", "a.csv", "Label,ja\nA,\x93\xc5\x8f\xc1\x82\xb5", "a.csv:2: error: this is no UTF-8"},
             Case{"UTF-16", "a.txt", "\xff\xfe\x41", "a.txt:1: error: this is no UTF-8"},
             Case{"saved as ASCII", "a.part", "say hanna \"????\" \"Good morning\"", "letters are lost"},
             Case{"opened as Latin-1", "a.cast", "cast \"ãƒ›ãƒª\"", "another encoding"},
             Case{"opened as Shift-JIS", "a.cast", "cast \"繧ｪ繝ｼ繝ｩ\"", "another encoding"},
             Case{"exchanged", "a.xml", "<a>\n<b text=\"Back\" english=\"戻る\"/></a>",
                  "a.xml:2: error: the English text"},
             Case{"question marks", "a.txt", "ora \"え??\" \"What??\"", ""},
             Case{"a question without Japanese", "a.txt", "João, why???", ""},
             Case{"one language for both", "a.xml", "<a text=\"あA\" english=\"あA\"/>", ""},
             Case{"a letter that the font lacks", "a.csv", "Label,en\nA,Good 😀",
                  "a.csv:2: error: the game's font has no"},
             Case{"comments", "a.txt", "a 1  # 😀\n # or which one ??", ""},
             Case{"a comment of two lines", "a.xml", "<a>\n<!-- 😀\n or which one ??\n--></a>", ""},
             Case{"no comment in a text", "a.part", "say hanna \"Hi\" \"Take # 😀\"",
                  "a.part:1: error: the game's font"},
             Case{"nor in a sheet", "a.csv", "Label,en\nA,\"One\n# 😀\"", "a.csv:3: error: the game's font has no"},
             Case{"a dot of both languages", "a.xml", "<a text=\"甲・乙\" english=\"A・B\"/>", ""},
             Case{"accents", "a.csv", "Label,en\nA,Crème brûlée – “œuf” ★", ""},
             Case{"a map in UTF-16", "a.map", "\xff\xfe\x41", "a.map:1: error: this is no UTF-8"},
             Case{"letters of a map", "a.map", "ground\nT??T\nend", ""},
             Case{"a byte order mark", "a.svg", "\xEF\xBB\xBF<svg/>", ""},
             Case{"a picture", "a.png", "\x89PNG", ""},
         }) {
        WriteFile(folder / "content" / c.file, c.text);
        const std::string reported = ReportOf(AreTextsWhole);
        EXPECT_NE(reported.find(c.problem), std::string::npos) << c.why << ": " << reported;
        if (!*c.problem) EXPECT_EQ(reported, "") << c.why;
        fs::remove(folder / "content" / c.file);
    }
}

TEST_F(FileChecks, DrawingsThatWouldShowInPartAreRefusedWithTheirLine) {
    struct Case {
        const char *text, *problem;
    };
    for (const Case& c : {
             Case{"<g><path d=\"M1 1\"></g>", "a.svg:2: error: this is no well-formed XML"},
             Case{"<path d=\"M1 1h5v\"/>", "a.svg:2: error: the path is drawn only up to \"v\""},
             Case{"<path d=\"L1 1h5\"/>", "only up to \"L1 1h5\""},
             Case{"<path dd=\"M1 1h5\"/>", "this path has no d"},
             Case{"<circle cx=\"3\"/>", "this circle has no r"},
             Case{"<ellipse cx=\"3\"/>", "this ellipse has no rx"},
             Case{"<rect width=\"3\" style=\"stroke-width:3;fill:red\"/>", "this rect has no height"},
             Case{"<path style=\"fill:red\"/>", "this path has no d"},
             Case{"<g fill=\"##fff\"/>", "fill=\"##fff\" is no colour"},
             Case{"<g style=\"opacity:1; fill:#6fd8f\"/>", "fill=\"#6fd8f\" is no colour"},
             Case{"<style>.a { stop-color: #6fd8f }</style>", "a.svg:2: error: stop-color=\"#6fd8f\" is no colour"},
             Case{"<g fill=\"url(#sky)\"/>", "has the id \"sky\""},
             Case{"<g style=\"fill:url(#sky)\"/>", "has the id \"sky\""},
             Case{"<use href=\"#leaf\"/>", "has the id \"leaf\""},
             Case{"<path id=\"a\" d=\"m1-1.5.5 2e-1a8 8 0 018 8zM 3,4 C1 2 3 4 5 6 7 8 9 1 2 3\" fill=\"$1\"/>"
                  "<use href=\"#a\" stroke=\"#ffffff80 \"/><g fill=\"none\" style=\"stroke:#fff !important\"/>",
                  ""},
             Case{"<rect width=\"9\" style=\"height: 9px\"/><ellipse rx=\"2\"/><ellipse ry=\"2\"/>", ""},
             Case{"<style>#a > g { fill: url(#a) } circle { r: 5px }</style><circle id=\"a\"/>", ""},
         }) {
        WriteFile(folder / "content/a.svg", fmt::format("<svg>\n{}</svg>", c.text));
        const std::string reported = ReportOf(AreTextsWhole);
        EXPECT_NE(reported.find(c.problem), std::string::npos) << c.text << ": " << reported;
        if (!*c.problem) EXPECT_EQ(reported, "") << c.text;
    }
}

TEST_F(FileChecks, EverySheetBelongsToATable) {
    const fs::path tables = folder / "content/tables";
    fs::copy("content/tables", tables, fs::copy_options::recursive | fs::copy_options::skip_symlinks);
    WriteFile(tables / ".~lock.Item.csv#", "open in an editor");
    EXPECT_EQ(ReportOf(AreSheetsInPlace), "");
    fs::rename(tables / "Item.csv", tables / "Item.CSV");
    fs::copy(tables / "rules/Chest.csv", tables / "rules/Copy of Chest.csv");
    const std::string reported = ReportOf(AreSheetsInPlace);
    for (const char* problem :
         {"tables/Item.CSV: error: no table reads this sheet; the nearest is tables/Item.csv",
          "tables/Item.csv: error: this sheet is missing", "tables/rules/Copy of Chest.csv: error: no table reads"})
        EXPECT_NE(reported.find(problem), std::string::npos) << reported;
}

}  // namespace
