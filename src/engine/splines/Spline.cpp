/*
 * Turns the control points below an object into cubic curves and a table of distances along them,
 * and answers questions about places given in metres. Setters only mark the spline as changed;
 * Refresh then rebuilds points, handles, curves and table together and tells its listeners.
 * Queries by distance refresh first if the mark is set or the child count differs, then find curve
 * and parameter through Locate. Moved points are noticed by the frame and physics hooks, which
 * compare positions with those of the last refresh.
 */
#include "engine/splines/Spline.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(engine::SplineInterpolation) { type.values = {{"Linear", 0}, {"Bezier", 1}}; }
// The connection and the distance are not listed because they are derived: SplineConnection sets
// the first, Spline::Refresh the second.
ENGINE_DESCRIBE(engine::SplinePoint) {
    ENGINE_FIELD(m_HasAutoHandles);
    ENGINE_FIELD(m_HandleDistance);
    ENGINE_FIELD(m_HandleIn);
    ENGINE_FIELD(m_HandleOut);
}
ENGINE_DESCRIBE(engine::SplineConnection) { ENGINE_FIELD(m_Points); }
ENGINE_DESCRIBE(engine::SplineMetadata) {}
ENGINE_DESCRIBE(engine::Spline) {
    ENGINE_FIELD(m_IsClosed);
    ENGINE_FIELD(m_Interpolation);
    ENGINE_FIELD(m_UpdatesInPhysicsStep);
}

