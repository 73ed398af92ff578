/*
 * Ties balloons to a body and flies it upwards once their combined lift exceeds its mass.
 * ConnectBalloon adds a spawned balloon to the list; OnFrame compares lift with mass and either
 * lets the balloons inflate or calls Fly. A BalloonJoint first follows its tie point, and on its
 * first flying step is joined to the body, so that moving the balloon pulls the body along. A
 * crash or the loss of the last balloon ends in ResetStates, which returns the balloons, releases
 * the hold and destroys the controller.
 */
#include "world/abilities/effects/BalloonController.h"
#include "engine/animation/Animator.h"
#include "engine/effects/Line.h"
#include "engine/math/Random.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/gameplay/GameHelper.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::BalloonController) {}

ENGINE_DESCRIBE(App::BalloonJoint) {
    ENGINE_FIELD(meshTransform);
    ENGINE_FIELD(lineRenderer);
    ENGINE_FIELD(balloonScale);
}

ENGINE_DESCRIBE(App::BalloonFragmentablePart) { ENGINE_FIELD(balloonJoint); }

namespace App {

using engine::Body, engine::HumanBone, engine::Random, engine::Ref, engine::Time, engine::Vector3;

// A list entry can outlive its balloon or the body it was tied to, so the loops ask this before
// they use one.
bool BalloonController::Balloon::IsThere() const { return poolable && rigidbody && poolable->Sceneling()->IsActive(); }

void BalloonController::OnObjectCreated() {
    targetRigidBody = FindComponent<Body>();
    const auto vehicle = FindComponent<VehicleComponents>();
    isVehicle = vehicle || Sceneling()->Tag() == Tags::Vehicle;
    isStreetVehicle = vehicle && vehicle->IsStreetVehicle();
    m_Hold = BodyHold(Sceneling(), [this] { ResetStates(); });
}

float BalloonController::GetBalloonStrenght() const {
    // Lift is counted in units of mass. A person of mass 70 stays down with three balloons (60)
    // and rises with four (80).
    return float(std::ranges::count_if(balloons, &Balloon::IsThere)) * (isStreetVehicle ? 10 : isVehicle ? 60 : 20);
}

void BalloonController::ConnectBalloon(const Ref<Body>& rigidbody, Vector3 hitPoint, engine::Color actualColor) {
    const auto object = SpawnTimed(balloonJoint, hitPoint, {}, 0);
    const auto joint = object->FindComponent<BalloonJoint>();
    // The height of the body at this moment is kept as the level at which a later descent stops.
    balloons.Add({object->FindComponent<Poolable>(), rigidbody, joint, rigidbody->Sceneling()->Position().y});
    joint->ConnectRigidBody(this, rigidbody, hitPoint, actualColor);
    // Only the first balloon sets the height from which the climb is measured; later ones must not
    // raise the limit.
    if (balloons.Count() == 1) startHeight = Sceneling()->Position().y;
    if (const auto health = FindComponent<Health>())
        health->ApplyDamage(0.1f, DamageTypes::Shot, GameHelper::PlayerObject(), {}, 0);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::AttachBalloonsWithBalloonGun);
}

void BalloonController::OnFrame(float deltaTime) {
    const float lift = GetBalloonStrenght(), mass = targetRigidBody ? targetRigidBody->Mass() : 0;
    // Leaving here also keeps Fly from dividing by a lift of 0.
    if (lift == 0) return ResetStates();
    // Once in flight he stays in Fly even if balloons are lost, so that he sinks in a controlled
    // way.
    if (lift > mass || isFlying)
        Fly(lift, mass, deltaTime);
    else
        for (const Balloon& balloon : balloons)
            if (balloon.IsThere()) balloon.balloonJoint->UpdateConnected(deltaTime);
    if (IsTimeToCrash() || CheckRoofToDestroy(deltaTime)) Crash();
}

void BalloonController::Fly(float lift, float mass, float deltaTime) {
    const bool isRising = lift > mass;
    // The greater of the two is on top, so the ratio is at least 1 in both directions. Lift 80
    // against mass 70 gives about 1.31 upwards, lift 60 about 1.36 downwards. Without a body the
    // mass is 0 and the cap of 7 applies.
    const float ratio = isRising ? lift / mass : mass / lift, speed = std::min(ratio * ratio, 7.0f);
    if (const auto ragdoll = FindComponent<RagdollHelper>()) {
        if (!ragdoll->VeryRagdolled()) ragdoll->SetRagdolled(true);
        m_Hold.BlockStandUp();
    }
    // On the way down, one tied body below its starting level is enough to stop the descent for
    // all balloons.
    const bool isHolding = !isRising && IsheightOnIniPosition();
    for (const Balloon& balloon : balloons) {
        if (!balloon.IsThere()) continue;
        // While rising, a balloon that is still inflating finishes that first; the others already
        // pull.
        if (isRising ? !balloon.balloonJoint->isDone : isHolding) {
            balloon.balloonJoint->UpdateConnected(deltaTime);
            continue;
        }
        isFlying |= isRising;
        balloon.balloonJoint->UpdateFly(speed * deltaTime, isRising ? 1 : -1);
        RandomMovementAndScreams();
    }
    m_Hold.BlockDespawn(isFlying);
}

