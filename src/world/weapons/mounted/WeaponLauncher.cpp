/*
 * Fires missiles in timed shots, and runs the lock-on, reload and on-screen marks of a mounted or
 * held launcher. Shoot fires every shot that is due through FireOnce, which aims, moves the
 * schedule on, spends ammunition and spawns the missiles. OnUpdate picks or drops the target and
 * refills Ammo, but only while OnActive is set, which WeaponController does for the current
 * weapon. The aim found by a shot feeds the next lock-on and the crosshair drawn in OnLateFrame,
 * and the target found there is handed to later missiles.
 */
#include "world/weapons/mounted/WeaponLauncher.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/melee/LimbController.h"
#include "world/hits/Hits.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/RayShoot.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/WeaponPair.h"
#include "world/weapons/WeaponPart.h"
#include "world/weapons/WeaponPartBase.h"

ENGINE_DESCRIBE(App::WeaponLauncher) {
    ENGINE_FIELD(TargetTag);
    ENGINE_FIELD(ShowCrosshair);
    ENGINE_FIELD(isAutomat);
    ENGINE_FIELD(range);
    ENGINE_FIELD(attackPosition);
    ENGINE_FIELD(leftHandPosition);
    ENGINE_FIELD(MissileOuter);
    ENGINE_FIELD(Missile);
    ENGINE_FIELD(IgnoreTag);
    ENGINE_FIELD(RigidbodyProjectile);
    ENGINE_FIELD(ForceShoot);
    ENGINE_FIELD(NumBullet);
    ENGINE_FIELD(impactParticlesDensity);
    ENGINE_FIELD(FireRate);
    ENGINE_FIELD(Spread);
    ENGINE_FIELD(semiAutoShotCount);
    ENGINE_FIELD(semiAutoTimePause);
    ENGINE_FIELD(Ammo);
    ENGINE_FIELD(AmmoMax);
    ENGINE_FIELD(AmmoReserve);
    ENGINE_FIELD(AmmoCommonReserve);
    ENGINE_FIELD(InfinityAmmo);
    ENGINE_FIELD(ReloadTime);
    ENGINE_FIELD(TorqueObject);
    ENGINE_FIELD(TorqueSpeedAxis);
    ENGINE_FIELD(OnScreenAiming);
    ENGINE_FIELD(MaxAimRange);
    ENGINE_FIELD(Seeker);
    ENGINE_FIELD(DistanceLock);
    ENGINE_FIELD(TimeToLock);
    ENGINE_FIELD(AimDirection);
    ENGINE_FIELD(ShowHUD);
    ENGINE_FIELD(CrosshairTexture);
    ENGINE_FIELD(TargetLockOnTexture);
    ENGINE_FIELD(TargetLockedTexture);
    ENGINE_FIELD(Shell);
    ENGINE_FIELD(ShellLifeTime);
    ENGINE_FIELD(ShellOuter);
    ENGINE_FIELD(ShellOutForce);
    ENGINE_FIELD(Muzzle);
    ENGINE_FIELD(MuzzleLifeTime);
    ENGINE_FIELD(SoundGun);
    ENGINE_FIELD(SoundReloading);
    ENGINE_FIELD(SoundReloaded);
    ENGINE_FIELD(takeWeaponClip);
    ENGINE_FIELD(weaponAnimator);
    ENGINE_FIELD(pairWeapon);
    ENGINE_FIELD(CutLimbGun);
    ENGINE_FIELD(ChanceToCutLimb);
    ENGINE_FIELD(cutPower);
    type.Order(engine::Hook::LateFrame, 1000); // marks follow the camera, which moves in late frames too
}

