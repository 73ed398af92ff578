#pragma once
#include "engine/assets/Asset.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class Blueprint;
class Particles;
class Wheel;
}

namespace App {

/// The smoke and the skid mark of one sliding wheel.
class WheelEffects final : public VehicleComponent {
    ENGINE_TYPE(WheelEffects)
public:
    /// Smokes, and starts a mark unless one is being drawn.
    void EmitTyreSmoke();
    /// Leaves the mark on the road for 10 seconds.
    void EndSkidTrail();

    bool skidding = false; ///< a mark is being drawn while it touches the ground

private:
    void OnInitialize() override;
    void OnLateFrame(float) override;
    void OnDespawn() override { EndSkidTrail(); }
    void LeaveMark();

    static engine::Ref<engine::Sceneling> skidTrailsDetachedParent; ///< of finished marks; goes with its scene

    engine::Held<engine::Blueprint> SkidTrailBlueprint;
    engine::Ref<engine::Particles> skidParticles;
    engine::Ref<engine::Sceneling> m_SkidTrail;
    engine::Ref<engine::Wheel> m_WheelCollider;
};

}
