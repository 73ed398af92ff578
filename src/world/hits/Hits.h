#pragma once
#include "engine/scene/Layers.h"
#include "foundation/records/DamageTypes.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

namespace engine {
class Body;
}

// "What did I hit, and what do I do to it?" Weapons, powers, blasts and bosses ask here, so that a new one reads like
// its description:
//
//     void Hammer::OnContact(const Ref<Collider>& other) {
//         const Struck struck = Identify(other); // first: what breaks is gone
//         Batter(other, Position());
//         Burst(other, Position());
//         if (struck.IsCreature()) KnockDown(struck.object, 3);
//         if (const auto rider = ThrowOffRider(struck.vehicle)) Provoke(rider, AgentOwner(), DamageTypes::Punch);
//         ApplyDamage(struck.health);
//     }
namespace App {

class Agent;
class DestroyableVegetation;
class Health;
class VehicleComponents;

// --- What did I hit?

/// The character or vehicle of a collider. Tests false for sensors, props and scenery.
struct Struck {
    explicit operator bool() const { return bool(object); }
    /// Anything but a vehicle: a person, an animal, a boss.
    bool IsCreature() const { return object && !vehicle; }

    engine::Ref<engine::Sceneling> object;  ///< its root
    engine::Ref<Agent> agent;               ///< empty for vehicles and the hero's dogs
    engine::Ref<VehicleComponents> vehicle; ///< also behind its windows and wheels
    engine::Ref<Health> health;             ///< may be missing
};
Struck Identify(const engine::Ref<engine::Collider>& collider);

/// A trigger that is no body part, such as a melee range: shots, blades and the crosshair ignore it.
bool IsSensor(const engine::Ref<engine::Collider>& collider);
/// Whether an attack on these layers meets the collider: neither a sensor nor what `SparedBy` leaves out.
bool IsHittable(const engine::Ref<engine::Collider>& collider, engine::LayerMask layers,
                const engine::Ref<engine::Sceneling>& attacker);
/// Whoever sits at the controls of a vehicle, if the collider stands for him.
engine::Ref<engine::Sceneling> DriverBehind(const engine::Ref<engine::Collider>& collider);
/// What a shooter's shots leave out: the vehicle or animal on which he sits, or else himself.
engine::Ref<engine::Sceneling> SparedBy(const engine::Ref<engine::Sceneling>& shooter);
/// The plant or wooden thing that the collider belongs to.
engine::Ref<DestroyableVegetation> PlantOf(const engine::Ref<engine::Collider>& collider);

// --- What do I do to it?
// Objects may be passed as any of their components, such as the collider that was hit, and may be null. A returned
// bool tells whether there was something of that kind.

/// Bends a deformable mesh at that point, or else in its middle.
bool Dent(const ObjectOf& part, engine::Vector3 force, std::optional<engine::Vector3> point = {});
/// Fells a street prop or a tree, or breaks it to pieces.
bool Break(const ObjectOf& prop, engine::Vector3 push, float massModifier = 0.5f);
/// The same, with a second push for a tree.
void Fell(const ObjectOf& prop, engine::Vector3 push, float massModifier = 0.5f);
/// Dents and fells it, away from the attacker.
void Batter(const ObjectOf& thing, engine::Vector3 attacker, float force = 1);
/// Damages a window or the like: it cracks at that point, or else in its middle, and shatters in the end.
bool Crack(const engine::Ref<engine::Collider>& pane, engine::Vector3 attacker, float damage,
           std::optional<engine::Vector3> point = {});
/// Shatters it at once.
bool Burst(const engine::Ref<engine::Collider>& pane, engine::Vector3 attacker, float force = 2);
/// A ray on a street prop, which falls after a while.
bool Scorch(const ObjectOf& prop);
/// Sets a plant or a wooden thing on fire.
bool Burn(const engine::Ref<engine::Collider>& collider);
/// What an explosion does to windows and plants.
void Blast(const engine::Ref<engine::Collider>& collider, engine::Vector3 center, float force, float radius);
/// From the attacker to the thing, of length 1.
engine::Vector3 AwayFrom(engine::Vector3 attacker, const ObjectOf& thing);

engine::Ref<Health> HealthOf(const ObjectOf& object);
/// His hips. Null if he cannot ragdoll.
engine::Ref<engine::Sceneling> HipsOf(const ObjectOf& person);
/// The body of his hips while he is a ragdoll.
engine::Ref<engine::Body> LimpHipsOf(const ObjectOf& person);
/// The real position: a ragdoll leaves its root behind, so there it is the hips.
engine::Vector3 PositionOf(const ObjectOf& object);
/// Moves it there, a ragdoll by its hips.
void MoveWhole(const ObjectOf& object, engine::Vector3 position);
/// Ragdolls him for that time, if possible.
void KnockDown(const ObjectOf& person, float seconds);
/// Cuts off the limb that the collider belongs to.
bool CutLimb(const engine::Ref<engine::Collider>& collider, const engine::Ref<engine::Sceneling>& attacker,
             engine::Vector3 force = {});
/// Turns an AI character against the attacker; if the amount is 0, the default of that kind of damage applies.
void Provoke(const ObjectOf& victim, const engine::Ref<Agent>& attacker, DamageTypes kind, float amount = 0);
/// An AI character drops its current target.
void Pacify(const ObjectOf& victim);
/// A choking animation.
void Choke(const ObjectOf& victim);
/// For somebody who is thrown. The dead are silent.
void Scream(const ObjectOf& victim);

/// Makes a vehicle hop, by so many metres a second.
void Hop(const engine::Ref<VehicleComponents>& vehicle, float speed);
/// Throws the driver out beside his vehicle and returns him; nobody when it has none, or keeps him.
engine::Ref<Agent> ThrowOutDriver(const engine::Ref<VehicleComponents>& vehicle);
/// The same on bicycles, boards and motorbikes, where any hit reaches him. Not if he is the attacker.
engine::Ref<Agent> ThrowOffRider(const engine::Ref<VehicleComponents>& vehicle,
                                 const engine::Ref<engine::Sceneling>& attacker = {});
/// What such a vehicle has for itself, or the first thing on it that can be hurt. Null for cars and the like.
engine::Ref<Health> HealthOfRideable(const engine::Ref<VehicleComponents>& vehicle);
/// For attacks on persons: throws a rider off and returns him as the target.
Struck Unseat(const Struck& struck);

/// Lets all colliders of one object pass through those of another.
void IgnoreCollisions(const ObjectOf& object, const ObjectOf& other);

}
