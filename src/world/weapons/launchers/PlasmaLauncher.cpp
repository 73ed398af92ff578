/*
 * Fires plasma balls from a fixed set that the launcher carries and uses again. GetBullet picks an
 * inactive ball, Activate detaches it and sends it off, and OnHit turns it into a burst and
 * reports the blast to the launcher. Three seconds later DisableExplosion makes it inactive and a
 * child of the launcher again, which frees it for another shot. A launcher that deinitialises
 * calls its balls back early through OnDeinitialized.
 */
#include "world/weapons/launchers/PlasmaLauncher.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "world/hits/Hits.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::PlasmaLauncher) { ENGINE_FIELD(bullets); }
ENGINE_DESCRIBE(App::PlasmaLauncherBullet) {
    ENGINE_FIELD(maximumDistance);
    ENGINE_FIELD(lifeTime);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(explosion);
    ENGINE_FIELD(explosionScale);
    ENGINE_FIELD(rocket);
}

namespace App {

using engine::Ref, engine::Vector3;

void PlasmaLauncher::OnDeinitialize() {
    BlastLauncher::OnDeinitialize();
    OnDeinitialized.Raise();
}

Ref<PlasmaLauncherBullet> PlasmaLauncher::GetBullet() const {
    // A ball stays active through its flight and its burst, so it can't be picked again before
    // DisableExplosion. When all are busy the result is null and the shot launches nothing.
    const auto* idle = bullets.Find([](const Ref<engine::Sceneling>& ball) { return ball && !ball->IsActiveSelf(); });
    return idle ? (*idle)->FindComponent<PlasmaLauncherBullet>() : nullptr;
}

void PlasmaLauncher::OnShoot(const Ref<engine::Sceneling>&) {
    if (const auto ball = GetBullet()) ball->Activate();
}

void PlasmaLauncher::ThrowAndDecreaseHealth(GravityTarget& target, const Push& push) {
    const Ref<engine::Sceneling> object = target.Owner();
    target.Throw(push.direction, push.force);
    Tumble(target);
    // The share falls with distance: halfway to the radius, a force multiplier of 0.8 gives 0.8 *
    // 0.5 = 0.4 of the damage.
    Hurt(object, push.force * push.falloff);
}

void PlasmaLauncherBullet::Initialize() {
    // Runs on the first launch, while the ball is still a child of the launcher; after Activate
    // has detached it the parent could not be found.
    plasmaLauncher = Sceneling()->Parent()->FindComponent<PlasmaLauncher>();
    plasmaLauncher->OnDeinitialized.Add(this, &PlasmaLauncherBullet::Weapon_OnDeinitialize);
    // Kept because OnHit scales the burst anew each time. Multiplying the current scale instead
    // would make it grow with every shot.
    m_BurstScale = explosion->LocalScale();
}

void PlasmaLauncherBullet::Activate() {
    if (!plasmaLauncher) Initialize();
    const auto muzzle = plasmaLauncher->AttackPosition();
    fireVector = plasmaLauncher->VirtualTarget()->DirectionFrom(muzzle->Position(), muzzle->Forward());
    const auto ball = Sceneling();
    ball->SetPosition(muzzle->Position());
    // Cleared before detaching, so the rotation is relative to the launcher.
    ball->SetLocalRotation({});
    ball->SetParent({});
    elapsedTime = distance = 0;
    isHitted = false;
    FindComponent<engine::Collider>()->SetEnabled(true);
    ball->SetActive(true);
    rocket->SetActive(true);
    IgnoreCollisions(ball, plasmaLauncher->Owner());
}

void PlasmaLauncherBullet::OnFrame(float deltaTime) {
    elapsedTime += deltaTime;
    if (elapsedTime >= lifeTime) OnHit();
}

void PlasmaLauncherBullet::UpdateProjectile(float deltaTime) {
    if (isHitted) return;
    const float step = speed * deltaTime;
    distance += step;
    // Tested before moving, so the ball bursts where the previous step left it. With a limit of
    // 100, a ball at 99.5 with a step of 1 goes no further.
    if (distance >= maximumDistance)
        OnHit();
    else
        Sceneling()->Translate(fireVector * step, false);
}

void PlasmaLauncherBullet::OnContactEnter(const engine::Contact& contact) {
    // A contact without points gives no place for a dent, but still bursts the ball.
    if (!isHitted && !contact.points.empty()) {
        const Vector3 point = contact.points.front().point;
        Dent(contact.collider, (point - Sceneling()->Position()).Unit(), point);
    }
    OnHit();
}

void PlasmaLauncherBullet::OnHit() {
    // Lifetime, distance and contacts can all end the flight, and OnFrame goes on calling during
    // the burst. Only the first call gets past here, so there is one blast per shot.
    if (std::exchange(isHitted, true)) return;
    // The burst stays where it is, and nothing bumps into it.
    FindComponent<engine::Collider>()->SetEnabled(false);
    FindComponent<engine::Body>()->SetVelocity({});
    rocket->SetActive(false);
    explosion->SetLocalScale(m_BurstScale * explosionScale);
    explosion->SetActive(true);
    m_Return = CallLater(3, [this] { DisableExplosion(); });
    if (plasmaLauncher) plasmaLauncher->ExplosionDetection(Sceneling()->Position());
}

void PlasmaLauncherBullet::DisableExplosion() {
    // The launcher may call the ball back before the three seconds are over, and the pending call
    // would then switch it off a second time.
    m_Return.Cancel();
    for (const auto& object : {Sceneling(), explosion, rocket}) object->SetActive(false);
    // A ball that has outlived its launcher has nothing to return to and is destroyed.
    if (plasmaLauncher)
        Sceneling()->SetParent(plasmaLauncher->Sceneling());
    else
        Sceneling()->Destroy();
}

void PlasmaLauncherBullet::Weapon_OnDeinitialize() {
    plasmaLauncher->OnDeinitialized.RemoveAll(this);
    DisableExplosion();
}

}
