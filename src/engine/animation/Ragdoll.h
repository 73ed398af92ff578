#pragma once
#include "engine/animation/Skeleton.h"
#include "engine/animation/TurnWay.h"
#include "engine/scene/Component.h"

namespace engine {

class Animator;
class Body;
class CharacterJoint;
class Collider;

/// One of the eleven ragdoll bodies.
struct RagdollPart {
    HumanBone bone;
    Ref<engine::Body> body;
    Ref<engine::Collider> collider;
    Ref<CharacterJoint> joint; ///< none at the hips
};

/// Adds rigid bodies, colliders and joints to a humanoid's bones, sized from its skeleton; `mass` is the total. Bones
/// that already have a body keep it.
std::vector<RagdollPart> CreateRagdollBodies(const Ref<Animator>& figure, float mass);

/// Switches a humanoid between animation and a ragdoll. Sits beside the animator; its eleven bodies are out of the
/// physics world while the character is animated.
class Ragdoll final : public Builtin {
    ENGINE_TYPE(Ragdoll)
public:
    Ragdoll();
    ~Ragdoll() override;

    /// Hands the bones to physics. The character keeps its velocity; `velocity` is added.
    void Fall(Vector3 velocity = {});
    /// Gets up where the body lies, from its back or front, blending out of the ragdoll pose.
    void Rise(float seconds = 0.5f);
    /// Called by the engine once a frame.
    void Ease(float seconds);
    bool IsLimp() const { return m_State == State::Limp; }
    /// False again once the blend out of the ragdoll pose has ended.
    bool IsRising() const { return m_State == State::Rising; }
    bool LiesOnBack() const;

    /// Null for bones without one.
    Ref<engine::Body> Body(HumanBone bone);
    Vector3 Velocity() const; ///< of the hips

private:
    enum class State : uint8_t { Animated, Limp, Rising };
    struct Lying {
        Ref<engine::Sceneling> bone;
        TurnWay wayUp; ///< against its parent
    };
    template <class T>
    friend class UpdateList;

    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    const std::vector<RagdollPart>& Parts();
    void SwitchParts(bool isOn);
    void SetLimp(bool isLimp);

    float m_Mass = 75;                                                                    ///< kg, total
    std::string m_RiseFromBack = "StandUpFromBack", m_RiseFromBelly = "StandUpFromBelly"; ///< states of the animator

    State m_State = State::Animated;
    Ref<Animator> m_Animator;
    std::vector<RagdollPart> m_Parts;
    std::vector<Ref<Collider>> m_Own; ///< the character's own colliders, disabled while it is a ragdoll
    bool m_WasKinematic = false;

    std::vector<Lying> m_Lying; ///< the pose to blend out of
    Vector3 m_LyingHips;
    Quaternion m_LyingTurn;
    float m_EaseSeconds = 0, m_EaseLeft = 0;
    size_t m_Place = 0;
};

}
