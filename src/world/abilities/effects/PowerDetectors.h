#pragma once
#include "world/abilities/gravity/GravityTarget.h"

// Components on the objects of single powers that report contacts or finish an effect.
namespace App {

/// On the thrown axe: dents what it strikes and reports every collision.
class AbilityAxeDetection final : public engine::Component {
    ENGINE_TYPE(AbilityAxeDetection)
public:
    engine::Listener<const engine::Contact&> CollisionHit;

private:
    void OnContactEnter(const engine::Contact& collision) override;
};

/// On the worm hole: reports the things with hit zones that touch it.
class AbilityWormHoleDetection final : public engine::Component {
    ENGINE_TYPE(AbilityWormHoleDetection)
public:
    engine::Listener<const engine::Ref<engine::Sceneling>&> CollisionHit;

private:
    void OnContactEnter(const engine::Contact& collision) override { Report(collision.object); }
    /// Triggers also detect people on foot, whose bodies are kinematic.
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;
    void Report(const engine::Ref<engine::Sceneling>& touched);
};

/// Drops the catches of an acid sphere after the power has ended, and finishes off the weak ones.
class AbilityAcidSpherePostcontainer final : public engine::Component {
    ENGINE_TYPE(AbilityAcidSpherePostcontainer)
public:
    /// Afterwards it returns to its parent `owner`.
    void DeactivateObjects(const GravityTargetList& targets, const engine::Ref<engine::Sceneling>& owner, float damage,
                           float vehicleMultiplier, const engine::Ref<engine::Sceneling>& aggressor);
};

/// Starts the animation and the effect of one piece of an earthquake after a random delay, each time it is shown.
class AbilityEarthquakeEffect final : public engine::Component {
    ENGINE_TYPE(AbilityEarthquakeEffect)
private:
    void OnObjectEnabled() override { StartRunlet(Quake()); }
    engine::Runlet Quake();

    engine::Ref<engine::Sceneling> earthquakeFX;
    engine::Ref<engine::Sceneling> earthquakeAnim; ///< its animator has the flag "Earthquake"
};

/// Returns a vomit effect to its power after a time.
class AbilityToxicFartVomit final : public engine::Component {
    ENGINE_TYPE(AbilityToxicFartVomit)
private:
    void OnObjectEnabled() override;

    engine::Ref<engine::Sceneling> ability;
    engine::CallHandle m_Return; ///< continues while the victim is pooled
};

}
