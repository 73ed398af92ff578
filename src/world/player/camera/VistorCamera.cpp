#include "world/player/camera/VistorCamera.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/WingsuitGlobalSettings.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/BossManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/Opponents.h"
#include "world/combat/guns/AimAssist.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/AnimationSimulator.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/jobs/garbage/PlayerGarbageTruckControl.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnchor.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/VistorInputSource.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/WreckHelper.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/mounted/WeaponController.h"

ENGINE_DESCRIBE(App::CameraAimingShootingSettings) { ENGINE_FIELD(m_Duration); }
ENGINE_DESCRIBE(App::VistorCamera) {
    ENGINE_FIELD(m_CameraAimingShootingSettings);
    ENGINE_FIELD(cameraController);
    ENGINE_FIELD(followMotorDelay);
    ENGINE_FIELD(vehicleMinPitch);
    ENGINE_FIELD(vehicleMaxPitch);
}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

void VistorCamera::OnInitialize() {
    input = ServiceLocator::GetInput();
    animationSimulator = ServiceLocator::Get<AnimationSimulator>(false);
    anchor = engine::Sceneling::Create("CameraAnchor")->AddComponent<CameraAnchor>();
    if (!cameraController) return;

    ThirdPersonCamera& rig = *cameraController;
    rig.Camera = ServiceLocator::GetCamera();
    aimingMotor = rig.GetMotor("1st Person View");
    mainMotor = rig.GetMotor("3rd Person Fixed");
    followMotor = rig.GetMotor("3rd Person Follow");
    kinematicMotor = rig.GetMotor("3rd Person Fixed Kinematic");
    targetingMotor = rig.GetMotor("Targeting");
    targetInMotor = rig.GetMotor("Targeting In");
    targetOutMotor = rig.GetMotor("Targeting Out");
    rig.SetEnabled(false);
    minCameraDistance = rig.MinCollisionDistance;
    maxCameraDistance = mainMotor->MaxDistance;
    minPitch = mainMotor->MinPitch;
    maxPitch = mainMotor->MaxPitch;
    followMotorYawSpeed = followMotor->YawSpeed;
    defaultOffset = mainMotor->Offset;
    followMotor->MinPitch = vehicleMinPitch;
    followMotor->MaxPitch = vehicleMaxPitch;
    rig.Anchor = anchor->Sceneling();
    if (const auto source = rig.FindComponent<VistorInputSource>()) source->Initialize(gameplayDirector->Saves());
    simpleAimAssist = rig.FindComponent<AimAssist>();
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this,
                                     [this](const engine::Payload&, const engine::Payload&) { firstFrame = true; });
    DisableAimAssist();
}

void VistorCamera::OnActivate() {
    if (!cameraController) return;
    // The picture goes on from where the last camera left it; after a shot, as it was before that.
    if (!CameraAnimationBase::IsAnyPlaying()) {
        cameraController->Sceneling()->SetPose(Sceneling()->Position(), Sceneling()->Rotation());
        Sceneling()->SetLocalPosition({});
        Sceneling()->SetLocalRotation({});
    }
    UpdateAnchor(0);
    cameraController->SetEnabled(true);
    DisableAimAssist();
}

void VistorCamera::OnDeactivate() {
    if (cameraController) cameraController->SetEnabled(false);
    DisableAimAssist();
}

void VistorCamera::EnableAimAssist() {
    if (simpleAimAssist) simpleAimAssist->SetEnabled(true);
}
void VistorCamera::DisableAimAssist() {
    if (simpleAimAssist) simpleAimAssist->SetEnabled(false);
}

/// With his fists or a blade, and also while he only takes blows.
bool VistorCamera::IsInCloseFight(const PlayerAgent& player) const {
    constexpr float Close = 3; // metres
    const auto& fists = player.AdvancedFightController();
    const auto& guns = player.ShotController();
    return (fists && fists->NeedStrafeWalk()) ||
           (m_Opponent && m_Opponent->Tag() == Tags::Enemy && !(guns && guns->Running()) &&
            Distance(m_Opponent->Position(), player.Position()) < Close);
}

