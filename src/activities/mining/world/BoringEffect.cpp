/*
 * Plays the mine's pooled effects: particle bursts, the blast that can throw a player, and the
 * numbers that rise from a deposit at each hit. A burst is started with a position and a releaser,
 * times itself from its first particle system and then hands itself back. A number remembers only
 * a deposit's id and looks the deposit up again when it has finished rising. Both restart their
 * routine on reuse, so a countdown from an earlier use can't end the new one.
 */
#include "activities/mining/world/BoringEffect.h"
#include "activities/mining/world/DepositManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/gravity/GravityTargetKinds.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/projectiles/explosions/FlashLights.h"

ENGINE_DESCRIBE(App::BoringEffect) {}
ENGINE_DESCRIBE(App::ExcavationEffect) {
    ENGINE_FIELD(explosionRadius);
    ENGINE_FIELD(throwForce);
    ENGINE_FIELD(explosionMask);
}
ENGINE_DESCRIBE(App::MinedAmountText) {
    ENGINE_FIELD(riseDistance);
    ENGINE_FIELD(riseDuration);
    ENGINE_FIELD(riseCurve);
    ENGINE_FIELD(randomXScale);
}

namespace App {

using engine::Random;
using engine::Ref;
using engine::Vector3;

namespace {

engine::List<Ref<engine::Particles>> ParticlesBelow(const engine::Component& effect) {
    engine::List<Ref<engine::Particles>> systems;
    effect.Sceneling()->FindAllInChildren(systems);
    return systems;
}

}

// Taking an effect from its pool starts nothing: both states stop the particles, and only
// `ExecuteEffect` plays them.
void BoringEffect::ToggleActive(bool isActive) {
    for (const auto& system : ParticlesBelow(*this)) system->Stop(false, isActive);
}

void BoringEffect::ExecuteEffect(Vector3 position, const Ref<IReleaseEffects>& releaser) {
    iReleaseEffects = releaser;
    Sceneling()->SetPosition(position);
    const auto systems = ParticlesBelow(*this);
    for (const auto& system : systems) system->Play(false);
    // The first system alone sets the time: a duration of 2 and a lowest lifetime of 0.5 give a
    // release after 3.5 seconds, with the extra second below. Without any system the effect goes
    // back after 1 second.
    const float seconds = systems.IsEmpty() ? 0 : systems.First()->m_Duration + systems.First()->m_Lifetime.low;
    delayedReleaseRoutine.Stop();
    delayedReleaseRoutine = StartRunlet(DelayedRelease(seconds + 1));
}

engine::Runlet BoringEffect::DelayedRelease(float seconds) {
    co_await engine::Seconds(seconds);
    if (iReleaseEffects) iReleaseEffects->ReleasePoolItem(this);
}

void ExcavationEffect::ExecuteEffect(Vector3 position, const Ref<IReleaseEffects>& releaser) {
    BoringEffect::ExecuteEffect(position, releaser);
    if (const auto explosion = FindInChildren<engine::AudioSource>()) explosion->Play();
    if (const auto flashLight = FindInChildren<ExcavationFlashLight>()) flashLight->TriggerFlash();
    // With a single slot only one collider is examined, and the throw happens only if that one
    // belongs to a player. `explosionMask` names the layers to skip, so its bits are inverted for
    // the filter.
    std::array<Ref<engine::Collider>, 1> hit;
    const engine::Filter filter{.layers = engine::LayerMask{~explosionMask.bits}, .hitsTriggers = false};
    if (!engine::Physics::FindInSphere(hit, position, explosionRadius, filter)) return;
    const auto player = hit[0]->FindInParents<PlayerAgent>();
    if (!player) return;
    const auto target = std::make_shared<HumanGravityTarget>();
    target->SetOwner(player->Sceneling());
    ThrowPlayer(*target, position);
}

// Leaves the player untouched if there is no ragdoll interactor.
void ExcavationEffect::ThrowPlayer(HumanGravityTarget& target, Vector3 position) const {
    constexpr float LiftForce = 0.05f, SecondsDown = 3;
    const auto interactor = target.HumanAgent()->RagdollInteractor();
    if (!interactor) return;
    target.SetState(GravityState::None);
    const Vector3 away = target.Owner()->Position() - position;
    target.Lift(LiftForce);
    // The height difference is replaced by a random rise, and the vector is then made unit length,
    // so distance changes the angle but not the force. With a rise of 0.5, a player 5 metres away
    // flies almost flat, and one 0.5 metres away at 45 degrees.
    target.Throw(Vector3{away.x, Random::Range(0.2f, 0.75f), away.z}.Unit(), throwForce);
    const Vector3 torque{float(Random::Range(35, 90)), float(Random::Range(0, 90)), float(Random::Range(0, 45))};
    if (const auto body = target.HoldRigidbody()) body->AddLocalTorque(torque, engine::Push::Impulse);
    interactor->standUpBlocked = false;
    interactor->SetStandUpTimer(SecondsDown);
}

// Blueprints and pools share the index, so the array must follow the order of `Kind`.
void BoringEffectPools::Create(const Blueprints& blueprints, const Ref<engine::Sceneling>& parent) {
    for (size_t i = 0; i < m_Pools.size(); ++i) m_Pools[i] = PoolOf<BoringEffect>(blueprints[i], parent);
}

void BoringEffectPools::Execute(Kind kind, Vector3 position, const Ref<IReleaseEffects>& releaser) {
    if (m_Pools[kind]) m_Pools[kind].Get()->ExecuteEffect(position, releaser);
}

// An effect doesn't know its kind, so the pools are asked in turn until one takes it back.
void BoringEffectPools::Release(const Ref<BoringEffect>& effect) {
    for (auto& pool : m_Pools)
        if (pool.Return(effect)) return;
}

void MinedAmountText::ToggleActive(bool isActive) {
    FindComponent<engine::Text>()->SetEnabled(isActive);
    if (!isActive) effectRoutine.Stop();
}

void MinedAmountText::ExecuteEffect(int id, int amount) {
    depositId = id;
    FindComponent<engine::Text>()->SetText(std::to_string(amount));
    effectRoutine.Stop();
    effectRoutine = StartRunlet(Rise());
}

engine::Runlet MinedAmountText::Rise() {
    const auto rect = FindComponent<engine::RectTransform>();
    const float x = Random::Range(-randomXScale, randomXScale);
    for (float elapsed = 0; elapsed < riseDuration; elapsed += engine::Time::Delta()) {
        // The curve is read at elapsed seconds, not at a share of `riseDuration`; a new duration
        // needs curve keys that reach as far.
        rect->SetAnchoredPosition({x, riseCurve.At(elapsed) * riseDistance});
        co_await engine::NextFrame();
    }
    co_await engine::Seconds(riseDuration * 0.33f);
    // The handle is emptied first because `ToggleActive(false)` stops whatever it holds, which
    // would be this running routine.
    effectRoutine = {};
    if (const auto deposit = ServiceLocator::Get<DepositManager>()->FindDepositById(depositId))
        deposit->ReleaseMinedAmountText(this);
    else
        ToggleActive(false);
}

}
