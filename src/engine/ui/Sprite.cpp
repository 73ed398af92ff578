/*
 * Loads picture files as textures or sprites, and tells drawing code which texture and which part
 * of it to read. The loader decodes a file and spreads its colours in one step, then builds the
 * asset from that data in a second. When a sprite is drawn, SourceFor picks either a copy in the
 * shared atlas or the sprite's own texture. Atlas places are remembered together with
 * Atlas::Version and requested again once that has changed.
 */
#include "engine/ui/Sprite.h"
#include "engine/assets/Assets.h"
#include "engine/render/PackedPicture.h"

ENGINE_DESCRIBE(engine::Sprite) {
    ENGINE_FIELD(m_Texture);
    ENGINE_FIELD(m_Part);
    ENGINE_FIELD(m_Border);
    ENGINE_FIELD(m_Overhang);
    ENGINE_FIELD(m_Pivot);
    ENGINE_FIELD(m_PixelsPerUnit);
    ENGINE_FIELD(m_IsPacked);
}

namespace engine {
namespace {

/// Pixels that are not seen take the colour of those beside them: smoothing would mix their black into every edge.
void SpreadColors(Picture& picture) {
    const int width = picture.width, height = picture.height;
    const auto at = [&](int x, int y) { return &picture.pixels[(size_t(y) * width + x) * 4]; };
    std::vector<uint8_t> isKnown(size_t(width) * height);
    // The fourth byte of a pixel is its opacity; even a faint pixel counts as having a colour of
    // its own.
    for (size_t i = 0; i < isKnown.size(); ++i) isKnown[i] = picture.pixels[i * 4 + 3] > 0;
    for (int pass = 0; pass < 4; ++pass) { // as far as the smaller copies reach
        // New pixels are marked in a separate list, so each pass spreads by exactly one pixel.
        // Marking them in isKnown would let a colour run along the whole row in a single pass.
        std::vector<uint8_t> next = isKnown;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                if (isKnown[size_t(y) * width + x]) continue;
                int sum[3]{}, count = 0;
                for (const auto [dx, dy] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
                    const int nx = x + dx, ny = y + dy;
                    if (nx < 0 || ny < 0 || nx >= width || ny >= height || !isKnown[size_t(ny) * width + nx]) continue;
                    for (int i = 0; i < 3; ++i) sum[i] += at(nx, ny)[i];
                    ++count;
                }
                // No coloured neighbour yet; a later pass may reach it, otherwise it keeps its
                // decoded colour.
                if (!count) continue;
                // Only the three colours are written, so the pixel stays invisible: neighbours
                // with red 200 and 100 give 150.
                for (int i = 0; i < 3; ++i) at(x, y)[i] = uint8_t(sum[i] / count);
                next[size_t(y) * width + x] = 1;
            }
        isKnown = std::move(next);
    }
}

}

/// Pictures are textures, and sprites where one is asked for.
const AssetLoader Sprite::s_Loader(
    {".png", ".jpg", ".jpeg"},
    [](const std::string& path) -> std::shared_ptr<void> {
        std::ifstream file(path, std::ios::binary);
        const std::string bytes(std::istreambuf_iterator<char>(file), {});
        Picture picture = Picture::Decode(std::as_bytes(std::span(bytes)));
        SpreadColors(picture);
        // The data travels as void, and the function below casts it back to PackedPicture, so both
        // must name the same type.
        return std::make_shared<PackedPicture>(std::move(picture));
    },
    [](const std::string&, std::shared_ptr<void> data, const Type& wanted) -> Asset* {
        auto texture = std::make_unique<engine::Texture>(std::static_pointer_cast<const PackedPicture>(data));
        // The caller receives a bare pointer either way; a texture made for a sprite is held by
        // that sprite instead.
        if (!wanted.IsA(StaticType())) return texture.release();
        auto* sprite = new Sprite;
        sprite->m_Texture = texture.release();
        return sprite;
    });

