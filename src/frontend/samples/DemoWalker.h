#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {

class Animator;
class AudioClip;
class AudioSource;
class Body;
class Ragdoll;

/// Walks a figure with the keyboard or lets it wander: W A S D, left shift to sprint, space to jump, F to punch. Hard
/// hits knock it over; it stands up when it has come to rest.
class DemoWalker final : public Component {
    ENGINE_TYPE(DemoWalker)
public:
    void SetPlayer(bool isPlayer) { m_IsPlayer = isPlayer; }
    bool IsOnGround() const { return m_IsOnGround; }
    bool IsDown() const; ///< lies, or is still getting up

    /// Metres that a wanderer keeps to; with 0 it goes where it is told.
    void SetHomeRadius(float radius) { m_HomeRadius = radius; }
    /// Where to go: length 0.5 walks, 1 runs, 1.5 sprints.
    void SetWish(Vector3 wish) { m_Wish = wish; }
    void Jump();
    void Punch();
    /// A hit with this change of velocity: a stagger, or a fall when it is hard.
    void Knock(Vector3 velocity);

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float step) override;
    void OnFrame(float delta) override;
    void OnRootMotion() override;
    void OnContactEnter(const Contact& contact) override;
    void ReadKeys();
    void Sound(const List<Held<AudioClip>>& clips, float volume);
    void Wander(float delta);
    void Strike(); ///< when the fist has arrived
    void Step();   ///< when a foot comes down

    bool m_IsPlayer = false;
    float m_TurnSpeed = 540; ///< degrees per second
    float m_JumpSpeed = 5;   ///< metres per second
    float m_FallSpeed = 4;   ///< of a hit that knocks it over, metres per second
    float m_HomeRadius = 12;
    List<Held<AudioClip>> m_Steps, m_Hits; ///< heard from the source on its object, one by chance

    Ref<Animator> m_Animator;
    Ref<AudioSource> m_Voice; ///< may be missing
    Ref<Body> m_Body;
    Ref<Ragdoll> m_Ragdoll;
    Vector3 m_Wish, m_Home;
    Vector3 m_Going;         ///< its velocity before the last step, metres a second
    float m_UntilChange = 0; ///< seconds a wanderer keeps to its way
    float m_Resting = 0;     ///< seconds it has lain still
    float m_SinceJump = 1;   ///< seconds
    bool m_IsOnGround = true;
};

}
