#pragma once
#include "engine/splines/Spline.h"

namespace engine {

enum class SplineClamping : uint8_t { Clamp, Loop };
/// What a follower does at a control point that has a connection.
enum class SplineJunction : uint8_t { Stay, Random };

/// Says on a control point whether followers may change splines there. Listeners of `PointReached` read it.
class SplineJunctionControl final : public SplineMetadata {
    ENGINE_TYPE(SplineJunctionControl)
public:
    bool m_UsesJunction = true;
};

/// Moves its object along a spline while it is enabled. A kinematic body on the object carries its riders along.
class SplineFollower final : public Component {
    ENGINE_TYPE(SplineFollower)
public:
    const Ref<engine::Spline>& Spline() const { return m_Spline; }
    /// Keeps the distance, and places the object.
    void SetSpline(const Ref<engine::Spline>& spline);

    /// Metres from the start of the spline. Setting it places the object at once and raises no event.
    float Distance() const { return m_Distance; }
    void SetDistance(float distance);
    /// The same as 0..1 of the length.
    float Fraction() const { return m_Spline ? m_Spline->FractionAtDistance(m_Distance) : 0; }

    float Speed() const { return m_Speed; } ///< metres per second, never negative
    void SetSpeed(float speed) { m_Speed = std::max(speed, 0.0f); }
    bool IsBackward() const { return m_IsBackward; }
    void SetBackward(bool isBackward) { m_IsBackward = isBackward; }
    void SetClamping(SplineClamping clamping) { m_Clamping = clamping; }
    /// Whether the object turns with the path.
    void SetOrients(bool orients) { m_Orients = orients; }
    /// A listener of `PointReached` may still change it for that point.
    void SetJunction(SplineJunction junction) { m_Junction = junction; }
    void SetMovesInPhysicsStep(bool value) { m_MovesInPhysicsStep = value; }

    Event<Ref<SplinePoint>>& PointReached() { return m_PointReached; }
    /// It has run into the start or the end of its spline; a looping one then goes on at the other.
    Event<>& StartReached() { return m_StartReached; }
    Event<>& EndReached() { return m_EndReached; }

private:
    void OnObjectEnabled() override {
        if (m_BeginsAnew) SetDistance(0);
    }
    void OnFrame(float deltaTime) override;
    void OnPhysicsStep(float deltaTime) override;
    void Advance(float metres);
    /// The next control point in the direction of travel and its distance; no point when it stands at the end.
    std::pair<Ref<SplinePoint>, float> NextPoint() const;
    bool TakeJunction(const Ref<SplinePoint>& point);
    void Place(bool isMoving);

    Ref<engine::Spline> m_Spline;
    float m_Distance = 0;
    float m_Speed = 0;
    bool m_IsBackward = false;
    SplineClamping m_Clamping = SplineClamping::Clamp;
    bool m_Orients = true;
    bool m_FacesTravel = true; ///< false: looks along the spline even while it runs backward, like a wagon
    SplineJunction m_Junction = SplineJunction::Stay;
    bool m_MovesInPhysicsStep = false;
    bool m_IsUnscaled = false; ///< goes on while the game stands still
    bool m_BeginsAnew = false; ///< each time it is enabled

    Event<Ref<SplinePoint>> m_PointReached;
    Event<> m_StartReached, m_EndReached;
};

}