/// Whoever he fights faces him. Between him and the eye he would hide both their blows, and behind him he would be
/// hidden himself: the view moves aside and looks over the hero's shoulder, and afterwards down no more than before.
/// Whoever walks is not led astray by it.
void VistorCamera::LookPastOpponent(const PlayerAgent& player, float deltaTime) {
    constexpr float Clear = 45, Beside = 28, Over = 19; // degrees
    constexpr float Rate = 3, Slow = 2;                 // shares of the rest a second
    constexpr float Better = 0.5f;                      // metres more room on the other side
    ThirdPersonCamera& rig = *cameraController;
    const auto& fists = player.AdvancedFightController();
    const bool isFighting = IsInCloseFight(player);
    if ((!isFighting && m_FightPitch == 0) || (fists && fists->RunningCustomMovement())) return;
    const Vector3 view = rig.Sceneling()->EulerAngles(),
                  way = m_Opponent ? (m_Opponent->Position() - player.Position()).Flat() : Vector3();
    const bool isFacing = (fists && fists->NeedStrafeWalk()) || way == Vector3::Zero;
    const float down = engine::DeltaAngle(0, view.x),
                ahead = isFacing ? player.Sceneling()->EulerAngles().y : Quaternion::Look(way).EulerAngles().y,
                aside = engine::DeltaAngle(view.y, ahead);
    const auto share = [deltaTime](float rate) { return std::min(rate * deltaTime, 1.0f); };
    float turn = 0, nod = 0;
    if (!isFighting) {
        nod = std::max(-m_FightPitch, std::min(-m_FightPitch * share(Slow), -deltaTime));
    } else {
        const auto& animator = player.PlayerAnimatorHandler();
        constexpr float Pushed = 0.1f; // share of the stick
        const bool isWalking =
            std::hypot(animator->StrafeX().TargetValue(), animator->StrafeY().TargetValue()) > Pushed ||
            player.PlayerController()->MoveVector().Length() > Pushed;
        const bool isHidden = 180 - std::abs(aside) < Clear;
        if (!isWalking && (isHidden || std::abs(aside) < Beside)) { // else it would bend his way
            const float wanted = isHidden ? (aside > 0 ? 1.0f : -1.0f) * (180 - Clear) : Beside; // where the eye is
            const auto viewAt = [&](float angle) { return view.y + aside - angle; };
            const bool isWalled = rig.RoomAt(viewAt(wanted), down) + Better < rig.RoomAt(viewAt(-wanted), down);
            turn = engine::DeltaAngle(view.y, viewAt(isWalled ? -wanted : wanted)) * share(isHidden ? Rate : Slow);
        }
        if (down < Over) nod = (Over - down) * share(Slow);
    }
    m_FightPitch += nod;
    if (turn != 0 || nod != 0) rig.SetRotation(Quaternion::Euler(down + nod, view.y + turn, 0));
}

/// He turns to where the view goes: if it looked past his opponent, his beam would chase it round and round.
static bool IsFollowingView(const PlayerAgent& player) {
    const auto& powers = player.AbilityManager();
    return powers && powers->ActiveAbilities().Find([](const Ref<Ability>& power) {
        return power && power->IsRunning() && (power->IsBeam() || power->Settings()->UseAttackButton());
    });
}

