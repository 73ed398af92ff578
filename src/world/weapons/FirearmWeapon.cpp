/*
 * Runs guns with a clip and a reserve on timers for the next attack, the reload and ammunition
 * used up over time. An attack goes from `OnAttack` to `FireOnce`, which calls the subclass's
 * `OnShoot` for each shot, moves on through the muzzles and pays for the rounds; a later update
 * notices the empty clip and starts the reload. Subclasses whose shots arrive at once can use
 * `FireRay`, which passes a hit on through `Deliver`. `OnInitialize` has to run before any shot,
 * as it fills the muzzle list.
 */
#include "world/weapons/FirearmWeapon.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/HitZone.h"
#include "world/hits/Hits.h"
#include "world/weapons/MuzzleEffect.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/WeaponPart.h"

ENGINE_DESCRIBE(App::FirearmWeapon) {
    ENGINE_FIELD(m_MissleOuters);
    ENGINE_FIELD(m_AttackPosition);
    ENGINE_FIELD(m_LeftHandPosition);
    ENGINE_FIELD(m_MuzzleEffectBlueprintRef);
    ENGINE_FIELD(m_RaycastStart);
    ENGINE_FIELD(m_ReloadSound);
    ENGINE_FIELD(m_ReloadDoneSound);
    ENGINE_FIELD(m_AttackSound);
    ENGINE_FIELD(m_DryFireSound);
    ENGINE_FIELD(m_AdditionalAttackSounds);
}

