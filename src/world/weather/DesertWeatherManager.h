/*
 * Pairs spawn points with the effects shown at them, so that the manager can take down exactly
 * those it has put up.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Blueprint.h"
#include "world/population/SpawnPoint.h"
#include "world/weather/WeatherManagerBase.h"

namespace App {
class GameplayEffect;
}

namespace App::Weathers {

// Names its effect by an asset link, so the blueprint need not be loaded until the manager asks
// for it.
class DesertEffectSpawnPoint final : public SpawnPoint {
    ENGINE_TYPE(DesertEffectSpawnPoint)
public:
    const engine::AssetLink<engine::Blueprint>& EffectReference() const { return m_EffectReference; }

private:
    engine::AssetLink<engine::Blueprint> m_EffectReference;
};

/// Shows effects at its spawn points while the player is in a desert zone.
class DesertWeatherManager final : public WeatherManagerBase {
    ENGINE_TYPE(DesertWeatherManager)
public:
    Weathers::WeatherType WeatherType() const override { return Weathers::WeatherType::Desert; }
    int ShownEffects() const { return m_InstacedItems.Count(); }

private:
    struct DataHolder {
        // Serves as the key: a point already in the list gets no second effect.
        engine::Ref<DesertEffectSpawnPoint> SpawnPoint;
        engine::Ref<GameplayEffect> Effect;
    };

    // Effects change on zone actions and when a blueprint has loaded, not by regular updates.
    bool OnCanUpdate() const override { return false; }
    void OnWeatherZoneAction(const WeatherZone&) override;
    void ActivateEffect(const engine::Ref<DesertEffectSpawnPoint>& point);
    void ShowEffect(const engine::Ref<DesertEffectSpawnPoint>& point, const engine::Held<engine::Blueprint>& blueprint);
    static void DeactiveEffect(const DataHolder& holder);

    engine::List<engine::Ref<DesertEffectSpawnPoint>> m_SpawnPoints;
    // Whether the player was inside at the last zone action; blueprints that finish loading later
    // are checked against it.
    bool m_IsActivateEffects = false;
    engine::List<DataHolder> m_InstacedItems;
};

}
