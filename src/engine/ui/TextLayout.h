#pragma once
#include "engine/math/Vector.h"

namespace engine {

class Font;
struct FontFace;

enum class TextAnchor : uint8_t {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

/// Where each glyph of a text stands: independent of the screen's resolution, so lines break alike everywhere.
struct TextLayout {
    struct Style {
        Font* font = nullptr;
        float size = 28;
        float lineSpacing = 1;
        bool hasTags = true; ///< "<color=red>", "<color=#FF8000>"; unknown tags are not drawn
        float wrapWidth = 0; ///< 0 for lines of any length
    };
    struct Glyph {
        FontFace* face;
        uint32_t index;
        float x;         ///< from the line's start
        uint32_t letter; ///< byte of the text it came from
        uint32_t color;  ///< into `colors`, 0 for the text's own
    };
    struct Line {
        uint32_t firstGlyph, glyphCount;
        uint32_t firstLetter, endLetter; ///< bytes of the text
        float width;                     ///< without spaces at its end
        float advance;                   ///< with them
        float baseline;                  ///< below the upper edge
    };

    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    std::vector<Color> colors; ///< the first is not used
    Vector2 size;

    void Build(std::string_view text, const Style& style);
    /// The largest whole size from `smallest` to the style's own that fits into `box`.
    float BuildToFit(std::string_view text, Style style, Vector2 box, float smallest);
    /// From the line's start to the left edge of the letter at this byte.
    float XOf(const Line& line, uint32_t letter) const;

    /// By name or as #RRGGBB or #RRGGBBAA.
    static std::optional<Color> ParseColor(std::string_view text);
};

}
