#pragma once
#include "engine/scene/Component.h"

namespace engine {
class BoxCollider;
}

namespace App {

class GameplayDirector;
class GarageDoors;
class IGarageManagerContext;

/// The forecourt of a garage: the garage button works here, and the player's vehicle opens the door by arriving.
class GarageControlZone final : public engine::Component {
    ENGINE_TYPE(GarageControlZone)
public:
    void Initialize(const engine::Ref<IGarageManagerContext>& garage, const engine::Ref<GameplayDirector>& director);
    void OnRun();
    void Deinitialize() { isRunning = false; }
    bool IsPlayerIn() const { return m_IsPlayerIn; }
    float GetPlayerDistanceFromControlZone() const;
    void TryOpenDoor();

    bool IsDisabled = false;

private:
    void OnFrame(float) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
    void OnButton();
    bool IsPlayerStillIn() const;

    engine::Ref<GarageDoors> doors;
    engine::Ref<GameplayDirector> gameplayDirector;
    engine::Ref<IGarageManagerContext> garageManager;
    engine::List<engine::Ref<engine::BoxCollider>> colliders;
    float playerColliderRadius = 0.5f; ///< metres
    bool m_IsPlayerIn = false, isRunning = false;
    bool distanceControl = false; ///< the player was here; the door closes once he is far
};

}
