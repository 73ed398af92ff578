/*
 * Turns runs of world positions into ribbons for lines and trails. Trails put themselves on a
 * shared list while they are shown; after the late phase each is stepped, which ages its points,
 * drops old ones at the tail and extends the head. Places, ages and sides are parallel vectors and
 * must change together.
 */
#include "engine/effects/Line.h"
#include "engine/effects/Quads.h"
#include "engine/loop/Loop.h"

namespace engine {

namespace {

std::vector<Trail*> s_Trails;

const AtPhase s_Step(Phase::AfterLate, "trails", [](float delta) { Trail::StepAll(delta); }, 100);

}

Bounds Band::Around(std::span<const Vector3> places) const {
    Bounds bounds;
    if (places.size() < 2) return bounds;
    for (const Vector3 place : places) bounds.Add(place);
    float widest = m_WidthAlong.IsEmpty() ? 1.0f : 0.0f;
    for (const CurveKey& key : m_WidthAlong.Keys()) widest = std::max(widest, key.value);
    bounds.Grow(m_Width * widest);
    return bounds;
}

void Band::Draw(DrawList& list, const View& view, std::span<const Vector3> places, bool isClosed,
                std::span<const Vector3> sides) const {
    if (places.size() < 2 || view.isShadow) return;
    float length = 0;
    // A closed band wraps round to its first place: four places give four segments here and five
    // knots below.
    for (size_t i = 1; i < places.size() + isClosed; ++i) length += Distance(places[i - 1], places[i % places.size()]);
    // Reused to save allocations, so two calls must not overlap.
    static std::vector<Quads::Knot> knots;
    knots.clear();
    float along = 0;
    for (size_t i = 0; i < places.size() + isClosed; ++i) {
        const Vector3 place = places[i % places.size()];
        if (i > 0) along += Distance(place, places[i - 1]);
        const float part = length > 0 ? along / length : 0;
        knots.push_back({place, m_Width * (m_WidthAlong.IsEmpty() ? 1 : m_WidthAlong.At(part)),
                         Quads::Pack(m_Color * m_ColorAlong.At(part)), part, i < sides.size() ? sides[i] : Vector3()});
    }
    const Held<Material> own = SharedMaterial();
    Quads quads(list, own ? *own : *MaterialFor(m_Look), places[places.size() / 2], &Values(), SortingOrder());
    quads.AddRibbon(knots, view);
}

std::span<const Vector3> Line::Places() const {
    if (!m_IsLocal) return m_Points;
    // The span returned points into this shared buffer and holds only until the next call for a
    // local line.
    static std::vector<Vector3> places;
    places.clear();
    for (const Vector3 point : m_Points) places.push_back(Sceneling()->PointToWorld(point));
    return places;
}

Trail::~Trail() {
    if (m_IsIn) std::erase(s_Trails, this);
}

void Trail::OnObjectEnabled() {
    Renderer::OnObjectEnabled();
    // Without this, a ribbon would stretch from where the object was hidden to where it is shown
    // again.
    Clear();
    if (!std::exchange(m_IsIn, true)) s_Trails.push_back(this);
}

void Trail::OnObjectDisabled() {
    Renderer::OnObjectDisabled();
    OnMarkedDestroyed();
}

// Also runs on disabling; the exchanged flag makes a second call harmless.
void Trail::OnMarkedDestroyed() {
    Renderer::OnMarkedDestroyed();
    if (std::exchange(m_IsIn, false)) std::erase(s_Trails, this);
}

void Trail::StepAll(float seconds) {
    for (Trail* trail : s_Trails) trail->Step(seconds);
}

void Trail::Step(float seconds) {
    for (float& age : m_Ages) age += seconds;
    // Ages rise towards the back, so checking the last one is enough.
    while (!m_Ages.empty() && m_Ages.back() > m_Time) {
        m_Ages.pop_back();
        m_Places.pop_back();
        m_Sides.pop_back();
    }
    if (!m_IsDrawing) return;
    // The first place stays with the object until it is far enough from the second.
    const Vector3 place = Sceneling()->Position();
    // At 0.04 m a step and a spacing of 0.1, the head slides to 0.04, 0.08 and 0.12 from the
    // second place; then it is left there and a new head goes in front. An object that stands
    // still adds no points.
    if (m_Places.size() < 2 || Distance(m_Places[0], m_Places[1]) >= m_Distance) {
        if (m_Places.empty() || m_Places[0] != place) {
            m_Places.insert(m_Places.begin(), place);
            m_Ages.insert(m_Ages.begin(), 0.0f);
            m_Sides.insert(m_Sides.begin(), Sceneling()->Right());
        }
    } else {
        m_Places[0] = place;
        m_Ages[0] = 0;
        m_Sides[0] = Sceneling()->Right();
    }
}

}

ENGINE_DESCRIBE(engine::Band) {
    using engine::Band;
    ENGINE_FIELD(m_Width);
    ENGINE_FIELD(m_WidthAlong);
    ENGINE_FIELD(m_Color);
    ENGINE_FIELD(m_ColorAlong);
    ENGINE_FIELD(m_Look);
}

ENGINE_DESCRIBE(engine::Line) {
    ENGINE_FIELD(m_Points);
    ENGINE_FIELD(m_IsLocal);
    ENGINE_FIELD(m_IsClosed);
}

ENGINE_DESCRIBE(engine::Trail) {
    ENGINE_FIELD(m_Time);
    ENGINE_FIELD(m_Distance);
    ENGINE_FIELD(m_IsDrawing);
    ENGINE_FIELD(m_IsFlat);
}
