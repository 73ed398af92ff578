#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/BossManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/Opponents.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/ViewAngle.h"
#include "world/player/camera/VistorCamera.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"
#include "world/weapons/VirtualTarget.h"

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

/// Whatever the third-person camera follows, it adds what the place and the moment ask for: room for a giant or a
/// trailer, a step aside for the shot, a lower look below a bridge.
class CameraFraming final : public engine::Component {
    ENGINE_TYPE(CameraFraming)

    void OnObjectCreated() override {
        m_Rig = FindComponent<ThirdPersonCamera>();
        m_View = FindInChildren<VistorCamera>();
        m_OnFoot = m_Rig->GetMotor("3rd Person Fixed");
        m_Distance = m_OnFoot->Distance;
    }

    void OnLateFrame(float deltaTime) override {
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto player = director ? director->Player() : nullptr;
        if (!player || !m_Rig || !m_Rig->IsEnabled() || !m_View) return;
        const VistorCameraMode mode = m_View->Mode();
        const auto vehicle = mode == VistorCameraMode::Vehicle ? m_View->Vehicle() : Ref<VehicleComponents>();
        const auto& aiming = player->AimingController();
        const bool isOnFoot = mode == VistorCameraMode::Player && !(aiming && aiming->IsAiming());
        const bool isDead = mode == VistorCameraMode::Player && player->Health() && player->Health()->Dead();
        ShowDead(isDead);
        m_Framing.stepsIntoHouses = mode != VistorCameraMode::Vehicle && mode != VistorCameraMode::Wreck && !isDead;
        m_Framing.looksOverEdges =
            isOnFoot && !isDead && (IsOn(player->FlyController()) || IsOn(player->GlideController()));
        m_Framing.staysBesideWalls = m_Framing.looksOverEdges || (isOnFoot && !isDead && IsInRoom());
        LookForOpponents(player, deltaTime);
        m_Framing.farther = vehicle ? RoomForTrailer(*vehicle) : isOnFoot ? RoomOnFoot(*player) : 0;
        FrameVehicle(vehicle, deltaTime);
        MakeWayForShot(*director, *player, mode, deltaTime);
        m_Rig->SetFraming(m_Framing);
    }

    static bool IsOn(const auto& mode) { return mode && mode->Running(); }

    /// Behind whose walls there is nothing.
    static bool IsInRoom() {
        const SceneType scene = SceneHelper::GetActiveSceneType();
        return scene == SceneType::CasinoMiniGame || scene == SceneType::HairDressingMiniGame;
    }

    /// Close to a giant the picture would be full of its belly, and who climbs into a truck would leave the view in its
    /// roof until he sits.
    float RoomOnFoot(const PlayerAgent& player) const {
        constexpr float Reach = 18, Room = 3, AtSeat = 1.5f; // metres
        const float now = m_Rig->ActiveMotor()->Distance;    // some vehicle may have left it nearer
        const auto boarded = player.GetVehicle();
        if (boarded && boarded->type == VehicleType::Car && boarded->sitPoint &&
            (Distance(boarded->sitPoint->Position(), player.Position()) < AtSeat || IsBehindHim(*boarded, player)))
            return boarded->cameraViewSetting.distance - now;
        const auto bosses = ServiceLocator::Get<BossManager>(false);
        const auto boss = bosses ? bosses->boss : nullptr;
        const bool isNear = boss && boss->IsAlive() && Distance(boss->Position(), player.Position()) < Reach;
        return m_Distance + (isNear ? Room : m_FightRoom) - now;
    }

    /// Where the view would stand in it.
    bool IsBehindHim(const VehicleComponents& boarded, const PlayerAgent& player) const {
        constexpr float Chest = 1, Room = 1.5f; // metres
        std::array<engine::RayHit, 16> hits;
        const int count =
            engine::Physics::CastRay(hits, player.Position() + Vector3::Up * Chest, -m_Rig->Sceneling()->Forward(),
                                     m_Distance + Room, {.hitsTriggers = false});
        return std::ranges::any_of(std::span(hits).first(size_t(count)),
                                   [&](const engine::RayHit& hit) { return hit.object == boarded.Sceneling(); });
    }

