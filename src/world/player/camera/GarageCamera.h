#pragma once
#include "world/player/camera/CameraBase.h"
#include "world/player/camera/FarView.h"

namespace App {

class InputActions;

/// Turns around a vehicle in the garage as the player drags it. A flick goes on for a moment.
class GarageCamera final : public CameraBase {
    ENGINE_TYPE(GarageCamera)
public:
    bool IsOfScreen() const override { return true; }
    /// Frames what stands there from this many metres away.
    void SetCamera(engine::Vector3 target, float distance, bool isGliding);
    bool IsMovingCamera() const { return isTouched; }

    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; }
    float Deceleration() const { return deceleration; }
    void SetDeceleration(float value) { deceleration = value; }
    engine::Vector2 VerticalAngleLimit() const { return verticalAngleLimit; }
    void SetVerticalAngleLimit(engine::Vector2 degrees) { verticalAngleLimit = degrees; }
    engine::Vector2 CameraY_ClampLimit() const { return cameraY_ClampLimit; }
    void SetCameraY_ClampLimit(engine::Vector2 meters) { cameraY_ClampLimit = meters; }

private:
    void OnInitialize() override;
    void OnActivate() override;
    void OnUpdate(float) override;
    void OnDeactivate() override { m_FarView.End(); }
    /// From the control's pixels, or what is left of the last push.
    float Move(float last, float input, float deltaTime) const;
    void TurnUp(float degrees);
    void Glide(float deltaTime);
    void ClampHeight();

    float m_FarClipPlane = 500;                 ///< metres
    float horizontalMove = 0, verticalMove = 0; ///< degrees in a sixtieth of a second
    engine::Vector3 targetPosition;             ///< zero until there is one
    float speed = 10;
    float lerpPositionSpeed = 4, lerpRotationSpeed = 1; ///< parts and radians a second
    float deceleration = 30;
    engine::Vector2 verticalAngleLimit{-5, 45};      ///< degrees, positive looks down
    engine::Vector2 cameraY_ClampLimit{289.5f, 299}; ///< metres: between the garage's floor and ceiling
    engine::Vector3 initPosition;
    bool lerping = false;
    engine::Vector3 lookDir;
    engine::Ref<InputActions> input;
    bool isTouched = false;
    FarView m_FarView;
};

}
