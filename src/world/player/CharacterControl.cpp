/*
 * Moves a character on foot by combining physics with the motion in his animations. Move takes the
 * wanted direction, settles whether he may sprint, looks for the ground, starts jumps or pushes
 * him in the air, and ends by feeding the animator. OnRootMotion then turns the animation's
 * displacement into horizontal velocity and turns him, using the ground velocity, flight velocity
 * and turn that Move left behind. Vertical speed comes from StandOn, from a jump or from gravity.
 * OnInitialize has to run before the rest, as it fetches the components they use.
 */
#include "world/player/CharacterControl.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/records/GunType.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/abilities/exoskeletons/ExoskeletonController.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/SwimController.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/thrown/Spear.h"

ENGINE_DESCRIBE_ENUM(App::WalkingType) { type.values = {{"Run", 0}, {"RunFast", 1}, {"WalkSlow", 2}}; }
ENGINE_DESCRIBE(App::CharacterControl) {
    ENGINE_FIELD(optimizedForAI);
    ENGINE_FIELD(groundRaycastMask);
    ENGINE_FIELD(maxAirborneMoveForce);
    ENGINE_FIELD(m_MovingTurnSpeed);
    ENGINE_FIELD(m_StationaryTurnSpeed);
    ENGINE_FIELD(m_JumpPower);
    ENGINE_FIELD(m_GravityMultiplier);
    ENGINE_FIELD(m_RunCycleLegOffset);
    ENGINE_FIELD(m_MoveSpeedMultiplier);
    ENGINE_FIELD(m_AnimSpeedMultiplier);
    ENGINE_FIELD(m_StepInterval);
    ENGINE_FIELD(footsSoundActive);
    ENGINE_FIELD(m_FootstepSounds);
    ENGINE_FIELD(m_SoftFootstepSounds);
    ENGINE_FIELD(m_MetalFootstepSounds);
    type.Operation("RightFootSplash", &CharacterControl::RightFootSplash);
    type.Operation("LeftFootSplash", &CharacterControl::LeftFootSplash);
}

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

static const engine::Name s_Forward = "Forward", s_Turn = "Turn", s_Jump = "Jump", s_JumpLeg = "JumpLeg";
static const engine::Name s_Fight = "AdvancedFight"; // the tag of blows and reactions

constexpr float ParameterDamping = 0.1f;                 ///< seconds
// Two limits instead of one: a sprint that ends below 5 percent comes back above 15, so he does
// not flicker between running and sprinting around a single value.
constexpr float TiredBelow = 0.05f, RestedAbove = 0.15f; ///< shares of all energy
// Applies to the speed at take-off. Height grows with its square, so a sprinting jump goes about
// 2.4 times as high.
constexpr float SprintJumpFactor = 1.55f;
constexpr float GroundReach = 0.2f;     ///< metres below the feet
constexpr float BallSize = 0.9f;        ///< of the body's radius, so that walls are no ground
constexpr float StepDown = 0.4f;        ///< metres that he goes down without falling
constexpr float StepTime = 0.05f;       ///< seconds in which his feet follow the ground
constexpr float FastestStep = 5;        ///< metres a second, up or down
constexpr float SteepestGround = 0.64f; ///< upward part of its normal: 50 degrees
constexpr float ThrownAbove = 2;        ///< metres a second
constexpr float KickSilence = 0.7f;     ///< seconds

void CharacterControl::OnInitialize(const Ref<Agent>& agent) {
    AgentComponent::OnInitialize(agent);
    m_AudioSource = agent->Audio();
    m_Animator = agent->Animator();
    m_Rigidbody = agent->Rigidbody();
    animatorHandler = agent->GetAgentComponent<PlayerAnimatorHandler>();
    energy = agent->GetAgentComponent<EnergyScript>();
    m_Capsule = FindComponent<engine::CapsuleCollider>();
    meleeWeaponController = FindComponent<MeleeWeaponController>();
    swimController = FindComponent<SwimController>();
    exoskeletonController = FindComponent<ExoskeletonController>();
    shotController = FindComponent<ShotController>();
    // The capsule's measures at the start are kept because its size can change later, while
    // FindGround needs the height at which it normally begins above the feet.
    m_CapsuleHeight = m_Capsule->Height();
    m_CapsuleCenter = m_Capsule->Center();
    m_StepCycle = m_NextStep = 0;
    // Collisions must not tip him over; his rotation is set by code alone.
    m_Rigidbody->SetFrozen(engine::Freeze::Rotation);
}

