/*
 * Resolves a throw at once with a single ray from the star towards the virtual target: what it
 * strikes is hit, the star is put at the end of the path, and a line is drawn along it. Initialize
 * must come before Throw, which reads the settings and the target. Hit finds out what was struck
 * and passes it on to damage, effect and sound, and also provokes the driver of a vehicle.
 * SoundSpawn stands apart and just varies the pitch of an audio source.
 */
#include "world/weapons/thrown/ThrowingWeapon.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Payload.h"
#include "engine/effects/Line.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/CharacterModesHandler.h"
#include "world/projectiles/DamageBase.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::ThrowingWeapon) {
    ENGINE_FIELD(lifeTime);
    ENGINE_FIELD(bulletBlueprint);
    ENGINE_FIELD(lineRendererBlueprint);
    ENGINE_FIELD(impactHumanBlueprint);
    ENGINE_FIELD(impactNonHumanBlueprint);
    ENGINE_FIELD(soundImpactHuman);
    ENGINE_FIELD(soundImpactNonHuman);
    ENGINE_FIELD(SoundWeapon);
}

ENGINE_DESCRIBE(App::SoundSpawn) { ENGINE_FIELD(pitchRandomMultiplier); }

namespace App {

using engine::AudioSource, engine::Random, engine::Ref, engine::Vector3;

void ThrowingWeapon::Initialize(const Ref<WeaponSettingsItem>& weaponSettings, const Ref<GameplayDirector>& director) {
    // A second call changes nothing: the first settings and target stay.
    if (settings) return;
    settings = weaponSettings;
    virtualTarget = director->VirtualTarget()->Sceneling();
}

void ThrowingWeapon::Throw() {
    constexpr auto Targets = LayerMasks::Of(
        {Layers::Default, Layers::Impact, Layers::Enemy, Layers::Climbable, Layers::Ground, Layers::NotClimb});
    PlayRandom(FindComponent<AudioSource>(), SoundWeapon);
    const auto star = Sceneling();
    const Vector3 origin = star->Position(), direction = (virtualTarget->Position() - origin).Unit();
    const engine::RayHit hit = engine::Physics::CastRay(origin, direction, settings->m_Range,
                                                        {.layers = Targets, .hitsTriggers = false, .without = Owner});
    // A collider that is to be ignored counts as a miss, so the star then goes to the full range
    // and stays for 0.25 s instead of lifeTime.
    const bool isValidHit = hit && !DamageBase::IsIgnoredCollision(hit.collider, LayerMasks::Of({Layers::Bullet}));
    const Vector3 end = isValidHit ? hit.point : origin + direction * settings->m_Range;
    // Must come before the star is moved: Hit and the damage falloff take its position as the
    // origin of the throw, and the direction of the impact effect is the hit point minus that
    // origin, which would be zero afterwards.
    if (isValidHit) Hit(hit.collider, end);
    star->SetPose(end, {});
    DisplayLinePath(origin, end);
    ReturnOrDestroy(star, isValidHit ? lifeTime : 0.25f);
    // What it has hit may have gone to pieces.
    if (isValidHit && hit.collider && hit.collider->Sceneling()->IsActive()) StickTo(star, hit.collider->Sceneling());
}

void ThrowingWeapon::Hit(const Ref<engine::Collider>& collider, Vector3 point) {
    const Vector3 origin = Sceneling()->Position();
    // Identified before Batter and Burst, so that the choice of damage, effect and sound rests on
    // what the collider belonged to before the blow.
    const Struck struck = Identify(collider);
    const auto vehicle = struck.vehicle;
    Batter(collider, origin);
    Burst(collider, origin);
    if (struck.IsCreature()) ApplyDamageToEnemy(struck.object);
    SpawnTimed(struck.IsCreature() ? impactHumanBlueprint : impactNonHumanBlueprint, point,
               engine::Quaternion::Look(point - origin));
    PlayRandom(FindComponent<AudioSource>(), struck.IsCreature() ? soundImpactHuman : soundImpactNonHuman);
    if (vehicle && vehicle->driver && vehicle->GetCurrentDriver()) ProvokeDriver(vehicle->driver);
}

// The argument refers to the vehicle's own driver field, so the steps below work on a copy that
// stays the same whatever happens to the seat. Provoking comes before the damage, while he has not
// yet been hurt by this hit.
void ThrowingWeapon::ProvokeDriver(const Ref<engine::Sceneling>& seated) {
    const auto driver = seated; // he is about to leave his seat
    if (const auto modes = driver->FindComponent<CharacterModesHandler>()) modes->TryStopAll();
    SetAggressionImmediately(driver);
    StartRunlet(SetAggressionLater(driver));
    if (driver->FindComponent<Health>()) ApplyDamageToEnemy(driver);
}

// Provokes him a second time after one to two seconds. He may be gone by then, hence the life
// reference and the test after the wait.
engine::Runlet ThrowingWeapon::SetAggressionLater(engine::LifeRef<engine::Sceneling> driver) {
    co_await engine::Seconds(Random::Range(1.0f, 2.0f));
    if (driver) SetAggressionImmediately(driver.Get());
}

void ThrowingWeapon::SetAggressionImmediately(const Ref<engine::Sceneling>& victim) const {
    // Without an owner, or with one that has no Agent, the provocation names nobody.
    Provoke(victim, Owner ? Owner->FindComponent<Agent>() : nullptr, DamageTypes::Shot);
}

void ThrowingWeapon::ApplyDamageToEnemy(const Ref<engine::Sceneling>& target) const {
    const auto health = target->FindComponent<Health>();
    if (!health || health->Dead()) return;
    // Full damage within the range, then less in proportion: with a range of 20 and a damage of
    // 50, a target 25 away takes 50 * 20 / 25 = 40. The distance can exceed the range although the
    // ray cannot, as it is measured to the target's position and not to the point that was hit.
    const float distance = (target->Position() - Sceneling()->Position()).Length(), range = settings->m_Range;
    const float damage = settings->m_WeaponDamage.m_HumanDamage.m_Damage;
    health->ApplyDamage(distance < range ? damage : damage * range / distance, DamageTypes::Punch, Owner, {}, 0);
    // Only a victim who survives the hit may scream.
    if (!health->Dead() && target->FindComponent<MeleeWeaponController>())
        MeleeWeaponController::TryDoLongScream(health, FindComponent<AudioSource>());
}

void ThrowingWeapon::DisplayLinePath(Vector3 from, Vector3 to) const {
    const auto object = SpawnTimed(lineRendererBlueprint, from, {}, 0.5f);
    if (const auto line = object ? object->FindInChildren<engine::Line>() : nullptr) line->m_Points = {from, to};
}

void SoundSpawn::OnObjectCreated() {
    const auto source = FindComponent<AudioSource>();
    if (!source || pitchRandomMultiplier == 1) return;
    // The side is drawn first, so that lower and higher are equally likely: a multiplier of 2
    // gives 0.5 to 1 half of the time and 1 to 2 otherwise. A single even draw from 0.5 to 2 would
    // raise the pitch two times in three.
    const float factor = Random::Value() < 0.5f ? Random::Range(1 / pitchRandomMultiplier, 1.0f)
                                                : Random::Range(1.0f, pitchRandomMultiplier);
    source->SetPitch(source->Pitch() * factor);
}

}
