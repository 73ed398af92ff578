/*
 * Gathers the screen rectangles of the visible interface from the overlay canvases and searches
 * for the shortest shift that frees a given rectangle from them. Both public functions call
 * Refresh first, which rebuilds the shared list of places at most ten times a second. On that walk
 * it also notes where the markers hang, and Markers then measures those anew at each call. WayOut
 * adds the caller's rectangles to the shared list and runs a recursive search of limited depth
 * over both.
 */
#include "frontend/hud/OccupiedPlaces.h"
#include "engine/core/Describe.h"
#include "engine/loop/OfRun.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasTree.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::FloatingItem) { ENGINE_FIELD(m_IsMarker); }

namespace App {

using engine::CanvasTree, engine::Rect, engine::Vector2;

namespace {

constexpr float Visible = 0.1f;        ///< opacity
constexpr float LargestElement = 0.3f; ///< share of the screen; anything larger is a backdrop

std::vector<Rect> s_Found, s_Markers;
std::vector<std::pair<engine::Ref<const engine::Sceneling>, float>> s_MarkerRoots; ///< with their opacity
engine::OfRun<double> s_FoundAt{-1};                                               ///< real time, seconds

/// What a text covers of its rectangle.
Rect LettersOf(const engine::Text& text, const Rect& frame) {
    const Vector2 size{std::min(text.PreferredSize().x, frame.width), std::min(text.Layout().size.y, frame.height)};
    // Takes the alignment as three rows of three, counted from the upper left. Value 5 gives
    // column 2 / 2 = 1 and row 1 - 1 / 2 = 0.5: at the right edge, halfway up.
    const float column = float(int(text.Alignment()) % 3) / 2, row = 1 - float(int(text.Alignment()) / 3) / 2;
    return {frame.x + (frame.width - size.x) * column, frame.y + (frame.height - size.y) * row, size.x, size.y};
}

void CollectBelow(const engine::Sceneling& object, float opacity, float largest, std::vector<Rect>* into) {
    // Floating branches are left out only on the walk into s_Found; Markers starts at the same
    // objects and has to get past this. The opacity noted is that of the parents, because the
    // second walk multiplies in the object's own group.
    if (const auto floating = CanvasTree::PartOf<FloatingItem>(object); floating && into == &s_Found) {
        if (floating->IsMarker()) s_MarkerRoots.emplace_back(&object, opacity);
        return;
    }
    if (const auto group = CanvasTree::PartOf<engine::CanvasGroup>(object))
        opacity = (group->IgnoresParents() ? 1 : opacity) * group->Alpha();
    if (opacity < Visible) return;
    const engine::RectTransform* frame = CanvasTree::RectOf(object);
    // The graphic's own alpha and tint decide about itself alone; its children go on with the
    // opacity of the groups.
    if (const auto graphic = frame ? CanvasTree::PartOf<engine::Graphic>(object) : nullptr;
        graphic && opacity * graphic->Alpha() * graphic->Tint().a >= Visible) {
        Rect local = frame->LocalRect();
        if (graphic->DescribedType().IsA(engine::Text::StaticType()))
            local = LettersOf(static_cast<const engine::Text&>(*graphic), local);
        // Opposite corners may change places in the world, under a negative scale for instance,
        // hence the minimum and the absolute size.
        const engine::Vector3 a = object.PointToWorld({local.x, local.y, 0}),
                              b = object.PointToWorld({local.x + local.width, local.y + local.height, 0});
        const Rect rect{std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
        // On a screen of 1920 by 1080 the limit is 622080 square pixels. The children of a
        // backdrop are still visited.
        if (const float area = rect.width * rect.height; area > 1 && area < largest) into->push_back(rect);
    }
    CanvasTree::EachChild(object, [&](const engine::Sceneling& child) { CollectBelow(child, opacity, largest, into); });
}

float LargestArea() {
    const Vector2 screen = engine::Canvas::ScreenSize();
    return screen.x * screen.y * LargestElement;
}

void Refresh() {
    constexpr double Interval = 0.1; // seconds
    const double now = engine::Time::UnscaledNow();
    // Starting from -1, the first call passes even at time 0. Real time keeps the list fresh while
    // the game stands still.
    if (now < *s_FoundAt + Interval) return;
    *s_FoundAt = now;
    s_Found.clear();
    s_MarkerRoots.clear();
    for (const engine::Canvas* canvas : engine::Canvas::InDrawingOrder({}))
        if (canvas->IsOverlay()) CollectBelow(*canvas->Sceneling(), 1, LargestArea(), &s_Found);
}

struct Search {
    std::span<const Rect> places, others;
    Vector2 screen;
    float shortest; ///< that is known, or the longest allowed
    std::optional<Vector2> found;

    const Rect* Obstacle(const Rect& rect) const {
        for (const std::span<const Rect> places : {places, others})
            for (const Rect& place : places)
                if (place.Touches(rect)) return &place;
        return nullptr;
    }

    /// Past each side of the first one in the way, and on from there.
    void Try(const Rect& from, Vector2 way, int stepsLeft) {
        const Rect rect{from.x + way.x, from.y + way.y, from.width, from.height};
        const float length = way.Length();
        // `shortest` shrinks with each find, so this also cuts off branches that cannot win. A way
        // exactly as long as the limit is refused.
        if (length >= shortest || rect.x < 0 || rect.y < 0 || rect.x + rect.width > screen.x ||
            rect.y + rect.height > screen.y)
            return;
        const Rect* place = Obstacle(rect);
        if (!place) {
            shortest = length;
            found = way;
        } else if (stepsLeft > 0) {
            constexpr float Gap = 1;
            const float left = place->x - rect.width - Gap, right = place->x + place->width + Gap,
                        below = place->y - rect.height - Gap, above = place->y + place->height + Gap;
            // One axis is set anew and the other keeps its shift. For a rectangle at x 50, 100
            // wide, and a place from 80 to 280, right is 281 and the shift 231; left would be -21,
            // off the screen. `from` never changes, so the length is that of the whole way.
            for (const float x : {left, right}) Try(from, {x - from.x, way.y}, stepsLeft - 1);
            for (const float y : {above, below}) Try(from, {way.x, y - from.y}, stepsLeft - 1);
        }
    }
};

}

// The span looks into a static vector that the next call clears and refills; copy what has to last
// longer.
std::span<const Rect> OccupiedPlaces::Markers() {
    Refresh();
    s_Markers.clear(); // they move in every frame
    for (const auto& [root, opacity] : s_MarkerRoots)
        if (root && root->IsActive()) CollectBelow(*root, opacity, LargestArea(), &s_Markers);
    return s_Markers;
}

static std::optional<Vector2> FindWay(const Rect& rect, Search search) {
    // With four branches at each step, at most 1 + 4 + 16 + 64 + 256 = 341 positions are tried.
    constexpr int MostSteps = 4;
    // A rectangle larger than the screen would turn the clamp's range around without the zero. Try
    // then refuses it, and the result is empty.
    const Vector2 most{std::max(search.screen.x - rect.width, 0.0f), std::max(search.screen.y - rect.height, 0.0f)};
    // The search starts from the nearest position inside the screen, and that shift counts towards
    // the reach: at x 950, 100 wide, on a screen of 1000, it is -50.
    const Vector2 inside{std::clamp(rect.x, 0.0f, most.x) - rect.x, std::clamp(rect.y, 0.0f, most.y) - rect.y};
    search.Try(rect, inside, MostSteps);
    return search.found;
}

std::optional<Vector2> OccupiedPlaces::WayOut(const Rect& rect, float reach, std::span<const Rect> others) {
    Refresh();
    return FindWay(rect, {s_Found, others, engine::Canvas::ScreenSize(), reach, {}});
}

}
