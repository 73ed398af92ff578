#pragma once
#include "engine/core/Event.h"
#include "engine/core/Payload.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace App {

class ThirdPersonCamera;

/// An authored camera animation: it takes the scene's camera, moves it, and restores it to its state before the
/// first of the running shots.
class CameraAnimationBase : public engine::Component {
    ENGINE_TYPE(CameraAnimationBase)
public:
    virtual void Play();
    virtual void Stop();
    bool IsPlaying() const { return isPlaying; }
    static bool IsAnyPlaying() { return s_Before.shots > 0; }

    float initFov = 60; ///< degrees; taken from the camera at the start
    bool Loop = false;
    float Duration = 1; ///< seconds
    engine::Ref<engine::Sceneling> LookAtTarget;
    bool PlayOnEnable = true;
    bool dynamicZooming = false; ///< the farther the target, the narrower the lens
    float dynamicZoomingDistanceMultiplier = 0.2f;
    float minFov = 25;                   ///< degrees
    engine::Event<> OnAnimationFinished; ///< at every end

protected:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { Stop(); }
    void OnLateFrame(float deltaTime) override {
        if (isPlaying) UpdateAnimation(deltaTime);
    }
    virtual void UpdateAnimation(float deltaTime);
    void LookAt(float share);
    void StopByMessage(const engine::Payload&, const engine::Payload&) { Stop(); }

    engine::Ref<engine::Camera> camera;
    engine::Ref<ThirdPersonCamera> cameraController;
    float time = 0; ///< seconds into the shot
    bool isPlaying = false;

private:
    /// The camera's own state during any shot.
    struct Before {
        int shots = 0;
        engine::Vector3 position;
        engine::Quaternion rotation;
        float fieldOfView = 0;
    };
    static Before s_Before;

    void Zoom(float deltaTime);
    void GiveBack();
    engine::CallHandle m_End;
};

/// From one point to another.
class CameraSimpleLerp : public CameraAnimationBase {
    ENGINE_TYPE(CameraSimpleLerp)
public:
    void Play() override;

    engine::Ref<engine::Sceneling> pointA, pointB;
    engine::Curve animationCurve; ///< 0..1 over the part of the shot that has passed

protected:
    void UpdateAnimation(float deltaTime) override;
    void Move();
};

/// The same, with a moving look-at target.
class CameraMovingTargetLerp final : public CameraSimpleLerp {
    ENGINE_TYPE(CameraMovingTargetLerp)
public:
    engine::Ref<engine::Sceneling> targetStart, targetFinish;
    engine::Curve targetCurve;
    bool useFixedUpdate = false; ///< moves in physics steps

private:
    void OnPhysicsStep(float step) override {
        if (isPlaying && useFixedUpdate) UpdateAnimation(step);
    }
    void OnLateFrame(float deltaTime) override {
        if (isPlaying && !useFixedUpdate) UpdateAnimation(deltaTime);
    }
    void UpdateAnimation(float deltaTime) override;
};

/// Circles a point.
class CameraRotateAround final : public CameraAnimationBase {
    ENGINE_TYPE(CameraRotateAround)
public:
    void Play() override;

    engine::Ref<engine::Sceneling> pivotPoint;
    float distanceFromPivot = 10, cameraHeight = 5; ///< metres
    float rotationSpeed = 5;                        ///< degrees a second

private:
    void UpdateAnimation(float deltaTime) override;

    engine::Ref<engine::Sceneling> cameraPoint;
};

}
