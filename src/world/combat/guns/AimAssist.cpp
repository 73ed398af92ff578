/*
 * Scores the spawned enemies at intervals and turns the camera rig toward a bone of the best one
 * while the hero aims. A frame first evaluates again if the timer has run out or the target is
 * gone, then Snap applies one rotation step toward the stored m_bestTarget. Scoring, bone choice
 * and snapping all measure from AimDirection, so they agree on where the crosshair points. The
 * component disables itself without a director, with an unlisted controller type or when the
 * setting is None.
 */
#include "world/combat/guns/AimAssist.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/AimingController.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::AimAssist) {
    ENGINE_FIELD(activeWithControllers);
    ENGINE_FIELD(processEnemiesFrequency);
    ENGINE_FIELD(minDistanceToSnap);
    ENGINE_FIELD(aimDistanceRotCorrection);
    ENGINE_FIELD(snapPower);
    ENGINE_FIELD(snapAngleRadius);
    ENGINE_FIELD(initialSnapPower);
    ENGINE_FIELD(initialSnapAngleRadius);
    ENGINE_FIELD(movingTargetSnapPower);
    ENGINE_FIELD(movingTargetAngleRadius);
    ENGINE_FIELD(aggressiveEnemiesPriorityMultiplier);
    ENGINE_FIELD(closerAnglePriorityMultiplier);
    ENGINE_FIELD(closeDisatancePriorityMultiplier);
    ENGINE_FIELD(SNAPPABLE_BONES);
    ENGINE_FIELD(DISTANCE_SNAPPABLE_BONE);
    ENGINE_FIELD(initialBoneToSnap);
}