bool BalloonController::IsheightOnIniPosition() const {
    return std::ranges::any_of(balloons, [](const Balloon& balloon) {
        return balloon.IsThere() && balloon.rigidbody->Position().y < balloon.iniHeight;
    });
}

bool BalloonController::IsTimeToCrash() const {
    return std::ranges::any_of(balloons, [this](const Balloon& balloon) {
        // The limit is 20 above the height at which the first balloon was tied.
        return balloon.IsThere() && balloon.rigidbody->Position().y > startHeight + 20;
    });
}

bool BalloonController::CheckRoofToDestroy(float deltaTime) {
    // The countdown runs only in flight, and the ray is cast about four times a second, not every
    // frame.
    if (!isFlying || (roofCheckTimer -= deltaTime) > 0) return false;
    roofCheckTimer = 0.25f;
    Vector3 highest{0, -1000, 0};
    for (const Balloon& balloon : balloons)
        if (balloon.IsThere() && balloon.balloonJoint->BalloonPosition().y > highest.y)
            highest = balloon.balloonJoint->BalloonPosition();
    // Starts at the topmost balloon, since that one reaches a roof first, and looks one unit up.
    return bool(engine::Physics::CastRay(highest, Vector3::Up, 1,
                                         {.layers = LayerMasks::Of({Layers::Climbable}), .hitsTriggers = false}));
}

void BalloonController::RandomMovementAndScreams() {
    constexpr std::array bodyBones{HumanBone::LeftLowerArm, HumanBone::LeftLowerArm, // in half of the draws
                                   HumanBone::LeftLowerLeg, HumanBone::RightLowerLeg};
    const auto handler = FindComponent<PlayerAnimatorHandler>();
    // Fly calls this for each flying balloon; the shared time stamp still limits the jerks to one
    // in a tenth of a second.
    if (!handler || Time::PhysicsNow() < lastMove + 0.1) return;
    lastMove = Time::PhysicsNow();
    const auto bone = handler->Animator()->Bone(GetRandomElement(bodyBones));
    if (const auto limb = bone ? bone->FindComponent<Body>() : nullptr)
        limb->AddForce(Vector3{Random::Range(-1.0f, 1.0f), Random::Value(), Random::Range(-1.0f, 1.0f)} * 10,
                       engine::Push::Impulse);
    TryDoLongScream();
}

void BalloonController::TryDoLongScream() {
    if (Time::PhysicsNow() < lastScream + 2) return;
    // Noted before the checks below, so a failed attempt also waits two seconds.
    lastScream = Time::PhysicsNow();
    const auto health = FindComponent<Health>();
    const auto voice = FindComponent<HumanFireManager>();
    const auto audio = FindComponent<engine::AudioSource>();
    if (health && !health->Dead() && voice && audio && !audio->IsPlaying())
        PlayOneShotSafe(audio, GetRandomElement(voice->GetYellClips()));
}

void BalloonController::Crash() {
    if (const auto health = FindComponent<Health>(); health && !health->Dead())
        health->ApplyDamage(health->MaxHealth(), DamageTypes::Punch, GameHelper::PlayerObject(), {}, 0);
    // The bursts need the balloon positions, so they come before ResetStates empties the list.
    for (const Balloon& balloon : balloons)
        if (balloon.IsThere()) SpawnTimed(destroyParticle, balloon.balloonJoint->BalloonPosition());
    ResetStates();
}

void BalloonController::Hit(const Ref<Poolable>& poolable) {
    // Backwards, so that removing an entry does not shift those still to be visited.
    for (int i = balloons.Count(); i-- > 0;) {
        const Balloon balloon = balloons[i];
        if (!balloon.poolable) continue;
        // All balloons are untied, not only the one that was hit. The rest are tied again by
        // UpdateFly in their next flying step, with the pose they have then.
        balloon.balloonJoint->Disconenct();
        if (balloon.poolable.Get() != poolable) continue;
        SpawnTimed(destroyParticle, balloon.balloonJoint->BalloonPosition());
        balloons.RemoveAt(i);
    }
    poolable->Push();
}

