/*
 * Holds three independent scripts that each do one thing at one moment. DamageGravity freezes its
 * body on the ground and activates the grenade beside it, ChainDamage creates chains towards
 * tagged targets, and explosionForce2 waits before it pushes the bodies in a sphere. They share no
 * state, and only DamageGravity is armed again when its object is enabled anew.
 */
#include "world/projectiles/SimpleDamageScripts.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/weapons/thrown/GravityGrenade.h"

ENGINE_DESCRIBE(App::DamageGravity) {}

ENGINE_DESCRIBE(App::ChainDamage) {
    ENGINE_FIELD(ChainObject);
    ENGINE_FIELD(NumberChain);
    ENGINE_FIELD(Distance);
    ENGINE_FIELD(Direction);
}

ENGINE_DESCRIBE(App::explosionForce2) {
    ENGINE_FIELD(radius);
    ENGINE_FIELD(power);
    ENGINE_FIELD(waitTime);
    ENGINE_FIELD(Timeoff);
}

namespace App {

using engine::Body, engine::Collider, engine::Ref, engine::Vector3;

void DamageGravity::OnObjectEnabled() {
    EffectWasActivated = false;
    FindComponent<Body>()->SetKinematic(false);
}

void DamageGravity::OnTriggerEnter(const Ref<Collider>& other) {
    // The flag is tested last, so contacts before initialization or with other layers don't use up
    // the one activation.
    if (!isInitialized || other->Sceneling()->Layer() != Layers::Ground || std::exchange(EffectWasActivated, true))
        return;
    FindComponent<Body>()->SetKinematic(true);
    FindComponent<GravityGrenade>()->Activate();
}

void ChainDamage::OnFirstFrame() {
    if (!ChainObject) return;
    const Vector3 position = Sceneling()->Position();
    int sent = 0;
    for (const engine::Name tag : TargetTag) {
        for (const auto& target : ServiceLocator::GetScenelings(tag)) {
            const Vector3 way = target->Position() - position;
            // The default Direction of 0.5 admits targets within 60 degrees of straight ahead. The
            // count runs on across all tags, so the limit holds for the whole script and not for
            // each tag.
            if (way.Length() >= float(Distance) || Dot(way.Unit(), Sceneling()->Forward()) < Direction ||
                sent > NumberChain)
                continue;
            ChainObject->Instantiate(position, engine::Quaternion::Look(way));
            ++sent;
        }
    }
}

engine::Runlet explosionForce2::Blast() {
    constexpr float ForcePerPower = 85; // newtons
    co_await engine::Seconds(1);
    if (!Timeoff) Sceneling()->Destroy(waitTime);
    const Vector3 center = Sceneling()->Position();
    // One blast reaches at most 256 colliders; FindInSphere tells how many of these slots it
    // filled.
    engine::List<Ref<Collider>> colliders(256);
    // The default power of 200 gives 200 * 85 = 17000 newtons.
    for (const auto& collider : colliders.Span().first(engine::Physics::FindInSphere(colliders, center, radius)))
        if (const auto body = collider->FindComponent<Body>())
            body->AddExplosion(power * ForcePerPower, center, radius, 3);
}

}
