#pragma once
#include "world/player/camera/CameraBase.h"

namespace App {

/// Follows behind a point on the vehicle.
class ChaseCamera : public CameraBase {
    ENGINE_TYPE(ChaseCamera)
public:
    float smooth = 10; ///< how closely, tenths of the way in a tenth of a second

protected:
    void OnActivate() override;
    void Chase(const engine::Ref<engine::Sceneling>& target, float deltaTime);

private:
    void AvoidWalls(const engine::Sceneling& target, float deltaTime);
    void LookOver(const engine::Ref<engine::Sceneling>& vehicle, engine::Vector3 body, float missing, float deltaTime);

    bool m_HasTarget = false;              ///< the next two are known
    engine::Vector3 m_Position, m_Forward; ///< the target's, a frame ago
    engine::Vector3 m_Eye;                 ///< where it would be without walls
    engine::Vector3 m_Placed;              ///< where it is; anybody else may move it from there
    engine::Vector3 m_View, m_ShownView;   ///< the same for its direction
    float m_Free = 1;                      ///< share of the way from the vehicle to there
    float m_Lift = 0;                      ///< metres that it stands higher where a wall holds it at the tail
};

class AirplaneCamera final : public ChaseCamera {
    ENGINE_TYPE(AirplaneCamera)
public:
    engine::Ref<engine::Sceneling> Target;

private:
    void OnLateFrame(float deltaTime) override { Chase(Target, deltaTime); }
};

class HelicopterCamera final : public ChaseCamera {
    ENGINE_TYPE(HelicopterCamera)
public:
    engine::Ref<engine::Sceneling> targetPosition;

private:
    void OnLateFrame(float deltaTime) override { Chase(targetPosition, deltaTime); }
};

/// Takes photos from a drone: it begins right at its target.
class DroneCameraModeCamera final : public ChaseCamera {
    ENGINE_TYPE(DroneCameraModeCamera)
public:
    engine::Ref<engine::Sceneling> Target;

private:
    void OnActivate() override;
    void OnLateFrame(float deltaTime) override;

    bool _onTargetPosition = false;
};

}
