#pragma once
#include "world/characters/AgentComponent.h"
#include "world/interaction/InteractiveObject.h"

namespace engine {
class Payload;
}

namespace App {

/// Finds what the hero can interact with.
class InteractiveObjectSensor final : public SimpleAgentComponent<PlayerAgent> {
public:
    /// The first one is closest to the view direction.
    const engine::List<engine::Ref<InteractiveObject>>& AvailableInteractions() const { return availableInteractions; }

private:
    static constexpr float SCAN_INTERVAL = 0.33f; ///< seconds
    static constexpr float SCAN_DISTANCE_SQR = 9; ///< for objects without a distance of their own

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnRegistered(const engine::Payload&, const engine::Payload& data);
    void OnUnregistered(const engine::Payload&, const engine::Payload& data);
    bool IsReached(const InteractiveObject& object, engine::Vector3 from) const;
    void OrderByView(const engine::Sceneling& camera);

    float scanTimer = 0;
    engine::List<engine::Ref<InteractiveObject>> availableInteractions, allInteractions;
    engine::Ref<GameplayDirector> director;
};

}
