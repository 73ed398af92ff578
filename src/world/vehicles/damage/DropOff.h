#pragma once
#include "engine/scene/Component.h"
#include "world/vehicles/IVehicleComponent.h"
#include "world/vehicles/damage/IDeformable.h"

namespace engine {
class Body;
}

namespace App {

class CrumpleMesh;

/// A door, bonnet or bumper that falls off when its mesh is bent far enough.
class DropOff final : public engine::Component, public IRepairable, public IDeformable {
    ENGINE_TYPE(DropOff)
public:
    static constexpr float DEACTIVATION_TIME = 30; ///< seconds until a fallen part is hidden

    /// Falls off unless it has already.
    void Now() {
        if (!isDroppedOff) Process();
    }
    void Process();
    bool IsDroppedOff() const { return isDroppedOff; }
    const engine::Ref<engine::Body>& Rigidbody() const { return rigidbody; } ///< only while it is off

    void Repair() override;
    void Initialize(const engine::Ref<VehicleComponents>& vehicle) override;
    void Deinitialize() override;

    float impactLimit = 0.1f; ///< structural damage above which it falls
    bool isDroppedOff = false;

private:
    void OnDeform();
    void RememberPlace();

    engine::Ref<CrumpleMesh> crumpleMesh;
    engine::Ref<engine::Body> rigidbody;
    engine::Name tagOrg;
    engine::Ref<engine::Sceneling> parentOrg;
    float impactLimitOrg = 0;
    engine::Vector3 originalLocalPosition;
    engine::Quaternion originalLocalRotation;
    bool isInitialized = false;
    engine::CallHandle deactivationTimer;
};

}
