/*
 * Lets the player plant sticky rockets on vehicles and people and set them all off together. Each
 * update first handles launching, then casts a ray from the camera, and shows a preview where a
 * rocket can go. Planting is possible just while that preview is active, so whatever hides it also
 * blocks planting. A planted rocket is listed until it is launched, reset or gone, and costs one
 * round of the saved ammo. For a moment afterwards the late frame keeps the hero in the planting
 * pose.
 */
#include "world/combat/StickyRocketController.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/thrown/StickyRocket.h"

ENGINE_DESCRIBE(App::StickyRocketController) {
    ENGINE_FIELD(StickyRocketID);
    // Has to be filled in before OnInitialize, which instantiates it without a test.
    ENGINE_FIELD(previewBlueprint);
}

namespace App {

using engine::Ref, engine::Vector3;

void StickyRocketController::OnInitialize(const Ref<Agent>& agent) {
    UpdatablePlayerAgentComponent::OnInitialize(agent);
    save = gameplayDirector->Saves()->playerSave.GetGunSave(GunType::StickyRocket);
    preview = previewBlueprint->Instantiate();
    preview->SetActive(false);
    // In this scene type the marker stays hidden, and since OnUpdate stops at a hidden marker, no
    // rocket can be planted there either.
    disablePreview = SceneHelper::GetActiveSceneType() == SceneType::PrisonFightClub;
}

void StickyRocketController::OnDeinitialize() {
    if (preview) preview->Destroy();
}

// Without a save entry the count is zero, which makes IsReadyToStick refuse. StickRocket can
// therefore rely on having both a save and at least one round.
int StickyRocketController::AvailableRocketCount() const { return save ? save->Ammo.Value() : 0; }

void StickyRocketController::ResetStates() {
    // The list is emptied before the first rocket is destroyed, so nothing that happens meanwhile
    // sees the old entries.
    for (const auto& rocket : std::exchange(unlaunchedRockets, {}))
        if (rocket) rocket->Sceneling()->Destroy();
}

void StickyRocketController::OnUpdate(float) {
    constexpr float Reach = 8; // metres from the camera
    if (playerOwner->PlayerAnimatorHandler()->CarMachine().Running()) return preview->SetActive(false);
    const auto input = ServiceLocator::GetInput();
    const bool isControlled = playerOwner->PlayerController()->Controlled();

    // A rocket may have been destroyed since the last frame; its reference is then empty and must
    // not keep launching available.
    unlaunchedRockets.RemoveAll([](const Ref<StickyRocket>& rocket) { return !rocket; });
    m_CanLaunch = !unlaunchedRockets.IsEmpty();
    // Launching comes before planting, so a rocket planted in this frame waits at least until the
    // next one.
    if (m_CanLaunch && isControlled && input->LaunchStickyRockets.GetButtonDown())
        for (const auto& rocket : std::exchange(unlaunchedRockets, {}))
            if (rocket) rocket->Launch();

    TargetColliderInfo info;
    // The ray is cast just when the hero is ready, and info may be used only after a true result:
    // a failed search can leave it partly filled.
    m_CanStick = IsReadyToStick() && GetTargetCollider(AimRay(), Reach, info);
    preview->SetActive(m_CanStick && isControlled && !disablePreview);
    if (!preview->IsActiveSelf()) return;
    preview->SetPose(info.hit.point, engine::Quaternion::Look(AdjustDirection(info.hit.normal)));
    if (input->StickRocket.GetButtonDown()) StickRocket(info);
}

// A missing crosshair does not stand in the way, but an inactive one does. The grenade controller
// must exist, and HoldPlantingPose relies on that.
bool StickyRocketController::IsReadyToStick() const {
    const auto& crosshair = gameplayDirector->Crosshair();
    const auto& grenades = playerOwner->GrenadeThrowController();
    const auto& aiming = playerOwner->AimingController();
    return AvailableRocketCount() > 0 && (!crosshair || crosshair->IsActive()) && grenades &&
           grenades->SelectedType() == GunType::StickyRocket && !(aiming && aiming->IsAiming()) &&
           !playerOwner->PlayerController()->IsAimingShooting();
}

engine::Ray StickyRocketController::AimRay() const {
    const auto& crosshair = gameplayDirector->Crosshair();
    const auto camera = gameplayDirector->Camera();
    // Without a crosshair the ray goes through the middle of the view, which is 0.5, 0.5 in
    // viewport coordinates.
    return crosshair ? camera->ScreenRay({crosshair->Position().x, crosshair->Position().y})
                     : camera->ViewportRay({0.5f, 0.5f});
}

// Turns the surface normal 30 percent of the way towards straight down. On a vertical wall that
// angle is 90 degrees, so the result points 27 degrees below the horizontal.
Vector3 StickyRocketController::AdjustDirection(Vector3 normal) { return engine::Slerp(normal, Vector3::Down, 0.3f); }

bool StickyRocketController::GetTargetCollider(const engine::Ray& ray, float maxDistance,
                                               TargetColliderInfo& info) const {
    std::array<engine::RayHit, 16> raycastHits;
    // The hero stands between the camera and nearly everything that is close enough.
    const int count =
        engine::Physics::CastRay(raycastHits, ray.origin, ray.direction, maxDistance, {.without = owner->Sceneling()});
    info.hit = PhysicsUtils::GetClosestHit(raycastHits, count,
                                           [](const engine::RayHit& hit) { return !IsSensor(hit.collider); });
    if (!info.hit) return false;
    const auto vehicle = info.vehicleComponents = info.hit.collider->FindInParents<VehicleComponents>();
    // Cars and tanks take a rocket wherever the ray meets them. For other vehicles the target is
    // the driver, so an empty one is refused.
    info.isCar = vehicle && (vehicle->type == VehicleType::Car || vehicle->type == VehicleType::Tank);
    if (info.isCar) return true;
    const auto person = vehicle ? vehicle->driver : info.hit.collider->Sceneling();
    info.ragdollHelper = person ? person->FindInParents<RagdollHelper>() : nullptr;
    if (!info.ragdollHelper || info.ragdollHelper->Sceneling()->Tag() == Tags::Player) return false;
    // A limb that was hit directly will do. Otherwise the ray met something else, such as a
    // capsule or the vehicle, and FindBodyPart looks for the limb behind it.
    return info.hit.collider->Sceneling()->Tag() == Tags::RagdollPart || FindBodyPart(ray.direction, info);
}

/// Behind the capsule of a standing character.
bool StickyRocketController::FindBodyPart(Vector3 direction, TargetColliderInfo& info) {
    engine::List<Ref<engine::Collider>> tempBodyParts;
    // Collects just the colliders that are off now, so that those already on are not switched off
    // at the end.
    for (const auto& part : info.ragdollHelper->BodyParts())
        if (part.collider && !part.collider->IsEnabled()) tempBodyParts.Add(part.collider);
    for (const auto& collider : tempBodyParts) collider->SetEnabled(true);
    std::array<engine::RayHit, 16> hits;
    // Starts 0.2 metres in front of the first hit and is 1.2 long, so it reaches 1 metre beyond
    // it. The filter accepts limbs of this character alone, not of someone standing close by.
    const int count = engine::Physics::CastRay(hits, info.hit.point - direction * 0.2f, direction, 1.2f);
    info.hit = PhysicsUtils::GetClosestHit(hits, count, [&](const engine::RayHit& hit) {
        return hit.collider->Sceneling()->Tag() == Tags::RagdollPart &&
               hit.collider->Sceneling()->IsChildOf(info.ragdollHelper->Sceneling());
    });
    // Has to be reached on every path, so do not return between the two switches.
    for (const auto& collider : tempBodyParts) collider->SetEnabled(false);
    return bool(info.hit);
}

void StickyRocketController::StickRocket(TargetColliderInfo info) {
    info.rigidbody = info.hit.collider->FindInParents<engine::Body>();
    // Something without a body, or with a kinematic one, takes no rocket; limbs are exempt from
    // the kinematic test. Leaving here costs no ammo, as nothing has been created or spent yet.
    if (!info.rigidbody ||
        (info.hit.collider->Sceneling()->Tag() != Tags::RagdollPart && info.rigidbody->IsKinematic()))
        return;
    const auto settings = SettingsManager::WeaponSettings()->Find(StickyRocketID);
    const auto rocket = settings->m_BlueprintRef.Load()->Instantiate()->FindComponent<StickyRocket>();
    rocket->Initialize(settings, gameplayDirector, [](const auto& weapon) { weapon->GetSceneling()->Destroy(); });
    rocket->AssignWeapon(owner);
    rocket->Place(info, AdjustDirection(info.hit.normal));
    unlaunchedRockets.Add(rocket);
    save->Ammo.SetValue(save->Ammo.Value() - 1);
    save->Save();
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::sticky_rockets, 1);
    // Gives the animator 0.2 seconds to enter the throw state that is triggered below.
    m_PoseDelay.Run(0.2f);
    HoldPlantingPose();
    playerOwner->PlayerAnimatorHandler()->TriggerThrowGrenade();
}

// Repeated in each late frame of the pose, so that neither shooting nor melee can take over in
// between.
void StickyRocketController::HoldPlantingPose() {
    if (playerOwner->ShotController()) playerOwner->ShotController()->Stop();
    if (playerOwner->MeleeWeaponController()) playerOwner->MeleeWeaponController()->Stop();
    playerOwner->PlayerAnimatorHandler()->SetGrenadeLayerWeight(1);
    playerOwner->GrenadeThrowController()->FaceView();
}

void StickyRocketController::OnLateFrame(float) {
    if (!m_PoseDelay.Running()) return;
    // Without the timer, the pose would be dropped in the first frame, before the throw state has
    // begun. If that state lasts from 0.1 to 0.9 seconds, the timer covers the start and the state
    // the rest.
    const bool isPlanting = !m_PoseDelay.Done() || playerOwner->PlayerAnimatorHandler()->GrenadeThrowState().Running();
    isPlanting ? HoldPlantingPose() : m_PoseDelay.Stop();
}

}
