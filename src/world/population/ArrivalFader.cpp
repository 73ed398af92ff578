#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/EnemyAgent.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/Veil.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref, engine::Vector3;

/// People and vehicles come into view slowly where they are far away, and fade out on the last metres before they are
/// taken away.
class ArrivalFader final : public GameplayManager {
    ENGINE_TYPE(ArrivalFader)
    struct Known {
        Veil veil;
        Ref<DestroySceneling> despawner;
        uint32_t life = 0; ///< of its object, which a pool may give away again within a frame
        float density = 0;
        int round = -1; ///< in which it was last there
    };

    void OnInitialized() override {
        m_People = m_GameplayDirector->GetManager<HumanSpawner>();
        m_Vehicles = m_GameplayDirector->GetManager<VehicleSpawner>();
    }
    void OnDeinitialize() override { m_Known.clear(); }
    void OnLateFrame(float seconds) override { // when all who come in this frame are there
        if (!m_GameplayDirector || !m_People || !m_Vehicles) return;
        ++m_Round;
        if (const auto camera = m_GameplayDirector->Camera()) m_Eye = camera->Sceneling()->Position();
        for (const auto& one : m_People->SpawnedEnemies())
            if (one && !one->Component::Sceneling()->Parent()) Show(one->Component::Sceneling(), seconds);
        m_Out.Clear();
        m_Vehicles->GetSpawnedVehicles(m_Out);
        for (const auto& vehicle : m_Out) Show(vehicle->Sceneling(), seconds);
        std::erase_if(m_Known, [this](const auto& entry) { return entry.second.round != m_Round; });
    }

    void Show(const Ref<engine::Sceneling>& object, float seconds) {
        constexpr float LastMetres = 4;
        Known& one = m_Known[object->Id()];
        if (one.round < 0) one.despawner = object->FindComponent<DestroySceneling>();
        if (std::exchange(one.life, object->Life()) != object->Life() || one.round < 0)
            one.density = 0;
        else if (one.density < 1)
            one.density =
                std::min(one.density + seconds / Veil::ArrivalTime(Distance(object->Position(), m_Eye)), 1.0f);
        one.round = m_Round;
        const float left = one.despawner ? one.despawner->DistanceLeft() : LastMetres;
        one.veil.Show(object, engine::Clamp01(std::min(one.density, left / LastMetres)));
    }

    Ref<HumanSpawner> m_People;
    Ref<VehicleSpawner> m_Vehicles;
    VehicleSpawnerBase::Vehicles m_Out;
    std::unordered_map<uint64_t, Known> m_Known; ///< by their objects
    Vector3 m_Eye;
    int m_Round = 0;
};

}

ENGINE_DESCRIBE(App::ArrivalFader) {}
