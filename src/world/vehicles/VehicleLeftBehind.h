#pragma once
#include "engine/scene/Component.h"

namespace App {

class GameplayDirector;
class VehicleComponents;

/// Remembers which vehicles wait for the hero near him, and puts them there again when he is back from another scene.
class VehicleLeftBehind final : public engine::Component {
    ENGINE_TYPE(VehicleLeftBehind)
private:
    void OnFrame(float deltaTime) override;
    void BringBack(const GameplayDirector& director);
    void Remember(const GameplayDirector& director) const;
    static void Store(int number, const engine::Ref<VehicleComponents>& vehicle);

    engine::Ref<VehicleComponents> m_Driven; ///< the last one; the spawner of a rare one may not be asked
    float m_UntilCheck = 0;                  ///< seconds
    int m_Awaited = 0;                       ///< vehicles that are still being loaded
    float m_Patience = 20;                   ///< seconds for that: one that fails to load never tells
    bool m_IsBack = false;
};

}
