/*
 * Works out a rectangle's size and place on demand from its anchors, pivot and size delta and from
 * the parent's rectangle, walking upwards as far as needed, so no size is stored that could go
 * stale. Place reconciles two sources: a position written into the scene object since the last
 * call replaces the anchored one, otherwise the anchored one decides. Setters therefore read
 * AnchoredPosition before they change a field, and report through Changed afterwards. Corners and
 * hit points come from the object's world matrix.
 */
#include "engine/ui/RectTransform.h"
#include "engine/core/Describe.h"
#include "engine/ui/CanvasTree.h"
#include "engine/ui/Layout.h"

ENGINE_DESCRIBE(engine::Placer) {}
ENGINE_DESCRIBE(engine::RectTransform) {
    ENGINE_FIELD(m_AnchorMin);
    ENGINE_FIELD(m_AnchorMax);
    ENGINE_FIELD(m_Pivot);
    ENGINE_FIELD(m_AnchoredPosition);
    ENGINE_FIELD(m_SizeDelta);
}

namespace engine {

Ref<RectTransform> RectTransform::Create(std::string name, const Ref<RectTransform>& parent, Vector2 size) {
    const Ref<RectTransform> rect =
        Sceneling::Create(std::move(name), parent ? parent->Sceneling() : Ref<engine::Sceneling>())
            ->AddComponent<RectTransform>();
    if (parent) rect->Sceneling()->SetLayer(parent->Sceneling()->Layer());
    rect->SetSizeDelta(size);
    return rect;
}

const RectTransform* RectTransform::ParentRect() const {
    const engine::Sceneling* parent = CanvasTree::ParentOf(*CanvasTree::ObjectOf(*this));
    return parent ? CanvasTree::RectOf(*parent) : nullptr;
}

Ref<RectTransform> RectTransform::Parent() const { return const_cast<RectTransform*>(ParentRect()); }

void RectTransform::ForceLayout() { ArrangeBelow(*CanvasTree::ObjectOf(*this), true); }
void RectTransform::Changed() { CanvasTree::Moved(*CanvasTree::ObjectOf(*this)); }

// With anchors 0 and 1 in a parent 400 wide, a size delta of -20 gives 380. Coinciding anchors
// need no parent, which ends the walk early.
Vector2 RectTransform::Size() const {
    const Vector2 span = m_AnchorMax - m_AnchorMin;
    if (span.x == 0 && span.y == 0) return m_SizeDelta;
    const RectTransform* parent = ParentRect();
    return parent ? parent->Size() * span + m_SizeDelta : m_SizeDelta;
}

Rect RectTransform::LocalRect() const {
    const Vector2 size = Size();
    return {-size.x * m_Pivot.x, -size.y * m_Pivot.y, size.x, size.y};
}

// The anchors' point lies as far between them as the own pivot says. With anchors 0 and 1, pivot
// 0.25 and a parent 400 wide whose pivot is 0.5, x is 400 * (0.25 - 0.5) = -100.
Vector2 RectTransform::AnchorPoint() const {
    const RectTransform* parent = ParentRect();
    if (!parent) return {};
    return parent->Size() * (m_AnchorMin + (m_AnchorMax - m_AnchorMin) * m_Pivot - parent->m_Pivot);
}

void RectTransform::Place(Vector3& position) {
    const Vector2 anchor = AnchorPoint();
    if (m_IsPlaced && !(position.x == m_Placed.x && position.y == m_Placed.y))
        m_AnchoredPosition = Vector2{position.x, position.y} - anchor;
    else {
        const Vector2 place = anchor + m_AnchoredPosition;
        position.x = place.x;
        position.y = place.y;
    }
    m_Placed = {position.x, position.y};
    m_IsPlaced = true;
}

// NaN equals nothing, so the next Place finds the object's position changed and derives the
// anchored position from it instead of overwriting it.
void RectTransform::KeepPlace() {
    m_IsPlaced = true;
    m_Placed = m_Arranged[0] = m_Arranged[1] = {NAN, NAN};
}

Vector2 RectTransform::AnchoredPosition() const {
    CanvasTree::ObjectOf(*this)->LocalPosition(); // code may have set the object's position
    return m_AnchoredPosition;
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    if (const Vector2 old = AnchoredPosition(); old.x == position.x && old.y == position.y) return;
    m_AnchoredPosition = position;
    Changed();
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    // A position written into the object must be taken up while the old anchors still hold;
    // measured from the new ones it would give another anchored position.
    AnchoredPosition();
    m_AnchorMin = min;
    m_AnchorMax = max;
    Changed();
}

void RectTransform::SetPivot(Vector2 pivot) {
    AnchoredPosition();
    m_Pivot = pivot;
    Changed();
}

void RectTransform::SetSizeDelta(Vector2 size) {
    if (m_SizeDelta.x == size.x && m_SizeDelta.y == size.y) return;
    AnchoredPosition();
    m_SizeDelta = size;
    Changed();
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    AnchoredPosition();
    m_SizeDelta = max - min;
    // Fill with left 10 and right 30 comes here as 10 and -30: the size delta is -40 and, with the
    // pivot at 0.5, the anchored position is 10 - 20 = -10.
    m_AnchoredPosition = min + m_SizeDelta * m_Pivot;
    Changed();
}

void RectTransform::Fill(float left, float bottom, float right, float top) {
    SetAnchors({0, 0}, {1, 1});
    SetOffsets({left, bottom}, {-right, -top});
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const Matrix4& world = CanvasTree::ObjectOf(*this)->ToWorld();
    const Rect r = LocalRect();
    return {world.Point({r.x, r.y, 0}), world.Point({r.x, r.y + r.height, 0}),
            world.Point({r.x + r.width, r.y + r.height, 0}), world.Point({r.x + r.width, r.y, 0})};
}

Rect RectTransform::WorldRect() const {
    Bounds box;
    for (const Vector3& corner : WorldCorners()) box.Add(corner);
    return {box.min.x, box.min.y, box.max.x - box.min.x, box.max.y - box.min.y};
}

std::optional<Vector2> RectTransform::LocalPoint(const Ray& ray) const {
    const engine::Sceneling& object = *CanvasTree::ObjectOf(*this);
    const Matrix4& world = object.ToWorld();
    // A ray along z onto axes that do not mix x and y needs only a shift and a division: origin
    // 300, place 200 and scale 2 give 50. Depth plays no part in it. A zero scale leaves no area
    // to hit.
    if (ray.direction.x == 0 && ray.direction.y == 0 && world.columns[0].y == 0 &&
        world.columns[1].x == 0) { // nearly all of a screen
        if (world.columns[0].x == 0 || world.columns[1].y == 0) return {};
        return Vector2{(ray.origin.x - world.columns[3].x) / world.columns[0].x,
                       (ray.origin.y - world.columns[3].y) / world.columns[1].y};
    }
    const std::optional<float> distance = Plane::Through(object.Position(), object.Forward()).Hit(ray);
    if (!distance) return {};
    const Vector3 local = object.PointToLocal(ray.At(*distance));
    return Vector2{local.x, local.y};
}

}
