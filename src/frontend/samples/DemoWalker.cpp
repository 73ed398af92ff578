/*
 * Moves a figure by its animation and lets physics knock it about. OnFrame turns keys, wandering
 * or an outside caller's wish into m_Wish, which feeds the animator and the facing; OnRootMotion
 * then turns the animated steps into body velocity. OnPhysicsStep finds the ground, which decides
 * whether those steps or the body's own momentum carry it. Punches and heavy contacts meet in
 * Knock, which either staggers the figure or hands it to the ragdoll until OnFrame sees it lie
 * still and raises it.
 */
#include "frontend/samples/DemoWalker.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(engine::DemoWalker) {
    ENGINE_FIELD(m_IsPlayer);
    ENGINE_FIELD(m_TurnSpeed);
    ENGINE_FIELD(m_JumpSpeed);
    ENGINE_FIELD(m_FallSpeed);
    ENGINE_FIELD(m_HomeRadius);
    ENGINE_FIELD(m_Steps);
    ENGINE_FIELD(m_Hits);
    type.Operation("hit", &DemoWalker::Strike);
    type.Operation("footstep_left", &DemoWalker::Step);
    type.Operation("footstep_right", &DemoWalker::Step);
}

namespace engine {

static const Name s_Forward = "Forward", s_OnGround = "OnGround", s_Jump = "Jump", s_Punch = "Punch",
                  s_PunchSide = "PunchSide", s_Hit = "Hit", s_HitFromBehind = "HitFromBehind";

constexpr float StepUpSpeed = 1.2f; ///< metres a second

void DemoWalker::OnObjectCreated() {
    m_Animator = FindComponent<Animator>();
    m_Body = FindComponent<Body>();
    m_Ragdoll = FindComponent<Ragdoll>();
    m_Voice = FindComponent<AudioSource>();
    m_Home = Sceneling()->Position();
}

// Counts the two stand-up animations as well, since the ragdoll is no longer limp by then but the
// figure must not act yet.
bool DemoWalker::IsDown() const {
    const StateInfo state = m_Animator->CurrentState();
    return (m_Ragdoll && m_Ragdoll->IsLimp()) || state.Is("StandUpFromBack") || state.Is("StandUpFromBelly");
}

void DemoWalker::OnPhysicsStep(float step) {
    m_SinceJump += step;
    // Kept for OnContactEnter, which needs the speed from before the collision changed it.
    m_Going = m_Body->Velocity();
    const Vector3 feet = m_Body->Position();
    const Filter others{.hitsTriggers = false, .without = Sceneling()};
    // The sphere's lowest point sweeps from 0.15 m above the feet to 0.25 m below. For the first
    // 0.2 s after a jump it is ignored, or the ground still in reach would end the jump at once.
    m_IsOnGround =
        m_SinceJump > 0.2f && Physics::CastSphere(feet + Vector3::Up * 0.4f, 0.25f, Vector3::Down, 0.4f, others);
    if (!m_IsOnGround || m_Wish.Length() < 0.1f || m_Body->IsKinematic()) return;
    // A kerb or a step before the feet lifts them.
    const RayHit ahead =
        Physics::CastRay(feet + Sceneling()->Forward() * 0.4f + Vector3::Up * 0.45f, Vector3::Down, 0.42f, others);
    // The ray runs from 0.45 m down to 0.03 m above the feet, so level ground is missed and only
    // higher edges count. The normal must lie within about 45 degrees of upright, which leaves out
    // steep faces. A rise that is already faster is kept.
    if (ahead && ahead.normal.y > 0.7f)
        m_Body->SetVelocity(m_Body->Velocity().Flat() + Vector3::Up * std::max(m_Body->Velocity().y, StepUpSpeed));
}

void DemoWalker::OnFrame(float delta) {
    if (m_Ragdoll && m_Ragdoll->IsLimp()) {
        // Any movement restarts the count, so it rises only after more than a second of unbroken
        // rest.
        m_Resting = m_Ragdoll->Velocity().Length() < 0.3f ? m_Resting + delta : 0;
        if (m_Resting > 1) m_Ragdoll->Rise();
        return;
    }
    if (m_IsPlayer)
        ReadKeys();
    else
        Wander(delta);
    // Comes after the keys and the wandering so that it overrides both. A wish from SetWish is
    // lost too and has to be given again once the figure stands.
    if (IsDown()) m_Wish = {};

    const float speed = std::min(m_Wish.Length(), 1.5f);
    m_Animator->SetFloat(s_Forward, speed, 0.25f, delta);
    m_Animator->SetBool(s_OnGround, m_IsOnGround);
    if (speed > 0.01f) {
        const float yaw = Sceneling()->EulerAngles().y, wanted = Quaternion::Look(m_Wish).EulerAngles().y;
        Sceneling()->SetEulerAngles({0, MoveTowardsAngle(yaw, wanted, m_TurnSpeed * delta), 0});
    }
}

void DemoWalker::ReadKeys() {
    const auto axis = [](KeyCode more, KeyCode less) {
        return float(Input::IsHeld(more)) - float(Input::IsHeld(less));
    };
    // Unit length keeps diagonals from being faster than straight ways.
    m_Wish = Vector3(axis(KeyCode::D, KeyCode::A), 0, axis(KeyCode::W, KeyCode::S)).Unit() *
             (Input::IsHeld(KeyCode::LeftShift)     ? 1.5f
              : Input::IsHeld(KeyCode::LeftControl) ? 0.5f
                                                    : 1);
    // Only the camera's yaw is used, so looking up or down does not tilt the wish off the ground.
    if (const Ref<engine::Sceneling> camera = Scenes::FindByTag("MainCamera"))
        m_Wish = Quaternion::Euler(0, camera->EulerAngles().y, 0) * m_Wish;
    if (Input::WentDown(KeyCode::Space)) Jump();
    if (Input::WentDown(KeyCode::F)) Punch();
}

void DemoWalker::Wander(float delta) {
    m_UntilChange -= delta;
    // With no home radius m_Wish is left alone, which lets SetWish steer the figure.
    if (m_UntilChange > 0 || m_HomeRadius <= 0) return;
    m_UntilChange = Random::Range(1.5f, 5.0f);
    const Vector3 home = m_Home - Sceneling()->Position();
    // Outside the radius it heads straight home; inside, any direction will do, so it can overstep
    // the edge until the next change.
    const float yaw = home.Flat().Length() > m_HomeRadius ? Quaternion::Look(home.Flat()).EulerAngles().y
                                                          : Random::Range(0.0f, 360.0f);
    // The second draw happens only if the first fails: 30 percent stand, 0.7 * 0.8 = 56 percent
    // walk and 14 percent run.
    m_Wish = Quaternion::Euler(0, yaw, 0) * Vector3::Forward *
             (Random::Value() < 0.3f   ? 0.0f
              : Random::Value() < 0.8f ? 0.5f
                                       : 1.0f);
}

void DemoWalker::Jump() {
    if (!m_IsOnGround || IsDown()) return;
    // Clearing both here, without waiting for the next physics step, blocks a second jump and
    // keeps OnRootMotion from replacing the speed.
    m_SinceJump = 0;
    m_IsOnGround = false;
    m_Animator->SetTrigger(s_Jump);
    m_Body->SetVelocity(m_Body->Velocity().Flat() + Vector3::Up * m_JumpSpeed);
}

void DemoWalker::Punch() {
    if (IsDown()) return;
    // Flips between 0 and 1, so punches change sides.
    m_Animator->SetInteger(s_PunchSide, 1 - m_Animator->Integer(s_PunchSide));
    m_Animator->SetTrigger(s_Punch);
}

// Stops at the first walker found, so one punch hits one figure. The push has length sqrt(26),
// about 5.1, which is above the default m_FallSpeed of 4 and fells a figure with a ragdoll.
void DemoWalker::Strike() {
    std::array<Ref<Collider>, 8> found;
    const Vector3 fist = Sceneling()->Position() + Sceneling()->Forward() * 0.8f + Vector3::Up * 1.2f;
    const int count = Physics::FindInSphere(found, fist, 0.5f, {.hitsTriggers = false, .without = Sceneling()});
    for (int i = 0; i < count; ++i)
        if (const Ref<DemoWalker> other = found[size_t(i)] ? found[size_t(i)]->FindInParents<DemoWalker>() : nullptr)
            return other->Knock(Sceneling()->Forward() * 5 + Vector3::Up);
}

void DemoWalker::Sound(const List<Held<AudioClip>>& clips, float volume) {
    if (m_Voice && !clips.IsEmpty()) m_Voice->PlayOneShot(clips[Random::Range(0, clips.Count())], volume);
}

void DemoWalker::Step() { Sound(m_Steps, 0.3f + 0.5f * m_Wish.Length()); }

void DemoWalker::Knock(Vector3 velocity) {
    Sound(m_Hits, 1);
    if (m_Ragdoll && velocity.Length() > m_FallSpeed) {
        m_Resting = 0;
        return m_Ragdoll->Fall(velocity);
    }
    // A push along the figure's own forward direction must have come from behind. The flag is set
    // before the trigger that makes use of it.
    m_Animator->SetBool(s_HitFromBehind, Dot(velocity, Sceneling()->Forward()) > 0);
    m_Animator->SetTrigger(s_Hit);
}

/// On the ground the steps of the animation carry the body; in the air it keeps its speed.
void DemoWalker::OnRootMotion() {
    // Besides keeping air speed, this avoids dividing by a zero frame time.
    if (!m_IsOnGround || m_Body->IsKinematic() || Time::Delta() <= 0) return;
    const Vector3 way = m_Animator->DeltaPosition() / Time::Delta();
    // The vertical speed stays with the body, so falling and the lift over kerbs are not wiped
    // out.
    m_Body->SetVelocity({way.x, m_Body->Velocity().y, way.z});
    Sceneling()->SetRotation(m_Animator->RootRotation());
}

// Impulse over mass is the change of speed this body suffered. Adding its earlier velocity to the
// relative one leaves the other's own: running at 5 m/s into a resting crate gives -5 + 5 = 0, and
// no knock. A push that passes is over 3 m/s and is doubled to over 6, above the default fall
// speed.
void DemoWalker::OnContactEnter(const Contact& contact) {
    // Running into something never knocks it over; being hit by something does.
    const Vector3 push = contact.impulse / m_Body->Mass(), other = contact.relativeVelocity + m_Going;
    if (contact.body && push.Flat().Length() > 3 && other.Flat().Length() > 2) Knock(push * 2);
}

}
