// What screens cost. Aims: an idle one of 400 nodes below 0.3 ms of CPU a frame, hidden ones nothing; a template of 300
// nodes below 1 ms; a label's text changed and measured below 20 us.

#include <benchmark/benchmark.h>

#include "engine/base/objects/world.h"
#include "engine/stage/animation/animator.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/input/controls.h"
#include "engine/stage/install.h"
#include "engine/stage/render/painter.h"
#include "engine/stage/render/texture.h"
#include "engine/stage/text/font.h"
#include "engine/stage/text/label.h"

namespace {

// A row as lists have them: frame, icon, button, three texts and groups that fade; ten nodes.
constexpr auto rows = R"xml(<templates>
<template name="Row" size="600,64"><AlphaGroup/><Button/><Image sprite="frame"/>
  <image name="Icon" dock="left" size="48,48" sprite="icon"/>
  <label name="Name" anchor="0,0 1,1" size="-120,0" text="炎の剣 +3" english="Fire sword +3" textSize="24"/>
  <label name="Count" dock="right" size="80,40" text="12" align="right" textSize="24"/>
  <object name="Badge" dock="topright" size="24,24"><AlphaGroup/><Image sprite="icon"/><label name="Number" text="3"/></object>
  <object name="Stars" dock="bottom" size="90,20"><image sprite="icon" size="20,20"/><image sprite="icon" size="20,20"/></object>
  <object name="Cursor" fill="0" active="false"><Image sprite="frame"/></object>
</template>
<template name="Page" fill="0">ROWS</template>
</templates>)xml";

class Stage {
public:
    explicit Stage(int count) {
        InstallStage();
        Font::Open(GAME_FONT);
        SetSpriteSource([this](std::string_view name) { return name == "frame" ? m_Frame : m_Icon; });
        std::string text(rows), uses;
        for (int i = 0; i < count; ++i) uses += "<use template=\"Row\" pos=\"0," + std::to_string(i * 66) + "\"/>";
        text.replace(text.find("ROWS"), 4, uses);
        world.templates.LoadText(text, "bench");
        world.OnPhase(Phase::Draw, [this] {
            painter.Begin(CurrentScreen().pixels);
            DrawCanvases(painter);
        });
        canvas.AddComponent<Canvas>();
    }

    World world;
    Controls controls{world};
    Painter painter;
    Object& canvas = world.Create("Canvas");

private:
    static SpritePtr MakeSprite(float border) {
        Sprite sprite;
        sprite.page = std::make_shared<Texture>(glm::ivec2(64), Texture::Kind::Color, nullptr);
        sprite.size = {64, 64};
        sprite.border = glm::vec4(border);
        return std::make_shared<const Sprite>(std::move(sprite));
    }
    SpritePtr m_Frame = MakeSprite(16), m_Icon = MakeSprite(0);
};

void IdleScreenOf400Nodes(benchmark::State& state) {
    Stage stage(40);
    stage.world.Instantiate("Page", &stage.canvas);
    for (auto _ : state) stage.world.Frame(1.0 / 30);
    state.counters["nodes"] = static_cast<double>(stage.world.CountObjects());
    state.counters["batches"] = static_cast<double>(stage.painter.Batches().size());
}
BENCHMARK(IdleScreenOf400Nodes)->Unit(benchmark::kMicrosecond);

void HiddenScreens(benchmark::State& state) {
    Stage stage(40);
    for (int i = 0; i < 10; ++i) stage.world.Instantiate("Page", &stage.canvas)->SetActive(false);
    for (auto _ : state) stage.world.Frame(1.0 / 30);
}
BENCHMARK(HiddenScreens)->Unit(benchmark::kMicrosecond);

void TemplateOf300Nodes(benchmark::State& state) {
    Stage stage(30);
    for (auto _ : state) {
        Object* page = stage.world.Instantiate("Page", &stage.canvas);
        state.PauseTiming();
        stage.world.Destroy(page);
        stage.world.Frame(0);
        state.ResumeTiming();
    }
}
BENCHMARK(TemplateOf300Nodes)->Unit(benchmark::kMicrosecond);

void TextChangedAndMeasured(benchmark::State& state) {
    Stage stage(1);
    auto& label = stage.world.Create("Label", &stage.canvas).AddComponent<Label>();
    label.wraps = state.range(0) != 0;
    label.GetObject().place.size = {300, 100};
    bool odd = false;
    for (auto _ : state) {
        label.SetTexts(odd ? "このアイテムを使うと、パーティー全員のHPが回復する。"
                           : "鍛冶屋の炎で鍛えた剣。攻撃力が大きく上がる。",
                       "");
        odd = !odd;
        benchmark::DoNotOptimize(label.PreferredWidth() + label.PreferredHeight());
    }
}
BENCHMARK(TextChangedAndMeasured)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// Battles have about 14 figures, maps a few more; those that stand still leave the frame's steps.
void ThousandFigures(benchmark::State& state) {
    Stage stage(0);
    stage.world.templates.LoadText(R"xml(<graph name="figure">
        <state name="wait" rate="4" loop="true"><sprites names="a b c d"/>
        <scale keys="0:1,1 0.5:1,1.02 1:1,1"/></state><state name="still"/></graph>)xml",
                                   "bench");
    for (int i = 0; i < 1000; ++i) {
        auto& figure = stage.world.Create("Figure").AddComponent<Animator>();
        figure.SetGraph("figure");
        if (!state.range(0)) figure.Play("still");
    }
    for (auto _ : state) stage.world.Frame(1.0 / 30);
}
BENCHMARK(ThousandFigures)->ArgName("moving")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