// Takes effect at once in the animator too. It does not hold him in the air: the next ground check
// stands him up again if he is not rising and ground is within reach.
void CharacterControl::LeaveGround() {
    m_IsGrounded = false;
    animatorHandler->SetOnGround(false);
}
float CharacterControl::ForwardSpeed() const { return m_Animator->Float(s_Forward); }
bool CharacterControl::IsSwimming() const { return swimController && swimController->running; }

void CharacterControl::Move(Vector3 move, App::WalkingType walkingType, bool crouch, bool jump, Vector3 cameraForward,
                            float deltaTime) {
    m_WalkingType = walkingType;
    // Exactly -1 stands for the time of the current frame.
    if (deltaTime == -1) deltaTime = engine::Time::Delta();
    // On tentacles the rest of Move is skipped, so he neither sprints, spends energy nor jumps.
    if (animatorHandler->UseTentaclesLegs()) return RestOnTentacles(deltaTime);

    // The target of the blend counts, not its present value, so this changes as soon as another
    // walk tree is asked for. OnRootMotion uses the same test to decide on turning.
    const bool isFree = animatorHandler->WalkTreeBlend().TargetValue() == 0;
    if (walkingType == App::WalkingType::RunFast && isFree &&
        (animatorHandler->GroundedState().Running() || animatorHandler->SwimState().Running())) {
        if (move.Length() < 0.1f) { // straight on, where the player looks
            if (!BlockRotation && cameraForward != Vector3::Zero)
                Sceneling()->SetRotation(Quaternion::Look(cameraForward));
            move = Sceneling()->Forward();
        } else {
            // A sprint has no half measures: an input of 0.5 becomes 1.
            move = move.Unit();
        }
        // While sprinting is barred he runs normally and spends no energy here, which lets it grow
        // back.
        if (preventFastRun)
            m_WalkingType = App::WalkingType::Run;
        else if (energy)
            energy->ConsumeFastRunEnergy(deltaTime);
        // The walking type of this call is already chosen, so the bar takes hold in the next Move.
        if (energy && energy->GetCurrentEnergy() < TiredBelow) preventFastRun = true;
    }
    if (preventFastRun && energy->GetCurrentEnergy() > RestedAbove) preventFastRun = false;

    // From here on the direction is his own: x to his side, z ahead. The limit keeps a diagonal
    // input of (1, 1), whose length is 1.41, from being faster than a straight one.
    move = Sceneling()->DirectionToLocal(engine::ClampLength(move, 1));
    // A kinematic body is moved by something else. The ground is not looked for, and m_IsGrounded
    // and the normal keep their last values.
    if (m_Rigidbody->IsKinematic())
        m_Animator->SetRootMotion(false);
    else
        CheckGroundStatus(deltaTime);
    // Lays the direction along the slope, which shortens its forward part: straight up a slope of
    // 30 degrees, z falls from 1 to 0.75.
    if (m_GroundNormal != Vector3::Zero)
        move = engine::ProjectOnPlane(move, Sceneling()->DirectionToLocal(m_GroundNormal));
    // In radians: 0 straight ahead, about 1.57 to the side, about 3.14 behind him. Without input
    // both parts are 0, and so is the angle.
    m_TurnAmount = std::atan2(move.x, move.z);
    m_ForwardAmount = move.z;

    // In water neither branch applies, but the animator is still updated below.
    if (!IsSwimming()) {
        if (m_IsGrounded)
            HandleGroundedMovement(crouch, jump);
        else
            HandleAirborneMovement();
    }
    UpdateAnimator(move, deltaTime);
}

