#pragma once
#include "engine/animation/Skeleton.h"
#include "engine/scene/Component.h"

namespace engine {

class Animator;
class Body;
class CharacterJoint;
class Collider;

/// One of the eleven parts that fall.
struct RagdollPart {
    HumanBone bone;
    Ref<engine::Body> body;
    Ref<engine::Collider> collider;
    Ref<CharacterJoint> joint; ///< none at the hips
};

/// Gives the bones of a human figure bodies, colliders and joints in the measures of its skeleton; `mass` is that of
/// all. Bones that have a body keep it.
std::vector<RagdollPart> HangBodies(const Ref<Animator>& figure, float mass);

/// Lets a human figure fall limp and stand up again. It stands beside the animator and hangs eleven bodies on the
/// bones, which are out of the world while the figure is animated.
class Ragdoll final : public Builtin {
    ENGINE_TYPE(Ragdoll)
public:
    Ragdoll();
    ~Ragdoll() override;

    /// Physics moves the bones from now on. The figure keeps its speed; `velocity` comes on top.
    void Fall(Vector3 velocity = {});
    /// Stands up where the body lies, from back or belly, and eases out of the pose in which it lay.
    void Rise(float seconds = 0.5f);
    /// Called by the engine once a frame.
    void Ease(float seconds);
    bool IsLimp() const { return m_State == State::Limp; }
    /// False again once the figure has come out of the pose in which it lay.
    bool IsRising() const { return m_State == State::Rising; }
    bool LiesOnBack() const;

    /// Nothing for bones without one.
    Ref<engine::Body> Body(HumanBone bone);
    Vector3 Velocity() const; ///< of the hips

private:
    enum class State : uint8_t { Animated, Limp, Rising };
    struct Lying {
        Ref<engine::Sceneling> bone;
        Quaternion rotation; ///< against its parent
    };
    template <class T>
    friend class Roster;

    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    const std::vector<RagdollPart>& Parts();
    void SwitchParts(bool isOn);
    void SetLimp(bool isLimp);

    float m_Mass = 75;                                                                    ///< kg, of the whole figure
    std::string m_RiseFromBack = "StandUpFromBack", m_RiseFromBelly = "StandUpFromBelly"; ///< states of the animator

    State m_State = State::Animated;
    Ref<Animator> m_Animator;
    std::vector<RagdollPart> m_Parts;
    std::vector<Ref<Collider>> m_Own; ///< of the figure itself, off while it is limp
    bool m_WasKinematic = false;

    std::vector<Lying> m_Lying; ///< the pose to ease out of
    Vector3 m_LyingHips;
    Quaternion m_LyingTurn;
    float m_EaseSeconds = 0, m_EaseLeft = 0;
    size_t m_Place = 0;
};

}
