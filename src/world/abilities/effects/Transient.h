#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Body;
class Renderer;
}

namespace App {

/// What can pass through a portal.
class IPortalTransient {
public:
    virtual ~IPortalTransient() = default;
    /// `entry` and `exit` are the planes of the two portals.
    virtual void Teleport(engine::Vector3 position, engine::Quaternion rotation,
                          const engine::Ref<engine::Sceneling>& entry, const engine::Ref<engine::Sceneling>& exit) = 0;
    virtual bool UseThreshold() const = 0;
    /// The point that has to cross the plane.
    virtual engine::Vector3 Position() const = 0;
    /// Physics time before which it cannot pass again.
    virtual float blockedTransitionTo() const = 0;
    virtual void SetBlockedTransitionTo(float time) = 0;
};

class Transient final : public engine::Component, public IPortalTransient {
    ENGINE_TYPE(Transient)
public:
    enum class TeleportOriginType : int32_t { TransformPivot, RigibodyCenterOfMass, RendererBoundsCenter };

    void Teleport(engine::Vector3 position, engine::Quaternion rotation, const engine::Ref<engine::Sceneling>& entry,
                  const engine::Ref<engine::Sceneling>& exit) override;
    bool UseThreshold() const override { return useThreshold; }
    engine::Vector3 Position() const override;
    float blockedTransitionTo() const override { return blockedTransitionToTime; }
    void SetBlockedTransitionTo(float time) override { blockedTransitionToTime = time; }

    bool useThreshold = false;
    bool rigidBody = false; ///< its velocity is carried through
    TeleportOriginType teleportOriginType = TeleportOriginType::TransformPivot;

private:
    void OnObjectCreated() override;
    void CarryVelocity(const engine::Sceneling& entry, const engine::Sceneling& exit) const;

    float blockedTransitionToTime = 0;
    engine::Ref<engine::Body> body; ///< may be missing, as the next
    engine::Ref<engine::Renderer> attachedRenderer;
};

}