Held<Sprite> Sprite::Of(const Held<engine::Texture>& texture) {
    Held<Sprite> sprite = Of(texture, {});
    // SourceFor renews an atlas copy only when the atlas version changes, so a copy would go on
    // showing the old contents.
    sprite->m_IsPacked = false;
    return sprite;
}

Held<Sprite> Sprite::Of(const Held<engine::Texture>& texture, const Rect& part, Vector4 border, float pixelsPerUnit) {
    Held<Sprite> sprite = NewAsset<Sprite>(texture->Name());
    sprite->m_Texture = texture;
    sprite->m_Part = part;
    sprite->m_Border = border;
    sprite->m_PixelsPerUnit = pixelsPerUnit;
    return sprite;
}

Rect Sprite::Part() const {
    if (m_Part.width > 0 || !m_Texture) return m_Part;
    return {0, 0, float(m_Texture->Width()), float(m_Texture->Height())};
}

Sprite::Source Sprite::White() {
    static Atlas::Place place;
    static uint32_t version = 0;
    // The white square is shared by all callers and added again only after the atlas version has
    // changed.
    if (version != Atlas::Version()) {
        const uint8_t full[16] = {255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255};
        place = Atlas::AddGlyph(4, 4, 4, full);
        version = Atlas::Version();
    }
    engine::Texture& page = Atlas::Page(place.page);
    // The part has no width or height, so a quad of whatever size reads this single point and no
    // neighbouring picture mixes in.
    return {&page, {(place.x + 3.0f) / float(page.Width()), (place.y + 3.0f) / float(page.Height()), 0, 0}};
}

Sprite::Source Sprite::SourceFor(float scale) const {
    const Rect part = Part();
    engine::Texture& texture = *m_Texture;
    const TextureInfo& info = texture.Info();
    // Anything that fails these tests is drawn from its own texture at the end.
    if (m_IsPacked && part.width <= MaxPacked && part.height <= MaxPacked && info.format == TextureFormat::RGBA8 &&
        info.kind == TextureKind::Flat) {
        int mip = 0; // the smallest copy that still has more pixels than the screen shows
        // At scale 0.3 the first step passes, as 0.6 is at most 0.8, and the second fails at 1.2,
        // which leaves mip 1 with half the pixels each way. The second test keeps the shorter side
        // of the chosen copy above two pixels.
        while (mip + 1 < int(m_Packed.size()) && mip + 1 < texture.MipCount() && scale * float(2 << mip) <= 0.8f &&
               std::min(part.width, part.height) > float(4 << mip))
            ++mip;
        // Each halving has its own place, so a sprite shown at several scales may occupy the atlas
        // more than once.
        Packed& packed = m_Packed[mip];
        if (packed.version != Atlas::Version()) {
            packed.place = Atlas::AddPicture(texture, part, mip);
            packed.version = Atlas::Version();
        }
        const Atlas::Place& p = packed.place;
        engine::Texture& page = Atlas::Page(p.page);
        const float width = float(page.Width()), height = float(page.Height());
        return {&page, {p.x / width, p.y / height, p.width / width, p.height / height}};
    }
    const float width = float(info.width), height = float(info.height);
    return {&texture, {part.x / width, part.y / height, part.width / width, part.height / height}};
}

float Sprite::AlphaAt(Vector2 place) const {
    const Rect part = Part();
    const int width = int(part.width), height = int(part.height);
    // Without pixels to ask, the sprite counts as opaque.
    if (!m_Texture || width <= 0 || height <= 0) return 1;
    if (m_Alpha.empty()) {
        const std::vector<uint8_t> pixels = m_Texture->ReadPicture().pixels;
        m_Alpha.resize(size_t(width) * height);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                m_Alpha[size_t(y) * width + x] =
                    pixels.at((size_t(y + int(part.y)) * m_Texture->Width() + x + int(part.x)) * 4 + 3);
    }
    // A place of exactly 1 would land one past the end: for a width of 64 it gives 64, which is
    // limited to 63.
    const int x = std::clamp(int(place.x * part.width), 0, width - 1),
              y = std::clamp(int(place.y * part.height), 0, height - 1);
    return float(m_Alpha[size_t(y) * width + x]) / 255;
}

}