namespace App {

using engine::Ref;
using engine::Time;
using engine::Vector3;

void FirearmWeapon::OnInitialize() {
    const auto settings = Settings();
    const AmmoSettings& ammo = settings->m_AmmoSettings;
    m_IsInfiniteAmmo = ammo.m_IsInfinite;
    if (!m_AttackPosition) m_AttackPosition = Sceneling();
    // A finite gun starts with an empty clip; unless `SetAmmo` fills it, the first update that
    // finds a reserve starts a reload.
    m_Ammo = m_IsInfiniteAmmo ? std::numeric_limits<int>::max() : 0;
    m_Animator = FindInChildren<engine::Animator>();
    m_NumberOfAttacks = std::max(1, settings->m_NumberOfAttacks);

    m_Outers.Clear();
    AddRangeNotNull(m_Outers, m_MissleOuters);
    // Guarantees at least one entry, without which the index and the modulo in `FireOnce` would
    // fail.
    if (m_Outers.IsEmpty()) m_Outers.Add(m_AttackPosition);
    // The off-hand muzzle joins the same rotation, so with one muzzle in each hand the shots
    // alternate.
    if (OffHandWeapon()) AddNotNull(m_Outers, OffHandWeapon()->ProjectilePosition());

    m_MuzzleEffectsManager = GameplayDirector()->GetManager<MuzzleEffectsManager>();
    m_HasMuzzleEffect = m_MuzzleEffectsManager && m_MuzzleEffectBlueprintRef.IsSet();
    if (m_HasMuzzleEffect) m_MuzzleEffectsManager->Register(m_MuzzleEffectBlueprintRef, m_NumberOfAttacks);
    // At 10 rounds per second a round lasts 0.1 s. A rate of 0 gives an infinite interval, so the
    // timer never runs out and no round is used.
    if (ammo.m_ConsumeOverTime)
        m_AmmoConsumationInterval = ammo.m_ConsumePerSecond > 0 ? 1.0f / float(ammo.m_ConsumePerSecond)
                                                                : std::numeric_limits<float>::infinity();
}

void FirearmWeapon::OnDeinitialize() {
    m_ShotListeners.Clear();
    m_ReloadListeners.Clear();
}

void FirearmWeapon::OnArm() {
    m_OuterIndex = 0;
    m_IsShooting = false;
}

void FirearmWeapon::OnDisarm() {
    StopSafe(m_AudioSource);
    m_IsShooting = false;
    IsIronsight = false;
    m_DryFireSoundTimer = 0;
}

void FirearmWeapon::OnUpdate(float deltaTime) { UpdateReloadState(deltaTime); }

int FirearmWeapon::GetAmmoCommonReserve() const { return Settings()->m_AmmoSettings.m_InitialAmmo; }

void FirearmWeapon::FocusMissileOuterTo(Vector3 target) {
    for (const auto& outer : m_Outers)
        if (outer) outer->LookAt(target);
}

bool FirearmWeapon::IsWeaponReady() const {
    return Time::Now() >= m_NextAttackTime && m_ReloadTimer <= 0 && CanAttack();
}

void FirearmWeapon::OnAttack() {
    if (!IsWeaponReady()) return;
    // During a reload the check above has already returned, so the click is heard only from a gun
    // that is ready but empty.
    if (!HasAmmo()) return PlayDryFireSound();

    NoiseData noise(NoiseType::WeaponShot, Position(), AgentOwner());
    ServiceLocator::SendMessage(MessageID::Noise::Occurred, this, &noise);
    // An attack speed of 0 must end the loop after one pass: the next attack time would not move
    // past now, and the gun would empty itself within the frame.
    do FireOnce();
    while (Settings()->m_AttackSpeed > 0 && IsWeaponReady() && HasAmmo()); // a frame may be longer than two intervals
}

void FirearmWeapon::FireOnce() {
    const bool isPellets = Settings()->m_IsPelletsProjectile;
    for (int shot = 0; shot < m_NumberOfAttacks; ++shot) {
        m_IsShooting = true;
        const Ref<engine::Sceneling> outer = m_Outers[m_OuterIndex];
        m_OuterIndex = (m_OuterIndex + 1) % m_Outers.Count();
        OnShoot(outer);
        PlayAttackSound();
        if (CanPlayAdditionalAttackSound()) PlayRandomAdditionalAttackSound();
        // Pellets share one round: eight of them cost one in total, while eight ordinary shots
        // call `ConsumeAmmo` eight times.
        if (!isPellets) ConsumeAmmo();
        if (m_HasMuzzleEffect && !IsIronsight) SpawnMuzzleEffect(outer->Position(), outer->Forward());
    }
    if (isPellets) ConsumeAmmo();
    // With the trigger held it counts from when this shot was due, or the rate of fire would depend on the frame rate.
    const bool isHeld = Time::Now() - m_NextAttackTime <= Time::Delta();
    // Say the interval is 0.02 s, the frame 0.05 s, and a shot due at 1.00 is fired at 1.03. The
    // next is then due at 1.02, so `OnAttack` fires again at once and stops when the time reaches
    // 1.04. After a longer pause it counts from now, so idle time is not made up for with a burst.
    m_NextAttackTime = (isHeld ? m_NextAttackTime : Time::Now()) + Settings()->m_AttackSpeed;
    m_ShotListeners.Raise();
}

void FirearmWeapon::Deliver(const engine::RayHit& hit, Vector3 direction, bool dealsDamage) {
    const auto zone = hit.collider->FindComponent<HitZone>();
    if (!zone) return;
    HitData data =
        HitData::GetHitData(Ref(this).As<IHitZoneListener<>>(), Settings(), Owner(), IsPlayerOwner(), hit, direction);
    // Zeroed instead of returning early, so that the zone still receives the hit and can call the
    // weapon back.
    if (!dealsDamage) data.AgentDamage = data.VehicleDamage = 0;
    zone->Hit(data);
}

Vector3 FirearmWeapon::FireRay(const Ref<engine::Sceneling>& muzzle, bool dealsDamage) {
    constexpr float Radius = 0.1f; // metres
    // The direction is worked out from the main muzzle whichever one fires, so shots from several
    // muzzles run parallel.
    const engine::Ray ray{muzzle->Position(), GetAttackDir()};
    const engine::RayHit hit =
        engine::Physics::CastSphere(ray.origin, Radius, ray.direction, Range(),
                                    {.layers = GetLayerMask(), .hitsTriggers = false, .without = SparedBy(Owner())});
    if (hit) Deliver(hit, ray.direction, dealsDamage);
    return hit ? hit.point : ray.At(Range());
}

void FirearmWeapon::ConsumeAmmo() {
    if (m_IsInfiniteAmmo) return;
    if (Settings()->m_AmmoSettings.m_ConsumeOverTime) {
        // Exactly 0 means that no round has been started yet. With an interval of 0.1 s and frames
        // of 0.04 s the timer goes 0.06, 0.02, -0.02, so the third call takes a round. What is
        // left of the timer is kept when firing stops.
        if (m_AmmoConsumationTimer == 0) m_AmmoConsumationTimer = m_AmmoConsumationInterval;
        m_AmmoConsumationTimer -= Time::Delta();
        if (m_AmmoConsumationTimer > 0) return;
        m_AmmoConsumationTimer = m_AmmoConsumationInterval;
    }
    RemoveAmmo(1);
}

void FirearmWeapon::UpdateReloadState(float deltaTime) {
    if (m_ReloadTimer > 0) {
        m_ReloadTimer -= deltaTime;
        if (m_ReloadTimer <= 0) FinishReload();
    }
    // A reload that finished just above has normally filled the clip, so this returns; otherwise
    // it starts one without being asked.
    if (m_Ammo != 0 || m_AmmoReserve < 1 || IsReloading()) return;
    m_IsShooting = false;
    m_ReloadTimer = Settings()->m_ReloadDuration;
    OnReloadStart();
    PlayReloadSound();
    m_ReloadListeners.Raise();
    // A duration of 0 has to finish here: the timer would count as not reloading, and each update
    // would start over without loading anything.
    if (m_ReloadTimer <= 0) FinishReload();
}

void FirearmWeapon::FinishReload() {
    // The countdown usually ends slightly below 0, which `IsReloading` would still take for a
    // reload.
    m_ReloadTimer = 0;
    // The clip is empty here, unless a cached gun was refilled for a new owner in the middle of a reload.
    const int loaded = std::clamp(GetClipSize() - m_Ammo, 0, std::max(0, m_AmmoReserve));
    // With an empty clip of 30, a reserve of 90 becomes 60, and a reserve of 12 loads 12 and
    // becomes 0. A clip that is already overfull loads nothing.
    m_AmmoReserve -= loaded;
    m_Ammo += loaded;
    PlaySound(m_ReloadDoneSound);
    OnReloadDone();
}

Vector3 FirearmWeapon::GetAttackDir() const {
    const auto& aim = VirtualTarget();
    if (!IsPlayerOwner() || !aim) return m_AttackPosition->Forward();
    // So far behind the hit point that the shot goes on into what is there. Nearby it must be less, or a shot at
    // somebody who lies would end in the ground before him.
    constexpr float Farthest = 2, Share = 0.1f; // metres, and of the way
    const engine::Ray ray = aim->Aim();
    // A hit 5 m away is moved 0.5 m further along the aim, one 50 m away by the full 2 m; the cap
    // takes over at 20 m.
    const float behind = std::min(Farthest, Share * Distance(m_AttackPosition->Position(), aim->Hit().point));
    const Vector3 target = aim->Hitting ? aim->Hit().point + ray.direction * behind : ray.At(Range());
    return (target - m_AttackPosition->Position()).Unit();
}

void FirearmWeapon::SetAnimationTrigger(engine::Name trigger) {
    if (m_Animator) m_Animator->SetTrigger(trigger);
}

void FirearmWeapon::PlayDryFireSound() {
    if (Time::Now() < m_DryFireSoundTimer || !m_DryFireSound) return;
    PlaySound(m_DryFireSound);
    // With the trigger held this is asked for again and again, so the next click waits until the
    // clip has played out.
    m_DryFireSoundTimer = Time::Now() + m_DryFireSound->Length();
}

void FirearmWeapon::PlayRandomAdditionalAttackSound() { PlaySound(GetRandomElement(m_AdditionalAttackSounds, false)); }

void FirearmWeapon::SpawnMuzzleEffect(Vector3 position, Vector3 direction) {
    if (const auto flash = m_MuzzleEffectsManager->GetInstance(m_MuzzleEffectBlueprintRef))
        flash->Spawn(position, direction);
}

}