/// The tentacles carry him. He uses his own legs only until his growing capsule reaches the ground.
void CharacterControl::RestOnTentacles(float deltaTime) {
    // Asks whether the capsule's lower end is above his origin. With a height of 1.8 and a centre
    // at 1.2 it ends at 0.3, and the ground is checked; with the centre at 0.9 it reaches down to
    // 0, and he counts as grounded.
    if (m_Capsule->Center().y > m_Capsule->Height() / 2)
        CheckGroundStatus(deltaTime);
    else
        m_IsGrounded = true;
    m_TurnAmount = m_ForwardAmount = 0;
    UpdateAnimator({}, deltaTime);
}

/// He stands on his feet, not on his capsule, which begins above them: lower obstacles are steps. A sphere cast
/// down from within the capsule finds the height of the feet, and is smooth over edges.
engine::RayHit CharacterControl::FindGround(float reach) const {
    // With a radius of 0.3, a height of 1.8 and a centre at 1.05, the cast starts 0.45 above the
    // feet with a ball of 0.27. Flat ground at the feet is then met after 0.18, which is height
    // minus radius.
    const float radius = m_Capsule->Radius() * BallSize,
                height = m_CapsuleCenter.y - m_CapsuleHeight / 2 + m_Capsule->Radius();
    const Vector3 from = m_Rigidbody->Position() + Vector3::Up * height;
    // HitList is a shared buffer. Code that still needs its contents must not call this method in
    // between.
    const int count =
        engine::Physics::CastSphere(PhysicsUtils::HitList.Span(), from, radius, Vector3::Down, height - radius + reach,
                                    {.layers = groundRaycastMask, .hitsTriggers = false, .without = Sceneling()});
    // The hits to keep move to the front and the returned range is the discarded tail, hence the
    // subtraction of its size below.
    const auto ignored = std::ranges::remove_if(PhysicsUtils::HitList.Span().first(count), [&](const auto& each) {
        // He stands on vehicles, but the side of one that he leans on does not carry him. Nor does that of a table into
        // which he runs: it would lift him on to its top.
        const bool isVehicle = each.collider->Sceneling()->Layer() == Layers::Impact;
        // A ball touches a steep surface near the height of its own centre. Comparing heights
        // tells a side from a floor even for a collider that the ball overlaps from the start,
        // where the normal is not asked.
        const bool isBeside = std::abs(each.point.y - from.y) < SteepestGround * radius;
        // An overlap from the start is dropped for a vehicle, and for other things when they are
        // beside him. A hit further down is dropped only for a vehicle's steep side; steep ground
        // elsewhere is returned, and CheckGroundStatus judges it.
        const bool isSide = each.distance <= 0 ? isVehicle || isBeside : isVehicle && each.normal.y < SteepestGround;
        return isSide || IgnoredGround.Contains(each.collider);
    });
    engine::RayHit hit = PhysicsUtils::GetClosestHit(PhysicsUtils::HitList.Span(), count - int(ignored.size()));
    // The closest hit has been copied out by now, so the buffer can be emptied.
    PhysicsUtils::ClearHitList();
    // Zero at the feet, positive below them and negative when they are in the ground. StandOn
    // relies on this sign. After a miss the distance has no meaning.
    hit.distance -= height - radius; // below the feet
    return hit;
}

// Only looks: it changes no state, and it accepts ground of any steepness and also while he is
// rising.
bool CharacterControl::IsGroundedRaw(engine::RayHit& hit) const {
    hit = FindGround(GroundReach);
    return bool(hit);
}

