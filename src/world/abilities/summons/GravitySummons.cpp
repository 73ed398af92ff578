/*
 * Three powers that collect people and vehicles as gravity targets and act on them through
 * `targets`. The black hole lifts its victims, pulls them to its centre and removes them there.
 * The acid sphere holds them in the air, hurts them in pulses and passes them to a separate
 * container when it ends. The rock strikes an aimed point, kills what is close and throws the
 * rest, which take their damage on landing. Where a step can remove targets, the loops run over a
 * copy of the list.
 */
#include "world/abilities/summons/GravitySummons.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/PowerDetectors.h"
#include "world/abilities/gravity/AbilityGravityBase.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/crime/CrimeManager.h"
#include "world/gameplay/GameHelper.h"
#include "world/hits/Hits.h"
#include "world/population/HumanSpawner.h"
#include "world/projectiles/effects/FxScripts.h"
#include "world/projectiles/effects/IReset.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleInteractManager.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"

ENGINE_DESCRIBE(App::AbilityBlackHole) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(m_Sphere);
    ENGINE_FIELD(centerBlackHole);
    ENGINE_FIELD(liftRadius);
    ENGINE_FIELD(absorbRadius);
    ENGINE_FIELD(destroyRadius);
    ENGINE_FIELD(impulseRadius);
    ENGINE_FIELD(humanLiftForceMultiplier);
    ENGINE_FIELD(vehicleLiftForceMultiplier);
    ENGINE_FIELD(forceApplicationDuration);
    ENGINE_FIELD(absorbClips);
    ENGINE_FIELD(m_CrimeMultiplier);
    ENGINE_FIELD(m_InteractSkillID);
    ENGINE_FIELD(m_VehicleInteractSettings);
}

ENGINE_DESCRIBE(App::AbilityAcidSphere) {
    ENGINE_FIELD(energyModifier);
    ENGINE_FIELD(acidSphereBlueprint);
    ENGINE_FIELD(splashParticles);
    ENGINE_FIELD(postContainer);
    ENGINE_FIELD(targetRadius);
    ENGINE_FIELD(damage);
    ENGINE_FIELD(vehicleMultiplier);
    ENGINE_FIELD(sphereDefaultScale);
    ENGINE_FIELD(maxAxisSize);
}

ENGINE_DESCRIBE(App::AbilitySpawnRock) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(impactRadius);
    ENGINE_FIELD(killRadius);
    ENGINE_FIELD(heightOnGroudOfEffect);
    ENGINE_FIELD(tiltAngleSpawnZone);
    ENGINE_FIELD(humanDamageMultiplier);
    ENGINE_FIELD(vehicleDamageMultiplier);
}

namespace App {

using engine::AudioSource, engine::Collider, engine::Contact, engine::HumanBone, engine::NextFrame, engine::Physics,
    engine::Random, engine::Ref, engine::Runlet, engine::Time, engine::ToRadians, engine::Vector3;

void AbilityBlackHole::OnInitialized() {
    AbilityGravityBase::OnInitialized();
    // Kept because `SetBlackHoleRadius` overwrites the scale. Starting from the current one would
    // enlarge the sphere further with each use.
    if (m_Sphere) m_OriginalLocalScale = m_Sphere->LocalScale();
}

void AbilityBlackHole::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    m_IsIgnorePlayerInVehicles = true;
    // Made anew each time: it reads the skill's level once.
    m_VehicleInteractManager = std::make_shared<VehicleInteractManager>(
        m_VehicleInteractSettings.LevelSettings().IsEmpty() ? nullptr : &m_VehicleInteractSettings, PlayerOwner(),
        m_InteractSkillID);
    Sceneling()->SetPosition(position);
    // Comes before the effect is switched on, because its script reads the scale when it first
    // runs.
    SetBlackHoleRadius();
    SetActiveSafe(effectBlueprint, true);
    ResetEffect(effectBlueprint, false);
    if (const auto hum = effectBlueprint->FindComponent<AudioSource>()) hum->PlayDelayed(1);
    // The search goes through `AddTarget`, which asks `m_VehicleInteractManager`, so that must
    // have been created by now.
    if (GetTargetsInRadius(centerBlackHole->Position(), liftRadius, targets)) StartRunlet(LiftTargets());
    forceApplicationTimer.Run(forceApplicationDuration);
    isActivated = true;
}