void VistorCamera::OnUpdate(float deltaTime) {
    if (!cameraController) return;
    const bool isTouched = IsTouched();
    if (isTouched && !lastTouched && vehicle) {
        followMotorTimer.Stop();
        Switch(followMotor, mainMotor);
    }
    // On foot a thumb that rests on the attack button does not look around.
    const bool isLooking =
        isTouched && mode == VistorCameraMode::Player && input->ScreenPadOrStick.GetAxes() != engine::Vector2();
    if (isLooking || (!isTouched && lastTouched && mode != VistorCameraMode::Player))
        followMotorTimer.Run(followMotorDelay);
    lastTouched = isTouched;
    UpdateAnchor(deltaTime);
    if (mode != VistorCameraMode::Player) return;
    MakeRoomForGiants();
    if (isLooking) m_FightPitch = 0;
    if (const auto player = gameplayDirector->Player();
        player && !followMotorTimer.InProgress() && !IsFollowingView(*player))
        LookPastOpponent(*player, deltaTime);
}

static bool WalksRelativeToView(const VehicleComponents& vehicle) {
    return vehicle.type == VehicleType::Mech || vehicle.type == VehicleType::Transformer ||
           vehicle.type == VehicleType::Animal;
}

/// The player looks around, or aims a mounted gun: it follows his view, and would leave its target with it. A vehicle
/// that fires ahead while it drives is still followed through the bends.
bool VistorCamera::IsTouched() const {
    constexpr float Standing = 2; // metres a second
    if (!input) return false;
    if (input->ScreenPadOrStick.Touched()) return true;
    if (mode != VistorCameraMode::Vehicle || !vehicle) return false;
    // These buttons mean something else in vehicles without guns, a trigger the throttle.
    const auto isHeld = [](const auto&... buttons) { return (buttons.GetButton() || ...); };
    const bool isFiring = WalksRelativeToView(*vehicle) ? isHeld(input->MechPrimaryAttack, input->MechSecondaryAttack)
                                                        : isHeld(input->TankMinigun, input->TankRockets) &&
                                                              (vehicle->FindComponent<TankManager>() ||
                                                               vehicle->FindInChildren<WeaponController>());
    const bool isSpraying = vehicle->playerFiretruckControl && isHeld(input->WaterShoot, input->WaterShootSecondary);
    const auto isStanding = [&] {
        const auto body = vehicle->Rigidbody();
        return !body || body->Velocity().Length() < Standing;
    };
    return (isFiring || isSpraying) && (cameraController->ActiveMotor() != followMotor || isStanding());
}

/// Close to a giant the picture would be full of its belly.
void VistorCamera::MakeRoomForGiants() {
    constexpr float Reach = 18, Room = 3; // metres
    const auto bosses = ServiceLocator::Get<BossManager>(false);
    const auto boss = bosses ? bosses->boss : nullptr;
    const auto player = gameplayDirector->Player();
    const bool isNear = boss && boss->IsAlive() && player && Distance(boss->Position(), player->Position()) < Reach;
    mainMotor->Distance = mainMotor->MaxDistance = maxCameraDistance + (isNear ? Room : 0);
    // Who climbs into a truck would leave the view in its roof until he sits.
    constexpr float AtSeat = 1.5f; // metres
    const auto boarded = player ? player->GetVehicle() : nullptr;
    if (boarded && boarded->type == VehicleType::Car && boarded->sitPoint &&
        (Distance(boarded->sitPoint->Position(), player->Position()) < AtSeat || IsBehindHim(*boarded, *player)))
        mainMotor->Distance = mainMotor->MaxDistance = boarded->cameraViewSetting.distance;
}

/// Where the view would stand in it.
bool VistorCamera::IsBehindHim(const VehicleComponents& boarded, const PlayerAgent& player) const {
    constexpr float Chest = 1, Room = 1.5f; // metres
    std::array<engine::RayHit, 16> hits;
    const int count = engine::Physics::CastRay(hits, player.Position() + Vector3::Up * Chest,
                                               -cameraController->Sceneling()->Forward(), maxCameraDistance + Room,
                                               {.hitsTriggers = false});
    return std::ranges::any_of(std::span(hits).first(size_t(count)),
                               [&](const engine::RayHit& hit) { return hit.object == boarded.Sceneling(); });
}

void VistorCamera::Switch(const Ref<CameraMotor>& from, const Ref<CameraMotor>& to) {
    if (cameraController->ActiveMotor() == from) cameraController->ActivateMotor(to);
}

