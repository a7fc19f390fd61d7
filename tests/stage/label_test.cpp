#include "engine/stage/text/label.h"

#include "rig/stage_test.h"

namespace {

class LabelTest : public StageTest {
protected:
    LabelTest() { label.GetObject().place.size = {300, 100}; }
    std::vector<std::string> Lines() {
        const TextLayout layout = LayOut(
            label.Text(), {label.textSize, 1, label.wraps ? 300.0f : 0, label.align == Align::Center, label.tags});
        std::vector<std::string> lines;
        std::size_t i = 0;
        for (const auto& line : layout.lines) {
            lines.emplace_back();
            for (; i < line.end; ++i) lines.back() += letterText(layout.glyphs[i].code);
        }
        return lines;
    }
    static std::string letterText(char32_t code) {
        if (code < 0x80) return {static_cast<char>(code)};
        if (code < 0x800) return {static_cast<char>(0xc0 | code >> 6), static_cast<char>(0x80 | (code & 0x3f))};
        return {static_cast<char>(0xe0 | code >> 12), static_cast<char>(0x80 | (code >> 6 & 0x3f)),
                static_cast<char>(0x80 | (code & 0x3f))};
    }
    Rect Drawn() {
        Frames(1);
        Rect drawn{glm::vec2(1e9f), glm::vec2(-1e9f)};
        for (const auto& vertex : painter.Vertices()) {
            drawn.min = glm::min(drawn.min, vertex.position);
            drawn.max = glm::max(drawn.max, vertex.position);
        }
        return drawn;
    }

