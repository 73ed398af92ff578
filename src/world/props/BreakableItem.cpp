/*
 * Props that stand still until something breaks them, and then either fall as moving bodies or
 * give way to a set of fragments. Collisions, robot hands, forces, explosions and lasers come in
 * by separate methods but meet in the same two outcomes, and listeners hear of the break once. A
 * falling prop comes to rest when its trigger touches the ground or, if its colliders are to go
 * after the fall, when the manager's check in the physics step finds it lying still. Trees add
 * their foliage through a hook that runs on the first fall.
 */
#include "world/props/BreakableItem.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/interaction/Triggers.h"
#include "world/player/camera/GivesWay.h"
#include "world/population/SmartPooler.h"
#include "world/props/DestroyableVegetation.h"
#include "world/props/FragmentableObject.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/heavy/Tank.h"

ENGINE_DESCRIBE(App::BreakableItem) {
    ENGINE_FIELD(breakMomentum);
    ENGINE_FIELD(tankObject);
    ENGINE_FIELD(ignoreLaser);
    ENGINE_FIELD(holdOnPlace);
    ENGINE_FIELD(disableColAfterFall);
    ENGINE_FIELD(explosionVelocityBoost);
    ENGINE_FIELD(localFwdAxis);
    ENGINE_FIELD(centerOfMassOverride);
    ENGINE_FIELD(doNotUnparentOnInit);
    ENGINE_FIELD(fragmentableBlueprint);
    ENGINE_FIELD(audio);
    ENGINE_FIELD(fallingSound);
    ENGINE_FIELD(fallSound);
}
ENGINE_DESCRIBE(App::BreakableTree) {
    ENGINE_FIELD(crownColliders);
    ENGINE_FIELD(foliageEffect);
    ENGINE_FIELD(effectsAmount);
}
ENGINE_DESCRIBE(App::BreakableItemManager) {}

