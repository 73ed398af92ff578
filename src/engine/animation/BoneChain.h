#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Bends a chain of objects after the animators: it trails behind its root like a tail, and its tip reaches for a
/// target. It only turns the bones. Disabled, the chain shows its animated or authored pose again.
class BoneChain final : public Component {
    ENGINE_TYPE(BoneChain)
public:
    const Ref<engine::Sceneling>& Target() const { return m_Target; }
    void SetTarget(const Ref<engine::Sceneling>& target) { m_Target = target; }
    /// How far the tip goes to the target: 0 not at all, 1 and more all the way.
    float Weight() const { return m_Weight; }
    void SetWeight(float weight) { m_Weight = weight; }

private:
    struct Link {
        Ref<engine::Sceneling> bone;
        Quaternion posed, written; ///< local rotation before and after this chain turned it
        Vector3 goal;              ///< world position in the animated pose
        Vector3 point, velocity;   ///< of the simulated tail
        Vector3 shown;
    };

    void OnObjectEnabled() override;
    void OnObjectDisabled() override { RestorePose(); }
    void OnLateFrame(float deltaTime) override;
    void RestorePose();
    void Trail(float deltaTime);
    void Reach(Vector3 target);
    float Length(size_t link) const { return Distance(m_Links[link].goal, m_Links[link - 1].goal); }

    Ref<engine::Sceneling> m_Root;   ///< the first bone; this object when missing
    Ref<engine::Sceneling> m_Tip;    ///< the last bone; when missing, first children are followed to the end
    Ref<engine::Sceneling> m_Target; ///< may be missing
    float m_Weight = 0;
    float m_Stiffness = 120; ///< pull towards the pose, per second squared; 0 switches trailing off
    float m_Damping = 10;    ///< per second
    float m_Gravity = 0;     ///< fraction of the world's gravity

    List<Link> m_Links;
    bool m_IsFresh = true; ///< the tail has no history yet
};

}