namespace App {

using engine::HumanBone;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

AimAssist::AimAssist()
    : SNAPPABLE_BONES{HumanBone::Neck,      HumanBone::Spine,        HumanBone::LeftFoot,
                      HumanBone::RightFoot, HumanBone::LeftUpperLeg, HumanBone::LeftLowerLeg,
                      HumanBone::Hips,      HumanBone::LeftShoulder, HumanBone::RightShoulder},
      DISTANCE_SNAPPABLE_BONE{HumanBone::Spine},
      activeWithControllers{ControllerType::Gamepad},
      initialBoneToSnap(HumanBone::Spine) {}

/// From his steps: a walking character's body is kinematic and has no velocity.
bool AimAssist::PossibleTarget::IsMoving() const { return Enemy && Enemy->RagdollHelper()->Velocity().Length() > 0.2f; }

bool AimAssist::IsInitialZoom() const { return m_Director->CameraManager()->VISTORCamera()->IsZoomingAimingCamera(); }

float AimAssist::CrosshairPitch() const {
    const auto& aim = m_Director->VirtualTarget();
    return aim ? Angle(m_Director->Camera()->Sceneling()->Forward(), aim->GetDirection()) : 0;
}

// The negative pitch tilts the rig's forward up to the crosshair. Snap adds the same pitch with
// the opposite sign, so that the rig ends up below the target and the crosshair on it.
Vector3 AimAssist::AimDirection() const {
    return Sceneling()->Rotation() * Quaternion::Euler(-CrosshairPitch(), 0, 0) * Vector3::Forward;
}

void AimAssist::OnObjectEnabled() {
    m_IsFirstFrame = true;
    m_processTimer.FakeDone(processEnemiesFrequency);
}

void AimAssist::OnFrame(float deltaTime) {
    if (!m_Director) m_Director = ServiceLocator::Get<GameplayDirector>();
    if (!m_Director) return SetEnabled(false);
    // Checked only in the first frame after enabling, so a change of device has no effect here
    // until the component is enabled again.
    if (std::exchange(m_IsFirstFrame, false)) {
        const auto controllers = ServiceLocator::Get<InputHelperManager>();
        if (!controllers || !activeWithControllers.Contains(controllers->CurrentControllerType()))
            return SetEnabled(false);
    }
    if (!m_Director->CameraManager()) return; // the scene is still being set up

    // A positive weight means that a target had been chosen. Having none therefore does not force
    // an evaluation every frame, while a despawned enemy is replaced without waiting for the
    // timer.
    const bool isTargetGone = m_bestTarget.Weight > 0 && !(m_bestTarget.Enemy && m_bestTarget.Enemy->IsSpawned());
    if (m_processTimer.Done() || isTargetGone) {
        ProcessEnemies();
        m_processTimer.Run(processEnemiesFrequency);
    }
    Snap(deltaTime);
}

void AimAssist::ProcessEnemies() {
    // Must be worked out before m_bestTarget is cleared below, since IsMoving asks about the
    // previous target.
    const float angleRadius = IsInitialZoom()           ? initialSnapAngleRadius
                              : m_bestTarget.IsMoving() ? movingTargetAngleRadius
                                                        : snapAngleRadius;
    Targets.Clear();
    m_bestTarget = {};
    const auto spawner = ServiceLocator::Get<HumanSpawner>();
    if (!spawner) return;
    for (const auto& enemy : spawner->SpawnedEnemies()) {
        // The cap counts accepted enemies in the spawner's order. The winner is inserted once more
        // in front afterwards, so the list can reach 17 entries.
        if (Targets.size() == MaxTargets) break;
        const auto weight = Score(enemy, angleRadius);
        if (!weight || !Targets.AddUnique(enemy->Sceneling())) continue;
        if (*weight > m_bestTarget.Weight) m_bestTarget = {enemy, *weight};
    }
    if (m_bestTarget.Enemy) Targets.Insert(0, m_bestTarget.Enemy->Sceneling());
}

std::optional<float> AimAssist::Score(const Ref<EnemyAgent>& enemy, float angleRadius) const {
    if (!enemy || enemy->RagdollHelper()->Ragdolled()) return {};
    if (const auto vehicle = enemy->GetVehicle(); vehicle && !vehicle->IsStreetVehicleOrMotorbike()) return {};
    const Vector3 way = enemy->Animator()->Bone(initialBoneToSnap)->Position() - Sceneling()->Position();
    const float distance = way.Length();
    if (distance > minDistanceToSnap) return {};
    const float priority = enemy->GetTarget().As<PlayerAgent>() ? aggressiveEnemiesPriorityMultiplier : 1;
    const float angle = Angle(AimDirection(), way);
    // The cone narrows with distance, down to a tenth. With the defaults, an enemy 15 m away must
    // be within 0.5 * 15 = 7.5 degrees, or 15 if he is after the hero. At 5 degrees he scores (15
    // - 5) * 2 + 15 = 35, or (30 - 5) * 2 + 2 * 15 = 80.
    if (angle > engine::Clamp(1 - distance / minDistanceToSnap, 0.1f, 1) * priority * angleRadius) return {};
    return (priority * angleRadius - angle) * closerAnglePriorityMultiplier +
           closeDisatancePriorityMultiplier * priority * (minDistanceToSnap - distance);
}

Vector3 AimAssist::ChooseBone(const EnemyAgent& enemy) const {
    constexpr float FarDistance = 15; // metres
    const Vector3 eye = Sceneling()->Position();
    // The fallback when the model has none of the listed bones.
    Vector3 best = enemy.RagdollHelper()->pelvis->Position();
    float bestAngle = std::numeric_limits<float>::max();
    for (const HumanBone candidate :
         Distance(eye, enemy.Position()) > FarDistance ? DISTANCE_SNAPPABLE_BONE : SNAPPABLE_BONES) {
        const auto bone = enemy.Animator()->Bone(candidate);
        if (!bone) continue;
        if (const float angle = Angle(AimDirection(), bone->Position() - eye); angle < bestAngle) {
            bestAngle = angle;
            best = bone->Position();
        }
    }
    return best;
}

void AimAssist::Snap(float deltaTime) {
    const auto hero = m_Director->Player();
    if (!m_bestTarget.Enemy || !hero || !m_Director->Saves()) return;
    if (!hero->PlayerController()->IsAimingShooting() &&
        !(hero->AimingController() && hero->AimingController()->IsAiming()))
        return;
    const auto level = AimAssistLevel(m_Director->Saves()->settingsSave.aimAssistLevel);
    if (level == AimAssistLevel::None) return SetEnabled(false);

    const Vector3 way = ChooseBone(*m_bestTarget.Enemy) - Sceneling()->Position();
    const bool isInitialZoom = IsInitialZoom(), isMoving = m_bestTarget.IsMoving(),
               isFull = level == AimAssistLevel::Full;
    if (!isFull && isInitialZoom && Angle(AimDirection(), way) < 0.2f) return;
    // The correction grows with distance: at 15 of 30 metres it adds half of 3.4, so 1.7 degrees.
    const float pitch = CrosshairPitch() + way.Length() / minDistanceToSnap * aimDistanceRotCorrection;
    const Quaternion target = Quaternion::Look(way) * Quaternion::Euler(pitch, 0, 0);
    // Movement is tested first, so the partial level pulls only during the initial zoom and only
    // at a target that stands still.
    const float power = isMoving        ? (isFull ? movingTargetSnapPower : 0)
                        : isInitialZoom ? initialSnapPower
                        : isFull        ? snapPower
                                        : 0;
    const Quaternion rotation = Sceneling()->Rotation();
    // Slerp covers a share of the remaining angle and so slows down near the target, whereas
    // RotateTowards turns by a fixed number of degrees. At power 8 and 60 frames a second that is
    // about 13% of the rest, or 0.13 degrees, per frame.
    if (power > 0)
        Sceneling()->SetRotation(isInitialZoom || isMoving ? Slerp(rotation, target, power * deltaTime)
                                                           : RotateTowards(rotation, target, power * deltaTime));
}

}
