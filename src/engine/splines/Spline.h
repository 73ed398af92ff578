#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {

class Spline;
class SplineConnection;

enum class SplineInterpolation : uint8_t { Linear, Bezier };

/// A control point: a child object of a spline. Components derived from `SplineMetadata` may stand beside it.
class SplinePoint final : public Component {
    ENGINE_TYPE(SplinePoint)
public:
    Ref<engine::Spline> Spline() const;
    /// Metres from the start of its spline.
    float Distance() const;
    /// What joins it to points of other splines; may be empty.
    const Ref<SplineConnection>& Connection() const { return m_Connection; }

    /// Handles follow the neighbours; `distance` is their length as a share of the way to each neighbour.
    void SetAutoHandles(float distance);
    /// Offsets from the point, in the spline's space.
    void SetHandles(Vector3 in, Vector3 out);

private:
    friend class engine::Spline;
    friend class SplineConnection;

    bool m_HasAutoHandles = true;
    float m_HandleDistance = 0.39f; ///< 0 makes a corner; 0.39 draws a circle through four points
    Vector3 m_HandleIn, m_HandleOut;
    Ref<SplineConnection> m_Connection;
    float m_Distance = 0;
};

/// Joins control points of several splines. The points need not lie at the same place.
class SplineConnection final : public Component {
    ENGINE_TYPE(SplineConnection)
public:
    const List<Ref<SplinePoint>>& Points() const { return m_Points; }
    /// Takes the point out of the connection it was in.
    void Add(const Ref<SplinePoint>& point);

private:
    void OnObjectCreated() override;

    List<Ref<SplinePoint>> m_Points;
};

/// Base of data that the game attaches to control points. A class that is to be interpolated offers
/// `Value Interpolate(Ref<Self> next, float fraction) const`, where `next` may be empty.
class SplineMetadata : public Component {
    ENGINE_TYPE(SplineMetadata)
};

/// A path through the `SplinePoint` children of its object, in their order. Distances are measured in the object's own
/// space, so keep its scale at 1. While enabled it notices moved, added and removed points by itself.
class Spline final : public Component {
    ENGINE_TYPE(Spline)
public:
    /// A place between two control points.
    struct Span {
        Ref<SplinePoint> from, to;
        float fraction = 0; ///< 0..1 of the distance between them
    };

    /// Appends a control point with automatic handles at a world position.
    Ref<SplinePoint> Append(Vector3 position, float handleDistance = 0.39f);
    /// Reverses the order of the control points; the shape stays.
    void Reverse();
    const List<Ref<SplinePoint>>& Points() const;

    bool IsClosed() const { return m_IsClosed; }
    void SetClosed(bool isClosed);
    SplineInterpolation Interpolation() const { return m_Interpolation; }
    void SetInterpolation(SplineInterpolation interpolation);
    /// Whether it looks for changes in each physics step instead of each frame.
    void SetUpdatesInPhysicsStep(bool value) { m_UpdatesInPhysicsStep = value; }

    /// Queries refresh a changed spline before they answer.
    void MarkChanged() { m_IsChanged = true; }
    bool IsChanged() const { return m_IsChanged; }
    void Refresh();
    Event<>& Refreshed() { return m_Refreshed; }

    // Distances are clamped to 0..Length, fractions to 0..1 of it.
    float Length() const;
    float DistanceAtFraction(float fraction) const { return Clamp01(fraction) * Length(); }
    float FractionAtDistance(float distance) const;
    Vector3 LocalPositionAt(float distance) const;
    Vector3 LocalTangentAt(float distance) const;
    /// Looks along the path and banks with the up axes of the control points.
    Quaternion LocalOrientationAt(float distance) const;
    Vector3 PositionAt(float distance) const { return Sceneling()->PointToWorld(LocalPositionAt(distance)); }
    Vector3 TangentAt(float distance) const { return Sceneling()->DirectionToWorld(LocalTangentAt(distance)); }
    Quaternion OrientationAt(float distance) const { return Sceneling()->Rotation() * LocalOrientationAt(distance); }
    /// Empty points on a spline without any.
    Span SpanAt(float distance) const;

    /// The value of the metadata `M` at a fraction of the length; the default value where the point before has none.
    template <class M>
    auto InterpolateMetadata(float fraction) const {
        const Span span = SpanAt(DistanceAtFraction(fraction));
        const Ref<M> from = span.from ? span.from->template FindComponent<M>() : Ref<M>();
        using Value = decltype(from->Interpolate(from, 0.0f));
        return from ? from->Interpolate(span.to->template FindComponent<M>(), span.fraction) : Value{};
    }

private:
    /// The cubic curve from one control point to the next.
    struct Curve {
        std::array<Vector3, 4> p;
        Vector3 At(float t) const;
        Vector3 Slope(float t) const;
    };
    /// One entry of the arc-length table.
    struct Sample {
        float distance = 0;
        int curve = 0;
        float t = 0;
    };

    void OnFrame(float) override;
    void OnPhysicsStep(float) override;
    bool HavePointsMoved() const;
    void RefreshIfChanged() const;
    void UpdateHandles();
    Sample Locate(float distance) const;

    bool m_IsClosed = false;
    SplineInterpolation m_Interpolation = SplineInterpolation::Bezier;
    bool m_UpdatesInPhysicsStep = false;

    bool m_IsChanged = true;
    List<Ref<SplinePoint>> m_Points;
    List<Vector3> m_Positions; ///< of the points at the last refresh, in the spline's space
    int m_ChildCount = 0;      ///< at the last refresh
    List<Curve> m_Curves;
    List<Sample> m_Samples;
    Event<> m_Refreshed;
};

}
