#pragma once
#include "engine/core/Event.h"
#include "world/characters/AgentComponent.h"
#include "world/population/IResetable.h"
#include "world/vehicles/IVehicleComponent.h"
#include <source_location>

namespace engine {
class Payload;
}

namespace App {

class Armor;
class IDamageBlocker;

/// The hit points of whatever can be hurt: characters, vehicles, props. All damage goes through here, and only here
/// somebody dies. Without an owner it initialises itself at its first use.
class Health : public BaseBehaviour,
               public IResetable,
               public IRepairable,
               public IVehicleComponent,
               public IAgentComponent {
    ENGINE_TYPE(Health)
public:
    using DamageEvent = engine::Event<float, DamageTypes, const engine::Ref<engine::Sceneling>&, float>;
    using DieEvent =
        engine::Event<const engine::Ref<Health>&, const engine::Ref<engine::Sceneling>&, DamageTypes, float>;

    /// Those that leave a wound.
    static constexpr std::array WasShotDamageTypes{
        DamageTypes::Shot,        DamageTypes::Laser,     DamageTypes::Burn,   DamageTypes::Acid,
        DamageTypes::Electricity, DamageTypes::Explosion, DamageTypes::Ability};

    /// `aggressor` may be null. `weapon` is a `GunType` or an `Ability` if the damage may count for a challenge. The
    /// log tells what hurts the player, with the place in the code that calls this.
    void ApplyDamage(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor,
                     const engine::Payload& weapon, float crimeMultiplier,
                     std::source_location cause = std::source_location::current());
    /// For characters only.
    void ApplyDamageFromPlayer(float damage, DamageTypes kind);
    /// At once, ignoring all protection. Not for bosses.
    void Kill(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind, float crimeMultiplier,
              std::source_location cause = std::source_location::current());
    /// Crush damage. Only a critical one kills: else 40 % of all hit points are left.
    void Squash(bool isCritical, DamageTypes kind, std::source_location cause = std::source_location::current());
    /// Not the dead.
    void Heal(float amount);
    void HealToMaximum() { Heal(MaxHealth()); }
    /// Also revives: sets this fraction of all hit points.
    void ResetHealth(float fraction);
    void ResetStates() override;

    bool Dead();
    float GetCurrentHealth(); ///< 0..1
    float GetCurrentHealthNumeric();
    float MaxHealth() const { return GetMaxHealth(); }
    void SetMaxHealth(float value) { maxHealth = value; }
    /// Less than so many seconds ago.
    bool AttackedRecently(float interval) const;
    bool IsBlockingDamage(float damage) const;
    const engine::Ref<engine::Sceneling>& GetTargetBone(); ///< to aim at

    // Listeners are called latest first.
    DamageEvent& OnDamage() { return onDamageListeners; } ///< damage that was left, kind, aggressor, crime multiplier
    DieEvent& OnDie() { return onDieListeners; }          ///< this, killer, kind, crime multiplier
    engine::Event<>& OnResetHeal() { return onResetHealListeners; }

    void Init();
    /// Drops all listeners.
    void Deinitialize() override;

    AgentComponentInitOrder InitOrder() const override { return AgentComponentInitOrder::LowPriority; }
    bool IsSupported(const engine::Ref<App::Agent>&) override { return true; }
    void Initialize(const engine::Ref<App::Agent>&) override { Init(); }
    void Initialize(const engine::Ref<VehicleComponents>&) override { Init(); }
    void Spawned() override {}
    void Respawned() override {}
    void Despawned() override {}
    void Died(const engine::Ref<engine::Sceneling>&, DamageTypes) override {}
    void Resurrected() override {}
    void Spawn() override {}
    void Despawn() override {}
    void Repair() override { ResetHealth(1); }

    DamageTypes DeathDamageType{}; ///< `None` until it dies
    bool IsLaserImmunity = false;
    bool IsBoss = false;
    bool IsSquashed = false;
    bool WasShot = false;
    engine::Ref<App::Agent> Agent; ///< nobody for vehicles and props

protected:
    virtual void ApplyDamage_Internal(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor,
                                      const engine::Payload& weapon, float crimeMultiplier);

private:
    float GetMaxHealth() const;
    float Resisted(float damage, DamageTypes kind) const;
    void Die(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind, float crimeMultiplier);
    void CountDeath(DamageTypes kind);
    void CountForChallenges(const engine::Payload& weapon);
    void TryReportAgentDead(const engine::Ref<engine::Sceneling>& killer);

    float maxHealth = 500;
    engine::Ref<IDamageBlocker> damageBlocker;
    engine::Ref<Armor> armor;
    engine::Ref<engine::Sceneling> targetBone;
    float currentHealth = 0;    ///< dead at exactly 0
    double lastDamageTime = -1; ///< game time; -1 is never
    bool initialized = false;
    int m_Deaths = 0; ///< so far
    DamageEvent onDamageListeners;
    DieEvent onDieListeners;
    engine::Event<> onResetHealListeners;
};

}
