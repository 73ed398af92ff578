#pragma once
#include "engine/math/Rotation.h"
#include "engine/scene/Component.h"

namespace engine {

class Collider;

/// Switches a figure of any build between its animator and physics. It stands beside the animator; the bones have
/// bodies only while it is limp.
class AnimalRagdoll final : public Component {
    ENGINE_TYPE(AnimalRagdoll)
public:
    /// One capsule, jointed to the nearest part above it in the hierarchy.
    struct Part {
        ENGINE_RECORD(Part)
        std::string bone;
        Vector3 center;                  ///< in the bone's space
        int axis = 1;                    ///< 0..2
        float radius = 0.1f, height = 1; ///< metres
        float mass = 20;                 ///< kg
    };

    bool IsLimp() const { return m_IsLimp; }
    /// The parts take over the velocity of the figure's own body, which stands still meanwhile.
    void SetLimp(bool isLimp);

private:
    struct BonePose {
        Ref<engine::Sceneling> bone;
        Vector3 position;
        Quaternion rotation;
    };
    void Fall();
    void Restore();

    List<Part> m_Parts;    ///< parents before their children
    float m_Limit = 40;    ///< degrees by which a joint bends
    float m_Topple = 2.5f; ///< m/s sideways for the first part, so that it does not come to rest on stiff legs
    bool m_IsLimp = false;
    bool m_WasKinematic = false;
    List<Ref<Collider>> m_OwnColliders; ///< off while it is limp
    List<Ref<Component>> m_Added;
    List<BonePose> m_Poses; ///< local, from before the fall
};

}
