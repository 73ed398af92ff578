/*
 * Holds the cast pose for a short delay, then throws three skulls in a fan towards the point that
 * was aimed at when the power began. The skulls report their contacts back here, where the thing
 * hit goes through the dent and break calls and then into the base's target list to be flung. That
 * list is not cleared between the hits of one activation; the base lifts idle targets only, so one
 * already in flight is not lifted twice.
 */
#include "world/abilities/waves/AbilitySkullDash.h"

#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/records/AttributeData.h"
#include "world/abilities/effects/Skull.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::AbilitySkullDash) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(AnimParamCreate);
    ENGINE_FIELD(startEffectTime);
    ENGINE_FIELD(dispersion);
    ENGINE_FIELD(layerMask);
}

namespace App {

using engine::Collider, engine::Quaternion, engine::Ref, engine::Vector3;

float AbilitySkullDash::GetEnergyConsumationModifier() { return Percentual(AttributeType::SkullDashEnergyCost); }

float AbilitySkullDash::GetFinalDamage() {
    return Raised(Ability::GetFinalDamage(), AttributeType::SkullDashDamagePower);
}

void AbilitySkullDash::OnActivated(Vector3 point) {
    Ability::OnActivated(point);
    startTimer.Run(startEffectTime);
    SetCastPose(AnimParamCreate);
    FacePoint(point);
    fireVector = point;
}

void AbilitySkullDash::OnUpdate(float) {
    if (!startTimer.Done()) return;
    // Stopped before the throw, so that the next frames do not throw again.
    startTimer.Stop();
    for (const int side : {-1, 0, 1}) ThrowSkull(side);
}

void AbilitySkullDash::OnDeactivated() {
    startTimer.Stop();
    SetCastPose(0);
    AbilityWaveBase::OnDeactivated();
}

void AbilitySkullDash::ThrowSkull(int side) {
    const Vector3 start = Owner()->Position() + Vector3::Up * 1.5f + Owner()->Forward();
    // The yaw stands on the left, so the fan opens around the world's vertical even when the aim
    // is steep: a dispersion of 10 gives -10, 0 and 10 degrees.
    const Quaternion rotation =
        Quaternion::Euler(0, dispersion * float(side), 0) * Quaternion::Look(fireVector - start);
    const auto skull = SpawnTimed(effectBlueprint, start, rotation, 30)->FindComponent<SkullSpawner>();
    skull->Enter = {this, &AbilitySkullDash::OnColliderEnter};
    skull->Fire(start, side == 0);
}

void AbilitySkullDash::OnColliderEnter(const Ref<Collider>& collider) {
    // A skull may hit something well after the throw, so the owner is checked before his position
    // is read.
    if (!Owner() || layerMask.Has(collider->Sceneling()->Layer())) return;
    const Vector3 push = AwayFrom(Owner()->Position(), collider);
    Dent(collider, push);
    Break(collider, push);
    TryAddHumanOrVehicle(collider);
    // No impact is reported, so the landing costs the target nothing; people are damaged by the
    // lift itself, vehicles are not.
    LiftTargets(false);
}

}