    /// Who tows sees what follows him.
    float RoomForTrailer(const VehicleComponents& vehicle) const {
        constexpr float Room = 5; // metres
        const auto& towing = vehicle.playerTrailerControl;
        const Ref<Trailer> trailer = towing ? towing->ConnectedTrailer() : nullptr;
        if (trailer) m_Rig->IgnoredTransforms.AddUnique(trailer->Sceneling());
        return trailer ? Room : 0;
    }

    void FrameVehicle(const Ref<VehicleComponents>& vehicle, float deltaTime) {
        constexpr float Boarding = 1.5f; // seconds
        if (vehicle != std::exchange(m_Vehicle, vehicle)) m_SinceBoarded = m_Framing.lower = 0;
        m_SinceBoarded += deltaTime;
        // A glider flies where he looks: a view that levelled behind it would end his dive.
        m_Framing.keepsPitch = vehicle && vehicle->type == VehicleType::Glider;
        // With a house right behind it a car would lie below the picture. A mech aims where he looks.
        const bool isMech =
            vehicle && (vehicle->type == VehicleType::Mech || vehicle->type == VehicleType::Transformer);
        m_Framing.heldBackPitch = vehicle && !m_Framing.keepsPitch && !isMech ? 32 : 0;
        m_Framing.shown = m_Framing.heldBackPitch > 0 ? vehicle->Sceneling() : Ref<engine::Sceneling>();
        if (!vehicle) return;
        if (const auto& behind = m_Rig->ActiveMotor(); m_SinceBoarded > Boarding && behind->IsBehind)
            behind->TargetPitch = PitchBehind(*vehicle);
        PassBelowBridges(*vehicle, deltaTime);
    }

    /// From behind a van or a truck one sees the lane only over its roof.
    static float PitchBehind(const VehicleComponents& vehicle) {
        constexpr float Low = 2.7f, PerMetre = 10, Least = 5, Most = 15; // metres, degrees
        if (vehicle.type != VehicleType::Car) return Least;
        return engine::Clamp(Least + (vehicle.cameraViewSetting.height - Low) * PerMetre, Least, Most);
    }

    /// The point that it looks at lies above the vehicle, and below a low bridge it would lie on the road. The view
    /// comes from farther up, and has to pass below as well.
    void PassBelowBridges(const VehicleComponents& vehicle, float deltaTime) {
        constexpr float Lowest = 0.8f, Sinking = 8, Rising = 2; // metres, and metres a second
        const CameraViewSetting& view = vehicle.cameraViewSetting;
        const float height = view.height,
                    gap = 0.3f + view.distance * std::sin(std::max(m_Rig->Pitch(), 0.0f) * engine::ToRadians);
        const auto body = vehicle.Rigidbody();
        const Vector3 at = vehicle.Sceneling()->Position(), velocity = body ? body->Velocity().Flat() : Vector3();
        float free = height;
        const auto passBelow = [&](Vector3 place) {
            const engine::RayHit hit =
                engine::Physics::CastRay(place + Vector3::Up * Lowest, Vector3::Up, height + gap - Lowest,
                                         {.layers = m_Rig->collisionLayers,
                                          .hitsTriggers = false,
                                          .without = vehicle.Sceneling(),
                                          .blocksSight = true});
            if (hit && hit.distance > 0) free = std::min(free, std::max(hit.point.y - at.y - gap, Lowest));
        };
        for (const float ahead : {0.0f, 0.25f, 0.5f})            // seconds
            if (ahead == 0 || vehicle.type == VehicleType::Ship) // the ground ahead may rise
                passBelow(at + velocity * ahead);
        if (m_Rig->HeldBack() > view.distance / 2) // by a house, whose porch would hide the vehicle from above
            for (const float behind : {1.0f, 2.0f}) passBelow(at - m_Rig->Sceneling()->Forward().Flat() * behind);
        const float wanted = height - free;
        m_Framing.lower =
            engine::MoveTowards(m_Framing.lower, wanted, (wanted > m_Framing.lower ? Sinking : Rising) * deltaTime);
    }

