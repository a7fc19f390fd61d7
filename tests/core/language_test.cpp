/*
 * Checks that texts and pictures set through GlobalDefine follow a change of language. GlobalParam
 * remembers what was set for each label or image, and a switch applies the remembered entries in
 * the new language. A later setting replaces the earlier one for the same object, and entries of
 * destroyed objects do not outlast a switch.
 */
#include "engine/base/text/language.h"

#include "core/game/global_define.h"
#include "core/game/global_param.h"
#include "core/packages/sprite_changer.h"
#include "engine/stage/text/label.h"
#include "rig/world_test.h"

namespace {

class LanguageTest : public WorldTest {
protected:
    // The language is global, so it is put back on both sides of a test to keep one from affecting
    // the next.
    LanguageTest() { SetCurrentLanguage(Language::JP); }
    ~LanguageTest() override { SetCurrentLanguage(Language::JP); }

    static SpritePtr Picture(std::string name) { return std::make_shared<Sprite>(Sprite{.name = std::move(name)}); }

    static void SwitchTo(Language language) {
        // Must come first: the update takes no argument and can only go by the current language.
        SetCurrentLanguage(language);
        GlobalParam::I()->UpdateLanguageObject();
        GlobalParam::I()->RemoveLanguageObject();
    }
};

TEST_F(LanguageTest, ASwitchShowsTheTextsSetLast) {
    world.Create("state").AddComponent<GlobalParam>();
    auto& label = world.Create("label").AddComponent<Label>();
    GlobalDefine::LabelSetText(&label, "剣", "Sword", "+");
    GlobalDefine::LabelSetText(&label, "盾", "Shield", "!");
    EXPECT_EQ(label.Text(), "盾!");
    SwitchTo(Language::EN);
    EXPECT_EQ(label.Text(), "Shield!");
    // Goes past GlobalDefine, so the remembered words no longer match what the label shows.
    label.SetNumber(12);
    SwitchTo(Language::JP);
    EXPECT_EQ(label.Text(), "12") << "a number stays, old words never come back over it";
}

TEST_F(LanguageTest, PicturesFollowASwitchWhileTheyLive) {
    auto& early = world.Create("early").AddComponent<Image>();
    GlobalDefine::SetLaunguageImage(&early, Picture("jp"), Picture("en"));
    EXPECT_EQ(early.sprite->name, "jp") << "shown, though nothing can remember it yet";

    world.Create("state").AddComponent<GlobalParam>();
    auto& image = world.Create("image").AddComponent<Image>();
    auto& other = world.Create("other").AddComponent<Image>();
    GlobalDefine::SetLaunguageImage(&image, Picture("a jp"), Picture("a en"));
    GlobalDefine::SetLaunguageImage(&other, Picture("jp"), Picture("en"));
    GlobalDefine::SetLaunguageImage(&image, Picture("b jp"), Picture("b en"));
    // Three calls leave two entries, because the second one for image replaces its first.
    EXPECT_EQ(GlobalParam::I()->laungageList.size(), 2u);
    world.Destroy(&other.GetObject());
    SwitchTo(Language::EN);
    EXPECT_EQ(image.sprite->name, "b en");
    EXPECT_EQ(GlobalParam::I()->laungageList.size(), 1u);
}

}  // namespace
