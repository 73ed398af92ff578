#pragma once
#include "engine/core/Event.h"
#include "engine/effects/IBeamEffect.h"
#include "engine/effects/Line.h"
#include "engine/physics/Physics.h"

namespace engine {

/// A flickering bolt from its object to the first thing in its way. While it is on it casts once a frame, after the
/// animators, and reports what it hits. Width, colour and look are those of any band.
class LightningBeam final : public Band, public IBeamEffect {
    ENGINE_TYPE(LightningBeam)
public:
    /// What was hit, and the direction of the beam.
    Event<const RayHit&, Vector3> Hit;

    float m_MaxLength = 30; ///< metres
    Vector3 m_Direction;    ///< in the world; zero follows the object's forward direction
    LayerMask m_Layers{LayerMask::Everything};
    float m_RayRadius = 0; ///< metres; 0 casts a thin ray
    bool m_HitsTriggers = false;
    float m_WidthScale = 1;          ///< factor on the width and on the jitter
    int m_Strands = 2;               ///< bolts drawn side by side
    float m_Jitter = 0.25f;          ///< metres that a bolt strays from the straight line
    float m_Step = 0.5f;             ///< metres between two kinks
    float m_Rate = 25;               ///< new shapes per second
    Ref<engine::Sceneling> m_Impact; ///< kept at the hit point, and hidden while nothing is hit; may be missing

    float MaxRange() override { return m_MaxLength; }
    void SetMaxRange(float metres) override { m_MaxLength = metres; }
    Vector3 End() const { return m_End; } ///< as of the last frame

    Bounds WorldBounds() const override;
    void Collect(DrawList& list, const View& view) override;

private:
    void OnObjectEnabled() override;
    void OnLateFrame(float deltaTime) override;

    Vector3 m_End;
    float m_Phase = 0; ///< its whole part seeds the shape
};

}
