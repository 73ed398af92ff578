#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"
#include "world/player/camera/CameraMotor.h"

namespace engine {
class Camera;
struct Filter;
struct RayHit;
}

namespace App {

class VistorInputSource;

/// What a third-person view adds to its motor.
struct Framing {
    /// Metres to what the crosshair is on: it stays there while the camera moves aside or nearer. 0 lets it slide off.
    float aimDistance = 0;
    float aimElevation = 0;        ///< degrees that the crosshair stands above the middle of the screen
    float aimShift = 0;            ///< degrees of it by which the view's angle has changed it in this frame
    float farther = 0;             ///< metres that the camera stands farther away than its motor wants
    float stepAside = 0;           ///< metres that it stands more to the right
    float lower = 0;               ///< metres that it looks at a point below its anchor
    float leastPitch = -90;        ///< degrees, whatever its motor allows
    bool keepsPitch = false;       ///< a motor behind its anchor leaves the pitch to the player
    bool stepsIntoHouses = true;   ///< for somebody on foot: the view on to a vehicle meets ledges there
    bool staysBesideWalls = false; ///< keeps aside of one along which it looks, instead of coming nearer
    bool looksOverEdges = false;   ///< of what is close behind; furniture would hide him
    float heldBackPitch = 0;       ///< degrees that it looks down more where obstacles hold it right at its anchor
    engine::Ref<engine::Sceneling> shown; ///< stays in the picture also where it falls away below; may be empty
};

/// Moves its object, and the camera below it, around an anchor. Others may turn the object: it continues from there.
class ThirdPersonCamera final : public engine::Component {
    ENGINE_TYPE(ThirdPersonCamera)
public:
    engine::Quaternion Rotation() const { return Sceneling()->Rotation(); }
    void SetRotation(engine::Quaternion rotation) { Sceneling()->SetRotation(rotation); }
    float Pitch() const { return m_Pitch; }       ///< degrees by which it stands above its pivot
    engine::Vector3 AnchorPosition() const;       ///< its pivot
    float Distance() const { return m_Distance; } ///< metres from there
    /// Metres by which obstacles hold it nearer, or less far aside, than its motor wants. A motor that is still on its
    /// way there counts as none.
    float HeldBack() const { return m_HeldBack; }
    /// Metres that it could stand away from the anchor in another direction, at most what its motor wants.
    float RoomAt(float yaw, float pitch) const;

    const App::Framing& Framing() const { return m_Framing; }
    void SetFraming(const App::Framing& framing) { m_Framing = framing; }

    /// For who enables it after the cameras have moved: else this frame would show its new direction from its old
    /// place.
    void ShowNow();

    /// Nothing when there is none of this name.
    engine::Ref<CameraMotor> GetMotor(std::string_view name) const;
    const engine::Ref<CameraMotor>& ActiveMotor() const { return m_ActiveMotor; }
    void ActivateMotor(const engine::Ref<CameraMotor>& motor);

    engine::Ref<engine::Camera> Camera;
    engine::Ref<engine::Sceneling> Anchor;
    bool IsFixedUpdate = false;         ///< stands right in physics steps too, for those who aim by it there
    float MinCollisionDistance = 0.15f; ///< metres; walls do not push it nearer
    engine::LayerMask collisionLayers{engine::LayerMask::Everything}; ///< that obstruct it
    engine::List<engine::Ref<engine::Sceneling>> IgnoredTransforms;   ///< that never obstruct it

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnPhysicsStep(float) override;
    void OnLateFrame(float deltaTime) override;
    void AdoptRotation();
    void UpdateRotation(float deltaTime);
    void FollowAnchor(float deltaTime);
    engine::Vector3 BeforeWalls(engine::Vector3 from, engine::Vector3 anchor) const;
    void AvoidObstacles(float deltaTime);
    float SideInSight() const;
    engine::Vector3 WantedAside() const;
    engine::Vector3 AsideOfEdge(engine::Vector3 pivot, engine::Vector3 back) const;
    void ClipObstacle();
    void KeepAim(engine::Vector3 lastEye);
    engine::Vector3 EyeOffset() const; ///< from the anchor
    engine::Vector3 WorldOffset() const;
    engine::Vector3 WaterClearance(engine::Vector3 position) const;
    void ApplyPose(float deltaTime);
    float PitchTo(engine::Vector3 place) const;
    float FreeDistanceOverEdge(engine::Vector3 anchor, engine::Vector3 back) const;
    float FreeDistanceInFall() const;
    float DistanceInWall(float free) const;
    bool IsPassedBeside(const engine::RayHit& wall, engine::Vector3 anchor) const;
    float WantedRise() const;
    float RiseOverEdge() const;
    static constexpr float ProbeRadius = 0.2f; ///< metres; keeps the near plane out of walls
    engine::Filter Walls() const;              ///< what obstructs it, as the templates say
    engine::RayHit FindObstacle(engine::Vector3 from, engine::Vector3 direction, float distance,
                                float radius = ProbeRadius) const;
    float FreeDistance(engine::Vector3 from, engine::Vector3 direction, float distance) const;

    App::Framing m_Framing;
    engine::List<std::unique_ptr<CameraMotor>> m_Motors;
    engine::Ref<CameraMotor> m_ActiveMotor; ///< the first one until somebody chooses
    engine::Ref<VistorInputSource> m_Input; ///< may be missing
    float m_SinceMotor = 0;                 ///< seconds since this motor took over

    // Rotation, in degrees
    engine::Quaternion m_LastRotation; ///< as applied; any other one was set from outside
    float m_Yaw = 0, m_Pitch = 0;
    float m_LastYaw = 0;
    float m_YawVelocity = 0, m_PitchVelocity = 0;
    engine::Vector2 m_PendingRotation; ///< input that is not applied yet

    // The anchor, in metres and metres a second
    engine::Vector3 m_LastAnchor;
    engine::Vector3 m_SmoothedAnchor, m_AnchorVelocity;
    bool m_WasTeleport = false; ///< the anchor jumped in the last frame
    bool m_IsPlaced = false;    ///< the anchor is known, and is followed smoothly from there

    // Offset and distance, in metres; they blend from one motor's to the next one's
    engine::Vector3 m_Offset, m_OffsetVelocity;
    float m_OffsetScale = 1; ///< 0..1, less where walls obstruct the offset
    float m_SideScale = 1;   ///< 0..1, of the offset's part to the side
    float m_TargetDistance = 0, m_TargetDistanceVelocity = 0;
    float m_Distance = 0, m_DistanceVelocity = 0; ///< less than the target while something is in the way
    float m_HeightOffset = 0;                     ///< added with a wall behind the camera
    engine::Vector3 m_Aside;                      ///< added with a wall beside it
    float m_HeldBack = 0;                         ///< by obstacles
    engine::Vector3 m_WaterOffset;                ///< keeps it off the surface of water
    float m_LooksDown = 0;                        ///< degrees more than the player wants

    engine::Vector3 m_EyePosition;    ///< as applied last
    engine::Vector3 m_BlendOutOffset; ///< from the pose of the camera before this one
    bool m_IsTakingOver = false;
};

}
