#pragma once

#include <vector>

#include "engine/stage/canvas/graphic.h"
#include "engine/stage/render/sprite.h"

// A colour that changes over a life from 0 to 1: "#ffffff00 0.2:#ffffff 1:#ff800000", the first one at 0.
struct ColorRamp {
    struct Key {
        float at;
        Color color;
    };
    std::vector<Key> keys;  // none: white

    Color At(float share) const;
};
bool FromText(std::string_view text, ColorRamp& ramp);

// A particle effect as a node of a canvas. What is drawn is a function of time alone, so an effect costs nothing
// between frames; switching it off and on restarts it.
class ParticleEffect final : public Graphic {
public:
    ParticleEffect() { takesTouches = false; }

    bool IsPlaying() const;  // new particles still come
    bool IsAlive() const;    // some may still be seen, here or in the effects below it
    float Time() const;      // seconds, of game time; within the running cycle of one that loops
    float Duration() const { return m_Duration; }

    const ColorRamp& ColorOverLife() const { return m_ColorOverLife; }

    void OnEnable() override;
    bool IsBackdrop() const override { return true; }
    void Draw(Painter& painter, const Rect& area) override;

    void Fields(auto& f) {
        Graphic::Fields(f);
        f("duration", m_Duration);
        f("loop", m_Loop);
        f("delay", m_Delay);
        f("burst", m_Burst);
        f("rate", m_Rate);
        f("life", m_Life);
        f("speed", m_Speed);
        f("angle", m_Angle);
        f("pull", m_Pull);
        f("size", m_Size);
        f("grow", m_Grow);
        f("turn", m_Turn);
        f("spin", m_Spin);
        f("colorOverLife", m_ColorOverLife);
        f("sprites", m_Sprites);
        f("adds", m_Adds);
    }

private:
    double Age() const;  // seconds since it began, the delay taken off
    void DrawOne(Painter& painter, const Rect& area, int number, float age) const;

    // Pairs are the ends of a range from which each particle takes a value of its own.
    float m_Duration = 1, m_Delay = 0;
    int m_Burst = 0;                  // particles at the start of each cycle
    float m_Rate = 0;                 // further particles per second
    glm::vec2 m_Life{1}, m_Speed{0};  // seconds; units a second, away from where they begin in its rectangle
    glm::vec2 m_Angle{0, 360};        // of the way they go, counter-clockwise from the right
    glm::vec2 m_Pull{0};              // acceleration, in units per second squared
    glm::vec2 m_Size{16};             // units
    glm::vec2 m_Grow{1};              // factors on the size at birth and at the end
    glm::vec2 m_Turn{0}, m_Spin{0};   // degrees, and degrees a second
    ColorRamp m_ColorOverLife;
    std::vector<SpritePtr> m_Sprites;  // shown one after another over each particle's life; none: a plain square
    bool m_Loop = false, m_Adds = false;
    double m_Began = 0;
};