void AbilityBlackHole::SetBlackHoleRadius() {
    if (!m_Sphere) return;
    // A share added to the original size: an original width of 2 with a modifier of 0.5 gives 3.
    // Using one axis for all three keeps the sphere round.
    const Vector3 scale = Vector3::One * (m_OriginalLocalScale.x * (1 + GetAbilityRadiusModifier()));
    m_Sphere->SetLocalScale(scale); // the script takes its goal from here when it first runs
    m_Sphere->FindComponent<Jx_FX_ScaleUp>()->SetRequiredScale(scale);
}

// Lifts one target a frame to spread the work, so twenty targets take about twenty frames. The
// count is read anew each time, as targets can be swallowed between two frames. Targets that are
// already active are passed over without waiting.
Runlet AbilityBlackHole::LiftTargets() {
    for (int i = 0; i < targets.Count(); ++i) {
        const GravityTargetPtr target = targets[i];
        if (target->IsActive()) continue;
        target->Lift(GetLiftForceMultiplier(*target));
        PlayRandomImpactClip(*target);
        co_await NextFrame();
    }
}

void AbilityBlackHole::OnUpdate(float) {
    PlayCastAnimation();
    // When the timer has run out the hole neither pulls nor swallows any more, though the ability
    // may still be running.
    if (!isActivated || forceApplicationTimer.Done()) return;
    CheckTargetsInZeroGravity();
    CheckTargetsInAbsorbRadius();
    CheckTargetsInDestroyRadius();
}

void AbilityBlackHole::OnPhysicsStep(float step) {
    AbilityGravityBase::OnPhysicsStep(step);
    // A pulled car can cross the whole core within one slow frame.
    if (isActivated && !forceApplicationTimer.Done()) CheckTargetsInDestroyRadius();
}

// Targets that have finished their lift are now pulled in. This is the second half of what
// `LiftTargets` began.
void AbilityBlackHole::CheckTargetsInZeroGravity() {
    for (int i = targets.Count(); i-- > 0;)
        if (targets[i]->State() == GravityState::ZeroGravity) PullIn(*targets[i]);
}

void AbilityBlackHole::CheckTargetsInAbsorbRadius() {
    GetTargetsInRadius(centerBlackHole->Position(), absorbRadius, targets);
    // Those that come this close without having been lifted are pulled directly and skip the lift.
    for (const auto& target : targets)
        if (target->State() == GravityState::None && target->HoldRigidbody()) PullIn(*target);
}

void AbilityBlackHole::CheckTargetsInDestroyRadius() {
    // Runs over a copy because `Despawn` takes targets out of the list. A target without an owner
    // or a body to hold is left out, and one exactly at `destroyRadius` is still swallowed.
    for (const auto& target : GravityTargetList(targets) | std::views::reverse) {
        const auto body = target->Owner() ? target->HoldRigidbody() : nullptr;
        if (!body || Distance(body->Position(), centerBlackHole->Position()) > destroyRadius) continue;
        Despawn(target);
        PlaySound(CollectionExtensions::GetRandomElement(absorbClips));
    }
}

void AbilityBlackHole::PullIn(GravityTarget& target) {
    const float force = GetPullForce(target);
    target.Pull({centerBlackHole->Position(), force, impulseRadius, force});
    PlayRandomKillClip(target);
}

float AbilityBlackHole::GetPullForce(const GravityTarget& target) {
    if (target.Is<HumanGravityTarget>()) return Random::Range(25.0f, 40.0f);
    return target.Is<VehicleGravityTarget>() ? float(Random::Range(60, 100)) : 50;
}

float AbilityBlackHole::GetLiftForceMultiplier(const GravityTarget& target) const {
    // The fields are the upper ends of a random range and not fixed factors: with 2, a person gets
    // something between 1 and 2. This keeps a crowd from rising in step.
    if (target.Is<HumanGravityTarget>()) return Random::Range(1.0f, humanLiftForceMultiplier);
    return target.Is<VehicleGravityTarget>() ? Random::Range(1.5f, vehicleLiftForceMultiplier) : 1.25f;
}