    /// Whoever looked up would not see him lie there, and whoever had a wall behind him neither: the view turns as
    /// little as it takes to find room, if need be to look down on him.
    void ShowDead(bool isDead) {
        constexpr float LeastPitch = 15, Step = 30, Speed = 240; // degrees, and a second
        constexpr float Enough = 2.6f, Better = 0.4f;            // metres
        m_Framing.leastPitch = isDead ? LeastPitch : -90;
        if (std::exchange(m_ShowsDead, isDead) && !isDead) m_OnFoot->ClearTargetYawPitch();
        if (!isDead || m_OnFoot->HasTarget) return;
        const Vector3 view = m_Rig->Sceneling()->EulerAngles();
        const float pitch = std::max(engine::DeltaAngle(0, view.x), LeastPitch);
        float most = m_Rig->RoomAt(view.y, pitch) + Better, bestYaw = view.y, bestPitch = pitch;
        if (most >= Enough + Better) return;
        for (const float down : {25.0f, 65.0f})
            for (float turn = 0; turn <= 180 && most < Enough; turn += Step)
                for (const float yaw : {view.y + turn, view.y - turn})
                    if (const float room = m_Rig->RoomAt(yaw, down); room > most) {
                        most = room;
                        bestYaw = yaw;
                        bestPitch = down;
                    }
        if (bestYaw == view.y && bestPitch == pitch) return;
        m_OnFoot->SetTargetYawPitch(engine::DeltaAngle(m_Rig->Anchor->EulerAngles().y, bestYaw), bestPitch, Speed,
                                    true);
    }

    /// With a gun in his hand or his fists up he would hide his target.
    void MakeWayForShot(const GameplayDirector& director, const PlayerAgent& player, VistorCameraMode mode,
                        float deltaTime) {
        constexpr float Gun = 0.45f, GunNear = 0.8f, Speed = 3; // metres, and a second
        constexpr float AfterClimb = 1;                         // seconds until the view has risen to its place again
        const bool isClimbing = IsOn(player.ClimbController());
        if (isClimbing) m_UntilAimStays.Run(AfterClimb);
        const bool hasGun = IsOn(player.ShotController()) &&
                            (mode == VistorCameraMode::Player || mode == VistorCameraMode::PlayerAimingShooting);
        if (const auto& aim = director.VirtualTarget()) {
            const auto eye = m_Rig->Sceneling();
            const auto elevation = [&] {
                return engine::DeltaAngle(Quaternion::Look(aim->GetDirection()).EulerAngles().x, eye->EulerAngles().x);
            };
            const float before = elevation();
            ViewAngle::FollowAim(mode == VistorCameraMode::PlayerAimingShooting, deltaTime);
            // While the view rises after a climb, keeping it on what is close would tilt it for good.
            m_Framing.aimDistance =
                hasGun && !m_UntilAimStays.InProgress() ? Distance(eye->Position(), aim->Sceneling()->Position()) : 0;
            m_Framing.aimElevation = elevation();
            m_Framing.aimShift = m_Framing.aimElevation - before;
        }
        const float wanted = mode != VistorCameraMode::Player || isClimbing ? 0
                             : hasGun || IsHoldingBeam(player)              ? (m_Opponents.IsEmpty() ? Gun : GunNear)
                             : m_Stand                                      ? m_Stand->aside
                                                                            : 0;
        m_Framing.stepAside = engine::MoveTowards(m_Framing.stepAside, wanted, Speed * deltaTime);
    }

    /// Where the player looks.
    static bool IsHoldingBeam(const PlayerAgent& player) {
        const auto& powers = player.AbilityManager();
        return powers && powers->ActiveAbilities().Find([](const Ref<Ability>& power) {
            return power && power->IsRunning() && (power->IsBeam() || power->Settings()->UseAttackButton());
        });
    }

    void LookForOpponents(const Ref<PlayerAgent>& player, float deltaTime) {
        constexpr float Near = 5, Interval = 0.25f, Speed = 2; // metres, seconds, metres a second
        constexpr float Rise = 0.35f;                          // metres: one looks over his shoulder
        if (!m_UntilLook.InProgress()) {
            m_UntilLook.Run(Interval);
            FindOpponents(player, Near, m_Opponents);
            if (IsInCloseFight(*player))
                ChooseStand(*player);
            else
                m_Stand.reset();
        }
        m_FightRoom = engine::MoveTowards(m_FightRoom, m_Stand ? m_Stand->distance - m_Distance : 0, Speed * deltaTime);
        if (!m_Vehicle) m_Framing.lower = engine::MoveTowards(m_Framing.lower, m_Stand ? -Rise : 0, Speed * deltaTime);
    }

