#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace engine {
class Blueprint;
class Payload;
}

namespace App {

class GameplayDirector;
class RoadSegment;
class SpikeTrap;

/// Ten spike traps that the police lay across roads and lift again.
class SpikeTrapsSpawner final : public engine::Object {
public:
    SpikeTrapsSpawner(const engine::Ref<GameplayDirector>& director, std::string partBlueprint,
                      const engine::Ref<engine::Blueprint>& triggerBlueprint);

    const engine::List<engine::Ref<SpikeTrap>>& Traps() const { return m_traps; }
    int CurrentActiveTrapsCount() const;
    /// False when all are laid.
    bool TrySpawnTrap(const engine::Ref<RoadSegment>& segment);
    void DespawnAllTraps();
    void Deinitialize();

private:
    void OnCrimeRemoved(const engine::Payload& sender, const engine::Payload& data);

    engine::List<engine::Ref<SpikeTrap>> m_traps;
    std::string m_trapPartBlueprint; ///< address
};

}
