#pragma once
#include "engine/math/Vector.h"
#include "engine/ui/Atlas.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

/// A glyph rasterized at one size: its atlas location and its offset from the origin, in pixels.
struct GlyphPicture {
    Atlas::Place place;
    int16_t left = 0, top = 0;
};

/// One loaded font file. Lengths are in ems unless noted.
struct FontFace {
    ~FontFace();

    FT_FaceRec_* file = nullptr;
    hb_font_t* shaper = nullptr;
    float unit = 1; ///< of the shaper's numbers
    float ascent = 0, descent = 0;
    uint16_t number = 0;
    int pixelSize = 0; ///< set in `file` right now

    bool Has(char32_t sign) const;
    /// `shift` is the subpixel offset in quarter pixels, 0..3. Empty glyphs have a zero size.
    const GlyphPicture& Picture(uint32_t glyph, int pixelSize, int shift);

    /// Of the content or the machine, by name without extension; empty when there is none.
    static std::string FindFile(std::string_view name);
    /// Null when there is no such file.
    static FontFace* Load(std::string_view fileName, int index = 0);
    /// The fallback faces, in order.
    static std::span<FontFace* const> Fallbacks(bool isBold = false);
};

}
