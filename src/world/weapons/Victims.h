#pragma once
#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Physics.h"

namespace engine {
class AudioSource;
class Body;
enum class HumanBone : uint8_t;
}

// The steps that most weapons share once they touch something: who is it, and what happens to props.
namespace App {

class Agent;
class FragmentablePart;
class Health;
class HitZone;
class PlayerAnimatorHandler;
class VehicleComponents;
class WeaponBase;
enum class DamageTypes : int32_t;

/// Whom a weapon has hit. Tests false for scenery and props.
struct Victim {
    explicit operator bool() const { return bool(object); }

    engine::Ref<engine::Sceneling> object; ///< the agent's if there is one, else the vehicle's
    engine::Ref<Agent> agent;
    engine::Ref<VehicleComponents> vehicle; ///< together with `agent`: the vehicle he has just been thrown off
    engine::Ref<Health> health;             ///< of `object`; may be missing
};

/// What a hit on a bicycle, board or motorbike does to its rider.
enum class RiderRule { Leave, KickOff };

/// By tags: a human (any part of his body), else somebody on the Enemy layer, else a vehicle or its rider.
Victim ResolveVictim(const engine::Ref<engine::Collider>& collider, RiderRule rider = RiderRule::KickOff);
/// By the zone's owner: any agent, else a vehicle or its rider. The zone may be empty.
Victim ResolveVictim(const engine::Ref<HitZone>& zone, RiderRule rider = RiderRule::KickOff);
/// Throws the rider off a bicycle, board or motorbike, and returns him. Empty for other vehicles and without a rider.
engine::Ref<Agent> KickOffRider(const engine::Ref<VehicleComponents>& vehicle);
/// Whether the vehicle on this object is of an enemy category; no value when the object is not a vehicle.
std::optional<bool> IsEnemyVehicleObject(const engine::Ref<engine::Sceneling>& object);

/// Empty for a missing agent and for one that is not humanoid.
engine::Ref<PlayerAnimatorHandler> AnimatorHandlerOf(const engine::Ref<Agent>& agent);
/// Empty for a missing agent and for one without that bone.
engine::Ref<engine::Sceneling> BoneOf(const engine::Ref<Agent>& agent, engine::HumanBone bone);
/// The scream of somebody who is thrown, if the object has one.
void PlayVictimScream(const engine::Ref<engine::Sceneling>& object);
/// Adds so many metres a second upwards. The body may be missing.
void BumpUp(const engine::Ref<engine::Body>& body, float speed);
/// One of the animator's "Choke" values for choking with pain.
int RandomPainChoke();
/// Makes an AI victim hostile to the attacker, by the default amount of that damage type. Either may be empty.
void Provoke(const engine::Ref<Agent>& victim, const engine::Ref<Agent>& attacker, DamageTypes kind);
/// Makes an AI victim forget whom it was fighting.
void ForgetTargets(const engine::Ref<Agent>& victim);

/// Strengths for `HitProps`, as factors of the unit vector from the weapon to the prop. 0 skips that step.
struct PropForces {
    float dent = 1;
    float breaking = 1;
    bool pushesTreesTwice = true;
    float fragments = 0; ///< force multiplier for glass and other fragmentable parts
};

/// Dents, breaks and shatters whatever the collider's own object allows, away from `from`.
void HitProps(const engine::Ref<engine::Collider>& collider, engine::Vector3 from, const PropForces& forces = {});
// The single steps; each returns whether the collider had something of that kind.
bool DentMesh(const engine::Ref<engine::Collider>& collider, engine::Vector3 point, engine::Vector3 force);
bool BreakProp(const engine::Ref<engine::Collider>& collider, engine::Vector3 from, float force = 1,
               bool pushesTreesTwice = true);
bool BurstPart(const engine::Ref<FragmentablePart>& part, engine::Vector3 towards, float force = 2);
/// For a breakable pane on the Impact layer. The pieces fly towards `towards`.
bool BurstFragments(const engine::Ref<engine::Collider>& collider, engine::Vector3 towards, float force = 2);
/// The same for a fragmentable part on a collider tagged "VehicleCollider".
bool BurstVehiclePart(const engine::Ref<engine::Collider>& collider, engine::Vector3 towards, float force = 2);
/// Looks for the plant among the collider's children, then among its parents.
bool BurnPlant(const engine::Ref<engine::Collider>& collider);

struct HitscanOptions {
    float radius = 0.1f;                     ///< metres; 0 casts a ray
    std::optional<engine::LayerMask> layers; ///< the weapon's own unless set
    bool hitsTriggers = false;
    bool dealsDamage = true; ///< false only notifies the listener and shows the impact
};

struct HitscanResult {
    engine::RayHit hit;        ///< the closest; tests false for a miss
    engine::Ref<HitZone> zone; ///< of its collider, if it has one
    engine::Vector3 end;       ///< the hit point, or the end of the range
};

/// Casts along `ray` for the range in the weapon's settings, ignoring the weapon's owner, and hands the closest hit to
/// its hit zone. A weapon that is an `IHitZoneListener` is called back inside the call.
HitscanResult FireAtHitZone(WeaponBase& weapon, const engine::Ray& ray, const HitscanOptions& options = {});
/// The second half alone, for a hit that is already known. Returns the zone that was hit, if any.
engine::Ref<HitZone> DeliverHit(WeaponBase& weapon, const engine::RayHit& hit, engine::Vector3 direction,
                                bool dealsDamage = true);

/// Starts the clip as a loop unless the source is playing; nothing without a source or clip.
void PlayLoop(const engine::Ref<engine::AudioSource>& source, const engine::Held<engine::AudioClip>& clip);
/// One of the clips as a one-shot; nothing without a source or clips.
void PlayRandom(const engine::Ref<engine::AudioSource>& source,
                const engine::List<engine::Held<engine::AudioClip>>& clips);

}
