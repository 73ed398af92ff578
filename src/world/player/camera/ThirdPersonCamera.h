#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"
#include "world/player/camera/CameraMotor.h"

namespace engine {
class Camera;
}

namespace App {

class VistorInputSource;

/// Moves its object, and the camera below it, around an anchor. Everybody may turn the object: it goes on from there.
class ThirdPersonCamera final : public engine::Component {
    ENGINE_TYPE(ThirdPersonCamera)
public:
    engine::Quaternion Rotation() const { return Sceneling()->Rotation(); }
    void SetRotation(engine::Quaternion rotation) { Sceneling()->SetRotation(rotation); }
    engine::Vector3 AnchorPosition() const;   ///< what it turns about
    float Distance() const { return m_Away; } ///< metres from there

    /// Nothing when there is none of this name.
    engine::Ref<CameraMotor> GetMotor(std::string_view name) const;
    const engine::Ref<CameraMotor>& ActiveMotor() const { return m_ActiveMotor; }
    void ActivateMotor(const engine::Ref<CameraMotor>& motor);

    engine::Ref<engine::Camera> Camera;
    engine::Ref<engine::Sceneling> Anchor;
    bool IsFixedUpdate = false;         ///< stands right in physics steps too, for those who aim by it there
    float MinCollisionDistance = 0.15f; ///< metres; walls do not push it nearer
    engine::LayerMask collisionLayers{engine::LayerMask::Everything}; ///< what it does not go through
    engine::List<engine::Ref<engine::Sceneling>> IgnoredTransforms;   ///< what it does go through all the same

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnPhysicsStep(float) override;
    void OnLateFrame(float deltaTime) override;
    void TakeRotation();
    void Turn(float deltaTime);
    void Follow(float deltaTime);
    void KeepClear(float deltaTime);
    engine::Vector3 Aside() const;
    float OffSurface(engine::Vector3 place) const;
    void Place(float deltaTime);
    float RoomBelow() const;
    float Room(engine::Vector3 from, engine::Vector3 direction, float distance) const;

    engine::List<std::unique_ptr<CameraMotor>> m_Motors;
    engine::Ref<CameraMotor> m_ActiveMotor; ///< the first one until somebody chooses
    engine::Ref<VistorInputSource> m_Input; ///< may be missing
    engine::Quaternion m_Shown;             ///< the rotation it gave itself
    float m_Yaw = 0, m_Pitch = 0;           ///< degrees
    float m_LastYaw = 0;                    ///< a frame ago
    float m_YawVelocity = 0, m_PitchVelocity = 0;
    engine::Vector2 m_Wish;        ///< degrees the player has asked for and not got yet
    engine::Vector3 m_Anchor;      ///< where the anchor was last
    engine::Vector3 m_At, m_Speed; ///< the anchor as it is shown, without its jolts; metres a second
    bool m_WasJump = false;        ///< the anchor stepped to another place in the last frame
    engine::Vector3 m_Offset;      ///< between those of two motors
    float m_Reach = 1;             ///< the part of that which walls beside him leave
    float m_Wanted = 0;            ///< metres, between those of two motors
    engine::Vector3 m_OffsetVelocity;
    float m_WantedVelocity = 0;
    float m_Away = 0; ///< metres, less than wanted while something is in the way
    float m_AwayVelocity = 0;
    float m_Rise = 0;        ///< metres more than the offset
    float m_SinceMotor = 0;  ///< seconds since this motor took over
    float m_Lift = 0;        ///< metres higher, off the surface of water
    engine::Vector3 m_Eye;   ///< where it was shown last
    engine::Vector3 m_Left;  ///< still to go from where another camera left the picture
    bool m_IsPlaced = false; ///< the anchor's place is known, and it glides on from there
    bool m_IsTakingOver = false;
};

}