namespace engine {
namespace {

constexpr float SampleSpacing = 0.5f;             ///< metres between entries of the arc-length table
constexpr int MinSamples = 16, MaxSamples = 1024; ///< for one curve

}

Ref<Spline> SplinePoint::Spline() const {
    const auto parent = Sceneling()->Parent();
    return parent ? parent->FindComponent<engine::Spline>() : nullptr;
}

float SplinePoint::Distance() const {
    if (const auto spline = Spline(); spline && spline->IsChanged()) spline->Refresh();
    return m_Distance;
}

void SplinePoint::SetAutoHandles(float distance) {
    m_HasAutoHandles = true;
    m_HandleDistance = distance;
    if (const auto spline = Spline()) spline->MarkChanged();
}

void SplinePoint::SetHandles(Vector3 in, Vector3 out) {
    m_HasAutoHandles = false;
    m_HandleIn = in;
    m_HandleOut = out;
    if (const auto spline = Spline()) spline->MarkChanged();
}

// The point leaves its old list before it enters this one, so that its link and the lists agree.
// It must not be empty.
void SplineConnection::Add(const Ref<SplinePoint>& point) {
    if (point->m_Connection) point->m_Connection->m_Points.Remove(point);
    point->m_Connection = this;
    m_Points.AddUnique(point);
}

// Only the list is a described field, so the links back from the points are restored from it here.
void SplineConnection::OnObjectCreated() {
    for (const auto& point : m_Points)
        if (point) point->m_Connection = this;
}

Vector3 Spline::Curve::At(float t) const {
    // Relative to the start, so that a curve along an axis stays exactly on it far from the origin.
    const float u = 1 - t;
    // The sum below could miss the end point by rounding; this returns it exactly.
    if (t >= 1) return p[3];
    return p[0] + (p[1] - p[0]) * (3 * u * u * t) + (p[2] - p[0]) * (3 * u * t * t) + (p[3] - p[0]) * (t * t * t);
}

Vector3 Spline::Curve::Slope(float t) const {
    t = Clamp(t, 1e-2f, 1 - 1e-2f); // the derivative vanishes at an end without a handle
    const float u = 1 - t;
    return (p[1] - p[0]) * (3 * u * u) + (p[2] - p[1]) * (6 * u * t) + (p[3] - p[2]) * (3 * t * t);
}

Ref<SplinePoint> Spline::Append(Vector3 position, float handleDistance) {
    const auto object = engine::Sceneling::Create("Point" + std::to_string(Sceneling()->ChildCount()), Sceneling());
    object->SetPosition(position);
    const auto point = object->AddComponent<SplinePoint>();
    point->SetAutoHandles(handleDistance);
    return point;
}

void Spline::Reverse() {
    // Moving A, B, C to the front one after another gives C, B, A. The loop runs over a copy,
    // since a refresh would rewrite the list it came from.
    for (const auto& point : List(Points())) {
        point->Sceneling()->SetSiblingIndex(0);
        std::swap(point->m_HandleIn, point->m_HandleOut);
    }
    MarkChanged();
}

const List<Ref<SplinePoint>>& Spline::Points() const {
    RefreshIfChanged();
    return m_Points;
}

void Spline::SetClosed(bool isClosed) {
    m_IsClosed = isClosed;
    MarkChanged();
}

void Spline::SetInterpolation(SplineInterpolation interpolation) {
    m_Interpolation = interpolation;
    MarkChanged();
}

void Spline::OnFrame(float) {
    if (!m_UpdatesInPhysicsStep && (m_IsChanged || HavePointsMoved())) Refresh();
}

void Spline::OnPhysicsStep(float) {
    if (m_UpdatesInPhysicsStep && (m_IsChanged || HavePointsMoved())) Refresh();
}

// Rotations are not compared, so turning a point causes no refresh by itself.
bool Spline::HavePointsMoved() const {
    if (Sceneling()->ChildCount() != m_ChildCount) return true;
    for (int i = 0; i < m_Points.Count(); ++i)
        if (!m_Points[i] || m_Points[i]->Sceneling()->LocalPosition() != m_Positions[i]) return true;
    return false;
}

void Spline::RefreshIfChanged() const {
    // Positions are not compared here, so a moved point still answers from the old curves until a
    // hook runs or MarkChanged is called.
    if (m_IsChanged || Sceneling()->ChildCount() != m_ChildCount) const_cast<Spline*>(this)->Refresh();
}

void Spline::UpdateHandles() {
    const int count = m_Points.Count();
    for (int i = 0; i < count; ++i) {
        SplinePoint& point = *m_Points[i];
        if (!point.m_HasAutoHandles) continue;
        const Vector3 at = m_Positions[i];
        // In a closed spline of four, point 0 has point (0 + 4 - 1) % 4 = 3 before it. At an open
        // end the point is its own neighbour, which gives the outer handle no length.
        const Vector3 before = m_Positions[m_IsClosed ? (i + count - 1) % count : std::max(i - 1, 0)];
        const Vector3 after = m_Positions[m_IsClosed ? (i + 1) % count : std::min(i + 1, count - 1)];
        const Vector3 direction = ((at - before).Unit() + (after - at).Unit()).Unit();
        // Each handle scales with its own side: a share of 0.39 with neighbours 10 m and 20 m away
        // gives 3.9 m and 7.8 m.
        point.m_HandleIn = direction * (-point.m_HandleDistance * engine::Distance(at, before));
        point.m_HandleOut = direction * (point.m_HandleDistance * engine::Distance(at, after));
    }
}

void Spline::Refresh() {
    // Cleared first, so that queries made by listeners of m_Refreshed do not refresh again, and a
    // mark they set lasts until the next time.
    m_IsChanged = false;
    m_Points.Clear();
    m_Positions.Clear();
    m_Curves.Clear();
    m_Samples.Clear();
    m_ChildCount = Sceneling()->ChildCount();
    for (int i = 0; i < m_ChildCount; ++i) {
        const auto child = Sceneling()->Child(i);
        if (const auto point = child->FindComponent<SplinePoint>()) {
            m_Points.Add(point);
            m_Positions.Add(child->LocalPosition());
            point->m_Distance = 0;
        }
    }
    UpdateHandles();

    const int count = m_Points.Count();
    // Four points make three curves, or four when closed. A single point makes none even when
    // closed.
    const int curveCount = count < 2 ? 0 : m_IsClosed ? count : count - 1;
    double length = 0;
    for (int i = 0; i < curveCount; ++i) {
        const int next = (i + 1) % count;
        const Vector3 from = m_Positions[i], to = m_Positions[next];
        const bool isLinear = m_Interpolation == SplineInterpolation::Linear;
        // Handles of a third of the way turn the cubic into a straight line with even speed: t
        // 0.25 lies at a quarter.
        const Vector3 out = isLinear ? (to - from) / 3 : m_Points[i]->m_HandleOut;
        const Vector3 in = isLinear ? (from - to) / 3 : m_Points[next]->m_HandleIn;
        const Curve curve = m_Curves.Add({{from, from + out, to + in, to}});
        const Curve relative{{Vector3::Zero, out, to - from + in, to - from}};

        const float hull = out.Length() + engine::Distance(curve.p[1], curve.p[2]) + in.Length();
        // The control polygon is at least as long as the curve. 20 m gives 40 steps; 5 m would
        // give 10 and is raised to 16; 1000 m would give 2000 and is cut to 1024.
        const int steps = int(Clamp(hull / SampleSpacing, MinSamples, MaxSamples));
        m_Samples.Add({float(length), i, 0});
        Vector3 last;
        for (int step = 1; step <= steps; ++step) {
            const float t = float(step) / float(steps);
            const Vector3 at = relative.At(t);
            length += engine::Distance(std::exchange(last, at), at);
            m_Samples.Add({float(length), i, t});
        }
        // The closing curve ends at point 0, which keeps its distance 0; NextPoint and SpanAt use
        // Length for that end.
        if (next > 0) m_Points[next]->m_Distance = float(length);
    }
    m_Refreshed.Raise();
}

float Spline::Length() const {
    RefreshIfChanged();
    return m_Samples.IsEmpty() ? 0 : m_Samples.Last().distance;
}

float Spline::FractionAtDistance(float distance) const { return InverseLerp(0, Length(), distance); }

// Needs a filled table, so callers check m_Curves first. A distance before the start gives the
// first sample, one at or past the end the last.
Spline::Sample Spline::Locate(float distance) const {
    const auto samples = m_Samples.Span();
    const auto after = std::ranges::upper_bound(samples, distance, {}, &Sample::distance);
    if (after == samples.begin()) return samples.front();
    if (after == samples.end()) return samples.back();
    // Curves meet in two samples of equal distance, so these two belong to one curve.
    const Sample& before = after[-1];
    // Between samples at 2.0 m (t 0.25) and 2.5 m (t 0.3125), 2.25 m gives t 0.28125.
    return {distance, before.curve, Lerp(before.t, after->t, InverseLerp(before.distance, after->distance, distance))};
}

Vector3 Spline::LocalPositionAt(float distance) const {
    RefreshIfChanged();
    if (m_Curves.IsEmpty()) return m_Positions.IsEmpty() ? Vector3::Zero : m_Positions.First();
    const Sample at = Locate(distance);
    return m_Curves[at.curve].At(at.t);
}

Vector3 Spline::LocalTangentAt(float distance) const {
    RefreshIfChanged();
    if (m_Curves.IsEmpty()) return Vector3::Forward;
    const Sample at = Locate(distance);
    return m_Curves[at.curve].Slope(at.t).Unit();
}

Quaternion Spline::LocalOrientationAt(float distance) const {
    const Span span = SpanAt(distance);
    if (!span.from) return Quaternion::Identity;
    const auto up = [](const Ref<SplinePoint>& point) { return point->Sceneling()->LocalRotation() * Vector3::Up; };
    // The up axes are blended by distance, not by t, so the banking does not depend on how the
    // curve's parameter is spread.
    return Quaternion::Look(LocalTangentAt(distance), Slerp(up(span.from), up(span.to), span.fraction));
}

Spline::Span Spline::SpanAt(float distance) const {
    RefreshIfChanged();
    if (m_Points.IsEmpty()) return {};
    if (m_Curves.IsEmpty()) return {m_Points.First(), m_Points.First(), 0};
    const int index = Locate(distance).curve, next = (index + 1) % m_Points.Count();
    // Closed, with points at 0, 10, 20 and 30 m and a length of 40: 35 m lies between point 3 and
    // point 0, and the end of 40 gives the fraction 0.5.
    const float end = next == 0 ? Length() : m_Points[next]->m_Distance;
    return {m_Points[index], m_Points[next], InverseLerp(m_Points[index]->m_Distance, end, distance)};
}

}