void BalloonController::ReturnBalloons() {
    // The list is emptied before the loop, so a call that came back here meanwhile would find no
    // balloon to return twice.
    for (const Balloon& balloon : std::exchange(balloons, {})) {
        if (!balloon.poolable) continue;
        balloon.balloonJoint->Disconenct();
        balloon.poolable->Push();
    }
    m_Hold.Release();
}

void BalloonController::ResetStates() {
    ReturnBalloons();
    Destroy();
}

// One balloon

void BalloonJoint::ConnectRigidBody(const Ref<BalloonController>& controller, const Ref<Body>& rigidbody,
                                    Vector3 hitPoint, engine::Color actualColor) {
    balloonController = controller;
    connectedRigidBody = rigidbody;
    // Kept in the body's own space, so that the balloon follows as the body moves and turns.
    m_TiePoint = rigidbody->Sceneling()->PointToLocal(hitPoint);
    Sceneling()->SetPosition(hitPoint);
    // A reused balloon still has the pose of its last flight; UpdateConnected moves and grows the
    // mesh from this start.
    meshTransform->SetLocalPose({}, {}, {});
    const bool isHeavy = rigidbody->Mass() >= 1500;
    // Heavy bodies get a longer string. The random sideways shift spreads several balloons tied to
    // the same spot.
    localPosition = {Random::Range(-0.3f, 0.3f), isHeavy ? Random::Range(3.5f, 4.0f) : Random::Range(1.1f, 1.8f),
                     Random::Range(-0.3f, 0.3f)};
    fixedJoint = FindComponent<engine::Joint>();
    // Needs the joint found just above, and clears a tie left from earlier use.
    Disconenct();
    isDone = false;
    meshTransform->FindComponent<engine::Renderer>()->Values().SetColor("_Color", actualColor);
    // It inflates inside its victim, whom it must not push.
    IgnoreCollisions(Sceneling(), controller->Sceneling());
    if (const auto zone = meshTransform->FindComponent<HitZone>()) zone->Initialize({}, {}, {});
}

void BalloonJoint::UpdateConnected(float deltaTime) {
    // At 3 units a second a balloon meant to float 1.6 above its tie is within 0.1 of its place
    // after about half a second, and then counts as done.
    meshTransform->SetLocalPosition(MoveTowards(meshTransform->LocalPosition(), localPosition, 3 * deltaTime));
    meshTransform->SetLocalScale(MoveTowards(meshTransform->LocalScale(), balloonScale, 3 * deltaTime));
    isDone |= Distance(meshTransform->LocalPosition(), localPosition) < 0.1f;
}

void BalloonJoint::UpdateFly(float deltaTime, float way) {
    // The time passed in is already multiplied by the flying speed. At the top speed of 7 a frame
    // of 0.02 seconds arrives as 0.14 and moves the balloon by 0.035; one call moves it by 1 at
    // most.
    Sceneling()->Translate(Vector3::Up * (way * std::min(1.0f, deltaTime * 0.25f)), false);
    meshTransform->SetLocalScale(MoveTowards(meshTransform->LocalScale(), balloonScale, 3 * deltaTime));
    // A sleeping body would not react to the pull of the moved balloon.
    connectedRigidBody->Wake();
    // What follows is needed once per tie; Disconenct clears the connected body and so makes it
    // happen again.
    if (fixedJoint->ConnectedBody()) return;
    fixedJoint->SetEnabled(true); // first: only an enabled joint takes the present pose as its rest
    fixedJoint->SetConnectedBody(connectedRigidBody);
    m_Constraints = BodyHold(balloonController->Sceneling());
    // The body is freed to move in all directions while it hangs on the balloon; Disconenct
    // releases this hold.
    m_Constraints.SetFrozen(connectedRigidBody, engine::Freeze::Nothing);
}

void BalloonJoint::Disconenct() {
    m_Constraints.Release();
    fixedJoint->SetEnabled(false);
    fixedJoint->SetConnectedBody({});
}

void BalloonJoint::Hit() {
    // The controller recognises the balloon in its list by this component.
    if (balloonController) balloonController->Hit(FindComponent<Poolable>());
}

void BalloonJoint::OnLateFrame(float) {
    // Not parented: as a child of the body that it pulls, it would be moved by its own pull.
    if (connectedRigidBody && !fixedJoint->ConnectedBody())
        Sceneling()->SetPosition(connectedRigidBody->Sceneling()->PointToWorld(m_TiePoint));
    // Drawn after the move above, so that the string does not lag a frame behind its lower end.
    if (lineRenderer) lineRenderer->m_Points = {Sceneling()->Position(), BalloonPosition()};
}

}