    /// With his fists or a blade, and also while he only takes blows.
    bool IsInCloseFight(const PlayerAgent& player) const {
        const auto& fists = player.AdvancedFightController();
        return (fists && fists->NeedStrafeWalk()) ||
               (!IsOn(player.ShotController()) &&
                m_Opponents.Find([](const auto& one) { return one->Tag() == Tags::Enemy; }));
    }

    /// Where the view stands in a fight: metres to the right of him, and behind.
    struct Stand {
        float aside, distance;
    };

    /// The nearest place from which he hides none of his opponents and all are in the picture. It is left only for
    /// one that shows clearly more, or the view would never rest.
    void ChooseStand(const PlayerAgent& player) {
        constexpr float Clearly = 0.2f;
        Stand best{};
        float least = engine::Physics::Endless;
        for (const float distance : {3.4f, 4.2f, 5.0f})
            for (const float aside :
                 {0.25f, 0.15f, 0.0f, -0.2f}) { // farther out a phone player's thumbs lie on the fight
                const Stand stand{aside * distance, distance};
                const float missing = Missing(player, stand);
                if (missing >= least) continue;
                least = missing;
                best = stand;
            }
        if (!m_Stand || Missing(player, *m_Stand) > least + Clearly) m_Stand = best;
    }

    /// How much one does not see of the fight from there; whoever stands near him counts more.
    float Missing(const PlayerAgent& player, Stand stand) const {
        constexpr float Edge = 0.8f, Shoulder = 0.25f, Free = 0.4f; // share of half the picture, metres
        constexpr float PerMetre = 0.08f, PerMetreAside = 0.1f;
        const Quaternion view = Quaternion::Euler(0, -m_Rig->Sceneling()->EulerAngles().y, 0);
        const float width = std::tan(m_Rig->Camera->FieldOfView() / 2 * engine::ToRadians) * m_Rig->Camera->Aspect();
        const float self = -stand.aside / stand.distance;
        float missing = PerMetre * stand.distance + PerMetreAside * std::abs(stand.aside);
        if (std::abs(self) > width / 2) missing += 1;
        const auto look = [&](Vector3 place) {
            const Vector3 way = view * (place - player.Position());
            const float depth = stand.distance + way.z, weight = 1.5f / (1 + way.Flat().Length() / 2);
            const float at = (way.x - stand.aside) / std::max(depth, 0.1f);
            missing += weight * engine::InverseLerp(Edge, Edge + 0.1f, depth < 0.5f ? 1 : std::abs(at) / width);
            if (way.z > 0)
                missing += weight * engine::InverseLerp(Free, Shoulder, std::abs(at - self) * stand.distance);
        };
        for (const auto& one : m_Opponents)
            if (one) look(one->Position());
        if (m_Opponents.IsEmpty()) look(player.Position() + player.Sceneling()->Forward()); // whom he strikes first
        return missing;
    }

    Ref<ThirdPersonCamera> m_Rig;
    Framing m_Framing;
    Ref<VistorCamera> m_View;
    Ref<CameraMotor> m_OnFoot;
    float m_Distance = 0; ///< metres, as authored for him on foot
    Ref<VehicleComponents> m_Vehicle;
    float m_SinceBoarded = 0; ///< seconds
    bool m_ShowsDead = false;
    engine::List<Ref<engine::Sceneling>> m_Opponents; ///< near him
    std::optional<Stand> m_Stand;                     ///< in a fight with fists or a blade
    float m_FightRoom = 0;                            ///< metres farther away than usual, for a fight
    DurationTimer m_UntilLook, m_UntilAimStays;
};

}

ENGINE_DESCRIBE(App::CameraFraming) {
    type.Order(engine::Hook::LateFrame, 195); // after the anchor, before the camera
}