namespace App {

using engine::Random, engine::Ref, engine::Time, engine::Vector3;

void WeaponLauncher::OnInitialize() {
    AddRangeNotNull(projectilePositions, MissileOuter);
    // The off-hand weapon's muzzle joins the same list, so FireOnce gives it a turn after the
    // launcher's own.
    if (OffHandWeapon()) AddNotNull(projectilePositions, OffHandWeapon()->ProjectilePosition());
    dispersion = Spread;
}

void WeaponLauncher::SetOwner_Internal(const Ref<engine::Sceneling>& owner) {
    WeaponAdapter::SetOwner_Internal(owner);
    if (owner) aimingController = owner->FindComponent<AimingController>();
}

void WeaponLauncher::OnWeaponAssigned(const Ref<Agent>& owner) {
    // An owner other than the player gets 4 more spread, which LaunchMissile turns into up to 0.04
    // more offset on each axis.
    dispersion = Spread + (AgentExtensions::IsPlayer(owner) ? 0 : 4);
}

void WeaponLauncher::OnFirstFrame() {
    // The owner is left out of the aiming casts and passed on to missiles, so the root object
    // stands in when none was assigned.
    if (!Owner()) SetOwner(Sceneling()->Root());
    aimingController = Owner()->FindComponent<AimingController>();
    m_AudioSource = Sceneling()->FindOrAdd<engine::AudioSource>();
}

void WeaponLauncher::OnObjectEnabled() {
    // Only starts the delay; OnUpdate plays the clip when it has passed.
    if (takeWeaponClip) takeWeaponTimer.Run(0.15f);
}

void WeaponLauncher::OnObjectDisabled() {
    if (pairWeapon) SetActiveSafe(pairWeapon->gun, false);
    takeWeaponTimer.Stop();
    m_Overlay.Clear();
}

void WeaponLauncher::FocusMissileOuterTo(Vector3 point) {
    // Turns only the muzzle whose turn is next. Missiles fly along its forward direction, so this
    // has to be called before the shot.
    if (!projectilePositions.IsEmpty()) projectilePositions[currentOuter]->LookAt(point);
}

void WeaponLauncher::Shoot() {
    if (InfinityAmmo) Ammo = 1;
    if (!IsReadyToFire()) return SetShootAnimation(true);
    while (IsReadyToFire() && TakeBurstShot()) {
        FireOnce();
        // At a zero FireRate, a shot that came due within this frame leaves nextFireTime where it
        // was. The launcher would stay ready, and the loop would go on for as long as ammunition
        // lasted.
        if (FireRate <= 0) break; // else a frame may be longer than two intervals
    }
}

bool WeaponLauncher::IsReadyToFire() const {
    // A shot is due one FireRate after nextFireTime, and FireOnce has already put nextFireTime one
    // FireRate past the shot before. Shots are therefore two FireRates apart: 0.2 s at a FireRate
    // of 0.1.
    return (InfinityAmmo || Ammo > 0) && Time::Now() > nextFireTime + FireRate;
}

void WeaponLauncher::FireOnce() {
    // Shoot refills only once per call, and its loop may fire again after the count has dropped to
    // 0.
    if (InfinityAmmo) Ammo = 1;
    // CutLimbs reads the AimObject found here, so the aim has to be refreshed first.
    rayAiming();
    CutLimbs();
    // With the trigger held it counts from when this shot was due, or the rate of fire would depend on the frame rate.
    const double due = nextFireTime + FireRate;
    // With FireRate 0.1 and nextFireTime 10.0, the shot is due at 10.1. Fired at 10.11 in a frame
    // of 0.016 s, it is less than a frame late, so nextFireTime becomes 10.2 and the next shot is
    // due at 10.3. Fired at 12.0, it counts from now instead, or the idle time would be made up
    // with a volley.
    nextFireTime = (Time::Now() - due <= Time::Delta() ? due : Time::Now()) + FireRate;
    // Each shot brings the barrel back to full spin, which OnUpdate then lets run down.
    torqueTemp = TorqueSpeedAxis;
    --Ammo;

    const Ref<engine::Sceneling> outer =
        projectilePositions.IsEmpty() ? Sceneling() : projectilePositions[currentOuter];
    // Flashes whose lifetime has ended leave empty references, which would otherwise pile up
    // during long fire.
    muzzles.RemoveAll([](const auto& flash) { return !flash; });
    if (Muzzle)
        muzzles.Add(SpawnTimed(Muzzle, outer->Position(), outer->Rotation(), MuzzleLifeTime, {.parent = outer}));
    for (int index = 0; index < NumBullet && Missile; ++index) LaunchMissile(outer, index);
    if (Shell) EjectShell();
    PlayRandom(m_AudioSource, SoundGun);
    // Advances only after the flash, the missiles and the shell have used the same index. Two
    // muzzles alternate 0, 1, 0.
    if (!projectilePositions.IsEmpty()) currentOuter = (currentOuter + 1) % projectilePositions.Count();
    m_ShotListeners.Raise();
    SetShootAnimation(true);
}

bool WeaponLauncher::TakeBurstShot() {
    if (semiAutoShotCount <= 0) return true;
    if (Time::PhysicsNow() < semiAutoTimePauseActual) return false;
    // With a count of 3, three calls each take a shot. The fourth finds none left, starts the
    // pause, refills the count to 3 and refuses, as do further calls until the pause is over.
    if (semiAutoShotCountActual >= 1) {
        semiAutoShotCountActual -= 1;
        return true;
    }
    semiAutoTimePauseActual = Time::PhysicsNow() + semiAutoTimePause;
    semiAutoShotCountActual = semiAutoShotCount;
    return false;
}

void WeaponLauncher::LaunchMissile(const Ref<engine::Sceneling>& outer, int index) {
    // A dispersion of 2 shifts each axis by up to 0.02 either way, roughly one degree off the
    // muzzle's forward direction.
    const auto scatter = [this] { return Random::Range(-dispersion, dispersion) / 100; };
    const Vector3 direction = outer->Forward() + Vector3{scatter(), scatter(), scatter()};
    const auto& pooler = GameplayDirector()->SmartPooler();
    // Turned before its scripts run, so that an instant ray scatters too.
    const auto missile = pooler->Pop(Missile, outer->Position(), engine::Quaternion::Look(direction));
    if (const auto damage = missile->FindComponent<DamageBase>()) {
        // Owner and tags are filled in before Initialize and, for a ray, ForceUpdate run, so that
        // both find them in place.
        damage->smartPooler = pooler;
        damage->SetOwner(Owner());
        damage->TargetTag = TargetTag;
        damage->IgnoreTag = IgnoreTag;
        // Thins out the impact particles of a multi-missile shot: with a density of 3 and 8
        // missiles, only 0, 3 and 6 emit them. The maximum keeps a density of 0 from dividing by
        // zero.
        damage->emitImpactParticles = index % std::max(1, impactParticlesDensity) == 0;
        damage->Initialize(this);
        if (const auto ray = damage.As<RayShoot>()) ray->ForceUpdate();
    }
    if (const auto mover = missile->FindComponent<WeaponPartBase>()) {
        mover->Owner = Owner();
        // A MoverMissile steers by this; while it is empty, the missile flies straight on.
        mover->Target = target;
        mover->TargetTag = TargetTag;
        mover->IgnoreTag = IgnoreTag;
    }
    if (const auto body = RigidbodyProjectile ? missile->FindComponent<engine::Body>() : nullptr) {
        // The missile starts with the carrier's velocity, so a shot from a moving vehicle does not
        // lag behind it.
        if (const auto carrier = Owner() ? Owner()->FindComponent<engine::Body>() : nullptr)
            body->SetVelocity(carrier->Velocity());
        body->AddForce(direction * ForceShoot);
    }
}

void WeaponLauncher::EjectShell() const {
    // There may be fewer ports than muzzles, hence the modulo: with two ports, muzzle 3 ejects
    // from port 1.
    const Ref<engine::Sceneling> port =
        ShellOuter.IsEmpty() ? Sceneling() : ShellOuter[currentOuter % ShellOuter.Count()];
    const auto shell = Shell->Instantiate(
        port->Position(), engine::Quaternion::AngleAxis(Random::Range(0.0f, 360.0f), Random::OnUnitSphere()));
    shell->Destroy(ShellLifeTime);
    if (const auto body = shell->FindComponent<engine::Body>()) body->AddForce(port->Forward() * float(ShellOutForce));
}

void WeaponLauncher::rayAiming() {
    // Until OnUpdate has found a camera, the previous aim is kept.
    if (OnScreenAiming && !CurrentCamera) return;
    const engine::Ray ray = OnScreenAiming ? CurrentCamera->ScreenRay(engine::Input::Pointer().position)
                                           : engine::Ray{Position(), Sceneling()->Forward()};
    const engine::RayHit hit =
        engine::Physics::CastRay(ray.origin, ray.direction, float(MaxAimRange), {.without = Owner()});
    // A miss aims at the far end of the ray and forgets the object. A hit on something with the
    // missile's own tag changes nothing, so missiles already in flight do not become the aim.
    if (!hit) {
        AimPoint = ray.At(float(MaxAimRange));
        AimObject = {};
    } else if (Missile && hit.collider->Sceneling()->Tag() != Missile->Root()->Tag()) {
        AimPoint = hit.point;
        AimObject = hit.collider->Sceneling();
    }
}

void WeaponLauncher::CutLimbs() {
    if (!CutLimbGun || !AimObject || !Owner() || Owner()->Layer() != Layers::Player ||
        ChanceToCutLimb <= Random::Value())
        return;
    const engine::Ray ray = VirtualTarget()->Aim();
    // The aim's own height is replaced by a small fixed lift, so the limb flies off mostly
    // sideways however steep the shot is.
    const Vector3 force = Vector3{ray.direction.x, 0.05f, ray.direction.z} * cutPower;
    const int count = engine::Physics::CastRay(PhysicsUtils::HitList, ray.origin, ray.direction, float(MaxAimRange),
                                               {.without = Owner()});
    // The list is a shared buffer, in which only the first count entries belong to this cast. The
    // first limb that is cut ends the search, so one shot takes at most one.
    for (const engine::RayHit& hit : PhysicsUtils::HitList.Span().first(count))
        if (CutLimb(hit.collider, Owner(), force)) return;
}

void WeaponLauncher::OnUpdate(float deltaTime) {
    if (takeWeaponTimer.Done()) {
        takeWeaponTimer.Stop();
        PlaySound(takeWeaponClip);
    }
    if (!CurrentCamera) CurrentCamera = engine::Camera::Main();
    if (pairWeapon) SetActiveSafe(pairWeapon->gun, true);
    if (OnActive) {
        if (TorqueObject) {
            TorqueObject->Rotate(torqueTemp * deltaTime);
            // Takes off a share equal to the frame time, so a frame of 0.02 s removes 2 percent of
            // the spin.
            torqueTemp = engine::Lerp(torqueTemp, {}, deltaTime);
        }
        UpdateLockOn();
        UpdateReload();
    }
    SetReloadAnimation(Reloading);
    // Stays on until the next shot is due, so the animation does not flicker between the shots of
    // a held trigger.
    SetShootAnimation(Time::Now() < nextFireTime + FireRate);
    // The exchange stores the present aiming state and yields the one from the last frame; flashes
    // are removed whenever the two differ.
    if (aimingController &&
        std::exchange(IsAimingLastFrame, aimingController->IsAiming()) != aimingController->IsAiming())
        DisableMuzzles();
}

float WeaponLauncher::AimCosine(const Ref<engine::Sceneling>& object) const {
    // Gives 1 for an object straight ahead and 0 for one at right angles. An AimDirection of 0.8
    // therefore admits about 37 degrees to either side.
    return Dot((object->Position() - Position()).Unit(), Sceneling()->Forward());
}

static bool IsDead(const Ref<engine::Sceneling>& object) {
    const auto health = HealthOf(object);
    // An object without a Health never counts as dead, so it can be locked on to as well.
    return health && health->Dead();
}

bool WeaponLauncher::IsCandidate(const Ref<engine::Sceneling>& object) const {
    return object != Owner() && !IsDead(object) && AimCosine(object) >= AimDirection &&
           Distance(object->Position(), Position()) < DistanceLock;
}

const WeaponLauncher::Objects& WeaponLauncher::FindTagged(engine::Name tag) {
    // The result is one reused list that the next call overwrites, so callers finish with it
    // before asking for another tag.
    m_Tagged.Clear();
    engine::Scenes::FindAllByTag(tag, m_Tagged);
    return m_Tagged;
}

void WeaponLauncher::UpdateLockOn() {
    const auto distanceTo = [this](const Ref<engine::Sceneling>& object) {
        return Distance(object->Position(), Position());
    };
    // The search goes on while a target is held, so the lock can pass to a nearer candidate.
    // TimeToLock is waited out only after an Unlock.
    if (Seeker && Time::Now() > timetolockcount + TimeToLock) {
        for (const engine::Name tag : TargetTag) {
            // What the last shot's aim hit takes precedence over the nearest candidate of its tag.
            // Its angle is not tested here, but the check at the end drops it in the same frame if
            // it lies outside the cone.
            if (AimObject && AimObject->IsActive() && AimObject->Tag() == tag && !IsDead(AimObject)) {
                if (distanceTo(AimObject) < DistanceLock) target = AimObject;
                continue;
            }
            // The comparison starts anew for each tag, so a candidate of a later tag replaces one
            // of an earlier tag even when it is farther away.
            float best = std::numeric_limits<float>::max();
            for (const auto& object : FindTagged(tag)) {
                if (!IsCandidate(object) || distanceTo(object) >= best) continue;
                target = object;
                best = distanceTo(object);
            }
        }
    }
    if (target && (!target->IsActive() || IsDead(target) || distanceTo(target) > DistanceLock ||
                   AimCosine(target) <= AimDirection))
        Unlock();
}

void WeaponLauncher::Unlock() {
    // Restarts the TimeToLock wait as well as dropping the target.
    timetolockcount = Time::Now();
    target = {};
}

void WeaponLauncher::UpdateReload() {
    if (Reloading) {
        DisableMuzzles();
        const float left = float(reloadTimeTemp + ReloadTime - Time::Now());
        // Runs from 1 down to 0: with a ReloadTime of 2 s, it is 0.75 half a second after the
        // start. The division happens only while time is left, which a zero ReloadTime never
        // gives.
        ReloadingProcess = left > 0 ? left / ReloadTime : 0;
        if (left > 0) return;
        Reloading = false;
        // A reload also restores a full burst.
        semiAutoShotCountActual = semiAutoShotCount;
        PlaySound(SoundReloaded);
        // A reserve of 50 with a maximum of 30 loads 30 and leaves 20; a reserve of 12 loads 12
        // and leaves 0.
        Ammo = std::min(AmmoReserve, AmmoMax);
        AmmoReserve -= Ammo;
        return;
    }
    const bool isRequested = AgentExtensions::IsPlayer(AgentOwner()) && AmmoReserve > 0 &&
                             ServiceLocator::GetInput()->ReloadWeapon.GetButtonDown();
    if (Ammo >= 1 && !isRequested) return;
    // With neither ammunition nor reserve, this runs every frame and keeps restarting the wait, so
    // no lock is gained.
    Unlock();
    if (AmmoReserve <= 0) return;
    Reloading = true;
    reloadTimeTemp = Time::Now();
    PlaySound(SoundReloading);
    m_ReloadListeners.Raise();
}

void WeaponLauncher::DisableMuzzles() {
    for (const auto& flash : muzzles)
        if (flash) ReturnOrDestroy(flash.Get());
    muzzles.Clear();
}

void WeaponLauncher::SetShootAnimation(bool isOn) const {
    static const engine::Name shoot("shoot");
    if (weaponAnimator) weaponAnimator->SetBool(shoot, isOn);
}

void WeaponLauncher::SetReloadAnimation(bool isOn) const {
    static const engine::Name reload("reload");
    if (weaponAnimator) weaponAnimator->SetBool(reload, isOn);
}

void WeaponLauncher::OnLateFrame(float) {
    m_Overlay.Begin();
    if (OnActive && CurrentCamera) {
        if (Seeker && ShowHUD) {
            if (target) DrawTargetLockon(target, true);
            for (const engine::Name tag : TargetTag)
                for (const auto& object : FindTagged(tag))
                    if (IsCandidate(object)) DrawTargetLockon(object, false);
        }
        DrawCrosshair();
    }
    m_Overlay.End();
}

void WeaponLauncher::DrawTargetLockon(const Ref<engine::Sceneling>& object, bool isLocked) {
    const auto eye = CurrentCamera->Sceneling();
    // Skips objects 60 degrees or more off the camera's view direction, which includes those
    // behind it, where a projected pixel would mislead.
    if (Dot(eye->Forward(), (object->Position() - eye->Position()).Unit()) <= 0.5f) return;
    const Vector3 pixel = CurrentCamera->WorldToScreen(object->Position());
    m_Overlay.DrawTexture(isLocked ? TargetLockedTexture : TargetLockOnTexture, {pixel.x, pixel.y});
    // The cast drops the fraction, so 12.9 metres reads as 12m.
    if (isLocked)
        m_Overlay.DrawLabel(object->Name() + " " + std::to_string(int(Distance(object->Position(), Position()))) + "m.",
                            {pixel.x + 40, pixel.y});
}

void WeaponLauncher::DrawCrosshair() {
    if (!ShowCrosshair) return;
    // Closes a fifth of the gap per frame to smooth the movement: from 100 towards 200 it goes to
    // 120 and then 136.
    crosshairPos += (CurrentCamera->WorldToScreen(AimPoint) - crosshairPos) / 5;
    if (crosshairPos.z > 0) m_Overlay.DrawTexture(CrosshairTexture, {crosshairPos.x, crosshairPos.y});
}

}
