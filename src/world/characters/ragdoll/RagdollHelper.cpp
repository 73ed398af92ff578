/*
 * Moves a person between three states: animated, ragdolled and blending back. Fall hands the limbs
 * to physics with the speed he had; Rise stores the pose in which he lies and gives the bones back
 * to the animator. OnLateFrame then fades from the stored pose to the animated one, and OnUpdate
 * reports when he stands. Initialization has to record the bones and their joint poses first,
 * since the repair of torn limbs and the reset both return to them. The pushes make him fall
 * before they apply a force, because kinematic bodies do not react to one.
 */
#include "world/characters/ragdoll/RagdollHelper.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/characters/ragdoll/RigidbodyExt.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/SwimController.h"
#include "world/water/CustomWaterUpforce.h"
#include "world/water/Water.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE_ENUM(App::HipsForwardDirection) { type.values = {{"Up", 0}, {"Down", 1}, {"Forward", 2}}; }
ENGINE_DESCRIBE(App::RagdollHelper) {
    ENGINE_FIELD(ragdollToAnimoraBlendTime);
    ENGINE_FIELD(hipsForwardDirection);
    type.Order(engine::Hook::LateFrame, -10); // cameras look at the pose that is shown
}

namespace App {

using engine::HumanBone;
using engine::Push;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

constexpr float Forever = 1e9f; ///< seconds
/// Metres above the feet: of the hips, of the water round a swimmer.
constexpr float HipsHeight = 0.95f, SwimmerHeight = 1.6f;

template <class F>
void RagdollHelper::EachBody(F call) const {
    for (const BodyPart& part : bodyParts)
        if (part.rigidbody) call(*part.rigidbody);
}

// Only parts with a joint go back to their recorded pose; others stay where they are. Velocities
// are cleared only while the body is dynamic, so call this before making it kinematic.
void RagdollHelper::BodyPart::Reset() const {
    if (characterJoint) {
        transform->SetLocalPosition(jointData.localPosition);
        transform->SetLocalRotation(jointData.localRotation);
    }
    if (!rigidbody || rigidbody->IsKinematic()) return;
    rigidbody->SetVelocity({});
    rigidbody->SetAngularVelocity({});
}

void RagdollHelper::OnInitialize(const Ref<Agent>& agent) {
    animatorHandler = agent->GetAgentComponent<PlayerAnimatorHandler>();
    swimController = agent->GetAgentComponent<SwimController>();
    rigidbodyHelper = agent->GetAgentComponent<RigidbodyHelper>();
    colliders.Clear();
    // SetKinematic switches these against the colliders of the limbs: they are on while he is
    // animated.
    agent->Component::Sceneling()->FindAll(colliders);
    ResetBodyparts();
}

void RagdollHelper::InitBonesReferences() {
    const auto& animator = owner->Animator();
    m_BonesMap.Clear();
    // A missing bone keeps an empty place, so that the index stays equal to the value of
    // HumanBone. Both lookups below depend on it.
    for (int bone = 0; bone < int(HumanBone::LastBone); ++bone)
        m_BonesMap.Add(animator ? animator->Bone(HumanBone(bone)) : nullptr);
    pelvis = hipsBone = GetBoneTransform(HumanBone::Hips);
    headBone = GetBoneTransform(HumanBone::Head);
    leftFootBone = GetBoneTransform(HumanBone::LeftFoot);
    rightFootBone = GetBoneTransform(HumanBone::RightFoot);
    leftToesBone = GetBoneTransform(HumanBone::LeftToes);
    rightToesBone = GetBoneTransform(HumanBone::RightToes);
    initialPelvisPosition = pelvis ? pelvis->LocalPosition() : Vector3();
}

Ref<engine::Sceneling> RagdollHelper::GetBoneTransform(HumanBone bone) const {
    return size_t(bone) < m_BonesMap.size() ? m_BonesMap[size_t(bone)] : nullptr;
}

HumanBone RagdollHelper::GetHumanBoneType(const Ref<engine::Sceneling>& transform) const {
    // An empty transform must not be searched for: it would match the empty place of a missing
    // bone.
    const int bone = transform ? m_BonesMap.IndexOf(transform) : -1;
    return bone < 0 ? HumanBone::LastBone : HumanBone(bone);
}

// The bones come first, as AddBodyparts asks for the type of each limb. Call it while the limbs
// are in their proper pose: that pose is recorded and Reset returns to it.
void RagdollHelper::ResetBodyparts() {
    InitBonesReferences();
    bodyParts.Clear();
    for (const auto& child : Sceneling()->Children()) AddBodyparts(child);
}

/// Parents come before their children.
void RagdollHelper::AddBodyparts(const Ref<engine::Sceneling>& transform) {
    // An inactive branch is left out with all its children.
    if (!transform->IsActiveSelf()) return;
    if (transform->Tag() == Tags::RagdollPart) {
        transform->SetLayer(Sceneling()->Layer()); // his own layer, also as a ragdoll
        BodyPart part;
        part.transform = transform;
        part.rigidbody = transform->FindComponent<engine::Body>();
        part.collider = transform->FindComponent<engine::Collider>();
        part.boneType = GetHumanBoneType(transform);
        part.characterJoint = transform->FindComponent<engine::CharacterJoint>();
        part.jointData = {transform->LocalPosition(), transform->LocalRotation()};
        if (AgentExtensions::IsPlayer(owner)) part.waterUpForce = transform->FindOrAdd<CustomWaterUpforce>();
        if (part.rigidbody) {
            part.dragOriginal = part.rigidbody->Drag();
            part.rigidbodyStateHolder.Initialize(part.rigidbody);
        }
        bodyParts.Add(part);
    }
    for (const auto& child : transform->Children()) AddBodyparts(child);
}

// Only the limbs are reset here; the root's body and colliders stay as they are.
void RagdollHelper::OnSpawned() {
    if (pelvis) pelvis->SetLocalPosition(initialPelvisPosition);
    SetKinematic(true, false);
}

void RagdollHelper::OnDeinitialize() { onRagdolledListeners.Clear(); }

// Ends a fall or a blend at once, without an animation and without telling the listeners.
void RagdollHelper::ResetStates() {
    state = RagdollState::animated;
    ragdollingEndTime = -100;
    fixPositionsAfterRagdoll = standUpStarted = false;
    SetKinematic(true, true);
    for (const BodyPart& part : bodyParts) part.Reset();
}

// True means that the animator leads: limbs kinematic and switched off, the root's colliders on
// and its body released from this holder. False is the reverse. Without `changeMainComponents`
// only the limbs change.
void RagdollHelper::SetKinematic(bool ragdollPartsAreKinematic, bool changeMainComponents) {
    for (const BodyPart& part : bodyParts) {
        if (part.rigidbody) {
            // While the body is still dynamic, or its velocities would not be cleared. This also
            // moves jointed limbs out of the pose in which he lay, so whoever needs that pose must
            // store it before.
            if (ragdollPartsAreKinematic) part.Reset();
            part.rigidbody->SetEnabled(!ragdollPartsAreKinematic);
            RigidbodyExt::SetIsKinematic(part.rigidbody, ragdollPartsAreKinematic, part.rigidbodyStateHolder);
        }
        if (part.collider) part.collider->SetEnabled(!ragdollPartsAreKinematic);
        if (part.characterJoint) part.characterJoint->SetEnabled(!ragdollPartsAreKinematic);
    }
    // Allows one more push by Explosion or AddForceBody, which clear it again.
    AddForceBody_On = true;
    if (changeMainComponents) {
        if (rigidbodyHelper) rigidbodyHelper->SetKinematic(!ragdollPartsAreKinematic, this);
        for (const auto& collider : colliders)
            if (collider) collider->SetEnabled(ragdollPartsAreKinematic);
    }
    if (animatorHandler) animatorHandler->ResetRagdollDependendingParam(ragdollPartsAreKinematic);
}

// A walker is moved by his navigation agent, so his speed is the one OnLateFrame measured from the
// animation. Otherwise the root's body tells it, and without a body it is zero.
Vector3 RagdollHelper::Velocity() const {
    if (const auto walker = owner->NavMeshAgent(); walker && walker->IsActiveAndEnabled()) return walkVelocity;
    return owner->Rigidbody() ? owner->Rigidbody()->Velocity() : Vector3();
}

// The blend may end before the animation does, so both count.
bool RagdollHelper::StandingUp() const {
    return state == RagdollState::blendToAnim ||
           (animatorHandler &&
            (animatorHandler->StandUpFromBackState().Running() || animatorHandler->StandUpFromBellyState().Running()));
}

void RagdollHelper::SetRagdolled(bool isRagdolled) {
    if (isRagdolled) {
        // If he lies already or is blending, nothing changes in his state, but the listeners are
        // still told.
        if (state == RagdollState::animated) Fall();
    } else if (state == RagdollState::ragdolled) {
        Rise();
        if (LiesInDeepWater()) {
            swimController->Run();
            return;
        }
        if (animatorHandler)
            (LiesOnBack() ? animatorHandler->StandUpFromBackState() : animatorHandler->StandUpFromBellyState())
                .RunPrompt();
        // Rise has set blendToAnim, so StandingUp is true from here on and OnUpdate does not
        // report him as done before the blend is over.
        standUpStarted = true;
    }
    onRagdolledListeners.RaiseReverse(isRagdolled);
}

/// His water sensors follow the root, not the bones: put it where he lies, upright below the surface.
bool RagdollHelper::LiesInDeepWater() {
    if (!swimController) return false;
    const auto water = WaterManager::GetWaterOnPosition(ragdolledHipPosition);
    if (!water) return false;
    const engine::RayHit bed = GroundBelow(ragdolledHipPosition);
    // The feet go to the lower of two heights, but not below the bed. With the surface at 10 and
    // the hips at 9.8 these are 8.85 and 8.4, so 8.4 is taken; a bed at 9 lifts him to 9. Needs
    // the hip position that Rise has stored.
    const float height = std::min(ragdolledHipPosition.y - HipsHeight, water->WaterSurfaceYpos() - SwimmerHeight);
    owner->SetPosition({ragdolledHipPosition.x, bed ? std::max(bed.point.y, height) : height, ragdolledHipPosition.z});
    // Has to follow the move, or the sensors would still answer for the old place.
    swimController->FeelWater();
    return swimController->Runnable();
}

// Starts a metre higher, so that a place slightly under the ground still finds it. Water surfaces,
// triggers and his own colliders do not count.
engine::RayHit RagdollHelper::GroundBelow(Vector3 place) const {
    return engine::Physics::CastRay(place + Vector3::Up, Vector3::Down, 100,
                                    {.layers = engine::LayerMask{~(1u << Layers::WaterSurface)},
                                     .hitsTriggers = false,
                                     .without = owner->Component::Sceneling()});
}

// `hipsForwardDirection` chooses the axis and sign to test: with Forward, a forward y of 0.8 means
// on his back. An axis that is exactly level, or missing hips, count as lying on his belly.
bool RagdollHelper::LiesOnBack() const {
    if (!hipsBone) return false;
    switch (hipsForwardDirection) {
    case HipsForwardDirection::Up: return hipsBone->Up().y < 0;
    case HipsForwardDirection::Down: return hipsBone->Up().y > 0;
    case HipsForwardDirection::Forward: return hipsBone->Forward().y > 0;
    }
    return false;
}

void RagdollHelper::Fall() {
    const Vector3 velocity = Velocity(); // before listeners stop him: runners fall forward
    onRagdollStart.Raise();
    // The limbs must be dynamic before they are given a velocity. The animator goes off as well,
    // or it would write its pose over that of the physics.
    SetKinematic(false, true);
    SetRagdollVelocity(velocity);
    if (const auto& animator = owner->Animator()) animator->SetEnabled(false);
    state = RagdollState::ragdolled;
    standUpStarted = false; // he was interrupted
}

// Everything about the pose is stored before SetKinematic, which puts the jointed limbs back.
void RagdollHelper::Rise() {
    for (BodyPart& part : bodyParts) {
        part.storedPosition = part.transform->Position();
        part.wayUp = engine::TurnWay(part.transform->Rotation());
    }
    // Bones without a body part, such as those that carry no ragdoll tag, have no stored world
    // pose. They are blended by local rotation and follow their parents.
    stiffBones.Clear();
    for (const auto& bone : m_BonesMap)
        if (bone && !bodyParts.Find([&](const BodyPart& part) { return part.transform == bone; }))
            stiffBones.Add({bone, engine::TurnWay(bone->LocalRotation())});
    const auto place = [](const Ref<engine::Sceneling>& bone) { return bone ? bone->Position() : Vector3(); };
    ragdolledFeetPosition = (place(leftToesBone) + place(rightToesBone)) * 0.5f;
    ragdolledHeadPosition = place(headBone);
    ragdolledHipPosition = place(hipsBone);

    SetKinematic(true, true);
    ragdollingEndTime = engine::Time::Now();
    // Placing him has to wait for OnLateFrame, as it compares the hips of the ragdoll with those
    // of the animated pose.
    fixPositionsAfterRagdoll = true;
    if (const auto& animator = owner->Animator()) animator->SetEnabled(true);
    state = RagdollState::blendToAnim;
}

void RagdollHelper::OnPhysicsStep(float step) {
    constexpr float TornAway = 0.8f; // metres from its joint; a car can drag a hand along
    if (state != RagdollState::ragdolled) return;
    settling.Step(step, [this](const auto& call) { EachBody(call); });
    // Local positions are compared, so a flight of the whole body does not count. A hand 0.9 m
    // from its recorded place is put back and loses its speed; one at 0.5 m is left to its joint.
    for (const BodyPart& part : bodyParts)
        if (part.characterJoint && Distance(part.transform->LocalPosition(), part.jointData.localPosition) > TornAway)
            part.Reset();
}

// Writes over the pose of the animator in each frame of a blend, so it has to run after the
// animation.
void RagdollHelper::OnLateFrame(float deltaTime) {
    if (!isInitialized) return;
    // Measured in every state, since Fall needs the latest value. A frame without time is skipped
    // because of the division.
    if (const auto& animator = owner->Animator(); animator && deltaTime > 0)
        walkVelocity = animator->DeltaPosition() / deltaTime;
    if (state != RagdollState::blendToAnim) return;
    if (std::exchange(fixPositionsAfterRagdoll, false)) PlaceOverRagdoll();
    // Whoever is moved meanwhile would be torn apart.
    constexpr float Moved = 1.5f; // metres from where he lay
    const auto hips = std::ranges::find(bodyParts, hipsBone, &BodyPart::transform);
    if (hips != bodyParts.end() && hipsBone && Distance(hipsBone->Position(), hips->storedPosition) > Moved) {
        state = RagdollState::animated; // and he goes on standing up
        return;
    }
    // With a blend time of 0.5 s, 0.2 s after rising gives 0.4: the pose is then 40 % animation.
    // The lower limit avoids a division by zero when no blend time is set.
    const float share =
        engine::Clamp01(float((engine::Time::Now() - ragdollingEndTime) / std::max(ragdollToAnimoraBlendTime, 0.001f)));
    for (StiffBone& bone : stiffBones)
        if (bone.transform) bone.transform->SetLocalRotation(bone.wayUp.At(share, bone.transform->LocalRotation()));
    // Rotations are in world space, so a parent must be set before its children, or it would turn
    // them again; the list has that order. Only the hips get a position. The other limbs follow by
    // rotation, which keeps the bones at their length.
    for (BodyPart& part : bodyParts) {
        if (!part.transform) continue;
        if (part.transform == hipsBone)
            part.transform->SetPosition(Lerp(part.storedPosition, part.transform->Position(), share));
        part.transform->SetRotation(part.wayUp.At(share, part.transform->Rotation()));
    }
    // The comparison is exact because Clamp01 cuts the share off at 1.
    if (share == 1) state = RagdollState::animated;
}

/// The animation starts at the ragdoll's position and heading.
void RagdollHelper::PlaceOverRagdoll() {
    const auto agent = owner->Component::Sceneling();
    Vector3 way = (ragdolledHeadPosition - ragdolledFeetPosition).Unit();
    // On his back he gets up facing his feet, so the way from feet to head is turned round.
    if (animatorHandler && animatorHandler->StandUpFromBackState().Running()) way = -way;
    // A way that points straight up or down has no heading; he keeps his own.
    if (way.Flat() != Vector3::Zero) agent->SetEulerAngles({0, Quaternion::Look(way).EulerAngles().y, 0});
    // Shifts the root so that the animated hips land on the stored ones. With the root at x 2, its
    // hips at 2.1 and the stored hips at 5, the root goes to 4.9.
    const Vector3 place =
        agent->Position() + ragdolledHipPosition - (hipsBone ? hipsBone->Position() : agent->Position());
    // A swimmer keeps the height that LiesInDeepWater gave him; ground would pull him to the bed.
    const engine::RayHit ground = swimController && swimController->Running() ? engine::RayHit() : GroundBelow(place);
    agent->SetPosition({place.x, ground ? ground.point.y : agent->Position().y, place.z});
    if (owner->Rigidbody()) owner->Rigidbody()->SetVelocity({});
}

// Reports once for each time he gets up. A new fall clears the flag, so an interrupted attempt is
// not reported. It is cleared before the listeners run, so they may make him fall again.
void RagdollHelper::OnUpdate(float) {
    if (!standUpStarted || StandingUp()) return;
    standUpStarted = false;
    onStandUpDone.Raise();
}

// Pushes

void RagdollHelper::SetRagdollVelocity(Vector3 velocity, Vector3 spin) {
    // Spin turns the whole body round its hips: at 2 radians per second, a limb 0.5 m from the
    // axis gets 1 m/s on top of `velocity`. Without spin the limbs keep their own rotation speed.
    const Vector3 middle = hipsBone ? hipsBone->Position() : Position();
    EachBody([&](engine::Body& body) {
        body.SetVelocity(velocity + Cross(spin, body.Position() - middle));
        if (spin != Vector3::Zero) body.SetAngularVelocity(spin);
    });
}

// He has to fall first, and the timer comes after the listeners of the fall, so it overwrites a
// time they may have set. Each limb gets the full force: with 10 bodies, an impulse of 3 adds up
// to 30.
void RagdollHelper::ApplyForce(Vector3 force, float standUpTime) {
    SetRagdolled(true);
    AgentExtensions::SetRagdollStandUpTimer(owner, standUpTime);
    EachBody([&](engine::Body& body) { body.AddForce(force, Push::Impulse); });
}

void RagdollHelper::ApplyExplosionForce(float force, Vector3 position, float radius, float upwardsModifier,
                                        float standUpTime) {
    SetRagdolled(true);
    AgentExtensions::SetRagdollStandUpTimer(owner, standUpTime);
    EachBody([&](engine::Body& body) { body.AddExplosion(force, position, radius, upwardsModifier, Push::Impulse); });
}

float RagdollHelper::GetTotalBodyMass() const {
    float mass = 0;
    EachBody([&](const engine::Body& body) { mass += body.Mass(); });
    return mass;
}

// Falls only from the animated state, so listeners are not told again about somebody who already
// lies. The pelvis must exist; CanPushDead checks that for both callers.
Ref<engine::Body> RagdollHelper::FallingPelvis() {
    if (state == RagdollState::animated) SetRagdolled(true);
    return pelvis->FindComponent<engine::Body>();
}

bool RagdollHelper::CanPushDead() const {
    return pelvis && AddForceBody_On && owner->Health() && owner->Health()->Dead();
}

Vector3 RagdollHelper::CameraForward() const {
    const auto camera = gameplayDirector ? gameplayDirector->Camera() : nullptr;
    return camera ? camera->Sceneling()->Forward() : Vector3();
}

// Works on the living too, and does not use up the single push of the dead. A damage of 10 gives
// an impulse of 50 along the camera's view; without a camera only the explosion at his position
// remains.
void RagdollHelper::AddForceBodyLife(float damage) {
    if (!pelvis) return;
    SetRagdolled(true); // prolongs an earlier ragdoll
    const auto body = pelvis->FindComponent<engine::Body>();
    if (!body) return;
    body->AddForce(CameraForward() * damage * 5, Push::Impulse);
    body->AddExplosion(500, owner->Position(), 10, 3, Push::Impulse);
}

void RagdollHelper::Explosion(Vector3 position) {
    if (!CanPushDead()) return;
    if (const auto body = FallingPelvis()) body->AddExplosion(200, position, 10, 3, Push::Impulse);
    // Cleared last, because a fall started by FallingPelvis sets it again in SetKinematic.
    AddForceBody_On = false;
}

void RagdollHelper::AddForceBody(float damage) {
    if (damage <= 0 || !CanPushDead()) return;
    // The sign sends the player towards the camera and others away from it: a damage of 10 gives
    // -150 or 150 along its view.
    const float way = Sceneling()->Tag() == Tags::Player ? -15.0f : 15.0f;
    if (const auto body = FallingPelvis()) body->AddForce(CameraForward() * damage * way, Push::Impulse);
    AddForceBody_On = false;
}

// Does nothing to somebody without a RagdollInteractor. The endless time is set after the fall,
// whose listeners could otherwise replace it.
void RagdollHelper::TryDoRagdoll(const Ref<engine::Sceneling>& sceneling, bool Infinity) {
    const auto ragdoll = sceneling ? sceneling->FindComponent<RagdollHelper>() : nullptr;
    const auto interactor = ragdoll ? sceneling->FindComponent<RagdollInteractor>() : nullptr;
    if (!interactor) return;
    ragdoll->SetRagdolled(true);
    if (Infinity) interactor->SetStandUpTimer(Forever);
}

}
