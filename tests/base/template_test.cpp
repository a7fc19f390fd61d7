#include "engine/base/templates/template_binder.h"
#include "rig/world_test.h"

namespace {

enum class Side { LEFT, RIGHT };
ENUM_NAMES(Side, "LEFT", "RIGHT")

struct Label : Component {
    std::string text;
    float size = 18;
    void Fields(auto& f) {
        f("text", text);
        f("size", size);
    }
};

struct Clip {
    Side side = Side::LEFT;
    float time = 0;
    void Fields(auto& f) {
        f("side", side);
        f("time", time);
    }
};

struct Page : Component {
    Ref<Object> body;
    Ref<Label> title, hint;
    std::array<Ref<Label>, 3> lines;
    std::vector<Clip> clips;
    Clip start;
    Callback<> onClose;
    Subscribers<int> onSelect;
    int closed = -1;
    bool boundInAwake = false;

    void OnAwake() override { boundInAwake = body && title; }
    void OnClose(int how) { closed = how; }

    void Fields(auto& f) {
        f("body", body);
        f("title", title);
        f("hint", hint, Optional);
        f("lines", lines);
        f("clips", clips);
        f("start", start);
        f("onClose", onClose);
        f("onSelect", onSelect);
    }
    static void Handlers(auto& h) { h("OnClose", &Page::OnClose); }
};

struct Copier : Component {
    std::string copied;
    void OnAwake() override { World::Current().Instantiate(copied, &GetObject()); }
    void Fields(auto& f) { f("copied", copied); }
};

class TemplateTest : public WorldTest {
protected:
    TemplateTest() {
        RegisterComponents<Label, Page, Copier>();
        RegisterCopyFields({"copied"});
    }
};

constexpr auto pages = R"xml(<templates>
<template name="Page" size="300,200">
  <object name="Body" fill="10">
    <label name="Title" text="Hello" dock="top"/>
    <label name="Line0"/><label name="Line1"/><label name="Line2"/>
  </object>
  <Page body="Body" title="#Title" lines="Body/Line{0..2}" onClose=".:OnClose(7)" onSelect=".:OnClose">
    <clips side="RIGHT" time="0.5"/><clips time="2"/>
    <start side="RIGHT"/>
  </Page>
</template>
<template name="Book">
  <use template="Page" name="First" pos="5,6">
    <at path="Body/Title" text="Changed" pos="1,2"/>
    <at path="."><Page hint="Body/Note"><clips time="3"/></Page></at>
    <at path="Body"><label name="Note" text="new"/></at>
  </use>
  <use template="Page" name="Second"/>
</template>
</templates>)xml";

TEST_F(TemplateTest, BindsFieldsReferencesAndHandlers) {
    ASSERT_TRUE(world.templates.LoadText(pages, "pages.xml"));
    Object& shelf = world.Create("shelf");
    shelf.SetActive(false);
    Page& page = *world.Instantiate("Page", &shelf, "mine")->GetComponent<Page>();
    EXPECT_TRUE(page.boundInAwake) << "the creation hook runs with all fields bound, even inactive";
    EXPECT_EQ(page.GetObject().Name(), "mine");
    EXPECT_EQ(page.body->Size(), glm::vec2(280, 180));
    EXPECT_EQ(page.title->text, "Hello");
    EXPECT_EQ(page.hint, nullptr);
    EXPECT_EQ(page.lines[2]->GetObject().Name(), "Line2");
    ASSERT_EQ(page.clips.size(), 2u);
    EXPECT_EQ(page.clips[0].side, Side::RIGHT);
    EXPECT_EQ(page.clips[1].time, 2);
    EXPECT_EQ(page.start.side, Side::RIGHT);
    page.onClose();
    EXPECT_EQ(page.closed, 7);
    page.onSelect(3);
    EXPECT_EQ(page.closed, 3);
}

TEST_F(TemplateTest, NestedTemplatesTakeOverrides) {
    ASSERT_TRUE(world.templates.LoadText(pages, "pages.xml"));
    Object& book = *world.Instantiate("Book");
    Page& first = *FindIn(book, "First")->GetComponent<Page>();
    Page& second = *FindIn(book, "Second")->GetComponent<Page>();
    EXPECT_EQ(first.title->text, "Changed");
    EXPECT_EQ(first.title->GetObject().place.position, glm::vec3(1, 2, 0));
    EXPECT_EQ(first.hint->text, "new");
    ASSERT_EQ(first.clips.size(), 1u) << "a list given anew replaces the old one";
    EXPECT_EQ(second.title->text, "Hello");
    EXPECT_NE(first.title, second.title) << "references point into the own copy";
}

