/*
 * Declares the hit zone managers, one for each kind of target. Each derives from `HitZoneManager`
 * with its owner's type, names the surface its zones have by default and handles hits in
 * `ProcessHit`. Those for people and vehicles are also components of their owner, which is why
 * their `Initialize` overrides an interface and forwards to the template. The others are set up
 * through the template's `Initialize`, except for the dummy, which is its own owner.
 */
#pragma once
#include "world/characters/AgentComponent.h"
#include "world/characters/damage/HitZoneManager.h"
#include "world/vehicles/IVehicleComponent.h"

namespace App {

class AbstractVehicleDriver;
class BreakableItem;
class DestroyableVegetation;
class Dog;
class Health;
class HelicopterAI;
class HitHandler;
class HumanFireManager;
class LimbController;
class RagdollHelper;

class AgentHitZoneManager final : public HitZoneManager<Agent>, public IAgentComponent {
    ENGINE_TYPE(AgentHitZoneManager)
public:
    /// After the ragdoll, which tells the zones their bones.
    AgentComponentInitOrder InitOrder() const override { return AgentComponentInitOrder::LowPriority; }
    bool IsSupported(const engine::Ref<Agent>&) override { return true; }
    void Initialize(const engine::Ref<Agent>& owner) override;
    // Nothing is undone here or in the empty hooks below: the zones keep their callbacks through
    // death and respawn.
    void Deinitialize() override {}
    void Spawned() override {}
    void Respawned() override {}
    void Despawned() override {}
    void Died(const engine::Ref<engine::Sceneling>&, DamageTypes) override {}
    void Resurrected() override {}

private:
    bool ProcessHit(const engine::Ref<HitZone>& zone, const HitData& data) override;
    SurfaceType GetSurfaceType() const override;
    void OnInitialize() override;
    // Runs after the zones are set up, and hands the ragdoll's bones to them.
    void OnInitialized() override;
    // Call it only when `m_CanCutLimbs` is true.
    void CutLimb(const engine::Ref<HitZone>& zone, const HitData& data);

    // Each may be missing
    engine::Ref<HumanFireManager> m_FireManager;
    engine::Ref<LimbController> m_LimbController;
    engine::Ref<RagdollHelper> m_RagdollHelper;
    engine::Ref<HitHandler> m_HitHandler;
    // True when the limb controller and the ragdoll both exist, since cutting may need the two
    // together.
    bool m_CanCutLimbs = false;
};

// Splits the damage between wheels and body, and spares the vehicle when the part hit has already
// dropped off.
class VehicleHitZoneManager : public HitZoneManager<VehicleComponents>, public IVehicleComponent {
    ENGINE_TYPE(VehicleHitZoneManager)
public:
    // The same object as `HitZoneOwner()`, but set earlier, before the zones are bound.
    engine::Ref<VehicleComponents> Vehicle;

    void Initialize(const engine::Ref<VehicleComponents>& vehicle) override;
    void Deinitialize() override {}
    void Spawn() override {}
    void Despawn() override {}
    /// Throws the driver out into the street, hurt and pushed by the hit, and returns him; nothing when he stays or
    /// there is none.
    engine::Ref<AbstractVehicleDriver> ProcessStreetVehicleHit(const HitData& data);

protected:
    bool ProcessHit(const engine::Ref<HitZone>& zone, const HitData& data) override;
    SurfaceType GetSurfaceType() const override;
    // Static, as it needs no more than the body of the zone and the weapon's force.
    static void Push(const HitZone& zone, const HitData& data);
};

/// Of bicycles, boards and the like.
class StreetVehicleHitZoneManager final : public VehicleHitZoneManager {
    ENGINE_TYPE(StreetVehicleHitZoneManager)
    void OnInitialize() override;
    bool ProcessHit(const engine::Ref<HitZone>& zone, const HitData& data) override;

    // May be missing: then a hit still pushes the vehicle and throws the driver out.
    engine::Ref<Health> m_Health;
};

// One health takes the damage, whichever zone was hit.
class AIHelicopterHitZoneManager final : public HitZoneManager<HelicopterAI> {
    ENGINE_TYPE(AIHelicopterHitZoneManager)
    bool ProcessHit(const engine::Ref<HitZone>& zone, const HitData& data) override;
    SurfaceType GetSurfaceType() const override;
};

// Knows damage alone: no push, fire or lost limbs.
class DogHitZoneManager final : public HitZoneManager<Dog> {
    ENGINE_TYPE(DogHitZoneManager)
    bool ProcessHit(const engine::Ref<HitZone>& zone, const HitData& data) override;
    SurfaceType GetSurfaceType() const override;
};

/// The prop itself knows when it breaks.
class BreakableItemHitZoneManager final : public HitZoneManager<BreakableItem> {
    ENGINE_TYPE(BreakableItemHitZoneManager)
    bool ProcessHit(const engine::Ref<HitZone>&, const HitData&) override { return true; }
    // The surface still matters although hits change nothing here: zones without an override of
    // their own get it.
    SurfaceType GetSurfaceType() const override;
};

// Plants have no health here: a hit of a burning kind sets them alight, and others leave just an
// impact.
class VegetationHitZoneManager final : public HitZoneManager<DestroyableVegetation> {
    ENGINE_TYPE(VegetationHitZoneManager)
    bool ProcessHit(const engine::Ref<HitZone>& zone, const HitData& data) override;
    SurfaceType GetSurfaceType() const override;
};

/// A target that only reports hits.
class DummyHitZoneObject final : public HitZoneManager<DummyHitZoneObject>, public IHitZoneOwner {
    ENGINE_TYPE(DummyHitZoneObject)
public:
    // May be empty. It gets the dummy itself, so one function can serve several of them.
    std::function<void(const engine::Ref<DummyHitZoneObject>&)> Hit;

    void Initialize(const engine::Ref<App::ImpactEffectsManager>& impactEffects);
    // Read while the zones are bound, so the field has to be filled by then.
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override { return m_ImpactEffects; }

private:
    bool ProcessHit(const engine::Ref<HitZone>& zone, const HitData& data) override;
    SurfaceType GetSurfaceType() const override { return m_SurfaceType; }

    // Comes from the described field, so each dummy can look like another material.
    SurfaceType m_SurfaceType{};
    engine::Ref<App::ImpactEffectsManager> m_ImpactEffects;
};

}
