/*
 * Checks the windows in which a player enters a number or a name, and the notices that report
 * gains. The fixture sizes the item tables so that labels can serve as indices, and tests set the
 * owned counts in the game directly. Number and name windows respond within the call, whereas
 * notices and the banner need frames to appear and leave. Colours and the state of buttons stand
 * for the warnings and limits a player would see.
 */
#include "rig/ui_test.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/ui_func_window.h"
#include "ui/entry/ui_name_entry.h"
#include "ui/entry/ui_number_window.h"

namespace {

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

class EntryTest : public UiTest {
protected:
    EntryTest() {
        tables.PartsDataObject.ListArray.resize(PartsLabel::Num);
        tables.ItemDataObject.ListArray.resize(ItemLabel::Num);
        tables.EquipDataObject.ListArray.resize(EquipLabel::Num);
        tables.RuneDataObject.ListArray.resize(RuneLabel::Num);
    }
    const Label& TextOf(const char* name) const { return *Find(name)->GetComponent<Label>(); }
    bool IsOn(const char* name) const { return Find(name)->GetComponent<Button>()->IsInteractable(); }
};

TEST_F(EntryTest, TheNumberStaysWithinWhatTheScreenAllows) {
    auto& window = Make<UINumberWindow>("NumberWindow");
    struct Case {
        int min, max;
        bool ok, slider;
    };
    const RecipeInfo recipe;
    // With a maximum of 0 there is nothing to confirm or step. From 1 to 1 the number can be
    // confirmed but not changed, so the slider stays away; it appears once there is a range.
    for (const Case& c : {Case{0, 0, false, false}, Case{1, 1, true, false}, Case{1, 5, true, true}}) {
        window.Initialize_Create(recipe, c.min, c.min, c.max, {});
        EXPECT_EQ(IsOn("Ok"), c.ok) << c.min << " to " << c.max;
        EXPECT_EQ(IsOn("Plus1"), c.ok);
        EXPECT_EQ(Find("NumberSlider") != nullptr || window.slider->GetObject().IsActive(), c.slider);
    }

    int number = 1;
    std::vector<bool> sounds;
    // Slider and buttons meet here: a step moves the slider, the slider reports its number, and
    // this callback stores and shows it. Sounds are noted for changes only, so a repeated report
    // of the same number does not count.
    window.Initialize_Create(recipe, 1, 1, 5, {&window, [&](int value, bool sound) {
                                                   if (value != number) sounds.push_back(sound);
                                                   number = value;
                                                   window.numButton->SetParam(value);
                                               }});
    // The step is clamped by the listener, not by the window: 1 + 10 becomes 5 and 5 - 10 becomes
    // 1. The slider is told to move without its sound.
    window.numButton->SetCallback(
        {&window, [&](int step) { window.slider->SetParam(std::clamp(number + step, 1, 5), false); }});
    // Taps count only after the opening clip, which is skipped here.
    window.uiAnimation.SkipAnimation(START);
    Tap("Plus10");
    EXPECT_EQ(number, 5);
    EXPECT_EQ(TextOf("Number").Text(), "5");
    Tap("Minus10");
    EXPECT_EQ(number, 1);
    EXPECT_EQ(sounds, (std::vector{false, false})) << "a step has its own sound";
}

TEST_F(EntryTest, MaterialsFullStacksAndShelfPricesWarnInTime) {
    // Red and blue get values of their own, so the comparisons below can tell these fonts from the
    // default.
    tables.FontParamDataObject.ListArray[FontParamLabel::FONT_RD18_RED].ColorR = 255;
    tables.FontParamDataObject.ListArray[FontParamLabel::FONT_RD18_BLUE].ColorB = 255;
    auto& material = Make<UINumberWindow_Create_Parts>("NumberMaterial");
    game.partsList[1].have = 11;
    // Three for each of 4 pieces need 12, but 11 are owned, so the owned number turns red.
    material.SetParam(static_cast<PartsLabel>(1), 3, 4);
    EXPECT_EQ(TextOf("Use").Text(), "12");
    EXPECT_EQ(TextOf("Have").color, GlobalDefine::FCOLOR_RED());
    // A count of 0 still shows the need for one piece, which is 3 and not 0.
    material.SetParam(static_cast<PartsLabel>(1), 3, 0);
    EXPECT_EQ(TextOf("Use").Text(), "3");
    EXPECT_EQ(TextOf("Have").color, GlobalDefine::FCOLOR_DEFAULT());

    // Wraps the existing item template to add a label for the percentage and to point the
    // component at it.
    world.templates.LoadText(R"(<template name="Shelf"><use template="NumberTopItem" name="Top"><label name="Percent"/>
        <at path="."><UINumberWindow_TopItem priceParText="Percent"/></at></use></template>)",
                             "shelf");
    auto& top = *world.Instantiate("Shelf", &canvas.GetObject())->GetComponentInChildren<UINumberWindow_TopItem>();
    const int full = MItem::GetItemHaveMax(ITEM_TYPE::PARTS);
    game.partsList[1].have = full - 2;
    // Two short of a full stack, one more stays within it, while two reach the limit. Reaching it
    // already turns the number red.
    for (const auto& [made, color] : {std::pair(1, GlobalDefine::FCOLOR_DEFAULT()), {2, GlobalDefine::FCOLOR_RED()}}) {
        top.SetParam(static_cast<PartsLabel>(1), made);
        EXPECT_EQ(FindIn(top.GetObject(), "Have")->GetComponent<Label>()->color, color) << made;
    }
    const EquipInfo piece{static_cast<EquipLabel>(5)};
    // A price below 100 percent is blue, exactly 100 is plain and above it red.
    for (const auto& [percent, color] : {std::pair(90, GlobalDefine::FCOLOR_BLUE()),
                                         {100, GlobalDefine::FCOLOR_DEFAULT()},
                                         {110, GlobalDefine::FCOLOR_RED()}}) {
        top.SetParam_Register(piece, 1, percent);
        EXPECT_EQ(TextOf("Percent").color, color) << percent;
    }
}

