/*
 * Holds the steps that weapons share once they strike something. ResolveVictim turns a collider or
 * a hit zone into a Victim, and may throw a rider off his vehicle on the way. FireAtHitZone casts
 * a weapon's shot and passes a hit to DeliverHit, which builds the hit data and gives it to the
 * struck zone. HitProps dents, breaks and bursts props through helpers that can also be called
 * alone and report whether they found something to act on.
 */
#include "world/weapons/Victims.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/HitZone.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/props/BreakableItem.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/CrumpleMesh.h"
#include "world/vehicles/damage/FragmentablePart.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"
#include "world/weapons/WeaponBase.h"

namespace App {

using engine::Collider;
using engine::Ref;
using engine::Vector3;

namespace {

Victim AgentVictim(const Ref<Agent>& agent) {
    return {.object = agent->Sceneling(), .agent = agent, .health = agent->Health()};
}

// Under KickOff this changes the scene: a rider is thrown off and becomes the victim, with his own
// object and health. Otherwise, or when nobody was thrown off, the vehicle is the victim. Either
// way `vehicle` is filled in, so a caller can tell that one was struck.
Victim VehicleVictim(const Ref<VehicleComponents>& vehicle, RiderRule rule) {
    const Ref<Agent> rider = rule == RiderRule::KickOff ? KickOffRider(vehicle) : nullptr;
    Victim victim = rider ? AgentVictim(rider) : Victim{.object = vehicle->Sceneling(), .health = vehicle->Health()};
    victim.vehicle = vehicle;
    return victim;
}

}

Victim ResolveVictim(const Ref<Collider>& collider, RiderRule rider) {
    if (!collider) return {};
    // People may hang below a spawner or a vehicle, so their root is the nearest agent rather than the topmost object.
    const auto agent = collider->FindInParents<Agent>();
    // Agents that are neither human nor on the enemy layer go on to the search for vehicles and
    // plain objects below.
    if (agent && (agent.Is<HumanAgent>() || agent->Sceneling()->Layer() == Layers::Enemy)) {
        const engine::Name tag = collider->Sceneling()->Tag();
        // A trigger on a child object is not part of the body unless it is tagged as a ragdoll
        // part.
        const bool isBody =
            collider->Sceneling() == agent->Sceneling() || tag == Tags::RagdollPart || !collider->IsTrigger();
        // Such a trigger still counts if it carries a hit zone. Otherwise the result is empty, and
        // the search does not go on to a vehicle that the agent may hang below.
        return isBody || collider->FindComponent<HitZone>() ? AgentVictim(agent) : Victim{};
    }
    const auto object = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles()).sceneling;
    const auto vehicle = object ? object->FindComponent<VehicleComponents>() : nullptr;
    // Something that is not a vehicle still comes back as an object, with its Health if it has
    // one.
    return vehicle ? VehicleVictim(vehicle, rider)
                   : Victim{.object = object, .health = object ? object->FindComponent<Health>() : nullptr};
}

Victim ResolveVictim(const Ref<HitZone>& zone, RiderRule rider) {
    if (!zone) return {};
    // Unlike the collider overload, this accepts any agent that owns the zone, whatever his kind
    // or layer.
    if (const auto agent = zone->Owner().As<Agent>()) return AgentVictim(agent);
    const auto vehicle = zone->Owner().As<VehicleComponents>();
    return vehicle ? VehicleVictim(vehicle, rider) : Victim{};
}

Ref<Agent> KickOffRider(const Ref<VehicleComponents>& vehicle) {
    // Riders of other vehicles stay seated, and the result is empty.
    if (!vehicle || !vehicle->IsStreetVehicleOrMotorbike()) return {};
    const auto driver = vehicle->KickOffCurrentDriver(true, false);
    return driver ? driver->Owner() : nullptr;
}

// Empty means that there is no vehicle to judge; false covers a vehicle without settings as well
// as one that is no enemy.
std::optional<bool> IsEnemyVehicleObject(const Ref<engine::Sceneling>& object) {
    const auto vehicle = object ? object->FindComponent<VehicleComponents>() : nullptr;
    if (!vehicle) return {};
    const auto settings = vehicle->Settings();
    return settings && VehicleCategoryExt::IsEnemyVehicle(settings->Category());
}

Ref<PlayerAnimatorHandler> AnimatorHandlerOf(const Ref<Agent>& agent) {
    return agent ? agent->GetAgentComponent<PlayerAnimatorHandler>() : nullptr;
}

Ref<engine::Sceneling> BoneOf(const Ref<Agent>& agent, engine::HumanBone bone) {
    return agent && agent->Animator() ? agent->Animator()->Bone(bone) : nullptr;
}

void PlayVictimScream(const Ref<engine::Sceneling>& object) {
    if (const auto sounds = object ? object->FindComponent<ThrowOutVictimSounds>() : nullptr) sounds->Play();
}

void BumpUp(const Ref<engine::Body>& body, float speed) {
    // VelocityChange leaves mass out, so light and heavy bodies gain the same upward speed.
    if (body) body->AddForce(Vector3::Up * speed, engine::Push::VelocityChange);
}

int RandomPainChoke() { return engine::Random::Range(101, 108); }

void Provoke(const Ref<Agent>& victim, const Ref<Agent>& attacker, DamageTypes kind) {
    const auto ai = victim.As<IAIEntityBT>();
    // Without an attacker, or for a victim that is not an IAIEntityBT, nothing changes.
    if (ai && ai->TargetsManager() && attacker) ai->TargetsManager()->SetAggression(attacker, kind, 0);
}

