#pragma once
#include "engine/animation/AnimatorController.h"
#include "engine/scene/Component.h"

namespace engine {

struct AnimatorRun;

enum class Limb : uint8_t { LeftFoot, RightFoot, LeftHand, RightHand };

/// Animates the bones below its object from a controller's state machines. Unknown names are ignored and reported once.
/// Deactivating the object resets states and parameters; disabling only the animator pauses it.
class Animator final : public Builtin {
    ENGINE_TYPE(Animator)
public:
    Animator();
    ~Animator() override;
    bool RunsOnDisplay() const override { return true; }

    // Parameters; bool, int and float convert to each other
    bool Bool(Name name) const { return Number(name) != 0; }
    int Integer(Name name) const { return int(Number(name)); }
    float Float(Name name) const { return float(Number(name)); }
    void SetBool(Name name, bool value) { SetNumber(name, value); }
    void SetInteger(Name name, int value) { SetNumber(name, value); }
    void SetFloat(Name name, float value) { SetNumber(name, value); }
    /// Damps towards the value, covering most of the distance within `dampTime` seconds.
    void SetFloat(Name name, float value, float dampTime, float deltaTime);
    /// Stays set until a transition has used it.
    void SetTrigger(Name name) { SetNumber(name, 1); }
    void ResetTrigger(Name name) { SetNumber(name, 0); }
    bool HasParameter(Name name) const;

    // States, by full path or name; layer -1 is the first that has it
    static constexpr float KeepTime = -1e30f;
    /// Without a cross-fade. Without a time, a state that is already playing continues.
    void Play(Name state, int layer = -1, float time = KeepTime);
    void CrossFade(Name state, float shareOfState, int layer = -1, float time = 0);
    void CrossFadeSeconds(Name state, float seconds, int layer = -1, float time = 0);
    /// The drawn pose takes so long to leave the present one, however suddenly the states change.
    void Ease(float seconds);
    /// The same for a human who is about to be moved: he is drawn on his way there.
    void EaseMove(float seconds);
    bool HasState(Name state, int layer = -1) const;
    StateInfo CurrentState(int layer = 0) const; ///< the source state during a cross-fade
    StateInfo NextState(int layer = 0) const;    ///< empty outside cross-fades
    bool IsInTransition(int layer = 0) const;
    float TransitionTime(int layer = 0) const;         ///< 0..1
    List<Ref<Clip>> PlayingClips(int layer = 0) const; ///< of the current state, highest weight first

    int LayerCount() const;
    int FindLayer(Name name) const; ///< -1 when there is none
    float LayerWeight(int layer) const;
    void SetLayerWeight(int layer, float weight);

    float Speed() const { return m_Speed; } ///< 0 freezes
    void SetSpeed(float speed) { m_Speed = speed; }
    bool IsUnscaled() const { return m_IsUnscaled; }
    void SetUnscaled(bool isUnscaled) { m_IsUnscaled = isUnscaled; }
    /// Evaluates immediately, in addition to the per-frame evaluation.
    void Evaluate(float seconds);
    /// Poses the rig from the clip at that time, until the next evaluation.
    void Sample(const Held<Clip>& clip, float seconds);
    /// Resets states and parameters and looks up the bones again.
    void Rebind();
    Ref<AnimatorController> Controller() const { return m_Controller; }
    void SetController(const Held<AnimatorController>& controller);
    Ref<engine::Skeleton> Skeleton() const;
    /// Switches to another skeleton and keeps the current states.
    void SetSkeleton(const Held<engine::Skeleton>& skeleton);

    /// The first behaviour of a class or interface among all states.
    template <class T>
    Ref<T> FindBehaviour() const;
    template <class T>
    void FindBehaviours(List<Ref<T>>& into) const;

    // Bones are ordinary scene objects; missing ones are null
    bool IsHuman() const;
    Ref<engine::Sceneling> Bone(HumanBone bone) const;

    // Root motion moves the object, unless one of its components overrides OnRootMotion
    bool HasRootMotion() const { return m_HasRootMotion; }
    void SetRootMotion(bool isOn) { m_HasRootMotion = isOn; }
    Vector3 DeltaPosition() const; ///< of this evaluation, in the world
    Quaternion DeltaRotation() const;
    Vector3 RootPosition() const { return Sceneling()->Position() + DeltaPosition(); }
    Quaternion RootRotation() const { return Sceneling()->Rotation() * DeltaRotation(); }
    void ApplyRootMotion() { Sceneling()->SetPose(RootPosition(), RootRotation()); }

    // IK goals, set from OnInverseKinematics and valid for one evaluation. Weights 0..1
    static constexpr float ReachTime = 0.15f; ///< seconds in which a limb reaches a new goal, or leaves its last one
    void SetLimbPosition(Limb limb, Vector3 position, float weight = 1);
    void SetLimbRotation(Limb limb, Quaternion rotation, float weight = 1);
    /// `clamp` 0 looks anywhere, 0.5 within a quarter turn, 1 not at all.
    void SetLookAt(Vector3 position, float weight = 1, float body = 0, float head = 1, float eyes = 0,
                   float clamp = 0.5f);

private:
    struct Bones;
    template <class T>
    friend class UpdateList;

    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    AnimatorRun* Ready() const; ///< null without a valid controller
    Bones* ReadyBones() const;
    double Number(Name name) const;
    void SetNumber(Name name, double value);
    void Go(Name state, int layer, float duration, bool isShare, float time);
    void Begin(AnimatorRun& run, int layer, int state, float seconds, float time);
    const StateBehaviour* Behaviour(int index) const;

    bool IsRunning(const AnimatorRun& run) const;

    // In this order
    void Advance(AnimatorRun& run, float seconds);                  ///< times, transitions, driven parameters
    void Tell(AnimatorRun& run);                                    ///< state behaviours, clip events
    void Travel(AnimatorRun& run, Bones& bones);                    ///< root motion
    void Write(AnimatorRun& run, Bones& bones, float seconds);      ///< the pose
    void ReachGoals(AnimatorRun& run, Bones& bones, float seconds); ///< inverse kinematics

    Held<AnimatorController> m_Controller;
    Held<engine::Skeleton> m_Skeleton; ///< that of the controller's clips unless set
    float m_Speed = 1;
    bool m_IsUnscaled = false;
    bool m_HasRootMotion = true;

    mutable std::shared_ptr<AnimatorRun> m_Run; ///< states and parameters
    mutable std::shared_ptr<Bones> m_Bones;
    size_t m_Place = 0;
};

template <class T>
void Animator::FindBehaviours(List<Ref<T>>& into) const {
    for (int i = 0; const StateBehaviour* behaviour = Behaviour(i); ++i)
        if (const Ref<T> found = Ref<StateBehaviour>(const_cast<StateBehaviour*>(behaviour)).template As<T>())
            into.Add(found);
}

template <class T>
Ref<T> Animator::FindBehaviour() const {
    for (int i = 0; const StateBehaviour* behaviour = Behaviour(i); ++i)
        if (const Ref<T> found = Ref<StateBehaviour>(const_cast<StateBehaviour*>(behaviour)).template As<T>())
            return found;
    return {};
}

}
