/*
 * Groups shots into bursts by the time between them and plays one random effect per burst. Shoot
 * starts an effect if the previous burst is over and then stamps the time; OnUpdate watches that
 * stamp and fades the effect out once the pause exceeds m_ShootDelay.
 */
#include "world/weapons/mounted/SleightGiftEmitterWeapon.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"

ENGINE_DESCRIBE(App::GiftEmitterGameplayEffect) {}
ENGINE_DESCRIBE(App::SleightGiftEmitterWeapon) {
    ENGINE_FIELD(m_Particles);
    ENGINE_FIELD(m_ShootDelay);
    ENGINE_FIELD(m_DeactiveDelay);
}

namespace App {

void GiftEmitterGameplayEffect::SetLoop(bool isLoop) {
    for (const auto& system : particles) system->m_Loops = isLoop;
}

void GiftEmitterGameplayEffect::OnActivate() {
    SetLoop(true);
    m_IsActive = true;
}

void GiftEmitterGameplayEffect::OnDeActivate() {
    // DeactiveLoop turned looping off for the fade, so it is turned back on here.
    SetLoop(true);
    m_IsActive = false;
}

int SleightGiftEmitterWeapon::GetAmmo() const {
    return Settings()->m_AmmoSettings.m_IsInfinite ? std::numeric_limits<int>::max() : GetAmmoCommonReserve();
}

int SleightGiftEmitterWeapon::GetAmmoCommonReserve() const { return Settings()->m_AmmoSettings.m_InitialAmmo; }

bool SleightGiftEmitterWeapon::IsStopShooting() const {
    // With a delay of 0.5 s, shots 0.3 s apart belong to one burst, while a shot 0.6 s after the
    // last begins another.
    return m_LastAttackTime == 0 || engine::Time::Now() - m_LastAttackTime > m_ShootDelay;
}

void SleightGiftEmitterWeapon::Shoot() {
    // Has to be tested before the stamp below, after which no burst would look finished.
    if (IsStopShooting()) ActivateRandomEffect();
    m_LastAttackTime = engine::Time::Now();
}

void SleightGiftEmitterWeapon::OnUpdate(float) {
    if (IsStopShooting()) TryDeactiveEffect();
}

void SleightGiftEmitterWeapon::ActivateRandomEffect() {
    TryDeactiveEffect();
    m_CurrentGameplayEffect = GetRandomElement(m_Particles);
    if (!m_CurrentGameplayEffect) return;
    m_CurrentGameplayEffect->StopTimer();     // it may still be fading from an earlier burst
    m_CurrentGameplayEffect->SetActive(true); // or it would not find its particles
    m_CurrentGameplayEffect->Initialize([](const engine::Ref<GameplayEffect>&) {});
    m_CurrentGameplayEffect->Activate({}, {}, true);
}

void SleightGiftEmitterWeapon::TryDeactiveEffect() {
    // OnUpdate comes here every frame between bursts. IsActive turns false as the delayed
    // switch-off starts, so the delay is not started again each frame.
    if (!m_CurrentGameplayEffect || !m_CurrentGameplayEffect->IsActive()) return;
    m_CurrentGameplayEffect->DeactiveLoop();
    m_CurrentGameplayEffect->Deactivate(m_DeactiveDelay);
}

}
