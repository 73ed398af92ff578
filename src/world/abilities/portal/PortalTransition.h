#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/Event.h"
#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "foundation/app/Layers.h"

namespace engine {
class AudioSource;
}

namespace App {

class IPortalTransient;
class PortalController;

/// The trigger of one portal: while the pair is open it moves what crosses its plane out of the other portal. Its
/// object looks into the surface, and stands where things come out.
class PortalTransition final : public engine::Component {
    ENGINE_TYPE(PortalTransition)
public:
    void OpenPortal();
    void ClosePortal();
    void PlayTransition();
    bool IsPortalOpened() const { return isPortalOpened; }
    bool IsBullet(const engine::Ref<engine::Sceneling>& object) const;
    static bool PositionInRect(engine::Vector3 local, engine::Vector2 size) {
        return std::abs(local.x) < size.x / 2 && std::abs(local.y) < size.y / 2;
    }

    bool isVertical = false; ///< it lies on a floor
    engine::Event<> OnPortalOpen, OnPortalClose;

private:
    struct PortalTransient {
        engine::Ref<engine::Sceneling> transform;
        engine::Ref<IPortalTransient> transient;
        int64_t lastSeen = 0; ///< the physics step in which one of its colliders was last inside
    };

    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& collider) override;
    void OnObjectDisabled() override { transients.Clear(); }
    void OnFrame(float) override;
    /// What passes when this collider enters; nothing for what cannot.
    engine::Ref<engine::Sceneling> TravellerOf(const engine::Ref<engine::Collider>& collider) const;
    bool HasCrossed(const PortalTransient& record, engine::Vector3 local) const;
    void Transit(const PortalTransient& record, engine::Vector3 local);
    void CalculateTransformation(const PortalTransient& record, engine::Vector3 local, engine::Vector3& position,
                                 engine::Quaternion& rotation) const;

    engine::Ref<PortalController> portalController;
    engine::Ref<engine::Sceneling> entryPlane; ///< its forward axis points through the portal
    float transitThreshold = 0.3f;             ///< metres
    engine::Vector2 planeSize;                 ///< metres of the passable rectangle
    engine::Ref<PortalTransition> exit;
    engine::Ref<engine::AudioSource> audioSource;
    engine::Held<engine::AudioClip> clipOpen, clipClose, clipTransition;
    engine::LayerMask bulletLayerMask = LayerMasks::Of({Layers::Bullet});
    engine::List<PortalTransient> transients; ///< inside the trigger
    bool isPortalOpened = false;
};

}
