/*
 * Measures, hit-tests and draws sprites and plain textures. DrawnRect decides where a sprite lies,
 * and both Draw and IsHit start from it, so what is seen and what is hit agree. Draw picks a
 * source, hands its texture to the painter and then emits one quad, nine slices or a radial fan.
 * The slicing in DrawSliced has its inverse in IsHit: change both together.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/SafeArea.h"

ENGINE_DESCRIBE_ENUM(engine::Image::Kind) { type.values = {{"Simple", 0}, {"Sliced", 1}, {"Filled", 2}}; }
ENGINE_DESCRIBE_ENUM(engine::Image::FillMethod) { type.values = {{"Horizontal", 0}, {"Vertical", 1}, {"Radial", 2}}; }
// DrawRadial multiplies these numbers by 90 degrees, so their order is part of the geometry.
ENGINE_DESCRIBE_ENUM(engine::Image::FillOrigin) {
    type.values = {{"Bottom", 0}, {"Right", 1}, {"Top", 2}, {"Left", 3}};
}

ENGINE_DESCRIBE(engine::Image) {
    ENGINE_FIELD(m_Sprite);
    ENGINE_FIELD(m_Kind);
    ENGINE_FIELD(m_FillMethod);
    ENGINE_FIELD(m_FillOrigin);
    ENGINE_FIELD(m_IsFillClockwise);
    ENGINE_FIELD(m_KeepsAspect);
    ENGINE_FIELD(m_FillAmount);
    ENGINE_FIELD(m_AlphaThreshold);
    type.Operation("SetFillAmount", &Image::SetFillAmount);
    type.Operation("SetSprite", &Image::SetSprite);
}
ENGINE_DESCRIBE(engine::RawImage) {
    ENGINE_FIELD(m_Texture);
    ENGINE_FIELD(m_Part);
}

namespace engine {
namespace {

// Maps a place given as 0..1 to a rectangle; used for corners and texture coordinates alike, which
// keeps them in step.
Vector2 At(const Rect& r, Vector2 part) { return {r.x + r.width * part.x, r.y + r.height * part.y}; }

}

void Image::SetFill(FillMethod method, FillOrigin origin, bool isClockwise) {
    m_Kind = Kind::Filled;
    m_FillMethod = method;
    m_FillOrigin = origin;
    m_IsFillClockwise = isClockwise;
}

LayoutSize Image::Measure(int axis) const {
    if (!m_Sprite || m_Sprite->HasBorder()) return {}; // those fit any size
    const Vector2 size = m_Sprite->Size();
    return {.preferred = axis ? size.y : size.x};
}

Rect Image::DrawnRect() const {
    Rect rect = Rectangle().LocalRect();
    // The backdrop of a screen that keeps clear of a phone's notch still covers all of it.
    if (const Vector4 margins = SafeArea::Margins(); !m_Sprite && margins != Vector4() && FindComponent<SafeArea>()) {
        // Margins are divided by the canvas's scale factor: 90 at a factor of 3 widens the
        // rectangle by 30 units.
        const Vector4 over = margins * (1 / Canvas::Of(Sceneling())->ScaleFactor());
        rect = {rect.x - over.x, rect.y - over.y, rect.width + over.x + over.z, rect.height + over.y + over.w};
    }
    if (!m_Sprite) return rect;
    // The overhang is in sprite pixels, hence the division. It is added before the aspect is
    // fitted.
    const Vector4 over = m_Sprite->Overhang() * (1 / m_Sprite->PixelsPerUnit());
    rect = {rect.x - over.x, rect.y - over.y, rect.width + over.x + over.z, rect.height + over.y + over.w};
    if (!m_KeepsAspect) return rect;
    const Vector2 size = m_Sprite->Size();
    if (size.x <= 0 || size.y <= 0) return rect;
    // The smaller ratio wins, so the sprite fits inside: 50 x 50 in 200 x 100 gives a scale of 2
    // and a centred 100 x 100.
    const float scale = std::min(rect.width / size.x, rect.height / size.y);
    const Vector2 center = rect.Center(), drawn = size * scale;
    return {center.x - drawn.x / 2, center.y - drawn.y / 2, drawn.x, drawn.y};
}

bool Image::IsHit(Vector2 local) const {
    if (m_AlphaThreshold <= 0 || !m_Sprite) return true;
    const Rect rect = DrawnRect();
    if (rect.width <= 0 || rect.height <= 0) return false;
    Vector2 place{(local.x - rect.x) / rect.width, (local.y - rect.y) / rect.height};
    if (m_Kind == Kind::Sliced && m_Sprite->HasBorder()) { // borders keep their size
        const Rect part = m_Sprite->Part();
        const Vector4 border = m_Sprite->Border();
        const float unit = m_Sprite->PixelsPerUnit();
        // Turns a position along one axis into a fraction of the sprite. With 30 pixels, borders
        // of 10, one pixel per unit and a length of 100, position 5 gives 5/30, position 95 gives
        // 25/30, and position 50 gives (10 + 40/80 * 10)/30 = 0.5. The lower limit of 0.001 avoids
        // a division by zero when no middle is left.
        const auto slice = [unit](float at, float size, float pixels, float low, float high) {
            const float fromLow = at * unit, fromHigh = (size - at) * unit;
            if (fromLow < low) return fromLow / pixels;
            if (fromHigh < high) return 1 - fromHigh / pixels;
            return (low + (fromLow - low) / std::max(size * unit - low - high, 0.001f) * (pixels - low - high)) /
                   pixels;
        };
        place = {slice(local.x - rect.x, rect.width, part.width, border.x, border.z),
                 slice(local.y - rect.y, rect.height, part.height, border.y, border.w)};
    }
    // A sprite that keeps its aspect may leave parts of the rectangle empty; points there miss.
    if (place.x < 0 || place.y < 0 || place.x > 1 || place.y > 1) return false;
    return m_Sprite->AlphaAt(place) >= m_AlphaThreshold;
}

void Image::Draw(CanvasPainter& painter) const {
    const Rect rect = DrawnRect();
    if (rect.width <= 0 || rect.height <= 0 || painter.IsHidden(rect)) return;
    Sprite::Source source;
    const bool isSliced = m_Sprite && m_Kind == Kind::Sliced && m_Sprite->HasBorder();
    if (m_Sprite && m_Sprite->Texture()) {
        const Rect part = m_Sprite->Part();
        // How many screen pixels one sprite pixel covers. Sliced borders keep their size, so there
        // the rectangle does not matter; otherwise the more stretched axis decides.
        const float scale =
            isSliced ? painter.PixelsPerUnit() / m_Sprite->PixelsPerUnit()
                     : std::max(rect.width / part.width, rect.height / part.height) * painter.PixelsPerUnit();
        source = m_Sprite->SourceFor(scale);
    } else
        source = Sprite::White();
    painter.Use(*source.texture, DrawnMaterial());

    // Only filled images look at the fill amount. A full one takes the plain quad, an empty one
    // draws nothing.
    if (isSliced)
        DrawSliced(painter, rect, source);
    else if (m_Kind != Kind::Filled || m_FillAmount >= 1)
        painter.Quad(rect, source.uv, DrawnColor());
    else if (m_FillAmount <= 0)
        return;
    else if (m_FillMethod == FillMethod::Radial)
        DrawRadial(painter, rect, source.uv);
    else {
        const bool isVertical = m_FillMethod == FillMethod::Vertical;
        // From Top or Right the filled part lies at the far end: an amount of 0.3 begins at 0.7.
        // An origin of the other axis counts as Left or Bottom.
        const float begin = m_FillOrigin == (isVertical ? FillOrigin::Top : FillOrigin::Right) ? 1 - m_FillAmount : 0;
        const auto cut = [&](const Rect& r) {
            return isVertical ? Rect{r.x, r.y + r.height * begin, r.width, r.height * m_FillAmount}
                              : Rect{r.x + r.width * begin, r.y, r.width * m_FillAmount, r.height};
        };
        // Rectangle and texture are cut by the same fractions, so the sprite is uncovered rather
        // than squeezed.
        painter.Quad(cut(rect), cut(source.uv), DrawnColor());
    }
}

void Image::DrawSliced(CanvasPainter& painter, const Rect& rect, const Sprite::Source& source) const {
    const Vector4 border = m_Sprite->Border();
    const Rect part = m_Sprite->Part();
    const float unit = m_Sprite->PixelsPerUnit();
    // A rectangle smaller than its borders shrinks them.
    const float shrinkX = std::min(1.0f, rect.width * unit / std::max(border.x + border.z, 0.001f));
    const float shrinkY = std::min(1.0f, rect.height * unit / std::max(border.y + border.w, 0.001f));
    // Borders of 10 and 10 in a width of 12, at one pixel per unit, shrink by 0.6 to 6 each, which
    // leaves no middle.
    const float x[] = {0, border.x / unit * shrinkX, rect.width - border.z / unit * shrinkX, rect.width};
    const float y[] = {0, border.y / unit * shrinkY, rect.height - border.w / unit * shrinkY, rect.height};
    // The texture's borders are not shrunk: a small rectangle shows them whole, only smaller.
    const float u[] = {0, border.x / part.width, 1 - border.z / part.width, 1};
    const float v[] = {0, border.y / part.height, 1 - border.w / part.height, 1};
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j) {
            // Skips slices without area, such as those of a side that has no border.
            if (x[i + 1] - x[i] <= 0.001f || y[j + 1] - y[j] <= 0.001f) continue;
            painter.Quad({rect.x + x[i], rect.y + y[j], x[i + 1] - x[i], y[j + 1] - y[j]},
                         {source.uv.x + source.uv.width * u[i], source.uv.y + source.uv.height * v[j],
                          source.uv.width * (u[i + 1] - u[i]), source.uv.height * (v[j + 1] - v[j])},
                         DrawnColor());
        }
}

// The origin gives the start angle: Bottom -90, Right 0, Top 90, Left 180. Angles are measured in
// a unit square, so in an oblong rectangle they are stretched with it.
void Image::DrawRadial(CanvasPainter& painter, const Rect& rect, const Rect& uv) const {
    // From corner to corner around the middle; angles in degrees from the origin's side, in the direction of the fill.
    const float start = float(int(m_FillOrigin)) * 90 - 90; // counter-clockwise from the right
    const float direction = m_IsFillClockwise ? -1 : 1;
    const auto aim = [&](float turned) {
        const float angle = (start + direction * turned) * ToRadians;
        return Vector2{std::cos(angle), std::sin(angle)};
    };
    // Where a ray from the middle meets the square's rim: dividing by the larger component puts 45
    // degrees exactly on the corner (1, 1).
    const auto edge = [&](float turned) {
        const Vector2 way = aim(turned);
        return Vector2{0.5f, 0.5f} + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
    };
    const auto draw = [&](std::initializer_list<Vector2> parts, Color color) {
        Vector2 corners[4], uvs[4];
        size_t count = 0;
        for (const Vector2 part : parts) {
            corners[count] = At(rect, part);
            uvs[count++] = At(uv, part);
        }
        painter.Polygon({corners, count}, {uvs, count}, color);
    };
    constexpr Vector2 Middle{0.5f, 0.5f};
    const Color color = DrawnColor();
    const float end = m_FillAmount * 360;
    for (float from = 0; from < end;) {
        // The first piece ends at 45 degrees and later ones at the next corner, so no triangle
        // cuts a corner off. Half a fill, 180 degrees, becomes 0 to 45, 45 to 135 and 135 to 180.
        const float to = std::min(end, from == 0 ? 45 : from + 90);
        draw({Middle, edge(from), edge(to)}, color);
        from = to;
    }
    // Half a tone beside both cuts, a pixel wide, takes their steps away.
    for (const float side : {-1.0f, 1.0f}) {
        // The sign makes the strip lie outside the fill at either cut. The shift is perpendicular
        // to the cut and divided by the rectangle's size, as the polygon is given in parts of it.
        const float cut = side < 0 ? 0 : end, pixel = side * direction / painter.PixelsPerUnit();
        const Vector2 way = aim(cut), shift{-way.y * pixel / rect.width, way.x * pixel / rect.height};
        draw({Middle, edge(cut), edge(cut) + shift, Middle + shift}, {color.r, color.g, color.b, color.a / 2});
    }
}

void RawImage::Draw(CanvasPainter& painter) const {
    const Rect rect = Rectangle().LocalRect();
    if (painter.IsHidden(rect)) return;
    if (m_Texture) {
        painter.Use(*m_Texture, DrawnMaterial());
        painter.Quad(rect, m_Part, DrawnColor());
    } else {
        // Without a texture the rectangle is filled with the plain colour.
        const Sprite::Source white = Sprite::White();
        painter.Use(*white.texture, DrawnMaterial());
        painter.Quad(rect, white.uv, DrawnColor());
    }
}

}