/// Behind whose walls there is nothing.
static bool IsInRoom() {
    const SceneType scene = SceneHelper::GetActiveSceneType();
    return scene == SceneType::CasinoMiniGame || scene == SceneType::HairDressingMiniGame;
}

void VistorCamera::UpdateAnchor(float deltaTime) {
    const Ref<PlayerAgent> player = gameplayDirector->Player();
    if (!player) return;
    if (clearYawPitchTimer.Done()) {
        clearYawPitchTimer.Stop();
        followMotor->ClearTargetYawPitch();
    }
    const bool isGliding = player->GlideController() && player->GlideController()->Running();
    if (!firstFrame && !isGliding && std::exchange(isActivateClimbing, false)) mainMotor->Offset = defaultOffset;

    const bool isAiming = player->AimingController() && player->AimingController()->IsAiming();
    bool isKinematic = false;
    // With a house right behind it a car would lie below the picture.
    cameraController->HeldBackPitch =
        mode == VistorCameraMode::Vehicle && vehicle && vehicle->type != VehicleType::Glider ? 32 : 0;
    cameraController->Shown = cameraController->HeldBackPitch > 0 ? vehicle->Sceneling() : Ref<engine::Sceneling>();
    if (mode == VistorCameraMode::Vehicle || mode == VistorCameraMode::Wreck)
        AnchorToVehicle(deltaTime);
    else if (mode == VistorCameraMode::PlayerAimingShooting)
        FrameShot(deltaTime);
    else if (!isAiming)
        isKinematic = AnchorToPlayer(player);
    MakeWayForShot(*player);
    const bool isFlying = player->FlyController() && player->FlyController()->Running();
    cameraController->StaysBesideWalls =
        mode == VistorCameraMode::Player && !isAiming && !m_ShowsDead && (isFlying || isGliding || IsInRoom());

    if (isAiming) {
        anchor->Set(player->Sceneling(), {0, 1, 0}); // not at his feet, where the ground would hold the camera
        anchor->TeleportToTarget();
        cameraController->ActivateMotor(aimingMotor);
    } else if (wasAiming) {
        anchor->TeleportToTarget();
    }
    wasAiming = isAiming;

    if (mode == VistorCameraMode::Player && !firstFrame) {
        ShowDead(player->Health() && player->Health()->Dead());
        if (isKinematic) {
            Switch(mainMotor, targetOutMotor);
        } else if (cameraController->ActiveMotor() == kinematicMotor) {
            cameraController->ActivateMotor(targetInMotor);
        } else {
            Switch(followMotor, mainMotor);
            if (!isAiming) Switch(aimingMotor, mainMotor);
        }
    }
    if (std::exchange(firstFrame, false))
        cameraController->SetRotation(Quaternion::Euler(8, player->Sceneling()->EulerAngles().y, 0)); // behind him
}

/// Whoever looked up would not see him lie there, and whoever had a wall behind him neither: the view turns as little
/// as it takes to find room, if need be to look down on him.
void VistorCamera::ShowDead(bool isDead) {
    constexpr float LeastPitch = 15, Step = 30, Speed = 240; // degrees, and a second
    constexpr float Enough = 2.6f, Better = 0.4f;            // metres
    mainMotor->MinPitch = isDead ? LeastPitch : minPitch;
    cameraController->StepsIntoHouses = !isDead;
    if (std::exchange(m_ShowsDead, isDead) && !isDead) mainMotor->ClearTargetYawPitch();
    if (!isDead || mainMotor->HasTarget) return;
    const Vector3 view = cameraController->Sceneling()->EulerAngles();
    const float pitch = std::max(engine::DeltaAngle(0, view.x), LeastPitch);
    float most = cameraController->RoomAt(view.y, pitch) + Better, bestYaw = view.y, bestPitch = pitch;
    if (most >= Enough + Better) return;
    for (const float down : {25.0f, 65.0f})
        for (float turn = 0; turn <= 180 && most < Enough; turn += Step)
            for (const float yaw : {view.y + turn, view.y - turn})
                if (const float room = cameraController->RoomAt(yaw, down); room > most) {
                    most = room;
                    bestYaw = yaw;
                    bestPitch = down;
                }
    if (bestYaw == view.y && bestPitch == pitch) return;
    const float ahead = anchor->Sceneling()->EulerAngles().y;
    mainMotor->SetTargetYawPitch(engine::DeltaAngle(ahead, bestYaw), bestPitch, Speed, true);
}

