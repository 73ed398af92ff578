/*
 * Runs the life of a reusable visual effect. Initialize comes first, since it stores the home
 * parent, the particle systems and the callback that takes the effect back. Activate places and
 * starts it, OnFrame ends it once the timer is done, and Deactivate sends it home. Derived effects
 * join in through the On... hooks.
 */
#include "projectiles/effects/GameplayEffect.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/effects/Particles.h"

ENGINE_DESCRIBE(App::GameplayEffect) { ENGINE_FIELD(deactivationTime); }
ENGINE_DESCRIBE(App::AddMaterialOnHitEffect) {}

namespace App {

using engine::Ref;

void GameplayEffect::Initialize(ReturnToCache takesBack) {
    parentOrginal = Sceneling()->Parent();
    Sceneling()->FindAllInChildren(particles);
    returnToCache = std::move(takesBack);
    OnInitialize();
}

void GameplayEffect::Activate(engine::Vector3 position, const Ref<engine::Sceneling>& parentOverride,
                              bool isLocalPosition, bool isUnscaledTime) {
    // The parent is set before the position, so that a local position is measured in the new
    // parent.
    if (parentOverride) Sceneling()->SetParent(parentOverride);
    if (isLocalPosition)
        Sceneling()->SetLocalPosition(position);
    else
        SetPosition(position);
    SetActive(true);
    ActivateParticles(true);
    // With 0 or less no timer is started here, and the effect stays until it is deactivated.
    if (deactivationTime > 0) {
        if (isUnscaledTime) timer = DurationTimer(TimeType::Unscaled);
        ResetTimer();
    }
    OnActivate();
}

void GameplayEffect::OnFrame(float) {
    OnUpdate();
    if (!timer.Done()) return;
    timer.Stop();
    Deactivate();
}

void GameplayEffect::Deactivate() {
    // Takes the effect out from under a parentOverride, so that it does not stay attached to that
    // object.
    if (Sceneling()->Parent() != parentOrginal) Sceneling()->SetParent(parentOrginal);
    ActivateParticles(false);
    SetActive(false);
    // Called after the parent, particles and active state are reset, so the receiver gets an
    // effect that is switched off.
    if (returnToCache) returnToCache(this);
    OnDeActivate();
}

// Only sets the end: with 2 the effect stays active until the timer has run for 2, and then
// OnFrame calls the other Deactivate. The hook with the duration is told at once, the one without
// it at the end.
void GameplayEffect::Deactivate(float duration) {
    timer.Run(duration);
    OnDeActivate(duration);
}

void GameplayEffect::ActivateParticles(bool activate) {
    for (const auto& system : particles)
        if (system) activate ? system->Play() : system->Stop();
}

void AddMaterialOnHitEffect::UpdateMaterial(const Ref<engine::Sceneling>&) { engine::NotBuiltYet(); }
void AddMaterialOnHitEffect::SetVisible(bool) { engine::NotBuiltYet(); }

}