    Label& label = world.Create("Label", &AddCanvas().GetObject()).AddComponent<Label>();
};

TEST_F(LabelTest, FollowsTheLanguageUntilSomethingPlainIsWritten) {
    label.SetTexts("はい", "Yes", " 3");
    const float japanese = label.PreferredWidth();
    EXPECT_EQ(label.Text(), "はい 3");
    SetCurrentLanguage(Language::EN);
    EXPECT_EQ(label.Text(), "Yes 3");
    EXPECT_NE(label.PreferredWidth(), japanese);
    label.SetTexts("はい", "");
    EXPECT_EQ(label.Text(), "") << "an empty English text stays empty";
    label.SetNumber(12);
    SetCurrentLanguage(Language::JP);
    EXPECT_EQ(label.Text(), "12");
}

TEST_F(LabelTest, MeasuresWhatItWillDraw) {
    for (const glm::ivec2 window : {glm::ivec2(1280, 720), glm::ivec2(2340, 1080)})
        for (const char* text : {"HHHHHHHHHHHHHHHHHHHH", "薬草を調合する", "Lv 12 / 99"}) {
            SetCurrentScreen(ScreenSize::OfWindow(window));
            label.SetText(text);
            const float width = label.PreferredWidth();
            const float drawn = Drawn().Size().x;
            EXPECT_LE(drawn, width + 0.5f) << text;
            EXPECT_GE(drawn, width - 0.2f * label.textSize) << text << ": but for the air beside the outer letters";
        }
}

TEST_F(LabelTest, BreaksLinesWhereItMay) {
    struct Case {
        const char *why, *text;
        std::vector<std::string> lines;
    };
    label.textSize = 30;  // ten Japanese letters a line
    label.wraps = true;
    for (const Case& c : {
             Case{"anywhere between Japanese letters", "いろはにほへとちりぬるを", {"いろはにほへ", "とちりぬるを"}},
             Case{"no full stop at the start", "いろはにほへとちりぬ。るを", {"いろはにほへとちり", "ぬ。るを"}},
             Case{"no bracket at the end", "いろはにほへとちり「ぬ」", {"いろはにほへとちり", "「ぬ」"}},
             Case{"a pause stays with the sentence it opens", "いろはにほへ。……ちりぬ", {"いろはにほへ。", "……ちりぬ"}},
             Case{"or with the one it ends", "いろはにほへ……ちりぬる", {"いろはにほへ……", "ちりぬる"}},
             Case{"foreign words stay whole", "いろはにほへとアイテム", {"いろはにほへと", "アイテム"}},
             Case{"phrases stay whole", "神の信者は毎朝早起きになる。", {"神の信者は", "毎朝早起きになる。"}},
             Case{"compounds too", "これが本日の売り上げです", {"これが本日の", "売り上げです"}},
             Case{"at a pause rather than after one more phrase",
                  "猫は休暇中だ。犬が番をする。",
                  {"猫は休暇中だ。", "犬が番をする。"}},
             Case{"but not without room for a further line",
                  "今朝の営業報告書一覧は売上合計表です",
                  {"今朝の営業報告書一覧", "は売上合計表です"}},
             Case{"words stay whole", "The smith opens shop", {"The smith ", "opens shop"}},
             Case{"no long last word alone", "It is up to me at a smithery", {"It is up to me ", "at a smithery"}},
             Case{"explicit breaks, an empty line too", "a\n\nb", {"a", "", "b"}},
             Case{"which may leave a short line",
                  "いろはにほへとちりぬるをわかよ\nた",
                  {"いろはにほへとちりぬ", "るをわかよ", "た"}},
             Case{"a word longer than a line", "WWWWWWWWWWWWWW", {"WWWWWWWWWW", "WWWW"}},
         }) {
        label.SetText(c.text);
        EXPECT_EQ(Lines(), c.lines) << c.why;
        EXPECT_FLOAT_EQ(label.PreferredHeight(), 30 * 1.25f * static_cast<float>(c.lines.size())) << c.why;
    }
}

TEST_F(LabelTest, UsesSpareRoomToKeepPhrasesWhole) {
    label.textSize = 30;
    label.wraps = true;
    label.SetText("今朝の営業報告書一覧は売上合計表です");
    EXPECT_FLOAT_EQ(label.PreferredHeight(), 2 * 37.5f);
    label.GetObject().place.size = {300, 120};
    EXPECT_FLOAT_EQ(label.PreferredHeight(), 3 * 37.5f);
    label.SetText("猫が寝たら、また鍋と剣を売る。");
    EXPECT_EQ(Lines(), (std::vector<std::string>{"猫が寝たら、", "また鍋と剣を売る。"}));
}

TEST_F(LabelTest, CentredLinesAreOfAboutTheSameWidth) {
    label.textSize = 30;
    label.wraps = true;
    label.align = Align::Center;
    label.SetText("いろはにほへとちりぬるを");
    EXPECT_EQ(Lines(), (std::vector<std::string>{"いろはにほへ", "とちりぬるを"}));
    label.SetText("この装備品を分解しますか？");
    EXPECT_EQ(Lines(), (std::vector<std::string>{"この装備品を", "分解しますか？"}));
    label.SetText("ここの素材一覧を見ますか");
    EXPECT_EQ(Lines(), (std::vector<std::string>{"ここの素材一覧を", "見ますか"})) << "but not by splitting a phrase";
    label.textSize = 36;
    label.SetText("Adventurers' Guild");
    EXPECT_EQ(Lines(), (std::vector<std::string>{"Adventurers' ", "Guild"})) << "but not by splitting a word";
}

TEST_F(LabelTest, WordsNeverJumpWhileItIsTyped) {
    const std::string text = "The smith opens her shop early today";
    label.textSize = 30;
    label.wraps = true;
    label.align = Align::TopLeft;
    label.SetText(text);
    Frames(1);
    const std::vector<Painter::Vertex> whole(painter.Vertices().begin(), painter.Vertices().end());
    std::size_t shown = 0;
    for (int units = 0; units <= static_cast<int>(text.size()); ++units) {
        label.ShowFirst(units);
        Frames(1);
        const auto vertices = painter.Vertices();
        EXPECT_GE(vertices.size(), shown);
        shown = vertices.size();
        for (std::size_t i = 0; i < shown; ++i) ASSERT_EQ(vertices[i].position, whole[i].position) << units;
    }
    EXPECT_EQ(shown, whole.size());
}

TEST_F(LabelTest, ReadsTagsOnlyWhereTheyAreMeant) {
    const auto letters = [this](const char* text) {
        label.SetText(text);
        return Lines().front();
    };
    EXPECT_EQ(letters("12<size=18><color=#808060>%</size></color>"), "12%") << "closed in any order";
    EXPECT_EQ(letters("<b>"), "<b>") << "a player's name";
    EXPECT_EQ(letters("1 < 2 </color> <color=nothing>"), "1 < 2 </color> <color=nothing>");
    label.tags = false;
    EXPECT_EQ(letters("<size=99>"), "<size=99>");
}

TEST_F(LabelTest, ShrinksRatherThanLeaveItsRectangle) {
    label.shrinks = true;
    label.SetText("An unusually long name for a small box");
    const float natural = label.PreferredWidth();
    EXPECT_GT(natural, 300);
    EXPECT_LE(Drawn().Size().x, 300);
    EXPECT_EQ(label.PreferredWidth(), natural);
}

}  // namespace