// Takes the target off the list, releases it and then removes it according to its kind. A vehicle
// target without `VehicleComponents` is destroyed outright instead of being despawned.
void AbilityBlackHole::Despawn(const GravityTargetPtr& target) {
    targets.Remove(target);
    const auto object = target->Owner();
    target->Deactivate(); // first, to restore its state before it is pooled
    if (target->Is<HumanGravityTarget>()) {
        HealthOf(object)->Kill(Owner(), DamageTypes::Ability, m_CrimeMultiplier);
        gameplayDirector->GetManager<HumanSpawner>()->Despawn(object, false);
    } else if (const auto vehicle = object->FindComponent<VehicleComponents>()) {
        // The driver is looked up before the vehicle is killed. He goes down with it without a
        // kill of his own, so his death is reported as a crime here.
        const auto driver = vehicle->GetCurrentDriver();
        if (const auto human = driver ? driver->FindComponent<HumanAgent>() : nullptr) {
            const CrimeType crime =
                human.Is<GangsterEnemyAgent>() ? CrimeType::KillPersonGanster : CrimeType::KillPerson;
            gameplayDirector->GetManager<CrimeManager>()->MarkCrime(crime, m_CrimeMultiplier);
        }
        vehicle->Kill();
        vehicle->Despawn();
    } else if (target->Is<VehicleGravityTarget>()) {
        object->Destroy();
    }
}

void AbilityBlackHole::AddHumanTarget(const Ref<engine::Sceneling>& object, GravityTargetList& found) {
    if (!object->IsChildOf(Owner()) && object->Tag() != Tags::Player) AddTarget(object, TargetType::Human, found);
}

// Applies the skill's limits to what is added through this ability, people included, and not just
// to vehicles.
void AbilityBlackHole::AddTarget(const Ref<engine::Sceneling>& object, TargetType type, GravityTargetList& found) {
    if (m_VehicleInteractManager->CanInteract(object)) AbilityGravityBase::AddTarget(object, type, found);
}

void AbilityBlackHole::Fall() {
    // The list is emptied before the first target falls, so nothing called from `Fall` finds a
    // half-processed list.
    for (const auto& target : std::exchange(targets, {})) target->Fall(0);
}

void AbilityBlackHole::OnDeactivated() {
    SetActiveSafe(effectBlueprint, false);
    Fall();
    Ability::OnDeactivated();
    isActivated = false;
}

void AbilityBlackHole::OnDisabled() {
    Ability::OnDisabled();
    isActivated = false;
}

bool AbilityAcidSphere::CanActivate() {
    // `OnActivated` detaches the container, so having a parent means that it is back from the last
    // use. Until then the power cannot start again.
    return Ability::CanActivate() && AimHit() && postContainer->Sceneling()->Parent() &&
           HasCorrectTarget(AimHit().point);
}

// The result points into `m_Found` and holds until the next call, which overwrites it.
std::span<const Ref<Collider>> AbilityAcidSphere::FindColliders(Vector3 position) {
    return std::span(m_Found).first(
        Physics::FindInSphere(m_Found, position, targetRadius, {.layers = targetMask, .hitsTriggers = false}));
}

// A vehicle or an enemy must be near the aimed point. Bystanders alone are not enough, although
// `TargetDetection` takes them along once the power starts.
bool AbilityAcidSphere::HasCorrectTarget(Vector3 position) {
    return std::ranges::any_of(FindColliders(position), [](const Ref<Collider>& collider) {
        const auto zone = collider->FindComponent<HitZone>();
        return WhoIs::Compare(collider, WhoIs::Masks().AllVehicles()) || (zone && zone->Owner().Is<EnemyAgent>());
    });
}

bool AbilityAcidSphere::IsCorrectHuman(const Ref<HumanAgent>& human) {
    // The hips are required because `TargetDetection` holds people by them.
    return human && human->Animator() && human->Animator()->Bone(HumanBone::Hips);
}

void AbilityAcidSphere::TargetDetection(Vector3 position) {
    targets.Clear();
    targetPosition = position;
    for (const auto& collider : FindColliders(position)) {
        if (const auto vehicle = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles()).sceneling) {
            AddTarget(vehicle, TargetType::Vehicle, targets);
            // The driver is pulled out so that he and his vehicle float as two separate targets.
            const auto driver = GameHelper::TryKickOffDriver(vehicle);
            if (driver && IsCorrectHuman(driver->FindComponent<HumanAgent>())) AddHumanTarget(driver, targets);
        }
        const auto zone = collider->FindComponent<HitZone>();
        if (const auto human = zone ? zone->Owner().As<HumanAgent>() : nullptr)
            AddHumanTarget(human->Sceneling(), targets);
    }
    for (const auto& target : targets) // without drag, as vehicles have it, they would swing out of the sphere
        if (auto* human = target->As<HumanGravityTarget>()) {
            human->SetDrag(1);
            human->SetHoldRigidbody(HumanBone::Hips); // held by a foot he would hang out of it
        }
}