/// Who tows sees what follows him.
void VistorCamera::MakeRoomForTrailer() {
    constexpr float Room = 5; // metres
    const auto& towing = vehicle->playerTrailerControl;
    const Ref<Trailer> trailer = towing ? towing->ConnectedTrailer() : nullptr;
    if (trailer) cameraController->IgnoredTransforms.AddUnique(trailer->Sceneling());
    for (CameraMotor* motor : {mainMotor.Get(), followMotor.Get()})
        motor->Distance = motor->MaxDistance = vehicle->cameraViewSetting.distance + (trailer ? Room : 0);
}

/// The point that it looks at lies above the vehicle, and below a low bridge it would lie on the road. The view comes
/// from farther up, and has to pass below as well.
void VistorCamera::PassBelowBridges(float deltaTime) {
    constexpr float Lowest = 0.8f, Sinking = 8, Rising = 2; // metres, and metres a second
    const CameraViewSetting& view = vehicle->cameraViewSetting;
    const float height = view.height,
                gap = 0.3f + view.distance * std::sin(std::max(cameraController->Pitch(), 0.0f) * engine::ToRadians);
    const auto body = vehicle->Rigidbody();
    const Vector3 at = vehicle->Sceneling()->Position(), velocity = body ? body->Velocity().Flat() : Vector3();
    float free = height;
    const auto passBelow = [&](Vector3 place) {
        const engine::RayHit hit = engine::Physics::CastRay(
            place + Vector3::Up * Lowest, Vector3::Up, height + gap - Lowest,
            {.layers = cameraController->collisionLayers, .hitsTriggers = false, .without = vehicle->Sceneling()});
        if (hit && hit.distance > 0) free = std::min(free, std::max(hit.point.y - at.y - gap, Lowest));
    };
    for (const float ahead : {0.0f, 0.25f, 0.5f})             // seconds
        if (ahead == 0 || vehicle->type == VehicleType::Ship) // the ground ahead may rise
            passBelow(at + velocity * ahead);
    if (cameraController->HeldBack() > view.distance / 2) // by a house, whose porch would hide the vehicle from above
        for (const float behind : {1.0f, 2.0f})
            passBelow(at - cameraController->Sceneling()->Forward().Flat() * behind);
    const float now = anchor->Offset().y;
    if (now == free) return;
    anchor->Set(vehicle->Sceneling(),
                {0, engine::MoveTowards(now, free, (free < now ? Sinking : Rising) * deltaTime), 0});
    anchor->TeleportToTarget();
}

/// From behind a van or a truck one sees the lane only over its roof.
static float PitchBehind(const VehicleComponents& vehicle) {
    constexpr float Low = 2.7f, PerMetre = 10, Least = 5, Most = 15; // metres, degrees
    if (vehicle.type != VehicleType::Car) return Least;
    return engine::Clamp(Least + (vehicle.cameraViewSetting.height - Low) * PerMetre, Least, Most);
}

/// Who drives up to a container sees it only from above, over his cab.
void VistorCamera::LookOverCab() {
    constexpr float Pitch = 55, Speed = 70; // degrees, and a second
    const auto& truck = vehicle->playerGarbageTruckControl;
    const bool isHigh = truck && truck->NeedsHighView();
    if (std::exchange(m_IsHigh, isHigh) == isHigh) return;
    followMotor->MaxPitch = isHigh ? Pitch : vehicleMaxPitch;
    followMotor->SetTargetYawPitch(0, isHigh ? Pitch : PitchBehind(*vehicle), Speed, !isHigh);
    if (isHigh) Switch(mainMotor, followMotor);
}

