#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class GameplayDirector;
class InputActions;

/// Turns the view back to the wall when the climbing hero has left the player looking along it. Never while the player
/// looks around, and afterwards only once the hero moves again.
class ClimbCameraFix final : public engine::Component, public IUpdatableComponent {
    ENGINE_TYPE(ClimbCameraFix)
public:
    void Initialize(const engine::Ref<GameplayDirector>& director);
    bool CanUpdate() const override;
    void Update(float deltaTime) override;

private:
    float maxAngle = 85;        ///< degrees between the hero and the view
    float angleFixSpeed = 100;  ///< degrees a second
    float angleFixDelay = 0.5f; ///< seconds
    DurationTimer badAngleTimer{TimeType::Fixed};
    bool touched = false;
    bool blocked = false; ///< the player has chosen where to look
    bool firstFrame = true;
    engine::Ref<GameplayDirector> gameplayDirector;
    engine::Ref<InputActions> input;
    bool isInitialized = false;
};

}