// Decides whether he stands, and on what, before Move uses the normal and chooses between ground
// and air. With optimizedForAI he is simply grounded on a level surface, without any cast.
void CharacterControl::CheckGroundStatus(float deltaTime) {
    m_GroundNormal = Vector3::Up;
    if (!optimizedForAI) {
        const Vector3 velocity = m_Rigidbody->Velocity();
        // Measured against the speed that StandOn gave him last time: if he climbed steps at 3
        // metres a second, he is thrown only above 5. While he rises the ground is not looked for,
        // or it would pull him back in the step after a jump.
        if (velocity.y > m_StepSpeed + ThrownAbove)
            m_IsRising = true; // something has thrown him up
        else if (velocity.y <= 0)
            m_IsRising = false;
        // Grounded, he follows it down; airborne, he lands in the step that would penetrate it.
        const engine::RayHit hit = m_IsRising
                                       ? engine::RayHit()
                                       : FindGround(m_IsGrounded ? StepDown : std::max(0.02f, -velocity.y * deltaTime));
        if (hit) m_GroundNormal = SurfaceAt(hit);
        const bool wasGrounded = m_IsGrounded;
        m_IsGrounded = hit && m_GroundNormal.y > SteepestGround;
        // Cleared here so that in the air, or without gravity, no speed of an earlier ground lives
        // on. StandOn fills both in again.
        m_StepSpeed = 0;
        m_GroundVelocity = {};
        if (m_IsGrounded && m_Rigidbody->UsesGravity()) StandOn(hit, deltaTime);
        // What put his feet on the ground must not throw him off where it turns out to be too steep.
        if (const float most = hit ? 0 : FastestStep; wasGrounded && !m_IsGrounded && !m_IsRising && velocity.y > most)
            m_Rigidbody->SetVelocity({velocity.x, most, velocity.z});
        // Uses the velocity read before StandOn replaced it. A fall at 8 metres a second on to
        // ground at rest reports 8; on to a lift that sinks at 3, with gravity in use, it reports
        // 5.
        if (m_IsGrounded && !wasGrounded) Landed.Raise(m_GroundVelocity.y - velocity.y);
    } else {
        m_IsGrounded = true;
    }
    // In the air physics moves him, so the animation's own displacement counts only on the ground.
    m_Animator->SetRootMotion(m_IsGrounded);
}

/// The surface normal, also where the sphere only touches an edge.
Vector3 CharacterControl::SurfaceAt(const engine::RayHit& hit) const {
    // Almost level already, so the second cast is spared.
    if (hit.normal.y > 0.999f) return hit.normal;
    // On an edge the ball's normal leans outwards although the top is flat. A ray 2 centimetres
    // further on, from 5 centimetres above the contact to 5 below, meets the top itself. If it
    // finds nothing, the ball's normal stands.
    const Vector3 inside = (hit.point - m_Rigidbody->Position()).Flat().Unit() * 0.02f;
    const engine::RayHit top =
        engine::Physics::CastRay(hit.point + inside + Vector3::Up * 0.05f, Vector3::Down, 0.1f,
                                 {.layers = groundRaycastMask, .hitsTriggers = false, .without = Sceneling()});
    return top ? top.normal : hit.normal;
}

void CharacterControl::StandOn(const engine::RayHit& hit, float deltaTime) {
    const Vector3 velocity = m_Rigidbody->Velocity();
    // With a parent he is already carried along, and the ground's velocity would be added a second
    // time.
    if (hit.body && !Sceneling()->Parent())
        m_GroundVelocity = hit.body->VelocityAt(hit.point); // he rides on what moves
    // The vertical speed that keeps him on the plane as he walks: 4 metres a second straight up a
    // slope of 30 degrees needs about 2.3 upwards. The lower bound keeps the quotient finite on a
    // nearly upright contact.
    const float slope = -Dot((velocity - m_GroundVelocity).Flat(), hit.normal) / std::max(hit.normal.y, 0.1f);
    const bool isLanding = velocity.y < -FastestStep;
    // Normally the gap closes over StepTime: ground 0.1 below him on the level gives 2 metres a
    // second down, and 0.4 would give 8 but is held to 5. In a fast fall the whole gap closes in
    // this one step, so he does not sink in. The division needs a deltaTime above zero.
    m_StepSpeed =
        m_GroundVelocity.y + (isLanding ? -hit.distance / deltaTime
                                        : engine::Clamp(slope - hit.distance / StepTime, -FastestStep, FastestStep));
    // Gravity still acts on the body in this step, so its share is taken off beforehand and
    // m_StepSpeed is what remains.
    m_Rigidbody->SetVelocity({velocity.x, m_StepSpeed - engine::Physics::Gravity().y * deltaTime, velocity.z});
}