namespace App {

using engine::Ref, engine::Vector3;

constexpr float RestCheckInterval = 0.5f; ///< seconds
// Compared with both the linear and the turning speed.
constexpr float StopVelocityThreshold = 0.05f;
constexpr float MaxLyingAngle = 12; ///< degrees from the ground
constexpr engine::LayerMask GroundLayer = LayerMasks::Of({Layers::Ground});

void BreakableItem::OnInitialize() {
    if (const auto zones = FindInChildren<BreakableItemHitZoneManager>()) zones->Initialize(this);
    if (!doNotUnparentOnInit) Sceneling()->SetParent({});
}

void BreakableItem::OnDeinitialize() {
    if (gameplayDirector) gameplayDirector->Unregister(Ref<IGameplayObject>(this));
}

void BreakableItem::OnObjectDestroyed() {
    // Covers a prop that is destroyed while still in use, for example when its time after the fall
    // runs out.
    if (isInitialized) Deinitialize();
    BreakableItemManager::Remove(this);
}

Ref<engine::Body> BreakableItem::GetRigidbody() const { return FindComponent<engine::Body>(); }

Ref<ImpactEffectsManager> BreakableItem::ImpactEffectsManager() const {
    return gameplayDirector ? gameplayDirector->ImpatEffectsManager() : Ref<App::ImpactEffectsManager>();
}

Ref<AudioManager::Audio> BreakableItem::PlaySound(const AudioManager::Clip& clip) const {
    // Without a director there is no sound and the result is null, so callers test it before use.
    // Every clip takes its distances from the main audio settings.
    return gameplayDirector
               ? gameplayDirector->AudioManager()->Play(clip, Position(), audio.Distance.Min, audio.Distance.Max)
               : nullptr;
}

void BreakableItem::OnBroken() {
    // The flag is set before the event, so a listener that strikes the prop again cannot raise it
    // twice. As it is raised only once, its listeners can be dropped afterwards.
    if (std::exchange(isBroken, true)) return;
    m_Broken.Raise(this);
    m_Broken.Clear();
}

// --- Ways to break

void BreakableItem::OnContactEnter(const engine::Contact& contact) {
    if (contact.body && !WhoIs::ResolveCollision(contact, WhoIs::Masks().AllVehicles()).IsEmpty())
        Ram(contact.body, contact.relativeVelocity);
}

float BreakableItem::MomentumOf(const engine::Body& vehicle, Vector3 velocity) const {
    // A tankObject feels an eighth of the momentum: 40000 kg at 10 m/s counts as 50000 instead of
    // 400000. The cap comes last, so a breakMomentum above MaxMomentum makes a prop that no
    // vehicle can break.
    return std::min(velocity.Length() * vehicle.Mass() * (tankObject ? 0.125f : 1), MaxMomentum);
}

bool BreakableItem::BreaksFor(const engine::Body& vehicle, Vector3 velocity) const {
    return !isBroken && MomentumOf(vehicle, velocity) >= breakMomentum;
}

void BreakableItem::Ram(const Ref<engine::Body>& vehicle, Vector3 velocity) {
    if (!BreaksFor(*vehicle, velocity)) return;
    // Both are read now because the swap for fragments destroys this object.
    const float momentum = MomentumOf(*vehicle, velocity), ownMass = GetRigidbody()->Mass();
    OnBroken();
    if (fragmentableBlueprint)
        PlaceFragmentableObject(vehicle, momentum);
    else
        DynamicState((Position() - vehicle->Position()).Flat().Unit(), momentum);

    const auto hub = vehicle->Sceneling()->Root()->FindComponent<VehicleComponents>();
    // A tank keeps four fifths of the velocity that its manager last recorded and skips the
    // sharing of momentum below.
    if (hub && hub->type == VehicleType::Tank && hub->tankManager)
        return vehicle->SetVelocity(hub->tankManager->LastVelocity * 0.8f);
    // The solver has just stopped the vehicle against what was an immovable body. The prop gives way, so the vehicle
    // only loses what it takes to break it and to carry it along.
    const float mass = vehicle->Mass();
    // For 1500 kg at 10 m/s against a 100 kg prop that breaks at 5000, this is 0.94 * (1 - 0.5 /
    // 3), about 0.78. BreaksFor has ensured that momentum is at least breakMomentum, so breaking
    // alone costs half the speed at most.
    const float kept = mass / (mass + ownMass) * (1 - 0.5f * breakMomentum / momentum);
    vehicle->SetVelocity(velocity * kept);
    // The less speed the vehicle loses, the more of its spin is taken away: with 0.78 kept, 0.22
    // of the spin remains.
    vehicle->SetAngularVelocity(vehicle->AngularVelocity() * (1 - kept));
}

Ref<FragmentableObject> BreakableItem::SwapForFragments() {
    const auto object = Sceneling();
    const auto fragments = ServiceLocator::Get<FragmentableObjectCache>()->Get(fragmentableBlueprint);
    if (fragments) fragments->Spawn(object->Position(), object->Rotation(), object->LocalScale());
    // Switched off first, so the prop disappears at once, whenever the destruction takes effect.
    // The result may be null, and callers check for that.
    object->SetActive(false);
    object->Destroy();
    return fragments;
}

void BreakableItem::PlaceFragmentableObject(const Ref<engine::Body>& vehicle, float momentum) {
    // Direction and sound both need this prop's position, so they come before the swap.
    const Vector3 direction = (Position() - vehicle->Position()).Unit();
    PlaySound(audio.Clip);
    if (const auto fragments = SwapForFragments()) fragments->Disintegrate(direction * vehicle->Mass());
    vehicle->AddForce(vehicle->Sceneling()->Forward() * momentum);
}

void BreakableItem::ExplodeByRoboHands(Vector3 force, Vector3 hitPosition) {
    // A broken prop is left alone here, whereas BreakByForce pushes a fallen one again if it has
    // no fragments.
    if (isBroken) return;
    if (!fragmentableBlueprint) return DynamicState(force, force.Length());
    OnBroken();
    if (const auto fragments = SwapForFragments()) fragments->Explode(force.Length(), hitPosition, 2.5f, 0.2f);
}

void BreakableItem::DynamicState(Vector3 collisionDir, float momentum) {
    const auto body = GetRigidbody();
    // Falling has its own flag because Ram marks the prop as broken before it gets here. Later
    // pushes on a fallen prop come through here too.
    const bool isFirstTime = !std::exchange(m_HasFallen, true);
    if (isFirstTime) OnDynamicState();
    trigger = FindInChildren<Trigger>();
    // Assigned rather than added, so a second push does not leave two handlers.
    if (trigger) trigger->Enter = [this](const Ref<engine::Collider>& other) { OnFallTriggerEnter(other); };
    // One that was frozen where it lay has no colliders left, and would sink through the ground.
    if (!isFirstTime && body->IsKinematic()) SetCollidersEnabled(true);
    body->SetKinematic(false);
    body->SetDetection(engine::Detection::Continuous);
    OnBroken();
    if (centerOfMassOverride) body->SetCenterOfMass(centerOfMassOverride->LocalPosition());
    // Ram passes a unit direction, so a momentum of 15000 gives an impulse of 300, which is 3 m/s
    // for a 100 kg prop.
    body->AddForce(collisionDir * (momentum / 50), engine::Push::Impulse);
    PlaySound(audio.Clip);
    if (fallingSound) audioFalling = PlaySound(fallingSound);
    // Gives the prop time to get moving before its speed is first judged.
    checkDelayTimer = RestCheckInterval;
    if (disableColAfterFall) BreakableItemManager::Add(this);
    // The lifetime runs from the first fall; later pushes neither extend it nor start another.
    if (isFirstTime) Sceneling()->Destroy(DestroyTime);
    if (holdOnPlace) {
        // Replaces the override set above: the prop turns about its own origin and cannot leave
        // its place.
        body->SetCenterOfMass({});
        body->SetFrozen(engine::Freeze::Position);
    }
}

std::optional<float> BreakableItem::BreakByForce(Vector3 force, float massModifier) {
    // With fragments the prop is gone afterwards, so the empty result tells the caller to push
    // nothing. The burst starts half a unit from the centre, on the side the force comes from.
    if (fragmentableBlueprint) {
        ExplodeByRoboHands(force, Position() - force.Unit() * 0.5f);
        return {};
    }
    DynamicState(force, force.Length());
    // The factor for the caller's extra push: 80 kg with a modifier of 2 gives 160, and a modifier
    // of zero or less gives 1.
    return massModifier > 0 ? GetRigidbody()->Mass() * massModifier : 1;
}

void BreakableItem::DestroyByForce(Vector3 force, float massModifier) {
    if (const auto scale = BreakByForce(force, massModifier)) GetRigidbody()->AddForce(force * *scale);
}

void BreakableItem::DestroyByExplosion(Vector3 force, Vector3 explosionPosition, float explosionRadius,
                                       float massModifier) {
    if (const auto scale = BreakByForce(force, massModifier))
        GetRigidbody()->AddExplosion(force.Length() * *scale * (explosionVelocityBoost + 1), explosionPosition,
                                     explosionRadius, explosionVelocityBoost);
}

void BreakableItem::OnLaserDamage() {
    // The interval keeps a steady beam from pushing the prop and playing its sound on every call.
    if (ignoreLaser || nextLaserDamageTimer.InProgress()) return;
    const auto camera = ServiceLocator::GetCamera();
    // The push follows the camera's view. Without a camera the prop still falls, but with no push.
    // Fragments are not used here, even if there is a blueprint.
    DynamicState(camera ? camera->Sceneling()->Forward() : Vector3(), LaserMomentum);
    nextLaserDamageTimer.Run(LaserDamageInterval);
}

// --- Coming to rest

void BreakableItem::OnFallTriggerEnter(const Ref<engine::Collider>& other) {
    if (other->Sceneling()->Layer() != Layers::Ground) return;
    // The pool may have handed that source to another sound meanwhile.
    if (audioFalling && audioFalling->AudioSource()->Clip() == fallingSound) audioFalling->Stop();
    audioFalling = {};
    // This also ends the manager's checks, since OnFixedUpdate gives up on a kinematic body.
    Freeze();
    PlaySound(fallSound);
}

void BreakableItem::Freeze() {
    // Both changes belong together, and DynamicState reverses them when the prop is pushed again.
    GetRigidbody()->SetKinematic(true);
    SetCollidersEnabled(false);
}

void BreakableItem::SetCollidersEnabled(bool isEnabled) {
    engine::List<Ref<engine::Collider>> colliders;
    Sceneling()->FindAllInChildren(colliders);
    for (const auto& collider : colliders) collider->SetEnabled(isEnabled);
}

bool BreakableItem::OnFixedUpdate(float step) {
    const auto body = GetRigidbody();
    // False tells the manager to drop the prop from its list; true keeps it for the next step.
    if (!disableColAfterFall || !body || body->IsKinematic()) return false;
    if (checkDelayTimer <= 0) return !CheckIfStopped();
    checkDelayTimer -= step;
    return true;
}

bool BreakableItem::CheckIfStopped() {
    checkDelayTimer = RestCheckInterval;
    const auto body = GetRigidbody();
    const auto box = FindComponent<engine::BoxCollider>();
    const auto object = Sceneling();
    // A weight beside the foot tips it over, and would keep it rolling once it lies.
    if (centerOfMassOverride && std::abs(object->Up().y) < 0.5f)
        body->SetCenterOfMass(Vector3::Up * centerOfMassOverride->LocalPosition().y);
    // Without a box the prop never counts as stopped here and stays on the list until it is
    // destroyed.
    if (body->Velocity().Length() >= StopVelocityThreshold ||
        body->AngularVelocity().Length() >= StopVelocityThreshold || !box)
        return false;
    const Vector3 axis = localFwdAxis == Vector3::Forward ? object->Forward()
                         : localFwdAxis == Vector3::Right ? object->Right()
                                                          : object->Up();
    const Vector3 center = box->WorldBounds().Center();
    // The axis is turned to its upward side, so the line always runs down it: an axis of (0, -1,
    // 0) becomes (0, 1, 0), and the line goes 5 units straight down.
    const engine::RayHit ground =
        engine::Physics::CastLine(center, center - (axis.y >= 0 ? axis : -axis) * 5, {.layers = GroundLayer});
    // Measured against the ground's normal, so slopes work too. At 80 degrees from it the prop is
    // 10 off lying flat and may rest; at 75 it is 15 off, and an upright one is 90 off.
    if (!ground || std::abs(Angle(ground.normal, object->Up()) - 90) >= MaxLyingAngle || !IsCollidingWithGround())
        return false;
    Freeze();
    return true;
}

bool BreakableItem::IsCollidingWithGround() const {
    const auto box = FindComponent<engine::BoxCollider>();
    const engine::Quaternion rotation = Sceneling()->Rotation();
    // The box's centre is local, so it is turned with the prop before the position is added.
    return !engine::Physics::IsBoxFree(Position() + rotation * box->Center(), box->Size() * 0.58f, rotation,
                                       {.layers = GroundLayer, .hitsTriggers = false, .without = Sceneling()});
}

// --- BreakableTree

void BreakableTree::OnDynamicState() {
    constexpr float Near = 2.5f;                                // metres
    FindComponent<GivesWay>()->Set(GivesWayKind::Canopy, Near); // it lies before whoever stands there
    const auto vegetation = FindComponent<DestroyableVegetation>();
    // If the vegetation is already destroyed, the whole step is skipped and the crowns stay as
    // they are.
    if (!vegetation || !vegetation->IsDestroyed()) SpawnFoliageEffects();
}

void BreakableTree::SpawnFoliageEffects() {
    for (const auto& crown : crownColliders) {
        const auto sphere = crown.As<engine::SphereCollider>();
        // At least 1, so that the random range below never runs backwards. A crown that is no
        // sphere also gets 1.
        const float radius = sphere ? std::max(sphere->Radius(), 1.0f) : 1;
        // Fractions are cut off, so 3.7 gives three effects. Without an effect there are none, but
        // the crown is still switched off.
        for (int left = foliageEffect ? int(effectsAmount.GetRandomValue()) : 0; left > 0; --left) {
            const Vector3 inside = engine::Random::InsideUnitSphere();
            // Effects land between 1 and radius + 1 from the crown's centre: an inner point at 0.5
            // with a distance of 2 ends up at 2.5.
            const Vector3 position =
                crown->Sceneling()->Position() + inside + inside.Unit() * engine::Random::Range(1.0f, radius);
            gameplayDirector->SmartPooler()->Pop(foliageEffect, position, engine::Quaternion::Look(inside));
        }
        crown->Sceneling()->SetActive(false);
    }
}

// --- BreakableItemManager

Ref<BreakableItemManager> BreakableItemManager::instance;

void BreakableItemManager::Check() {
    if (!instance) instance = engine::Sceneling::Create("BreakableItemManager")->AddComponent<BreakableItemManager>();
}

void BreakableItemManager::Add(const Ref<BreakableItem>& item) {
    Check();
    // A prop pushed again while it falls is listed already; a second entry would run its countdown
    // twice per step.
    instance->items.AddUnique(item);
}

void BreakableItemManager::Remove(const Ref<BreakableItem>& item) {
    // Does not create a manager just to remove something from it.
    if (instance) instance->items.Remove(item);
}

void BreakableItemManager::OnPhysicsStep(float step) {
    // Nothing that OnFixedUpdate calls may add or remove items, because the list is being filtered
    // meanwhile.
    items.RemoveAll([&](const Ref<BreakableItem>& item) { return !item || !item->OnFixedUpdate(step); });
}

}
