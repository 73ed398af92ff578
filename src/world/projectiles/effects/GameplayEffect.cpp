/*
 * Shows a pooled effect and gives it back. Initialize stores the home parent and the particles,
 * and must come before Activate, which places the effect, plays it and starts the timer. The
 * timer, an inactive host or a caller then leads to Deactivate, which undoes this and calls
 * returnToCache.
 */
#include "world/projectiles/effects/GameplayEffect.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"

ENGINE_DESCRIBE(App::GameplayEffect) { ENGINE_FIELD(deactivationTime); }

namespace App {

using engine::Ref;

void GameplayEffect::Initialize(ReturnToCache takesBack) {
    parentOrginal = Sceneling()->Parent();
    particles.Clear();
    Sceneling()->FindAllInChildren(particles);
    returnToCache = std::move(takesBack);
    OnInitialize();
}

void GameplayEffect::Activate(engine::Vector3 position, const Ref<engine::Sceneling>& parentOverride,
                              bool isLocalPosition, bool isUnscaledTime) {
    // The parent comes before the position, because a local position is measured in the new
    // parent.
    if (parentOverride) Sceneling()->SetParent(parentOverride);
    m_Host = parentOverride;
    if (isLocalPosition)
        Sceneling()->SetLocalPosition(position);
    else
        SetPosition(position);
    SetActive(true);
    ActivateParticles(true);
    if (deactivationTime > 0) {
        timer = DurationTimer(isUnscaledTime ? TimeType::Unscaled : TimeType::Default);
        ResetTimer();
    }
    OnActivate();
}

void GameplayEffect::OnFrame(float) {
    OnUpdate();
    if (timer.Done()) Deactivate();
}

void GameplayEffect::OnObjectDisabled() {
    // Under an inactive host it gets no updates, and would reappear with the host's next spawn.
    if (Ref(this) && m_Host && !m_Host->IsActive() && Sceneling()->Parent() == m_Host) Deactivate();
}

void GameplayEffect::Deactivate() {
    timer = DurationTimer();
    // Cleared before SetActive, so that OnObjectDisabled finds no host and does not enter
    // Deactivate a second time.
    m_Host = {};
    ActivateParticles(false);
    SetActive(false);
    if (Sceneling()->Parent() != parentOrginal) Sceneling()->SetParent(parentOrginal);
    if (returnToCache) returnToCache(this);
    OnDeActivate();
}

void GameplayEffect::Deactivate(float duration) {
    timer.Run(duration);
    // Tells subclasses that the wait begins; the overload without a duration follows when the
    // timer is done.
    OnDeActivate(duration);
}

void GameplayEffect::ActivateParticles(bool activate) {
    for (const auto& system : particles)
        if (system) activate ? system->Play(false) : system->Stop(false);
}

}
