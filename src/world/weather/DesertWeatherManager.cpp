/*
 * Shows an effect at each spawn point when the player enters a weather zone and deactivates them
 * when he leaves. Entering only requests the blueprints; ShowEffect runs when one is loaded, and
 * checks again whether it is still wanted. The list of shown effects links both ways: it prevents
 * doubles and tells what to take down.
 */
#include "world/weather/DesertWeatherManager.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/props/StreetObjects.h"

ENGINE_DESCRIBE(App::Weathers::DesertEffectSpawnPoint) { ENGINE_FIELD(m_EffectReference); }
ENGINE_DESCRIBE(App::Weathers::DesertWeatherManager) { ENGINE_FIELD(m_SpawnPoints); }

namespace App::Weathers {

using engine::Blueprint, engine::Held, engine::Ref;

void DesertWeatherManager::OnWeatherZoneAction(const WeatherZone&) {
    const bool isInside = IsPlayerInWeatherZone();
    // Zone events that leave the player's state as it was end here, so effects are neither
    // requested again nor taken down twice.
    if (std::exchange(m_IsActivateEffects, isInside) == isInside) return;
    if (isInside)
        for (const auto& point : m_SpawnPoints) ActivateEffect(point);
    else
        for (const DataHolder& holder : std::exchange(m_InstacedItems, {})) DeactiveEffect(holder);
}

void DesertWeatherManager::ActivateEffect(const Ref<DesertEffectSpawnPoint>& point) {
    KeyloadAssetsManager::Instance()->GetBlueprint(
        point->EffectReference(), true,
        {this, [this, point](const engine::AssetLink<Blueprint>&, const Held<Blueprint>& blueprint) {
             ShowEffect(point, blueprint);
         }});
}

void DesertWeatherManager::ShowEffect(const Ref<DesertEffectSpawnPoint>& point, const Held<Blueprint>& blueprint) {
    // The player may have left, or left and come back, while the template was loading.
    if (!m_IsActivateEffects || m_InstacedItems.Find([&](const DataHolder& item) { return item.SpawnPoint == point; }))
        return;
    Ref<GameplayEffect> effect;
    // On failure nothing is recorded, so the point is free for another try at the next entry.
    if (!StreetObjectBase::TryGetEffect(blueprint, m_GameplayDirector, effect)) return;
    effect->Activate({}, point->Sceneling(), true);
    effect->Sceneling()->SetLocalRotation({});
    m_InstacedItems.Add({point, effect});
}

void DesertWeatherManager::DeactiveEffect(const DataHolder& holder) {
    // The reference may have become empty since the effect was shown.
    if (holder.Effect) holder.Effect->Deactivate();
}

}
