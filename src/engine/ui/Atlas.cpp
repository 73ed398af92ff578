/*
 * Packs glyphs and pictures into a few large textures. Both ways in ask `Reserve` for room, which
 * goes through the pages and lets `PlaceOn` find or open a shelf; then the pixels are uploaded or
 * copied there with a border. Single places are never given back: when no page has room, all are
 * dropped and the version goes up. Whoever keeps a `Place` has to compare the version and ask
 * again after a change.
 */
#include "engine/ui/Atlas.h"
#include "engine/loop/Loop.h"
#include "engine/render/PackedPicture.h"
#include "engine/ui/Canvas.h"

#include <GLES3/gl32.h>

namespace engine {
namespace {

// A row across the page, filled from left to right. `used` is where the next piece starts.
struct Shelf {
    int y, height, used;
};
struct Page {
    Held<Texture> texture;
    std::vector<Shelf> shelves;
    int top = 0; ///< first free row
};
std::vector<Page> pages;
uint32_t version = 1;
// Kept between calls, so that its memory is reused.
std::vector<std::byte> buffer;

/// Frees textures before the device.
const struct AtQuit {
    AtQuit() { Loop::OnQuit("canvas atlas", &Atlas::Clear); }
} atQuit;

/// Letters and pictures are as large as they are shown: a small screen fills half a page with all its menus.
int HeightOfPage() {
    constexpr float SmallScreen = 800; // pixels
    return Canvas::ScreenSize().y <= SmallScreen ? Atlas::PageSize / 2 : Atlas::PageSize;
}

/// The lowest shelf that wastes little, else a new one.
std::optional<Atlas::Place> PlaceOn(Page& page, int width, int height) {
    // A piece 30 high accepts shelves from 30 to 30 + 10 + 2 = 42 rows. Without that limit small
    // glyphs would use up the tall shelves.
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= height && shelf.height <= height + height / 3 + 2 &&
            shelf.used + width <= Atlas::PageSize && (!best || shelf.height < best->height))
            best = &shelf;
    if (!best) {
        if (page.top + height > page.texture->Height()) return {};
        best = &page.shelves.emplace_back(Shelf{page.top, height, 0});
        page.top += height;
    }
    // Takes the old end as the position and moves it on: with 100 used, a piece 20 wide lands at
    // 100 and leaves 120.
    const int x = std::exchange(best->used, best->used + width);
    return Atlas::Place{0, uint16_t(x), uint16_t(best->y), uint16_t(width), uint16_t(height)};
}

Atlas::Place Reserve(int width, int height) {
    for (size_t i = 0;; ++i) {
        // Voids all places given out so far. A piece must fit on an empty page, since the search
        // ends with nothing but a place.
        if (i == Atlas::MaxPages) {
            Atlas::Clear();
            i = 0;
        }
        if (i == pages.size()) {
            TextureInfo info;
            info.width = Atlas::PageSize;
            info.height = HeightOfPage();
            pages.push_back({NewAsset<Texture>("Canvas atlas", info)});
        }
        if (std::optional<Atlas::Place> place = PlaceOn(pages[i], width, height)) {
            place->page = uint16_t(i);
            return *place;
        }
    }
}

}

uint32_t Atlas::Version() { return version; }
Texture& Atlas::Page(int number) { return *pages.at(number).texture; }

void Atlas::Clear() {
    pages.clear();
    // Tells holders of places that theirs are void, even if the same page numbers come into use
    // again.
    ++version;
}

Atlas::Place Atlas::AddGlyph(int width, int height, int stride, const uint8_t* coverage) {
    // One empty pixel around it, so that neighbours do not bleed in.
    Place place = Reserve(width + 2, height + 2);
    // Starts with all bytes at 255, so that below only the alpha needs filling in. The place
    // returned includes the border: a glyph of 10 by 12 gets 12 by 14.
    buffer.assign(size_t(width + 2) * (height + 2) * 4, std::byte(255));
    for (int y = 0; y < height + 2; ++y)
        for (int x = 0; x < width + 2; ++x) {
            const bool isInside = x > 0 && y > 0 && x <= width && y <= height;
            buffer[(size_t(y) * (width + 2) + x) * 4 + 3] =
                std::byte(isInside ? coverage[(y - 1) * stride + x - 1] : 0);
        }
    pages[place.page].texture->Write(place.x, place.y, width + 2, height + 2, buffer);
    return place;
}

Atlas::Place Atlas::AddPicture(const Texture& texture, const Rect& part, int mip) {
    const int x = int(part.x) >> mip, y = int(part.y) >> mip;
    // A side that shrinks to nothing still gets a pixel: 3 >> 2 is 0 and becomes 1.
    const int width = std::max(1, int(part.width) >> mip), height = std::max(1, int(part.height) >> mip);
    Place place = Reserve(width + 2, height + 2);
    // Unlike a glyph's, this place leaves the border out, so the uploads below start one pixel
    // before it.
    ++place.x, ++place.y;
    place.width = uint16_t(width), place.height = uint16_t(height);
    if (const PackedPicture* packed = texture.Packed()) {
        const Picture rows = packed->Unpack(mip, y, height);
        buffer.resize(size_t(width + 2) * (height + 2) * 4);
        for (int toY = -1; toY <= height; ++toY)
            for (int toX = -1; toX <= width; ++toX) {
                // Clamping repeats the edges: columns -1 and 0 both read column 0. `x` is added
                // because the unpacked rows are not cut to the part's width.
                const size_t from =
                    size_t(std::clamp(toY, 0, height - 1)) * rows.width + x + std::clamp(toX, 0, width - 1);
                std::memcpy(&buffer[(size_t(toY + 1) * (width + 2) + toX + 1) * 4], &rows.pixels[from * 4], 4);
            }
        pages[place.page].texture->Write(place.x - 1, place.y - 1, width + 2, height + 2, buffer);
        return place;
    }
    // Copies from texture to texture on the device, without bringing pixels to the CPU. OpenGL
    // converts nothing here, so both formats must be compatible.
    const auto copy = [&](int fromX, int fromY, int toX, int toY, int w, int h) {
        glCopyImageSubData(texture.Handle(), GL_TEXTURE_2D, mip, x + fromX, y + fromY, 0,
                           pages[place.page].texture->Handle(), GL_TEXTURE_2D, 0, place.x + toX, place.y + toY, 0, w, h,
                           1);
    };
    copy(0, 0, 0, 0, width, height);
    // Repeats its edges around it, so that neighbours do not bleed in.
    copy(0, 0, -1, 0, 1, height);
    copy(width - 1, 0, width, 0, 1, height);
    copy(0, 0, 0, -1, width, 1);
    copy(0, height - 1, 0, height, width, 1);
    return place;
}

}