void VistorCamera::AnchorToVehicle(float deltaTime) {
    if (!vehicle) return;
    MakeRoomForTrailer();
    if (mode == VistorCameraMode::Vehicle) LookOverCab();
    if (mode == VistorCameraMode::Vehicle) PassBelowBridges(deltaTime);
    float heading = vehicle->Sceneling()->EulerAngles().y;
    const engine::Vector3 velocity =
        WalksRelativeToView(*vehicle) ? vehicle->Rigidbody()->Velocity().Flat() : engine::Vector3();
    m_HasMoved |= velocity.Length() > 0.5f;
    if (m_HasMoved) {
        // A view that turned after its body would turn its way too, and lead it in circles.
        constexpr float Ahead = 60; // degrees
        const float view = cameraController->Sceneling()->EulerAngles().y;
        const float aside = engine::DeltaAngle(view, Quaternion::Look(velocity).EulerAngles().y);
        if (velocity.Length() < 0.5f || std::abs(aside) > Ahead) return Switch(followMotor, mainMotor);
        heading = view + aside / 2;
    }
    anchor->Sceneling()->SetEulerAngles({0, heading, 0});
    // A glider flies where he looks: a view that levelled behind it would end his dive.
    if (vehicle->type == VehicleType::Glider && !followMotor->HasTarget) return Switch(followMotor, mainMotor);
    const bool isDone = followMotorTimer.Done();
    if (isDone) followMotorTimer.Stop();
    if (isDone || (!lastTouched && !followMotorTimer.Running())) Switch(mainMotor, followMotor);
}

bool VistorCamera::AnchorToPlayer(const Ref<PlayerAgent>& player) {
    const auto climb = player->ClimbController();
    if (AgentExtensions::IsRagdolled(player)) {
        anchor->Set(player->PelvisTransform(), {});
    } else if (!climb || !climb->bodyCenter) {
        anchor->Set(player->Sceneling(), {0, 1, 0});
    } else if (firstFrame) {
        anchor->Set(climb->bodyCenter, {});
    } else if (climb->Running()) {
        anchor->Set(climb->bodyCenter, {0, -0.2f, 0});
        if (!std::exchange(isActivateClimbing, true)) mainMotor->Offset = {};
    } else if (mode == VistorCameraMode::WingSuit) {
        cameraController->ActivateMotor(followMotor);
        // From the right axis: the yaw of a body that leans past the horizontal is turned round.
        if (wingsuitHips)
            anchor->Sceneling()->SetRotation(
                engine::Quaternion::Look(Cross(wingsuitHips->Right(), engine::Vector3::Up)));
    } else if (player->GlideController() && player->GlideController()->Running()) {
        anchor->Set(player->Sceneling(), {0, 0.3f, 0});
    } else if (player->AdvancedFightController() && player->AdvancedFightController()->RunningCustomMovement() &&
               animationSimulator) {
        anchor->Set(animationSimulator->cameraAnchor, {0, 1, 0});
        return true;
    } else {
        anchor->Set(climb->bodyCenter, {});
    }
    return false;
}

void VistorCamera::FrameShot(float deltaTime) {
    CameraAimingShootingSettings& framing = m_CameraAimingShootingSettings;
    if (framing.IsSetOffest) return;
    if (framing.ElapsedTime < framing.Duration()) {
        framing.ElapsedTime += deltaTime;
        const float t = engine::Clamp01(framing.ElapsedTime / framing.Duration());
        targetingMotor->Offset = engine::Lerp(targetingMotor->Offset, framing.Offset, t);
        targetingMotor->Distance = engine::Lerp(targetingMotor->Distance, framing.DistanceByWeapon, t);
        return;
    }
    targetingMotor->Offset = framing.Offset;
    targetingMotor->Distance = framing.DistanceByWeapon;
    framing.IsSetOffest = true;
    framing.ElapsedTime = 0;
}

