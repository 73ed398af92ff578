/*
 * Sorts whatever a collider belongs to into vehicles, people and animals, and keeps what it finds
 * as gravity targets in one list that is ticked on a timer. The `TryAdd` methods resolve the
 * object, throw a driver out if asked, and end in `Add`, which refuses null and objects already
 * listed. `Initialize` comes first, because new targets are created with the sounds stored there.
 * `OnFixedUpdate` then drives the list until `ClearTargets` empties it.
 */
#include "world/abilities/gravity/GravityTargetManager.h"
#include "engine/physics/Collider.h"
#include "world/characters/HumanAgent.h"
#include "world/gameplay/GameHelper.h"
#include "world/vehicles/Drivers.h"

namespace App {

using engine::Ref;
using engine::Sceneling;

namespace {

// The null test matters as much as the list test: `Add` answers null for an object that is a
// target already, so the caller's list receives new targets only.
void Report(GravityTargetList* addedTargets, GravityTargetPtr target) {
    if (addedTargets && target) addedTargets->Add(std::move(target));
}

}

const WhoIsMask& AllHumansMask() {
    static const WhoIsMask mask =
        WhoIsMasks::MergeMasks({WhoIs::Masks().AllHumans(), WhoIs::Masks().AllRagdollableHumans()});
    return mask;
}

void GravityTargetManager::Initialize(const Ref<Sceneling>& owner, const AbilityClips& humanImpacts,
                                      const AbilityClips& vehicleImpacts) {
    m_Owner = owner;
    m_Sounds = {humanImpacts, vehicleImpacts, {}};
    // The first tick waits a full delay: initialised at 10.0, nothing is ticked before 11.0.
    m_Timer = engine::Time::Now() + m_Delay;
}

void GravityTargetManager::TryAddHumanOrVehicle(const Ref<engine::Collider>& other, const WhoIsMask& allHumansDef,
                                                GravityTargetList* addedTargets, bool isIgnorePlayer,
                                                bool isKickOffVehicle, VehicleTypes notKickOffVehicleTypes,
                                                bool isIgnoreAddVehicleOnHumanHit) {
    if (!other) return;
    // The three lookups are separate and not alternatives, so one collider may pass several of
    // them. An object found twice is refused by `Add`.
    if (const WhoIsResult vehicle = WhoIs::Resolve(other, WhoIs::Masks().AllVehicles()); !vehicle.IsEmpty())
        TryAddVehicle(vehicle, addedTargets, isIgnorePlayer, isKickOffVehicle, notKickOffVehicleTypes,
                      isIgnoreAddVehicleOnHumanHit);
    if (const WhoIsResult human = WhoIs::Resolve(other, allHumansDef); !human.IsEmpty())
        TryAddHuman(human, addedTargets, isIgnorePlayer, isKickOffVehicle, notKickOffVehicleTypes,
                    isIgnoreAddVehicleOnHumanHit);
    // Animals share the human path, with the player always ignored. They are listed themselves
    // only if they have a `HumanAgent`.
    if (const WhoIsResult animal = WhoIs::Resolve(other, WhoIs::Masks().AllAnimals()); !animal.IsEmpty())
        TryAddHuman(animal, addedTargets, true, isKickOffVehicle, notKickOffVehicleTypes, isIgnoreAddVehicleOnHumanHit);
}

void GravityTargetManager::TryAddVehicle(const WhoIsResult& result, GravityTargetList* addedTargets,
                                         bool isIgnorePlayer, bool isKickOffVehicle,
                                         VehicleTypes notKickOffVehicleTypes, bool isIgnoreAddVehicleOnHumanHit) {
    const auto vehicle = result.sceneling->FindComponent<VehicleComponents>();
    if (const auto driver =
            isKickOffVehicle ? GameHelper::TryKickOffDriver(vehicle, notKickOffVehicleTypes) : nullptr) {
        // The driver is already out at this point. If he is an ignored player, the return leaves
        // his vehicle unlisted too.
        if (isIgnorePlayer && PlayerLayerMask.Has(driver->Sceneling()->Layer())) return;
        Report(addedTargets, AddHumanTarget(driver->Sceneling()));
    }
    if (!isIgnoreAddVehicleOnHumanHit) Report(addedTargets, AddVehicleTarget(result.sceneling));
}

void GravityTargetManager::TryAddHuman(const WhoIsResult& result, GravityTargetList* addedTargets, bool isIgnorePlayer,
                                       bool isKickOffVehicle, VehicleTypes notKickOffVehicleTypes,
                                       bool isIgnoreAddVehicleOnHumanHit) {
    const Ref<Sceneling>& object = result.sceneling;
    if (isIgnorePlayer && PlayerLayerMask.Has(object->Layer())) return;
    if (object->FindComponent<HumanAgent>()) Report(addedTargets, AddHumanTarget(object));
    // Looked up even if the object has no `HumanAgent`. The person was listed above, so the driver
    // returned by the kick-off below is not needed.
    const auto vehicle = isKickOffVehicle ? object->FindInParents<VehicleComponents>() : nullptr;
    if (!vehicle) return;
    GameHelper::TryKickOffDriver(vehicle, notKickOffVehicleTypes);
    if (!isIgnoreAddVehicleOnHumanHit) Report(addedTargets, AddVehicleTarget(vehicle->Sceneling()));
}

template <class T>
std::shared_ptr<T> GravityTargetManager::Add(TargetType type, const Ref<Sceneling>& object) {
    if (!object || Contains(object, Targets)) return nullptr;
    // The cast is unchecked: `T` must be the class that `GravityTarget::Create` makes for `type`.
    return std::static_pointer_cast<T>(Targets.Add(GetOrCreateGravityTarget(type, object)));
}

std::shared_ptr<HumanGravityTarget> GravityTargetManager::AddHumanTarget(const Ref<Sceneling>& object) {
    return Add<HumanGravityTarget>(TargetType::Human, object);
}
std::shared_ptr<VehicleGravityTarget> GravityTargetManager::AddVehicleTarget(const Ref<Sceneling>& object) {
    return Add<VehicleGravityTarget>(TargetType::Vehicle, object);
}

void GravityTargetManager::AddBossTarget(const Ref<Sceneling>& object) {
    Add<BossGravityTarget>(TargetType::Boss, object);
}

void GravityTargetManager::ClearTargets() {
    // Each target leaves the list before it is deactivated, and the list is read afresh each
    // round, so no iterator is held across `Deactivate`.
    while (!Targets.IsEmpty())
        if (const GravityTargetPtr target = Targets.TakeLast(); target && target->IsActive()) target->Deactivate();
}

void GravityTargetManager::OnFixedUpdate(float time) {
    // An empty list does not move the timer. If the next tick was due at 6 and a target is added
    // at 9, the next call ticks it at once.
    if (m_Timer > engine::Time::Now() || Targets.IsEmpty() || IsRunningRunlett) return;
    TickTargets(Targets, time);
    m_Timer = engine::Time::Now() + m_Delay;
}

}
