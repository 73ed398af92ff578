/*
 * Runs a plant through being flattened, burnt or blown to pieces. Explode, Burn and a vehicle's
 * touch act only in the Ready state, so once one has taken hold the others do nothing. With a
 * fragment blueprint, a blast or fire swaps the plant for pieces from a cache and destroys it at
 * once. Otherwise the Live runlet plays out the fire, one step each frame: BurnOn until the burn
 * time is up, PrepareRemoval, then TryRemove. OnInitialize must come first, as it sorts the
 * colliders and sets Ready.
 */
#include "world/props/DestroyableVegetation.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/population/SmartPooler.h"
#include "world/props/FragmentableObject.h"
#include "world/sound/AudioManager.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::DestroyableVegetation) {
    ENGINE_FIELD(scaleTo);
    ENGINE_FIELD(fragmentableBlueprint);
    ENGINE_FIELD(scaleOnImpact);
    ENGINE_FIELD(impactSound);
    ENGINE_FIELD(scaleDuringBurn);
    ENGINE_FIELD(burnDuration);
    ENGINE_FIELD(burnEffectBlueprint);
    ENGINE_FIELD(ignitSound);
    ENGINE_FIELD(transitionTime);
    ENGINE_FIELD(keepTransitionUntilEnd);
    ENGINE_FIELD(transitionEffectBlueprint);
    ENGINE_FIELD(normalState);
    ENGINE_FIELD(burnedState);
    ENGINE_FIELD(minDestroyTime);
    ENGINE_FIELD(IgnoredVehicles);
}

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

Ref<ImpactEffectsManager> DestroyableVegetation::ImpactEffectsManager() const {
    return gameplayDirector ? gameplayDirector->ImpatEffectsManager() : nullptr;
}

void DestroyableVegetation::SetEnabled(const engine::List<Ref<engine::Collider>>& which, bool isEnabled) {
    for (const auto& collider : which)
        if (collider) collider->SetEnabled(isEnabled);
}

void DestroyableVegetation::OnInitialize() {
    if (const auto zones = FindInChildren<VegetationHitZoneManager>()) zones->Initialize(this);
    Sceneling()->FindAllInChildren(colliders);
    // Runs from the back so that RemoveAt does not shift entries still to be visited. Triggers get
    // their own list because a burning plant loses them at once but keeps its solid colliders
    // until it has burnt down.
    for (int i = colliders.Count(); i-- > 0;)
        if (colliders[i]->IsTrigger()) {
            triggers.Add(colliders[i]);
            colliders.RemoveAt(i);
        }
    state = State::Ready;
    SetNormalVisual();
    // BurnOn shrinks normalState without checking it, so scaling must be off when there is none.
    if (!normalState) scaleDuringBurn = false;
    Sceneling()->SetParent({});
    PlaceBurnedState();
}

void DestroyableVegetation::PlaceBurnedState() {
    if (!burnedState) return;
    // The ray starts 1 above the plant's position and is 2 long, so it finds ground up to 1 above
    // or below. Without a hit the remains keep their authored pose.
    const engine::RayHit ground =
        engine::Physics::CastRay(Position() + Vector3::Up, Vector3::Down, 2,
                                 {.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false});
    if (!ground) return;
    // Tilts the remains onto the slope, then sinks them 0.02 along their own up axis.
    const Quaternion rotation = Quaternion::FromTo(Vector3::Up, ground.normal) * burnedState->Rotation();
    burnedState->SetPose(ground.point - rotation * Vector3::Up * 0.02f, rotation);
}

void DestroyableVegetation::SetNormalVisual() {
    if (normalState) normalState->SetActive(true);
    if (burnedState) burnedState->SetActive(false);
}

void DestroyableVegetation::SetBurnedVisual() {
    burnData.Stop();
    if (normalState) normalState->SetActive(false);
    if (burnedState) burnedState->SetActive(true);
}

// To pieces

void DestroyableVegetation::Explode(float force, Vector3 position, float radius, float upwardsModifier,
                                    bool isBurning) {
    if (state != State::Ready) return;
    if (!fragmentableBlueprint) {
        if (isBurning) Burn();
        return;
    }
    // RemoveBroken runs even when the cache yields no pieces; the plant then just vanishes.
    if (const auto pieces = BreakApart(isBurning)) pieces->Explode(force, position, radius, upwardsModifier);
    RemoveBroken();
}

/// They stand where it stood, and burn if it does.
Ref<FragmentableObject> DestroyableVegetation::BreakApart(bool isBurning) {
    const auto cache = ServiceLocator::Get<FragmentableObjectCache>();
    const auto pieces = cache ? cache->Get(fragmentableBlueprint) : nullptr;
    if (!pieces) return {};
    const auto intact = normalState ? normalState : Sceneling();
    // The whole plant's colliders go before the pieces appear in the same place, so the two cannot
    // push each other apart.
    SetEnabled(colliders, false);
    SetEnabled(triggers, false);
    SetActive(false);
    pieces->Spawn(intact->Position(), intact->Rotation(), intact->Scale());
    if (!isBurning) return pieces;
    pieces->StartBurn(burnDuration, true);
    if (burnedState && pieces->BurnedObject())
        pieces->BurnedObject()->SetPose(burnedState->Position(), burnedState->Rotation());
    return pieces;
}

void DestroyableVegetation::RemoveBroken() {
    state = State::Finished;
    Sceneling()->Destroy();
}

