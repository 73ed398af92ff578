/*
 * Works out what an attack has touched and applies the effects of it to things, people and
 * vehicles. Identify turns a collider into a Struck, whose parts are filled as far as they are
 * found; the other functions look up the component they need on the object or above the collider.
 * Where that component is missing, they mostly do nothing and answer with false or null, so a
 * caller can try several effects on the same target. Nothing is remembered here between calls.
 */
#include "world/hits/Hits.h"
#include "engine/animation/Skeleton.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/combat/melee/LimbController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/props/BreakableItem.h"
#include "world/props/BreakableItemInstantiate.h"
#include "world/props/DestroyableVegetation.h"
#include "world/props/DormantProp.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/CrumpleMesh.h"
#include "world/vehicles/damage/FragmentablePart.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"

namespace App {

using engine::Collider, engine::Ref, engine::Vector3;

namespace {

// A missing object gives null just like a missing component, so lookups can be chained without a
// check between them.
template <class T>
Ref<T> On(const ObjectOf& object) {
    return object ? object->FindComponent<T>() : nullptr;
}

// The target must exist. Agent and vehicle stay null when it is of another kind.
Struck Describe(const Ref<IAttackableObject>& target) {
    return {.object = target->Sceneling(),
            .agent = target.As<Agent>(),
            .vehicle = target.As<VehicleComponents>(),
            .health = target->Health()};
}

/// The prop that an attack breaks, if it is one.
Ref<BreakableItem> PropOf(const ObjectOf& object) {
    // Asking has an effect: a dormant prop is woken by it, and the item to break is the one that
    // Wake returns.
    const auto dormant = DormantProp::Of(object);
    return dormant ? dormant->Wake() : On<BreakableItem>(object);
}

}

// --- What did I hit?

Struck Identify(const Ref<Collider>& collider) {
    if (!collider || IsSensor(collider)) return {};
    const auto target = collider->FindInParents<IAttackableObject>(); // the nearest: people may hang below a vehicle
    // Plants can be attacked, but they come back as an empty Struck; PlantOf finds them instead.
    if (target) return target.Is<DestroyableVegetation>() ? Struck() : Describe(target);
    // Something with health alone still counts, though without an agent or a vehicle.
    const auto health = collider->FindInParents<Health>();
    return health ? Struck{.object = health->Sceneling(), .health = health} : Struck();
}

// The collider must exist. Solid ones are no sensors, nor is water, although it may be a trigger.
// Of the other triggers, only a hit zone without an Agent on the same object can be struck.
bool IsSensor(const Ref<Collider>& collider) {
    if (!collider->IsTrigger() || collider->Sceneling()->Layer() == Layers::Water) return false;
    // People have a wide box on their root, beside its hit zone, to sense vehicles.
    return !collider->FindComponent<HitZone>() || collider->FindComponent<Agent>();
}

// Without an attacker nobody is spared. A seated attacker spares the whole vehicle, not just his
// own body.
bool IsHittable(const Ref<Collider>& collider, engine::LayerMask layers, const Ref<engine::Sceneling>& attacker) {
    return layers.Has(collider->Sceneling()->Layer()) && !IsSensor(collider) &&
           !(attacker && collider->Sceneling()->IsChildOf(SparedBy(attacker)));
}

// Null unless the collider is on the Impact layer below a vehicle; the vehicle then tells whom it
// belongs to.
Ref<engine::Sceneling> DriverBehind(const Ref<Collider>& collider) {
    const bool isOfVehicle = collider->Sceneling()->Layer() == Layers::Impact;
    const auto vehicle = isOfVehicle ? collider->FindInParents<VehicleComponents>() : nullptr;
    return vehicle ? vehicle->GetPersonByCollider(collider) : Ref<engine::Sceneling>();
}

// Whoever drives or rides along is replaced by the vehicle, so that his attacks pass through it.
// Hanging below a vehicle without one of these two seats is not enough: such a shooter is returned
// himself, as is a null one.
Ref<engine::Sceneling> SparedBy(const Ref<engine::Sceneling>& shooter) {
    const auto vehicle = shooter ? shooter->FindInParents<VehicleComponents>() : nullptr;
    const bool isSeated = vehicle && (vehicle->driver == shooter || vehicle->passenger == shooter);
    return isSeated ? vehicle->Sceneling() : shooter;
}

// The tag must be on the collider's own object, while the component may sit on a parent.
Ref<DestroyableVegetation> PlantOf(const Ref<Collider>& collider) {
    const bool isPlant = collider && collider->Sceneling()->Tag() == Tags::DestroyableVegetation;
    return isPlant ? collider->FindInParents<DestroyableVegetation>() : nullptr;
}

// --- Things

bool Dent(const ObjectOf& part, Vector3 force, std::optional<Vector3> point) {
    // Without a point the dent goes to the part's own position. The answer says whether there was
    // a mesh to deform, not how much it gave way.
    const auto mesh = On<CrumpleMesh>(part);
    if (mesh) mesh->Deform(point.value_or(part->Position()), force);
    return bool(mesh);
}

bool Break(const ObjectOf& prop, Vector3 push, float massModifier) {
    const auto item = PropOf(prop);
    if (item) item->DestroyByForce(push, massModifier);
    return bool(item);
}

void Fell(const ObjectOf& prop, Vector3 push, float massModifier) {
    const auto item = PropOf(prop);
    if (item) item->DestroyByForce(push, massModifier);
    // Unlike in Break, a tree takes the same push a second time within one call.
    if (item.Is<BreakableTree>()) item->DestroyByForce(push, massModifier);
}

// The direction has unit length, so distance does not weaken the push: a force of 500 stays 500 at
// one metre and at five. A thing may both dent and break.
void Batter(const ObjectOf& thing, Vector3 attacker, float force) {
    const Vector3 push = AwayFrom(attacker, thing) * force;
    Dent(thing, push);
    Fell(thing, push);
}

bool Crack(const Ref<Collider>& pane, Vector3 attacker, float damage, std::optional<Vector3> point) {
    const auto part = FragmentablePart::TryGetFragmentablePart(pane);
    if (!part) return false;
    // The hit needs a place and a direction from there back to the attacker; without a point, the
    // part's position serves for both.
    const Vector3 at = point.value_or(part->Sceneling()->Position());
    part->Hit(at, attacker - at, damage);
    return true;
}

bool Burst(const Ref<Collider>& pane, Vector3 attacker, float force) {
    const auto part = FragmentablePart::TryGetFragmentablePart(pane);
    // This passes a direction from the part to the attacker, whereas Blast passes the center
    // itself along with a radius.
    if (part) part->Explode(attacker - part->Sceneling()->Position(), force);
    return bool(part);
}

// The object may have a spawner, an item or both, and each one found takes the damage. Both are
// looked up first, so the spawner's reaction cannot change which item is meant.
bool Scorch(const ObjectOf& prop) {
    const auto spawner = On<BreakableItemInstantiate>(prop);
    const auto item = PropOf(prop);
    if (spawner) spawner->OnLaserDamage();
    if (item) item->OnLaserDamage();
    return spawner || item;
}

bool Burn(const Ref<Collider>& collider) {
    const auto plant = PlantOf(collider);
    if (plant) plant->Burn();
    return bool(plant);
}

// The two checks are independent: neither a missing part nor a missing plant stops the other.
void Blast(const Ref<Collider>& collider, Vector3 center, float force, float radius) {
    if (const auto part = FragmentablePart::TryGetFragmentablePart(collider)) part->Explode(center, force, radius);
    if (const auto plant = PlantOf(collider)) plant->Explode(force, center, radius, 0, true);
}

Vector3 AwayFrom(Vector3 attacker, const ObjectOf& thing) {
    return thing ? (thing->Position() - attacker).Unit() : Vector3();
}

// --- People

Ref<Health> HealthOf(const ObjectOf& object) { return On<Health>(object); }

// Gives the bone whether the person is limp or not; LimpHipsOf is the one that asks.
Ref<engine::Sceneling> HipsOf(const ObjectOf& person) {
    const auto ragdoll = On<RagdollHelper>(person);
    return ragdoll ? ragdoll->hipsBone : nullptr;
}

// Null while the person is not limp. PositionOf and MoveWhole rely on this to choose between the
// hips and the object itself.
Ref<engine::Body> LimpHipsOf(const ObjectOf& person) {
    const auto ragdoll = On<RagdollHelper>(person);
    return ragdoll && ragdoll->VeryRagdolled() ? On<engine::Body>(ragdoll->hipsBone) : nullptr;
}

// A limp body can slide away from its root: with the root at 0 and the hips at 3, the person is at
// 3. The object must exist.
Vector3 PositionOf(const ObjectOf& object) {
    const auto hips = LimpHipsOf(object);
    return hips ? hips->Position() : object->Position();
}

void MoveWhole(const ObjectOf& object, Vector3 position) {
    object->SetPosition(position);
    // The hips come second: where they hang below the object, moving it afterwards would shift
    // them again.
    if (const auto hips = LimpHipsOf(object)) hips->Sceneling()->SetPosition(position);
}

void KnockDown(const ObjectOf& person, float seconds) {
    const auto ragdoll = On<RagdollHelper>(person);
    const auto interactor = On<RagdollInteractor>(person);
    // Both are required before anything changes, or a person could go limp without a timer to
    // stand up.
    if (!ragdoll || !interactor) return;
    ragdoll->SetRagdolled(true);
    interactor->SetStandUpTimer(seconds);
}

bool CutLimb(const Ref<Collider>& collider, const Ref<engine::Sceneling>& attacker, Vector3 force) {
    const auto limbs = collider->FindInParents<LimbController>();
    const auto ragdoll = On<RagdollHelper>(limbs);
    // LastBone stands for no bone. It also covers missing limbs, since the ragdoll is looked up
    // through them, so past the next check limbs cannot be null.
    const auto bone = ragdoll ? ragdoll->GetHumanBoneType(collider->Sceneling()) : engine::HumanBone::LastBone;
    if (bone == engine::HumanBone::LastBone) return false;
    limbs->CutBonePart(bone, attacker, force, DamageTypes::Punch, false, true);
    return true;
}

// Without an attacker there is nobody to be angry with, and victims without an AI or a targets
// manager ignore the call.
void Provoke(const ObjectOf& victim, const Ref<Agent>& attacker, DamageTypes kind, float amount) {
    const auto ai = attacker ? On<IAIEntityBT>(victim) : nullptr;
    if (ai && ai->TargetsManager()) ai->TargetsManager()->SetAggression(attacker, kind, amount);
}

void Pacify(const ObjectOf& victim) {
    if (const auto ai = On<IAIEntityBT>(victim); ai && ai->TargetsManager()) ai->TargetsManager()->Clear();
}

void Choke(const ObjectOf& victim) {
    constexpr int FirstFit = 101, LastFit = 107;
    // One is added because the upper bound is left out of the draw: the range 101 to 108 gives 101
    // to 107, seven fits in all.
    if (const auto animator = On<PlayerAnimatorHandler>(victim))
        animator->SetChoke(engine::Random::Range(FirstFit, LastFit + 1));
}

void Scream(const ObjectOf& victim) {
    const auto sounds = On<ThrowOutVictimSounds>(victim);
    // The dead stay silent, but a victim without any Health still screams.
    if (const auto health = On<Health>(victim); sounds && !(health && health->Dead())) sounds->Play();
}

// --- Vehicles

void Hop(const Ref<VehicleComponents>& vehicle, float speed) {
    // A change of velocity leaves mass out of it, so a heavy vehicle and a light one start upwards
    // equally fast. The vehicle must exist, its body need not.
    if (const auto body = vehicle->Rigidbody()) body->AddForce(Vector3::Up * speed, engine::Push::VelocityChange);
}

// Null can mean no vehicle, nobody thrown out, or a driver without an owner.
Ref<Agent> ThrowOutDriver(const Ref<VehicleComponents>& vehicle) {
    const auto driver = vehicle ? vehicle->KickOffCurrentDriver(true, false) : nullptr;
    return driver ? driver->Owner() : nullptr;
}

Ref<Agent> ThrowOffRider(const Ref<VehicleComponents>& vehicle, const Ref<engine::Sceneling>& attacker) {
    const bool isOpen = vehicle && vehicle->IsStreetVehicleOrMotorbike();
    // A driver cannot throw himself off by his own attack. Without an attacker this check is
    // skipped.
    return isOpen && !(attacker && vehicle->driver == attacker) ? ThrowOutDriver(vehicle) : nullptr;
}

// The health is searched for below the vehicle, and other kinds of vehicle give null.
Ref<Health> HealthOfRideable(const Ref<VehicleComponents>& vehicle) {
    return vehicle && vehicle->IsStreetVehicleOrMotorbike() ? vehicle->FindInChildren<Health>() : nullptr;
}

// The rider takes the vehicle's place in the result, so what the caller does next hits him. If
// nobody was thrown off, the input comes back unchanged.
Struck Unseat(const Struck& struck) {
    const auto rider = ThrowOffRider(struck.vehicle);
    return rider ? Describe(rider) : struck;
}

// Works on pairs: 4 colliders against 10 take 40 calls. Colliders added to either object later are
// not covered.
void IgnoreCollisions(const ObjectOf& object, const ObjectOf& other) {
    if (!object || !other) return;
    engine::List<Ref<Collider>> own, others;
    object->FindAllInChildren(own, true);
    other->FindAllInChildren(others, true);
    for (const auto& collider : own)
        for (const auto& ignored : others) collider->SetIgnored(ignored, true);
}

}