void ForgetTargets(const Ref<Agent>& victim) {
    if (const auto ai = victim.As<IAIEntityBT>(); ai && ai->TargetsManager()) ai->TargetsManager()->Clear();
}

// A force of 0 switches its step off, and the steps do not exclude each other, so one collider can
// be dented, broken and burst in the same call. The collider must exist, as its position is read
// before the helpers make their own checks.
void HitProps(const Ref<Collider>& collider, Vector3 from, const PropForces& forces) {
    const Vector3 position = collider->Sceneling()->Position();
    // The dent points away from `from`: with `from` at the origin, the collider 2 m along X and a
    // dent of 3, the force is (3, 0, 0).
    if (forces.dent != 0) DentMesh(collider, position, (position - from).Unit() * forces.dent);
    if (forces.breaking != 0) BreakProp(collider, from, forces.breaking, forces.pushesTreesTwice);
    if (forces.fragments != 0) BurstFragments(collider, from, forces.fragments);
}

bool DentMesh(const Ref<Collider>& collider, Vector3 point, Vector3 force) {
    const auto mesh = collider ? collider->FindComponent<CrumpleMesh>() : nullptr;
    if (mesh) mesh->Deform(point, force);
    return bool(mesh);
}

bool BreakProp(const Ref<Collider>& collider, Vector3 from, float force, bool pushesTreesTwice) {
    constexpr float MassModifier = 0.5f;
    const auto item = collider ? collider->FindComponent<BreakableItem>() : nullptr;
    if (!item) return false;
    // Only the direction depends on `from`; the strength is `force` at any distance.
    const Vector3 push = (item->Sceneling()->Position() - from).Unit() * force;
    item->DestroyByForce(push, MassModifier);
    if (pushesTreesTwice && item.Is<BreakableTree>()) item->DestroyByForce(push, MassModifier);
    return true;
}

bool BurstPart(const Ref<FragmentablePart>& part, Vector3 towards, float force) {
    // The vector runs from the part to `towards`, the reverse of the push in BreakProp, and keeps
    // its full length: a point 4 m away gives a vector of length 4.
    if (part) part->Explode(towards - part->Sceneling()->Position(), force);
    return bool(part);
}

bool BurstFragments(const Ref<Collider>& collider, Vector3 towards, float force) {
    return collider && BurstPart(FragmentablePart::TryGetFragmentablePart(collider), towards, force);
}

bool BurstVehiclePart(const Ref<Collider>& collider, Vector3 towards, float force) {
    // Looks for the part on the collider itself and only under this tag, while BurstFragments
    // leaves the search to FragmentablePart.
    return collider && collider->Sceneling()->Tag() == Tags::VehicleCollider &&
           BurstPart(collider->FindComponent<FragmentablePart>(), towards, force);
}

bool BurnPlant(const Ref<Collider>& collider) {
    // The plant may sit below the collider or above it, so the parents are searched when the
    // children have none.
    auto plant = collider->FindInChildren<DestroyableVegetation>();
    if (!plant) plant = collider->FindInParents<DestroyableVegetation>();
    if (plant) plant->Burn();
    return bool(plant);
}

HitscanResult FireAtHitZone(WeaponBase& weapon, const engine::Ray& ray, const HitscanOptions& options) {
    const float range = weapon.Settings()->m_Range;
    // The weapon's own mask applies unless the options name another. The owner is left out, so
    // that a shot starting within his colliders does not strike him.
    const engine::Filter filter{.layers = options.layers.value_or(weapon.GetLayerMask()),
                                .hitsTriggers = options.hitsTriggers,
                                .without = weapon.Owner()};
    // A radius of 0 or less casts a thin ray instead of a sphere.
    const engine::RayHit hit =
        options.radius > 0 ? engine::Physics::CastSphere(ray.origin, options.radius, ray.direction, range, filter)
                           : engine::Physics::CastRay(ray.origin, ray.direction, range, filter);
    // A miss still has an end point, at full range, while the hit and the zone stay empty.
    if (!hit) return {.end = ray.At(range)};
    return {.hit = hit, .zone = DeliverHit(weapon, hit, ray.direction, options.dealsDamage), .end = hit.point};
}

Ref<HitZone> DeliverHit(WeaponBase& weapon, const engine::RayHit& hit, Vector3 direction, bool dealsDamage) {
    const auto zone = hit.collider->FindComponent<HitZone>();
    if (!zone) return {};
    const auto listener = Ref(&weapon).As<IHitZoneListener<>>();
    HitData data =
        HitData::GetHitData(listener, weapon.Settings(), weapon.Owner(), weapon.IsPlayerOwner(), hit, direction);
    // The zone is told of the hit even without damage; only the two amounts are set to 0.
    if (!dealsDamage) data.AgentDamage = data.VehicleDamage = 0;
    zone->Hit(data);
    return zone;
}

void PlayLoop(const Ref<engine::AudioSource>& source, const engine::Held<engine::AudioClip>& clip) {
    // Leaving a playing source alone allows calls in each frame without restarting the loop. It
    // also means that a different clip is not taken up until the source has stopped.
    if (!source || !clip || source->IsPlaying()) return;
    source->SetClip(clip);
    source->SetLooping(true);
    source->Play();
}

void PlayRandom(const Ref<engine::AudioSource>& source, const engine::List<engine::Held<engine::AudioClip>>& clips) {
    PlayOneShotSafe(source, GetRandomElement(clips));
}

}
