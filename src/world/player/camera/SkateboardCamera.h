#pragma once
#include "engine/core/List.h"
#include "engine/scene/Layers.h"
#include "world/player/camera/CameraBase.h"

namespace engine {
class Body;
class Collider;
}

namespace App {

class InputActions;
class PlayerSkateboardController;
class VistorInputSource;

/// Looks where a skateboard goes, in the air where it will land. The player may look around meanwhile.
class SkateboardCamera final : public CameraBase {
    ENGINE_TYPE(SkateboardCamera)
public:
    /// Before it is activated.
    void Connect(const engine::Ref<engine::Sceneling>& skateboard);

protected:
    void OnInitialize() override;
    void OnActivate() override;

private:
    static constexpr float BackWallOffset = 0.05f; ///< metres between it and a wall

    void OnLateFrame(float deltaTime) override;
    void UpdateRotator(float deltaTime);
    engine::Quaternion WantedRotation() const;
    engine::Vector3 LookPoint(float behind = 0) const;
    float ProbeDistance() const;

    float minDistance = 1, maxDistance = 5; ///< metres
    float changeDistanceSpeed = 15;         ///< metres a second, back from a wall
    engine::LayerMask mask;                 ///< what it does not go through
    float castRadius = 0.3f;
    float yOffset = 1;             ///< metres above the board that it looks at
    float maxAirYDirection = 0.7f; ///< steepest view in the air
    /// Metres a second from which on the view is steepest, and follows the flight alone.
    float maxYSpeed = 10, maxSpeed = 20;
    float rotationSpeed = 100;
    engine::Ref<VistorInputSource> inputSource;
    float maxXAngle = 45, minXAngle = -45; ///< degrees

    engine::Ref<InputActions> input;
    engine::Ref<engine::Sceneling> targetHelper, rotator; ///< the board's way, and the player's look around from there
    float currentDistance = 0;
    engine::Ref<engine::Sceneling> target;
    engine::List<engine::Ref<engine::Collider>> targetColliders;
    engine::Ref<PlayerSkateboardController> skateboardController;
    engine::Ref<engine::Body> targetRigidbody;
};

}
