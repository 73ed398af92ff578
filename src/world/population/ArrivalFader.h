#pragma once
#include "world/population/Veil.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"

namespace App {

class DestroySceneling;
class HumanSpawner;
class VehicleSpawner;

/// People and vehicles come into view slowly where they are far away. They fade out on the last metres before they are
/// taken away, bodies and wrecks in their last seconds.
class ArrivalFader final : public GameplayManager {
    ENGINE_TYPE(ArrivalFader)
public:
    /// 0 is invisible, as somebody who came in this frame, and 1 solid.
    float Density(const engine::Sceneling& object) const;

private:
    struct Known {
        Veil veil;
        engine::Ref<DestroySceneling> despawner;
        uint32_t life = 0; ///< of its object, which a pool may give away again within a frame
        float density = 0; ///< since it came
        float shown = 0;
        int round = -1; ///< in which it was last there
    };

    void OnInitialized() override;
    void OnDeinitialize() override { m_Known.clear(); }
    void OnLateFrame(float seconds) override;
    void Show(const engine::Ref<engine::Sceneling>& object, float seconds, bool isInside = false);

    engine::Ref<HumanSpawner> m_People;
    engine::Ref<VehicleSpawner> m_Vehicles;
    VehicleSpawnerBase::Vehicles m_Out;
    std::unordered_map<uint64_t, Known> m_Known; ///< by their objects
    engine::Vector3 m_Eye;
    int m_Round = 0;
    bool m_IsCovered = false; ///< by the loading screen: nobody sees who comes
};

}