// Fire

void DestroyableVegetation::Burn() {
    if (state != State::Ready) return;
    if (fragmentableBlueprint) {
        if (const auto pieces = BreakApart(true)) pieces->Disintegrate(1.0f);
        RemoveBroken();
        return;
    }
    // Without a fire effect the plant cannot burn this way and stays Ready.
    if (!burnEffectBlueprint) return;
    burnData.Start(gameplayDirector->SmartPooler(), burnEffectBlueprint, normalState ? normalState : Sceneling(),
                   burnDuration);
    SetEnabled(triggers, false);
    PlaySound(ignitSound);
    burnTimer.Run(burnDuration);
    if (transitionEffectBlueprint) transitionTimer.Run(transitionTime);
    state = State::Burning;
    if (!routine) routine = StartRunlet(Live());
}

engine::Runlet DestroyableVegetation::Live() {
    for (; state != State::Finished; co_await engine::NextFrame()) {
        if (state == State::Burning)
            BurnOn();
        else if (state == State::Burned)
            PrepareRemoval();
        else if (state == State::ReadyToDestroy)
            TryRemove();
    }
}

void DestroyableVegetation::BurnOn() {
    // The transition has to fall due before the burn ends: with a longer transitionTime the state
    // leaves Burning and it never starts.
    if (transitionTimer.Done()) {
        transitionTimer.Stop();
        StartTransition();
    }
    // Closes part of the remaining gap each frame, so scaleTo is approached ever more slowly:
    // after 2 s at 50 frames a second about 13% of the difference is left.
    if (scaleDuringBurn)
        normalState->SetLocalScale(Lerp(normalState->LocalScale(), scaleTo, std::min(engine::Time::Delta(), 1.0f)));
    if (!burnTimer.Done()) return;
    burnTimer.Stop();
    SetBurnedVisual();
    // The effects come from a pool, so a stretched duration must be put back before their next
    // use. A system may be gone by now and is skipped.
    for (const KeptParticles& kept : particleEffects) {
        if (!kept.system) continue;
        kept.system->Stop(true, true);
        kept.system->m_Duration = kept.duration;
    }
    particleEffects.Clear();
    SetEnabled(colliders, false);
    state = State::Burned;
}

void DestroyableVegetation::StartTransition() {
    if (!gameplayDirector->SmartPooler()) return;
    Ref<Poolable> poolable;
    const auto effect = gameplayDirector->SmartPooler()->Pop(
        transitionEffectBlueprint, Position(), transitionEffectBlueprint->Root()->LocalRotation(), poolable);
    effect->SetActive(true);
    // A burn of 10 s with the transition at 4 s leaves 6 s.
    const float remaining = (1 - burnTimer.GetProgress()) * burnDuration;
    const auto authored = transitionEffectBlueprint->Root()->FindComponent<Poolable>();
    // With an authored push time of 3 and 6 left, the effect gets 3, or 9 when it is kept until
    // the end; without an authored time it gets 6.
    poolable->UpdatePushTime((authored ? authored->AutoPushTime() : 0) +
                             (authored && !keepTransitionUntilEnd ? 0 : remaining));
    if (!keepTransitionUntilEnd) return;
    engine::List<Ref<engine::Particles>> systems;
    effect->FindAllInChildren(systems, true);
    for (const auto& system : systems) {
        particleEffects.Add({system, system->m_Duration});
        system->Stop(false);
        system->m_Duration = remaining;
        system->Play(false);
    }
}

// The end

void DestroyableVegetation::PrepareRemoval() {
    // A second call must not restart the wait.
    if (state == State::ReadyToDestroy || state == State::Finished) return;
    // A negative time leaves the remains standing: Finished ends Live without destroying anything.
    if (minDestroyTime < 0) {
        state = State::Finished;
        return;
    }
    destroyTimer.Run(minDestroyTime);
    state = State::ReadyToDestroy;
}

/// Only behind the player's back.
void DestroyableVegetation::TryRemove() {
    if (!destroyTimer.Done() || !gameplayDirector) return;
    if (const auto camera = gameplayDirector->Camera()) {
        // Height is ignored. A plant ahead of the camera, even off screen, has to wait for a later
        // call; one level with it or behind may go, and without a camera the time alone decides.
        const Vector3 way = (Position() - camera->Sceneling()->Position()).Unit();
        if (Dot(way.Flat(), camera->Sceneling()->Forward().Flat()) > 0) return;
    }
    destroyTimer.Stop();
    RemoveBroken();
}

void DestroyableVegetation::OnTriggerEnter(const Ref<engine::Collider>& collider) {
    if (state != State::Ready || !scaleOnImpact) return;
    const WhoIsResult who = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles());
    const auto vehicle = who.IsEmpty() ? nullptr : who.transform->FindComponent<VehicleComponents>();
    if (!vehicle || IgnoredVehicles.Contains(vehicle->type)) return;
    // Contact must end here, or the vehicle would be held up by a plant it has just flattened.
    SetEnabled(colliders, false);
    SetEnabled(triggers, false);
    Sceneling()->SetLocalScale(scaleTo);
    PlaySound(impactSound);
    PrepareRemoval();
}

void DestroyableVegetation::PlaySound(const engine::Held<engine::AudioClip>& clip) const {
    if (const auto& audio = gameplayDirector->AudioManager()) audio->Play(clip, Position(), 10, 100);
}

}
