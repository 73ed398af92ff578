#pragma once
#include "engine/math/Shapes.h"

namespace engine {

class Texture;

/// A texture atlas of glyphs and small images, so that a whole screen is one draw call.
class Atlas {
public:
    static constexpr int PageSize = 2048, MaxPages = 3;

    struct Place {
        uint16_t page = 0, x = 0, y = 0, width = 0, height = 0; ///< in pixels of the page
        bool IsEmpty() const { return width == 0; }
    };

    /// When all pages are full the atlas is cleared and `Version` changes; cached locations must then be requested
    /// again.
    static uint32_t Version();
    /// White with this coverage, from the top row down.
    static Place AddGlyph(int width, int height, int stride, const uint8_t* coverage);
    /// Copies a part of a texture (pixels of its first level), halved `mip` times.
    static Place AddPicture(const Texture& texture, const Rect& part, int mip);
    static Texture& Page(int number);
    static void Clear();
};

}