class NameTest : public EntryTest {
protected:
    NameTest() {
        auto& texts = tables.SystemStringDataObject.ListArray;
        // Gives the letter keys A to Z the same text in both languages, so names can be spelled
        // whatever the language.
        for (int i = 0; i < 26; ++i) {
            const std::string letter(1, static_cast<char>('A' + i));
            texts[Text::BUTTON_KEYBOARD_TEXTTYPE03_01_01 + i].text = {letter, letter};
        }
        texts[69].text = {"つ", "つ"};
        texts[Text::BUTTON_KEYBOARD_06_07].text = {" ", " "};
    }
    bool Variant(int no) const { return IsOn(("System" + std::to_string(no)).c_str()); }

    UINameEntry& keys = Make<UINameEntry>("NameEntry");
};

TEST_F(NameTest, VariantsChangeTheLastLetter) {
    keys.Initialize("", {});
    keys.UpdateButtonText();
    EXPECT_FALSE(IsOn("System5")) << "an empty name cannot be confirmed";
    // System button 3 appends a space, button 4 removes the last letter, and buttons 0 to 2 change
    // that letter into a variant. Button 5 confirms.
    keys.OnSystemButton(3);
    EXPECT_FALSE(IsOn("System5")) << "nor one of blanks";
    keys.OnSystemButton(4);
    keys.OnButton(26);
    EXPECT_EQ(keys.GetSettingName(), "つ");
    EXPECT_TRUE(Variant(0));
    EXPECT_FALSE(Variant(1));
    EXPECT_TRUE(Variant(2));
    const auto face = [&](int label) { return tables.SystemStringDataObject.ListArray[label].text.ja; };
    // Pressing a variant button twice leads back: つ from row 69 becomes the letter of row 71 and
    // then つ again.
    keys.OnSystemButton(2);
    EXPECT_EQ(keys.GetSettingName(), face(71));
    keys.OnSystemButton(2);
    EXPECT_EQ(keys.GetSettingName(), "つ");
    keys.OnSystemButton(3);
    EXPECT_FALSE(Variant(0)) << "a space has none";
    // A trailing space does no harm to a name that also holds a letter.
    EXPECT_TRUE(IsOn("System5"));
    EXPECT_EQ(keys.GetSettingName(), "つ ");
}

