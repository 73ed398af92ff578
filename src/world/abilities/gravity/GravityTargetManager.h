#pragma once
#include "foundation/app/WhoIs.h"
#include "foundation/records/VehicleType.h"
#include "world/abilities/gravity/GravityTargetKinds.h"

namespace App {

/// Standing and ragdolled people: the mask that most powers search for.
const WhoIsMask& AllHumansMask();

/// The gravity targets of one weapon or power: collects the people and vehicles that it hits, and ticks them.
class GravityTargetManager {
public:
    /// Null: every driver may be thrown out.
    using VehicleTypes = const engine::List<VehicleType>*;

    void Initialize(const engine::Ref<engine::Sceneling>& owner, const AbilityClips& humanImpacts = {},
                    const AbilityClips& vehicleImpacts = {});

    /// Takes the collider as a vehicle, as a human and as an animal. New targets also go to `addedTargets`, if given.
    void TryAddHumanOrVehicle(const engine::Ref<engine::Collider>& other, const WhoIsMask& allHumansDef,
                              GravityTargetList* addedTargets, bool isIgnorePlayer, bool isKickOffVehicle,
                              VehicleTypes notKickOffVehicleTypes, bool isIgnoreAddVehicleOnHumanHit);
    void TryAddVehicle(const WhoIsResult& result, GravityTargetList* addedTargets, bool isIgnorePlayer,
                       bool isKickOffVehicle, VehicleTypes notKickOffVehicleTypes, bool isIgnoreAddVehicleOnHumanHit);
    void TryAddHuman(const WhoIsResult& result, GravityTargetList* addedTargets, bool isIgnorePlayer,
                     bool isKickOffVehicle, VehicleTypes notKickOffVehicleTypes, bool isIgnoreAddVehicleOnHumanHit);
    // Null when the object is a target already.
    std::shared_ptr<HumanGravityTarget> AddHumanTarget(const engine::Ref<engine::Sceneling>& object);
    std::shared_ptr<VehicleGravityTarget> AddVehicleTarget(const engine::Ref<engine::Sceneling>& object);
    /// Listed so that he takes damage with the others, but never moved.
    void AddBossTarget(const engine::Ref<engine::Sceneling>& object);
    /// Always a new one; not added to `Targets`.
    GravityTargetPtr GetOrCreateGravityTarget(TargetType type, const engine::Ref<engine::Sceneling>& object) const {
        return GravityTarget::Create(type, object, m_Sounds);
    }
    static bool Contains(const engine::Ref<engine::Sceneling>& object, const GravityTargetList& targets) {
        return ContainsOwner(targets, object);
    }

    /// Deactivates and drops them all.
    void ClearTargets();
    /// Call in each physics step; ticks the targets once a second. Hovering and pulling need `TickTargets` instead.
    void OnFixedUpdate(float time);

    GravityTargetList Targets;
    engine::LayerMask PlayerLayerMask = LayerMasks::Of({Layers::Player});
    bool IsRunningRunlett = false; ///< a coroutine of the user updates the targets: no ticks

private:
    static constexpr float m_Delay = 1; ///< seconds between two ticks

    template <class T>
    std::shared_ptr<T> Add(TargetType type, const engine::Ref<engine::Sceneling>& object);

    engine::Ref<engine::Sceneling> m_Owner;
    AbilitySounds m_Sounds;
    double m_Timer = 0; ///< game time of the next tick
};

}
