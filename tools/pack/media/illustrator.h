#pragma once

#include <string>
#include <vector>

#include "engine/base/templates/style.h"
#include "media/figure.h"
#include "media/library.h"
#include "media/picture.h"
#include "media/recipe.h"

class Pack;

// Paints a recipe: its sources, layered from back to front.
class Illustrator {
public:
    explicit Illustrator(const Pack& pack);

    // What is wrong with the recipe, without painting it: unknown options, missing sources. Empty: nothing.
    std::string Fault(const Recipe& recipe) const;
    // All that the picture depends on.
    std::string Stamp(const Recipe& recipe) const;

    // Throws for a source that cannot be read, and for sources that show nothing.
    Picture Paint(const Recipe& recipe, glm::ivec2 size) const;

    // Pictures of a figure in a motion. A source without an extension is a figure; painted, it shows the one at rest.
    // The recipe's sources with `worn=true` are painted over each picture.
    std::vector<Picture> PaintMotion(const Recipe& recipe, const Recipe::Source& figure, const Motion& motion) const;

    struct SourceOptions;

private:
    std::string FileOf(const std::string& source) const;
    Picture Prepare(const std::string& file, const SourceOptions& options) const;
    Picture Draw(const std::string& file, const SourceOptions& options, glm::vec2 room, const std::string& part) const;
    std::string FillIn(const std::string& svg, const SourceOptions& options) const;
    void PaintSource(const Recipe::Source& source, Picture& canvas) const;

    Library m_Library;
    Style m_Style;
    std::string m_StyleStamp;  // drawings use its values
};
