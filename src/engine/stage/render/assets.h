#pragma once

#include <array>
#include <functional>
#include <glm/vec2.hpp>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/render/sprite.h"

class Package;

// How pictures and sounds are stored in packages, and how they are read. Nothing here needs a window.
//
//     NAME.webp    one picture; its pixels are canvas units
//     NAME.sheet   many pictures in shared atlas textures NAME.0.webp ..., for a figure with its states
//     NAME.wav     an effect, ready to play          NAME.ogg    music, to be streamed

// Premultiplied RGBA, the top row first: ready for upload.
struct Pixels {
    glm::ivec2 size{0};
    std::vector<std::uint8_t> rgba;
};
std::optional<Pixels> DecodePicture(std::string_view webp);  // nothing for damaged bytes
std::optional<glm::ivec2> PictureSize(std::string_view webp);

// NAME.sheet is this record as JSON.
struct SheetFile {
    struct Page {
        std::string asset;
        std::array<int, 2> size{};  // pixels
        void Fields(auto& f) {
            f("asset", asset);
            f("size", size);
        }
    };
    struct Piece {
        std::string name;
        int page = 0;
        std::array<int, 4> rect{};    // pixels from the page's top left: x, y, width, height
        std::array<float, 2> size{};  // units, before trimming
        std::array<float, 4> trim{};  // units: left, bottom, right, top
        std::array<float, 4> border{};
        void Fields(auto& f) {
            f("name", name);
            f("page", page);
            f("rect", rect);
            f("size", size);
            f("trim", trim);
            f("border", border);
        }
    };
    struct State {
        std::string name;
        bool loops = false;
        std::vector<int> frames;   // pieces
        std::vector<float> times;  // seconds, one for each frame
        void Fields(auto& f) {
            f("name", name);
            f("loops", loops);
            f("frames", frames);
            f("times", times);
        }
    };

    std::vector<Page> pages;
    std::vector<Piece> pieces;
    std::vector<State> states;
    std::vector<std::string> parts;  // further sheets whose sprites belong to this one
    void Fields(auto& f) {
        f("pages", pages);
        f("pieces", pieces);
        f("states", states);
        f("parts", parts);
    }
};

// A loaded sheet. Sprites keep their atlas textures alive, so the sheet itself may be released. The textures stay
// compressed until they are first drawn.
struct Sheet {
    struct State {
        std::string name;
        bool loops = false;
        std::vector<SpritePtr> frames;
        std::vector<float> times;
    };
    std::map<std::string, SpritePtr, std::less<>> sprites;
    std::vector<State> states;

    SpritePtr Find(std::string_view name) const;          // empty for an unknown one
    const State* FindState(std::string_view name) const;  // null for an unknown one
};

using SheetPtr = std::shared_ptr<const Sheet>;

// Returns the sheet of that name in the open packages, for the figures of templates.
SheetPtr FindSheet(std::string_view name);
void SetSheetSource(std::function<SheetPtr(std::string_view name)> source);
bool FromText(std::string_view text, SheetPtr& sheet);  // an unknown name is logged and leaves it empty

// Nothing, with the reason logged, for a sheet that is missing or damaged.
std::optional<Sheet> LoadSheet(const Package& package, std::string_view name);
// A picture by itself as a sprite; empty, with the reason logged, likewise.
SpritePtr LoadPicture(const Package& package, std::string_view name);
