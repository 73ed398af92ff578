#pragma once
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/weapons/WeaponAdapter.h"

namespace App {

/// A shower of gifts that loops while it is active and runs out afterwards.
class GiftEmitterGameplayEffect final : public GameplayEffect {
    ENGINE_TYPE(GiftEmitterGameplayEffect)
public:
    /// False from the moment a delayed switch-off starts.
    bool IsActive() const { return m_IsActive; }
    void SetLoop(bool isLoop);
    void DeactiveLoop() { SetLoop(false); }
    /// Cancels a delayed switch-off.
    void StopTimer() { timer.Stop(); }

private:
    void OnActivate() override;
    void OnDeActivate() override;
    void OnDeActivate(float) override { m_IsActive = false; }

    bool m_IsActive = false;
};

/// A harmless weapon: each burst of fire plays one of its gift effects, chosen at random.
class SleightGiftEmitterWeapon final : public WeaponAdapter {
    ENGINE_TYPE(SleightGiftEmitterWeapon)
public:
    void Shoot() override;
    int GetAmmo() const override;
    int GetAmmoReserve() const override { return 1; }
    int GetClipSize() const override { return 1; }
    int GetAmmoCommonReserve() const override;
    bool Shooting() const override { return !IsStopShooting(); }

private:
    void OnUpdate(float deltaTime) override;
    bool IsStopShooting() const;
    void TryDeactiveEffect();
    void ActivateRandomEffect();

    engine::List<engine::Ref<GiftEmitterGameplayEffect>> m_Particles; ///< children of the weapon
    float m_ShootDelay = 0.5f;                                        ///< seconds without a shot that end a burst
    float m_DeactiveDelay = 3;                                        ///< seconds from then until the effect is hidden
    double m_LastAttackTime = 0;                                      ///< game time; 0 before the first shot
    engine::Ref<GiftEmitterGameplayEffect> m_CurrentGameplayEffect;
};

}