void CharacterControl::HandleGroundedMovement(bool crouch, bool jump) {
    // Re-armed when the button is let go, so holding it through several sprinting jumps gives one
    // flip.
    if (!jump) m_flip_triggered = false;
    const bool canJump =
        animatorHandler->GroundedState().RunningNowOrNext() ||
        (meleeWeaponController && (meleeWeaponController->IsInIdleState() || meleeWeaponController->IsInAttackState()));
    if (!jump || crouch || !canJump) return;
    const bool isSprinting = m_WalkingType == App::WalkingType::RunFast;
    const Vector3 velocity = m_Rigidbody->Velocity();
    // Replaces the vertical speed instead of adding to it, so a slope or step underfoot does not
    // change the height of the jump.
    m_Rigidbody->SetVelocity({velocity.x, m_JumpPower * (isSprinting ? SprintJumpFactor : 1), velocity.z});
    if (isSprinting && !std::exchange(m_flip_triggered, true)) animatorHandler->TriggerFrontFlip();
    // Needed in the same call: m_IsRising stops the next ground check from catching him at once,
    // and root motion goes off because CheckGroundStatus has just turned it on.
    m_IsGrounded = false;
    m_IsRising = true;
    m_Animator->SetRootMotion(false);
}

void CharacterControl::HandleAirborneMovement() {
    // Kept beyond the landing: OnRootMotion blends it out while the animation of flight fades.
    m_Flight = m_Rigidbody->Velocity().Flat();
    if (!m_Rigidbody->UsesGravity() || animatorHandler->Glide()) return; // another mode moves him
    // The engine applies gravity once by itself, so only the rest is added: a multiplier of 2 adds
    // one more, and 1 adds nothing. The mass turns the acceleration into a force.
    Vector3 force = engine::Physics::Gravity() * (m_GravityMultiplier - 1) * m_Rigidbody->Mass();
    // The push ends once he moves ahead at 1 metre a second. It helps him over an edge from a
    // standstill, but does not speed up a running jump.
    if (Dot(m_Rigidbody->Velocity(), Sceneling()->Forward()) < 1)
        force += Sceneling()->Forward() * (maxAirborneMoveForce * m_ForwardAmount);
    m_Rigidbody->AddForce(force);
}

// Translates the state of this step into animator parameters, so it comes after the ground check
// and a possible jump. The value of Forward selects the gait: up to 1 for running, a quarter of
// that for slow walking, 2 for sprinting, and for the player 3 with a gun or 4 with a victim on
// his spear.
void CharacterControl::UpdateAnimator(Vector3 move, float deltaTime) {
    float forward = m_ForwardAmount, turn = m_TurnAmount, damping = ParameterDamping;
    if (m_WalkingType == App::WalkingType::WalkSlow) {
        forward *= 0.25f;
        turn = 0;
    } else if (m_WalkingType == App::WalkingType::RunFast) {
        forward = 2;
        turn = 0;
    }
    if (owner.As<PlayerAgent>() && m_WalkingType != App::WalkingType::WalkSlow) {
        const auto spear = meleeWeaponController && meleeWeaponController->Running()
                               ? meleeWeaponController->GetWeapon().As<Spear>()
                               : nullptr;
        const bool hasVictim = spear && spear->IsStingedEnemy();
        if (m_WalkingType == App::WalkingType::RunFast) {
            if (shotController && shotController->Running() && shotController->GunType() != GunType::Unknown)
                forward = 3;
            else if (hasVictim)
                forward = 4;
        } else if (hasVictim) {
            forward = m_ForwardAmount == 0 ? 0 : 4;
            // Without damping the value jumps between 0 and 4; otherwise it would slide through 2
            // and 3, which mean other gaits.
            damping = 0;
        }
    }
    m_Animator->SetFloat(s_Forward, forward, damping, deltaTime);
    m_Animator->SetFloat(s_Turn, turn, ParameterDamping, deltaTime);
    // The crouch argument of Move only prevents a jump; the animator's parameter is cleared on
    // each update.
    animatorHandler->SetCrouch(false);
    const bool isHeld = Sceneling()->Parent() || m_Rigidbody->IsKinematic(); // or he would sit as he jumped
    animatorHandler->SetOnGround(m_IsGrounded || isHeld);
    if (!m_IsGrounded) m_Animator->SetFloat(s_Jump, m_Rigidbody->Velocity().y);

    // The timer is wound up as long as he kicks on the ground and runs down afterwards. Meanwhile
    // the open gate silences the footsteps.
    if (animatorHandler->Kick() && m_IsGrounded) {
        m_GateOpen = true;
        duration = KickSilence;
    } else if (m_GateOpen) {
        duration -= deltaTime;
        m_GateOpen = duration > 0;
    }
    if (!optimizedForAI) {
        if (m_IsGrounded) {
            // The fraction of the run cycle tells which leg is in front: a time of 3.7 with an
            // offset of 0.2 gives 0.9, the second half, and so a negative value.
            const float cycle = engine::Repeat(m_Animator->CurrentState().time + m_RunCycleLegOffset, 1);
            m_Animator->SetFloat(s_JumpLeg, cycle < 0.5f ? m_ForwardAmount : -m_ForwardAmount);
        }
        ProgressStepCycle(move.Length() * (m_WalkingType == App::WalkingType::WalkSlow ? 0.3f : 1), deltaTime);
    }
    SetAnimatorSpeed(m_IsGrounded && move.LengthSquared() > 0 ? m_AnimSpeedMultiplier : 1);
}