TEST_F(TemplateTest, SeriesAndValuesOfTheStyleSheet) {
    ASSERT_TRUE(world.templates.LoadText(
        R"(<template name="card_{01..03}" size="$wide,$tall"><label name="L" text="$name"/></template>)", "cards.xml"));
    ASSERT_TRUE(world.templates.LoadText("<style><sizes wide='12' tall='$wide'/></style>", "style.xml"));
    Object& card = *world.Instantiate("card_02");
    EXPECT_EQ(card.Name(), "card_02");
    EXPECT_EQ(card.place.size, glm::vec2(12));
    EXPECT_EQ(FindIn(card, "L")->GetComponent<Label>()->text, "card_02");
    EXPECT_TRUE(world.templates.Find("card_03"));
}

TEST_F(TemplateTest, WrongContentIsRefusedWithItsPlace) {
    struct Case {
        const char* text;
        const char* error;
    };
    for (const Case& c : {
             Case{"<template name='A'>\n<label txet='x'/></template>", "a.xml:2: <Label> txet: is not a field of it"},
             Case{"<template name='A'>\n\n<label size='big'/></template>",
                  "a.xml:3: <Label> size: cannot read \"big\""},
             Case{"<template name='A'><label name='L'/><Page body='.' title='Gone' lines='L L L'/></template>",
                  "a.xml:1: <Page> title: finds no object \"Gone\""},
             Case{"<template name='A'><label name='L'/><Page title='L' lines='L L L'/></template>",
                  "a.xml:1: <Page> body: is missing"},
             Case{"<template name='A'><label name='L'/><Page body='L' title='.' lines='L L L'/></template>",
                  "a.xml:1: <Page> title: \"A\" has no Label"},
             Case{"<template name='A'><label name='L'/><Page body='L' title='L' lines='L'/></template>",
                  "a.xml:1: <Page> lines: has 1 entries instead of 3"},
             Case{"<template name='A'><label name='L'/><Page body='L' title='L' lines='L L L' "
                  "onClose='L:Nope'/></template>",
                  "a.xml:1: <Page> onClose: finds no handler \"L:Nope\""},
             Case{"<template name='A'><label name='L'/><Page body='' title='L' lines='L L L'/></template>",
                  "a.xml:1: <Page> body: names no object"},
             Case{"<template name='A'><use template='A'/></template>", "a.xml:1: template \"A\" nests itself"},
             Case{"<template name='A'>\n<use template='B'/></template>", "a.xml:2: no usable template \"B\""},
             Case{"<template name='A'><gadget/></template>", "a.xml:1: unknown element <gadget>"},
             Case{"<template name='A' size='x'/>", "a.xml:1: unknown or unreadable field size=\"x\""},
         }) {
        world.templates.Clear();
        world.templates.LoadText(c.text, "a.xml");
        ExpectError(c.error);
        EXPECT_FALSE(world.templates.Check("A")) << c.error;
    }
    world.templates.Clear();
    ASSERT_TRUE(world.templates.LoadText("<templates>\n<template name='Twice'/></templates>", "first.xml"));
    ExpectError("a.xml:1: a second template named \"Twice\"; the first is in first.xml:2");
    EXPECT_FALSE(world.templates.LoadText("<template name='Twice'/>", "a.xml"));
    ExpectError("a.xml:2: Start-end tags mismatch");
    EXPECT_FALSE(world.templates.LoadText("<template name='A'>\n<b></c></template>", "a.xml"));
}

TEST_F(TemplateTest, ATemplateThatWouldCopyItselfIsRefused) {
    ASSERT_TRUE(world.templates.LoadText(R"(<templates>
        <template name="Good"><Copier copied="Plain"/></template><template name="Plain"/>
        <template name="Self"><object><Copier copied="Self"/></object></template>
        <template name="A"><use template="B"/></template>
        <template name="B"><Copier copied="C"/></template>
        <template name="C"><Copier copied="A"/></template></templates>)",
                                         "a.xml"));
    EXPECT_TRUE(world.Instantiate("Good"));
    ExpectError("a.xml:3: template \"Self\" would copy itself without end");
    ExpectError("a.xml:4: template \"A\" would copy itself without end");
    EXPECT_FALSE(world.templates.Find("Self"));
    EXPECT_FALSE(world.templates.Find("A"));
    AllowErrors("There is no template \"A\"");
    EXPECT_TRUE(world.Instantiate("B")) << "without what is refused";
}

TEST_F(TemplateTest, EndlessNestingIsRefused) {
    std::string text;
    for (const char* tag : {"<object name='A'>", "</object>"})
        for (int i = 0; i < 30000; ++i) text += tag;
    ExpectError("a.xml: elements are nested more than 100 deep");
    EXPECT_FALSE(world.templates.LoadText(text, "a.xml"));
}

}  // namespace
