/*
 * Shows a muzzle flash at a given place for m_Duration seconds of scene time, then hands it back
 * through the callback given to Initialize. Spawn sets the end time, and the manager's Update
 * deactivates the flashes that have passed it.
 */
#include "world/weapons/MuzzleEffect.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(App::MuzzleEffect) { ENGINE_FIELD(m_Duration); }
ENGINE_DESCRIBE(App::MuzzleEffectsManager) {}

namespace App {

void MuzzleEffect::Spawn(engine::Vector3 position, engine::Vector3 forward) {
    SetPosition(position);
    Sceneling()->SetForward(forward);
    SetActive(true);
    m_IsActive = true;
    // With a duration of 1, a flash spawned at 12.5 s ends in the first update after 13.5 s.
    EndTime = engine::Time::SinceSceneLoaded() + m_Duration;
}

void MuzzleEffect::Initialize(const std::string& assetGUID, const engine::Ref<GameplayDirector>&,
                              const ReturnToCache& returnToCache) {
    m_AssetGUID = assetGUID;
    m_ReturnToCache = returnToCache;
    m_IsActive = false;
}

void MuzzleEffect::Deactivate() {
    m_IsActive = false;
    EndTime = 0;
    m_ReturnToCache(this);
}

void MuzzleEffectsManager::Update(float) {
    const double now = engine::Time::SinceSceneLoaded();
    for (const auto& flash : m_Objects)
        if (flash && flash->IsActive() && flash->EndTime < now) flash->Deactivate();
}

}