TEST_F(NameTest, NamesHaveSevenLetters) {
    keys.Initialize("ABCDEFGHI", {});
    // From the eighth letter on, the seventh place is overwritten: G gives way to H and H to I.
    EXPECT_EQ(keys.GetSettingName(), "ABCDEFI");
    keys.category = 2;
    keys.OnButton(0);
    EXPECT_EQ(keys.GetSettingName(), "ABCDEFA") << "the last one is written again";
    keys.OnSystemButton(4);
    keys.OnSystemButton(4);
    EXPECT_EQ(keys.GetSettingName(), "ABCDE");
    keys.Initialize("A<b>?B", {});
    // The lower-case b is dropped like the signs around it, because only the capitals have keys
    // here.
    EXPECT_EQ(keys.GetSettingName(), "AB") << "what no key writes is left out";
}

TEST_F(EntryTest, NoticesComeOneAtATime) {
    auto& notices = Make<UIFuncWindowManager>("FuncWindows");
    notices.GetParts(static_cast<PartsLabel>(1), 3);
    notices.GetParts(static_cast<PartsLabel>(1), 2);
    notices.SetParam("a", "b", "", -1);
    notices.SetParam("c", "d", "", -1);
    const auto shown = [&] {
        std::vector<Object*> list;
        for (const auto& window : notices.GetObject().Children())
            if (window->IsActive()) list.push_back(window.get());
        return list;
    };
    std::vector<std::size_t> counts;
    // Steps of 0.125 s add up without rounding. A new notice starts every 0.5 s, in steps 1, 5 and
    // 9. Four calls give three notices, since the two for the same part are joined into 3 + 2 = 5.
    for (int i = 0; i < 9; ++i) {
        Frames(1, 0.125);
        counts.push_back(shown().size());
    }
    EXPECT_EQ(counts, (std::vector<std::size_t>{1, 1, 1, 1, 2, 2, 2, 2, 3}));
    EXPECT_EQ(FindIn(*shown()[0], "Place/Clip/Count")->GetComponent<Label>()->Text(), "5") << "joined while it waited";
    // A count of -1 means that the notice shows no number.
    EXPECT_FALSE(FindIn(*shown()[1], "Place/Clip/Count")->GetComponent<Label>()->IsEnabled());
    Frames(5, 0.05);
    std::vector<int> heights;
    for (const Object* window : shown())
        heights.push_back(static_cast<int>(std::lround(FindIn(*window, "Place")->place.position.y)));
    // The newest notice stands at 0 and pushes the older ones down by 46 each. The tolerance
    // leaves room for the end of the slide.
    EXPECT_EQ(heights[2], 0);
    EXPECT_NEAR(heights[1], -46, 2);
    EXPECT_NEAR(heights[0], -92, 2);
    notices.StopAll();
    EXPECT_TRUE(shown().empty());
    // Long enough for a notice still waiting to appear, had StopAll left one.
    Frames(60);
    EXPECT_TRUE(shown().empty());
}

TEST_F(EntryTest, TheBannerStaysTwoSeconds) {
    auto& banner = MakeScreen<UIFrontTopMessageManager>("FrontTopMessage");
    banner.SetParam(Text::TEXT_QUEST_INFO);
    const auto& group = *FindIn(banner.GetObject(), "Clip")->GetComponent<AlphaGroup>();
    Frames(60);
    EXPECT_EQ(group.alpha, 1);
    Frames(25);
    EXPECT_EQ(group.alpha, 0);
}

}  // namespace