// The cycle grows with input and time, not with metres. At full input and an interval of 0.4 a
// step sounds about every 0.4 seconds, in slow walking about every 1.3. A body at rest adds
// nothing, even while the input pushes.
void CharacterControl::ProgressStepCycle(float speed, float deltaTime) {
    if (m_Rigidbody->Velocity().LengthSquared() > 0) m_StepCycle += speed * deltaTime;
    if (m_StepCycle <= m_NextStep) return;
    m_NextStep = m_StepCycle + m_StepInterval;
    if (footsSoundActive) PlayFootStepAudio();
}

void CharacterControl::PlayFootStepAudio() {
    const bool isFighting = animatorHandler->FightMachine().Running() || m_Animator->CurrentState().tag == s_Fight;
    if (!m_IsGrounded || m_GateOpen || isFighting || animatorHandler->Swim() ||
        (exoskeletonController && exoskeletonController->IsRunningAttack()))
        return;
    auto& clips = StepsOnGround();
    if (!m_AudioSource || clips.IsEmpty()) return;
    // Never the same twice.
    const int chosen = clips.Count() > 1 ? engine::Random::Range(1, clips.Count()) : 0;
    constexpr float Volume = 0.6f; // heard all the time, and so beneath what he does
    m_AudioSource->PlayOneShot(clips[chosen], Volume);
    // The clip just played goes to the front, which the next draw leaves out. From A, B, C with C
    // chosen the list becomes C, B, A, and the next one is B or A. This reorders the character's
    // own list.
    std::swap(clips[0], clips[chosen]);
}

// Returns the list itself and not a copy, because PlayFootStepAudio swaps clips in it. Where a
// special list is empty, the ordinary one serves.
engine::List<engine::Held<engine::AudioClip>>& CharacterControl::StepsOnGround() {
    const engine::RayHit ground = FindGround(StepDown);
    if (!ground) return m_FootstepSounds;
    if (ground.body && !m_MetalFootstepSounds.IsEmpty()) return m_MetalFootstepSounds; // what moves is a vehicle
    const bool isSoft = ground.collider->Sceneling()->Tag() == Tags::Grass;
    return isSoft && !m_SoftFootstepSounds.IsEmpty() ? m_SoftFootstepSounds : m_FootstepSounds;
}

/// The weight of the animations in which nothing carries him.
float CharacterControl::FlightShare() const {
    // During a transition the running state weighs what is left and the next one what has come: a
    // quarter of the way from Airborne to Grounded gives 0.75. Between two of these states, as
    // from Airborne to Glide, the parts add up to 1.
    const float fade = m_Animator->TransitionTime();
    float share = 0;
    for (const AnimatorState* state : {&animatorHandler->AirborneState(), &animatorHandler->FrontFlipState(),
                                       &animatorHandler->GlideState(), &animatorHandler->FlyState()})
        share += (state->Running() ? 1 - fade : 0) + (state->RunningNext() ? fade : 0);
    return share;
}