/// The share of a step aside that keeps both near the middle of the picture. With his opponent to the left it is a
/// small one to the left: on a phone the right side is full of buttons.
float VistorCamera::SideOfOpponent(const PlayerAgent& player) const {
    constexpr float Plain = 0.4f, Right = 1, Left = -0.3f; // metres; shares
    const float now = m_SideStep < 0 ? Left : Right;
    if (!m_Opponent) return now;
    const float aside = Dot(m_Opponent->Position() - player.Position(), cameraController->Sceneling()->Right());
    return std::abs(aside) < Plain ? now : aside < 0 ? Left : Right;
}

/// With a gun in his hand or his fists up he would hide his target.
void VistorCamera::MakeWayForShot(const PlayerAgent& player) {
    constexpr float SideStep = 0.45f, SideStepNear = 0.8f, SideStepOfFists = 0.9f, Speed = 2.5f; // metres, and a second
    constexpr float Near = 4;                                                                    // metres
    const auto& guns = player.ShotController();
    const bool hasGun =
        guns && guns->Running() && (mode == VistorCameraMode::Player || mode == VistorCameraMode::PlayerAimingShooting);
    constexpr float Interval = 0.25f, Range = 60; // seconds, metres
    if (!m_UntilLook.InProgress()) {
        m_Opponent = NearestOpponent(gameplayDirector->Player(), Range);
        m_UntilLook.Run(Interval);
    }
    const auto& aim = gameplayDirector->VirtualTarget();
    if (!aim) return;
    const auto eye = cameraController->Sceneling();
    cameraController->AimDistance = hasGun ? Distance(eye->Position(), aim->Sceneling()->Position()) : 0;
    cameraController->AimElevation =
        engine::DeltaAngle(Quaternion::Look(aim->GetDirection()).EulerAngles().x, eye->EulerAngles().x);
    if (mode != VistorCameraMode::Player || isActivateClimbing) return;
    const bool isGunUp = hasGun && (guns->AimState() == AimState::UpGun || guns->AimState() == AimState::UppingGun);
    if (isGunUp && simpleAimAssist && !simpleAimAssist->IsEnabled()) EnableAimAssist();
    const bool isNear = m_Opponent && Distance(m_Opponent->Position(), player.Position()) < Near,
               isAiming = hasGun || IsFollowingView(player);
    const float wanted = isAiming                 ? (isNear ? SideStepNear : SideStep)
                         : IsInCloseFight(player) ? SideStepOfFists * SideOfOpponent(player)
                                                  : 0;
    m_SideStep = engine::MoveTowards(m_SideStep, wanted, Speed * engine::Time::Delta());
    mainMotor->Offset = defaultOffset + Vector3{m_SideStep, 0, 0};
    for (const auto& motor : {kinematicMotor, targetInMotor, targetOutMotor}) motor->Offset.x = m_SideStep; // in a grab
}

void VistorCamera::ClearVehicle() {
    if (mode == VistorCameraMode::Player) return;
    mode = VistorCameraMode::Player;
    vehicle = {};
    wreck = {};
    if (!cameraController) return;
    cameraController->IsFixedUpdate = false;
    cameraController->MinCollisionDistance = minCameraDistance;
    cameraController->StepsIntoHouses = true;
    cameraController->IgnoredTransforms.Clear();
    mainMotor->MaxDistance = maxCameraDistance;
    mainMotor->Offset = defaultOffset;
    mainMotor->Distance = engine::Clamp(mainMotor->Distance, minCameraDistance, maxCameraDistance);
    mainMotor->MinPitch = minPitch;
    mainMotor->MaxPitch = maxPitch;
}

