/*
 * Declares the per-character listener that turns harm done by the player into crime reports. What
 * it looks up at initialization, including whether the victim is police, is kept for the handlers
 * that run later.
 */
#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

enum class CrimeType : int32_t;
class AbstractVehicleDriver;
class CrimeManager;
class Health;
class VehicleComponents;

/// Reports what the hero does to somebody as crimes.
class AggressionTracker final : public AgentComponent {
    ENGINE_TYPE(AggressionTracker)
public:
    bool IgnoreCrimeReporting = false; ///< until he despawns

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnDespawned() override { IgnoreCrimeReporting = false; }
    // Defined in the source file, so it can be called only from there.
    template <class F>
    void ForEachDriver(F call);
    void OnDamage(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor,
                  float crimeMultiplier);
    void OnDie(const engine::Ref<Health>& sender, const engine::Ref<engine::Sceneling>& killer, DamageTypes kind,
               float crimeMultiplier);
    void OnKickedOut(const engine::Ref<VehicleComponents>& vehicle);
    bool IsNewShot();
    void Report(CrimeType crime, float multiplier);

    engine::Ref<Health> m_Health;
    engine::Ref<CrimeManager> m_CrimeManager; ///< only cities have one
    bool m_IsPoliceman = false;
    // Starts below zero by more than the shot interval, so a first hit at time 0 already counts.
    double m_LastShotTime = -1; ///< game time
};

}