// A velocity that moves him off an enemy lying at his feet while he fights, or zero. It points
// from the enemy's hips to him, level with the ground.
Vector3 CharacterControl::StepOffWhoLies() const {
    constexpr float Height = 0.2f, Reach = 0.4f, Speed = 1.5f; // metres above his feet, metres, metres a second
    const bool isFighting = m_Animator->CurrentState().tag == s_Fight ||
                            (meleeWeaponController && meleeWeaponController->IsInAttackState());
    if (!isFighting) return {};
    const Vector3 feet = Sceneling()->Position();
    // Room for 16 colliders. The first one found that belongs to a lying body decides, so several
    // bodies do not add up.
    std::array<Ref<engine::Collider>, 16> limbs;
    const int count = engine::Physics::FindInSphere(
        limbs, feet + Vector3::Up * Height, Reach, {.layers = LayerMasks::Of({Layers::Enemy}), .without = Sceneling()});
    for (const Ref<engine::Collider>& limb : std::span(limbs).first(size_t(count)))
        if (const auto body = limb->FindInParents<RagdollHelper>(); body && body->VeryRagdolled())
            return (feet - body->hipsBone->Position()).Flat().Unit() * Speed;
    return {};
}

void CharacterControl::OnRootMotion() {
    const float deltaTime = engine::Time::Delta();
    // The displacement is divided by this time below, so a paused frame has to stop here.
    if (deltaTime <= 0 || (animatorHandler && animatorHandler->UseTentaclesLegs())) return;
    if (m_IsGrounded && m_Rigidbody->UsesGravity() && !m_Rigidbody->IsKinematic()) {
        // The flight is taken relative to the ground, as the ground's velocity is already in the
        // sum. On ground moving at 2, with a flight of 6 the same way and a share of 0.75, these
        // two parts give 2 + 3 = 5.
        const Vector3 way = m_GroundVelocity + ExtraVelocity + StepOffWhoLies() +
                            m_Animator->DeltaPosition() * (m_MoveSpeedMultiplier / deltaTime) +
                            (m_Flight - m_GroundVelocity) * FlightShare();
        // The vertical part is left alone: StandOn has set it to follow the ground.
        m_Rigidbody->SetVelocity({way.x, m_Rigidbody->Velocity().y, way.z});
    }
    if (BlockRotation || paralyzeTimer.InProgress() || m_TurnAmount == 0) return;
    // The player's kind of character turns here in the plain walk tree. Others need
    // ApplyRotationForAI, or a melee weapon that allows turning at this moment.
    if (!((!optimizedForAI && animatorHandler->WalkTreeBlend().TargetValue() == 0) || ApplyRotationForAI ||
          (meleeWeaponController && meleeWeaponController->IsPossibleRotation())))
        return;
    const float speed = engine::Lerp(m_StationaryTurnSpeed, m_MovingTurnSpeed, m_ForwardAmount);
    // The further the wanted direction lies off, the faster he turns: for one behind him twice as
    // fast as for one at his side.
    Sceneling()->SetRotation(m_Rigidbody->Rotation() * Quaternion::Euler(0, m_TurnAmount * speed * deltaTime, 0));
}

// UpdateAnimator comes here on each Move. Without the test it would set a paralysed character's
// animation going again.
void CharacterControl::SetAnimatorSpeed(float speed) {
    if (!paralyzeTimer.InProgress()) m_Animator->SetSpeed(speed);
}

// Sets the speed directly and then starts the timer. Nothing here restores it when the time is up;
// the next Move after that does.
void CharacterControl::Paralyze(float seconds) {
    m_Animator->SetSpeed(0);
    paralyzeTimer.Run(seconds);
}

void CharacterControl::ResetStates() {
    // With the timer stopped, the next Move gives the animator its speed back.
    paralyzeTimer.Stop();
    animatorHandler->SetLieDown(false);
    animatorHandler->SetSitDown(false);
}

}