void AbilityAcidSphere::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    TargetDetection(position);
    acidSphereBlueprint->SetLocalScale(Vector3::One);
    acidSphereBlueprint->SetPosition(targetPosition + Vector3::Up * 0.5f);
    SetActiveSafe(acidSphereBlueprint, true);
    splashParticles->SetPosition(position);
    SetActiveSafe(splashParticles, true);
    // Left without a parent, the container can carry on with the victims after the ability has
    // ended.
    postContainer->Sceneling()->SetParent({});
    // The sphere stays near the ground for 1.5 seconds before `OnUpdate` lets it rise.
    blockMovement = Time::PhysicsNow() + 1.5;
    m_Pulse = CallRepeating(0, 2, [this] { TryDoDamage(); });
}

void AbilityAcidSphere::OnPhysicsStep(float step) {
    // In the physics step, and scaled to it, so that the hold is as strong at any frame rate as it is at 60.
    const Vector3 centre = acidSphereBlueprint->Position() + Vector3::Up * 0.5f;
    for (const auto& target : targets) {
        if (!target->Owner()) continue;
        // At 60 steps a second the factor is 0.01, at 50 steps it is 0.012, so both add up to 0.6
        // over a second.
        target->Lift(0.01f * step * 60);
        target->Pull({centre, 15 * step, 3, 15 * step});
        if (target->Is<VehicleGravityTarget>() && target->Rigidbody())
            target->Rigidbody()->AddTorque(Vector3::Up * (float(Random::Range(20, 30)) * step));
    }
    AbilityGravityBase::OnPhysicsStep(step);
}

void AbilityAcidSphere::OnUpdate(float deltaTime) {
    PlayCastAnimation();
    if (Time::PhysicsNow() > blockMovement) {
        // The height depends on the sphere's size, which keeps a growing sphere clear of the
        // ground: at a scale of 3 it heads for 5 above the target point.
        const Vector3 top = targetPosition + Vector3::Up * (acidSphereBlueprint->LocalScale().x + 2);
        acidSphereBlueprint->SetPosition(Slerp(acidSphereBlueprint->Position(), top, deltaTime));
    }
    SphereExpansion(deltaTime);
}

void AbilityAcidSphere::SphereExpansion(float deltaTime) {
    // With no targets the sphere keeps the size that it was given on activation.
    if (targets.IsEmpty()) return;
    Vector3 goal = sphereDefaultScale;
    // The largest target decides the size, with the default as the minimum. The sphere eases
    // towards it and can shrink again when that target is gone.
    for (const auto& target : targets)
        if (const Vector3 size = GetSphereSizeByTarget(target->Owner()); size.Length() > goal.Length()) goal = size;
    acidSphereBlueprint->SetLocalScale(LerpUnclamped(acidSphereBlueprint->LocalScale(), goal, 2 * deltaTime));
}

Vector3 AbilityAcidSphere::GetSphereSizeByTarget(const Ref<engine::Sceneling>& object) const {
    const auto side = LongestBoxSide(object);
    // Suppose a default width of 3 and a maximum of 9: a side of 6 gives 4, and a side of 20 is
    // cut to 9 and gives 6. A side of 1 gives 2, which `SphereExpansion` passes over in favour of
    // the default.
    return side ? Vector3::One * (std::min(std::max(*side, sphereDefaultScale.x), maxAxisSize) / 1.5f)
                : sphereDefaultScale;
}

void AbilityAcidSphere::TryDoDamage() {
    for (const auto& target : GravityTargetList(targets)) {
        const auto victim = target->Owner();
        const auto health = HealthOf(victim);
        if (!health || health->Dead()) continue;
        const bool isVehicle = target->Is<VehicleGravityTarget>();
        if (const auto voice = victim->FindComponent<ThrowOutVictimSounds>()) voice->Play();
        if (!isVehicle) {
            const float points = health->GetCurrentHealthNumeric();
            // People with 60 to 100 points left catch fire as well as taking the pulse.
            if (const auto fire = victim->FindComponent<HumanFireManager>(); fire && points >= 60 && points <= 100) {
                // Has to be asked before `StartFire`, so that someone already burning is not
                // counted for the challenge again.
                if (!fire->IsBurning())
                    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                                ChallengeType::KillPeopleWithAcidSphereAbility);
                fire->StartFire(Owner(), true, {});
            }
            if (points <= damage) continue; // the release deals the last blow
        }
        // The check that spares weak people does not cover vehicles, so a pulse can finish one
        // off.
        Hurt(victim, damage * (isVehicle ? vehicleMultiplier : 1), DamageTypes::Punch);
    }
}

