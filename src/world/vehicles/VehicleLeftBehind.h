#pragma once
#include "engine/scene/Component.h"

namespace App {

class GameplayDirector;
class VehicleComponents;

/// Remembers where the hero has parked, and puts that vehicle there again when he is back from another scene.
class VehicleLeftBehind final : public engine::Component {
    ENGINE_TYPE(VehicleLeftBehind)
private:
    void OnFrame(float deltaTime) override;
    void BringBack(const GameplayDirector& director);
    void Remember() const;

    engine::Ref<VehicleComponents> m_Vehicle; ///< the last one that he drove
    float m_UntilCheck = 0;                   ///< seconds
    bool m_IsBack = false;
};

}