void VistorCamera::SetPlayer() {
    ClearVehicle();
    if (cameraController) cameraController->ActivateMotor(mainMotor);
}

void VistorCamera::SetVehicle(const Ref<VehicleComponents>& inVehicle) {
    mode = VistorCameraMode::Vehicle;
    if (vehicle != inVehicle) m_HasMoved = false;
    vehicle = inVehicle;
    const CameraViewSetting& view = vehicle->cameraViewSetting;
    anchor->Set(vehicle->Sceneling(), {0, view.height, 0});
    if (!cameraController) return;
    cameraController->IsFixedUpdate = false;
    cameraController->MinCollisionDistance = minCameraDistance;
    cameraController->StepsIntoHouses = false;
    mainMotor->Distance = mainMotor->MaxDistance = followMotor->Distance = followMotor->MaxDistance = view.distance;
    mainMotor->Offset = {};
    mainMotor->MinPitch = view.vehicleMinPitch;
    mainMotor->MaxPitch = view.vehicleMaxPitch;
    followMotor->SetTargetYawPitch(0, PitchBehind(*vehicle), 300, true);
    clearYawPitchTimer.Run(1.5f);
    cameraController->IgnoredTransforms.Clear();
    for (const auto& collider : vehicle->AllColliders)
        if (collider && !collider->IsTrigger()) cameraController->IgnoredTransforms.Add(collider->Sceneling());
}

void VistorCamera::SetWreck(const Ref<WreckHelper>& inWreck) {
    mode = VistorCameraMode::Wreck;
    wreck = inWreck;
    anchor->Set(wreck->Sceneling(), anchor->Offset());
    if (cameraController) cameraController->IsFixedUpdate = false;
}

void VistorCamera::SetWingsuit(const Ref<engine::Sceneling>& target) {
    mode = VistorCameraMode::WingSuit;
    if (const auto player = gameplayDirector->Player(); player && player->PlayerController())
        player->PlayerController()->controlled = true;
    wingsuitHips = target;
    const auto settings = SettingsManager::WingsuitGlobalSettings();
    anchor->Set(target, {0, settings->wingsuitCameraViewHeight, 0});
    if (!cameraController) return;
    cameraController->IsFixedUpdate = false;
    cameraController->MinCollisionDistance = minCameraDistance;
    followMotor->Distance = followMotor->MaxDistance = settings->cameraDistance;
    followMotor->MinPitch = settings->wingsuitMinPitch;
    followMotor->MaxPitch = settings->wingsuitMaxPitch;
    followMotor->SetTargetYawPitch(0, 27, settings->yawPitchSpeed, false);
    clearYawPitchTimer.Run(settings->clearYawPitchTime);
    followMotor->YawSpeed = 0;
}

void VistorCamera::ResetFollowYaw() {
    if (followMotor) followMotor->YawSpeed = followMotorYawSpeed;
}

void VistorCamera::SetPlayerAimingShooting(const Ref<WeaponSettingsItem>& weapon) {
    constexpr float SeatedMiddle = 0.1f; // metres above a rider's own position
    mode = VistorCameraMode::PlayerAimingShooting;
    CameraAimingShootingSettings& framing = m_CameraAimingShootingSettings;
    framing.Offset = weapon ? weapon->AimingShootingSettings().CameraOffset() : Vector3(0.4f, -0.35f, 0.25f);
    framing.DistanceByWeapon = weapon ? weapon->AimingShootingSettings().CameraDistance() : 0.7f;
    framing.IsSetOffest = false;
    framing.ElapsedTime = 0;
    if (const auto player = gameplayDirector->Player(); player && player->GetVehicle())
        anchor->Set(player->Sceneling(), {0, SeatedMiddle, 0}); // or it would look over a rider's head
    if (!cameraController) return;
    targetingMotor->Distance = cameraController->ActiveMotor()->Distance;
    cameraController->IsFixedUpdate = true;
    cameraController->ActivateMotor(targetingMotor);
}

}