void AbilityAcidSphere::OnDeactivated() {
    SetActiveSafe(acidSphereBlueprint, false);
    SetActiveSafe(splashParticles, false);
    m_Pulse.Cancel();
    // The container takes over the targets along with the damage values. The exchange empties the
    // list, so this ability no longer holds or moves them.
    if (postContainer)
        postContainer->DeactivateObjects(std::exchange(targets, {}), Sceneling(), damage, vehicleMultiplier, Owner());
    Ability::OnDeactivated();
}

void AbilityAcidSphere::OnObjectDestroyed() {
    // While the power runs the container has no parent, so it would outlive this object if it were
    // not destroyed here.
    if (postContainer && IsRunning()) postContainer->Sceneling()->Destroy(); // after a release it removes itself
}

// Finds the start of the fall: up by the given height, and beyond the aimed point as the camera
// sees it. At a tilt of 45 degrees and a height of 20 the rock starts 20 further on. The lower
// limit of 0.01 prevents a division by zero at a tilt of 0.
Vector3 AbilitySpawnRock::GetNewAbilityPosition(Vector3 point) const {
    const float slope = std::max(std::tan(std::abs(tiltAngleSpawnZone) * ToRadians), 0.01f);
    const Vector3 beyond = gameplayDirector->Camera()->Sceneling()->Forward() * (heightOnGroudOfEffect / slope);
    // Without the camera's pitch, which would start the rock below the ground when the player looks down.
    return point + beyond.Flat().Unit() * beyond.Length() + Vector3::Up * heightOnGroudOfEffect;
}

void AbilitySpawnRock::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    FindInChildren<Jx_Zfx4_ReplaceModelOnCollision>(true)->CollisionEnter = [this](const Contact&) { RockCollision(); };
    // Remembered because the object itself moves to the start of the fall, while the impact is
    // measured around the aimed point.
    currentPosition = position;
    Sceneling()->SetPosition(GetNewAbilityPosition(position));
    // The rock's heading follows the camera, to match the direction in which its start was
    // shifted.
    effectBlueprint->SetEulerAngles({tiltAngleSpawnZone, gameplayDirector->Camera()->Sceneling()->EulerAngles().y,
                                     effectBlueprint->EulerAngles().z});
    SetActiveSafe(effectBlueprint, true);
}

void AbilitySpawnRock::RockCollision() {
    if (!GetTargetsInRadius(currentPosition, impactRadius, targets)) return;
    for (const auto& target : GravityTargetList(targets)) {
        if (!target->Owner()) continue;
        const Vector3 offset = target->Owner()->Position() - currentPosition;
        // Bosses survive even at the centre and are thrown like those further out.
        if (offset.Length() <= killRadius && !target->Is<BossGravityTarget>()) {
            Kill(*target);
            continue;
        }
        target->Lift(1);
        // The throw leads away from the impact with a random lift. For a target level with the
        // centre, a lift of 1 means 45 degrees, and 0.1 is almost flat.
        target->Throw(offset.Unit() + Vector3::Up * Random::Range(0.1f, 1.0f), 0.1f);
        target->CollisionHit = {this, &AbilitySpawnRock::OnLanding};
    }
}

void AbilitySpawnRock::Damage(const GravityTarget& target, float shareOfHealth) {
    // The damage is a share of full health and not of what is left: 0.4 with a maximum of 200
    // takes 80.
    if (const auto health = HealthOf(target.Owner()))
        health->ApplyDamage(health->MaxHealth() * shareOfHealth, DamageTypes::None, Owner(), {}, 0);
}

void AbilitySpawnRock::Kill(GravityTarget& target) {
    // Cleared first, so that a target thrown earlier does not take landing damage on top.
    target.CollisionHit = {};
    Damage(target, 1);
    PlayRandomImpactClip(target);
    PlayRandomKillClip(target);
}

void AbilitySpawnRock::OnLanding(GravityTarget& target) {
    // The first contact counts and later bounces do not, because the callback removes itself
    // before anything else.
    target.CollisionHit = {};
    // Everything that is not a person takes the vehicle's share, bosses included unless they count
    // as human targets.
    Damage(target, target.Is<HumanGravityTarget>() ? humanDamageMultiplier : vehicleDamageMultiplier);
    target.PlayImpactSound();
    target.PlayKillSound();
}

void AbilitySpawnRock::OnDeactivated() {
    ResetEffect(effectBlueprint);
    SetActiveSafe(effectBlueprint, false);
    Ability::OnDeactivated();
    // Dropped here: targets without updates end their fall by themselves.
    for (const auto& target : std::exchange(targets, {})) target->Fall(3);
}

}
