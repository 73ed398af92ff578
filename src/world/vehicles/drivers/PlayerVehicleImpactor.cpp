/*
 * Keeps a collider off except for a short armed time after ProcessImpact, and turns it on only
 * once a vehicle collider lies within its radius.
 */
#include "world/vehicles/drivers/PlayerVehicleImpactor.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"

ENGINE_DESCRIBE(App::PlayerVehicleImpactor) { ENGINE_FIELD(forceMultiplier); }

namespace App {

void PlayerVehicleImpactor::OnObjectCreated() {
    _collider = FindComponent<engine::Collider>();
    // Otherwise the hand would collide with the hero's own body.
    if (const auto own = Sceneling()->Root()->FindComponent<engine::Collider>(); own && own != _collider)
        _collider->SetIgnored(own, true);
    // Any other collider shape keeps the default radius.
    if (const auto sphere = _collider.As<engine::SphereCollider>()) radius = sphere->Radius();
    _collider->SetEnabled(false);
}

void PlayerVehicleImpactor::ProcessImpact() {
    timer = 0.5f;
    isHit = false;
}

engine::Vector3 PlayerVehicleImpactor::Force() const {
    // With gravity at 9.81 downwards, a multiplier of 3 and an upright hand, this is 30.43
    // downwards.
    return engine::Physics::Gravity() * forceMultiplier - Sceneling()->Up();
}

void PlayerVehicleImpactor::OnFrame(float deltaTime) {
    // The exact comparison works because the countdown is clamped to 0.
    if (timer == 0) return _collider->SetEnabled(false);
    timer = std::max(timer - deltaTime, 0.0f);
    // After the first find the collider stays on until the time runs out, even if the vehicle
    // moves away.
    if (isHit) return;
    isHit = IsVehicleInRange();
    _collider->SetEnabled(isHit);
}

bool PlayerVehicleImpactor::IsVehicleInRange() const {
    std::array<engine::Ref<engine::Collider>, 16> found;
    const int count = engine::Physics::FindInSphere(found, Sceneling()->Position(), radius,
                                                    {.layers = LayerMasks::Of({Layers::Impact})});
    return std::any_of(found.begin(), found.begin() + count,
                       [](const auto& one) { return one->Sceneling()->Tag() == Tags::VehicleCollider; });
}

}
