#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "world/vehicles/aircraft/IAirplaneController.h"

namespace engine {
class SplineFollower;
}

namespace App {

class AirTraffic;

/// A scenery airplane: it follows a route, at the pitch and speed that the control points give.
class AirplaneAIController final : public BaseBehaviour, public IAirplaneController {
    ENGINE_TYPE(AirplaneAIController)
public:
    using Callback = std::function<void(const engine::Ref<AirplaneAIController>&)>;

    void Initialize(Callback onDespawn);
    void Run(const engine::Ref<AirTraffic>& route, Callback onPathFinished);
    void Pause(bool isPaused);
    void Despawn();
    /// Forgets its route and tells nobody.
    void Clean();
    bool IsFinished() const;

    bool IsActive() const override { return isRunning; }
    float EnginePower() const override { return ForwardSpeed(); }
    float MaxEnginePower() const override { return maxSpeed; }
    float ForwardSpeed() const override;
    float Throttle() const override { return maxSpeed == 0 ? 0 : engine::Clamp01(ForwardSpeed() / maxSpeed); }

private:
    void OnFrame(float) override;

    engine::Ref<engine::SplineFollower> follower;
    engine::Ref<AirTraffic> path;
    float maxSpeed = 0; ///< metres per second, as authored on the follower
    bool isRunning = false;
    Callback despawn, pathFinished;
};

}
