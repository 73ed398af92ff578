/*
 * Runs two water attacks that leave the hit detection to a spawned object, which calls back with
 * the colliders it touches and with the point where it strikes. Water bending is driven by two
 * timers in a row, one until the ball appears above the hero and one until it is thrown; the snake
 * is sent off at once during activation. Touched things are dented and broken on the way, while
 * Collision handles everybody around the final point.
 */
#include "world/abilities/waves/WaterAbilities.h"

#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/AttributeData.h"
#include "world/abilities/effects/WaterBall.h"
#include "world/abilities/effects/WaterBendingPath.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::AbilityWaterBending) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(impactRadius);
    ENGINE_FIELD(killRadius);
    ENGINE_FIELD(AnimParamCreate);
    ENGINE_FIELD(AnimParamFire);
}

ENGINE_DESCRIBE(App::AbilityWaterSnake) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(impactRadius);
    ENGINE_FIELD(killRadius);
    ENGINE_FIELD(humanThrowMultiplier);
    ENGINE_FIELD(vehicleThrowMultiplier);
    ENGINE_FIELD(notKickOffVehicleTypes);
}

namespace App {

using engine::Collider, engine::Ref, engine::Vector3;

namespace {

// An empty Struck stands for both "nothing recognised" and "the hero himself", so callers need a
// single test.
Struck VictimOf(const Ref<Collider>& collider) {
    const Struck struck = Identify(collider);
    return struck && struck.object->Layer() != Layers::Player ? struck : Struck(); // not the hero
}

}

// The ball counts as prepared only while it is a child of the owner, from its creation until the
// throw; in that span -1 is returned in place of the percentage.
float AbilityWaterBending::GetEnergyConsumationModifier() {
    return IsWaterBallPrepared() ? -1 : Percentual(AttributeType::WaterBendingEnergyCost);
}

float AbilityWaterBending::GetFinalDamage() {
    return Raised(Ability::GetFinalDamage(), AttributeType::WaterBendingDamagePower);
}

void AbilityWaterBending::OnActivated(Vector3 point) {
    Ability::OnActivated(point);
    LookAtCursor();
    SetCastPose(AnimParamCreate);
    createTimer.Run(0.5f);
}

void AbilityWaterBending::OnUpdate(float) {
    // The second timer starts only here, so the throw comes about 0.5 + 0.9 = 1.4 seconds after
    // activation. Stopping the first one keeps this phase to one ball per activation.
    if (createTimer.Done()) {
        createTimer.Stop();
        CreateWaterBall();
        LookAtCursor();
        SetCastPose(AnimParamFire);
        throwTimer.Run(0.9f);
    }
    if (throwTimer.Done()) {
        throwTimer.Stop();
        // The aim is taken again, so the ball flies to where the crosshair is now and not to where
        // it was at activation.
        LookAtCursor();
        // The exchange empties waterBall before the throw, which ends the prepared state; a ball
        // that has ceased to exist in the meantime is skipped.
        if (const auto ball = std::exchange(waterBall, {})) ball->FindComponent<WaterBall>()->Throw(position, this);
    }
}

void AbilityWaterBending::OnDeactivated() {
    // Without these stops an ability that ends early could still create or throw a ball when it is
    // next updated.
    createTimer.Stop();
    throwTimer.Stop();
    AbilityWaveBase::OnDeactivated();
    SetCastPose(0);
}

void AbilityWaterBending::CreateWaterBall() {
    // The offset is in the hero's own space, 3 units above his origin. Parenting then makes the
    // ball follow him, and IsWaterBallPrepared relies on that parent.
    waterBall = SpawnTimed(effectBlueprint, Owner()->PointToWorld({0, 3, 0}), {}, 0);
    waterBall->SetParent(Owner());
}

void AbilityWaterBending::LookAtCursor() {
    // With nothing under the crosshair the aim is 10 units straight ahead: from (0, 0, 0) facing
    // +z it is (0, 0, 10).
    position = AimHit() ? AimHit().point : Owner()->Position() + Owner()->Forward() * 10;
    FacePoint(position);
}

void AbilityWaterBending::OnColliderEnter(const Ref<Collider>& collider) {
    if (!Owner()) return;
    // A base damage of 20 becomes 60 for a vehicle with the multiplier of 3 set in the
    // constructor.
    if (const Struck victim = VictimOf(collider))
        Hurt(victim.object, GetFinalDamage() * (victim.vehicle ? vehicleDamageMultiplier : humanDamageMultiplier),
             DamageTypes::Punch);
    // Tested after Hurt, so a collider that is gone by then is neither dented nor broken.
    if (!collider) return;
    const Vector3 push = AwayFrom(Owner()->Position(), collider);
    Dent(collider, push);
    Break(collider, push);
}

void AbilityWaterBending::Collision(Vector3 point) {
    // Stored before the targets are lifted, because GetThrowDirection measures from it.
    collisionPosition = point;
    if (!GetTargetsInRadius(point, impactRadius)) return;
    KillWithin(point, killRadius, DamageTypes::Punch, Murder::Reported);
    LiftTargets(true);
}

void AbilityWaterBending::OnCollisionHit(GravityTarget& target) {
    HurtByImpact(target, GetFinalDamage() * GetDamageMultiplier(target), DamageTypes::Punch);
}

float AbilityWaterSnake::GetEnergyConsumationModifier() { return Percentual(AttributeType::WaterSnakeEnergyCost); }

float AbilityWaterSnake::GetFinalDamage() {
    return Raised(Ability::GetFinalDamage(), AttributeType::WaterSnakeDamagePower);
}

void AbilityWaterSnake::OnActivated(Vector3 point) {
    Ability::OnActivated(point);
    const auto snake = SpawnTimed(effectBlueprint, Owner()->Position(), Owner()->Rotation(), 0);
    snake->FindComponent<WaterBendingPath>()->WaterBend(point, this,
                                                        gameplayDirector->VirtualTarget()->GetGroundHitPoint());
    PlayCastAnimation();
    FacePoint(point);
}

void AbilityWaterSnake::OnFlyColliderEnter(const Ref<Collider>& collider) {
    // Dent and Break reach anything in the target mask, scenery included; only people and vehicles
    // other than the hero go on to be lifted.
    if (!Owner() || !targetMask.Has(collider->Sceneling()->Layer())) return;
    const Vector3 push = AwayFrom(Owner()->Position(), collider);
    Dent(collider, push);
    Break(collider, push);
    if (!VictimOf(collider)) return;
    TryAddHumanOrVehicle(collider, &notKickOffVehicleTypes);
    LiftTargets(false);
}

void AbilityWaterSnake::Collision(Vector3 point) {
    if (!Owner() || !GetTargetsInRadius(point, impactRadius, &notKickOffVehicleTypes)) return;
    // Lifting precedes killing here, the reverse of the order in AbilityWaterBending::Collision.
    LiftTargets(true);
    KillWithin(point, killRadius, DamageTypes::Punch, Murder::Reported);
}

void AbilityWaterSnake::OnCollisionHit(GravityTarget& target) {
    HurtByImpact(target, GetFinalDamage() * GetDamageMultiplier(target), DamageTypes::Punch);
}

}
