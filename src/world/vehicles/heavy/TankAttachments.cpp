/*
 * Sprays a tank's acid jet, crushes what its hull rolls over, and looks after the wreck's tower
 * and camera and a hint. The jet and the crush trigger work in physics steps, and both read
 * `TankManager::Active`, so they stop when nobody drives. While spraying, the jet grows, casts a
 * ray and hands the collider it hits to `Burn`. The crush area works out its rolling speed and
 * switches its box on or off; contacts then arrive in `OnTriggerEnter`. The wreck components work
 * in frames and disable themselves when their job is done.
 */
#include "world/vehicles/heavy/TankAttachments.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/camera/CameraManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/WreckHelper.h"
#include "world/vehicles/damage/Deformation.h"
#include "world/vehicles/heavy/Tank.h"

namespace App {

using engine::Ref, engine::Vector3;

// --- Acid

void AcidCannon::OnFirstFrame() {
    tankManager = FindInParents<TankManager>();
    Clear();
}

// A tank without a driver counts as a released button, so a jet that is running when the driver
// leaves is cleared in the next step.
void AcidCannon::OnPhysicsStep(float) {
    Control(tankManager->Active && ServiceLocator::GetInput()->TankMinigun.GetButton());
}

void AcidCannon::Clear() {
    Distance = 0;
    waterFlowObject->SetActive(false);
    waterFlowParticles->Stop();
}

void AcidCannon::SetJetLength(float metres) const {
    const Vector3 scale = waterFlowObject->LocalScale();
    waterFlowObject->SetLocalScale({scale.x, scale.y, metres});
}

void AcidCannon::Control(bool isSpraying) {
    constexpr float GrowthSpeed = 8, PulseSpeed = 40; // per second
    // In each step: after a pause goes on what was heard before, also if it has ended meanwhile.
    SetPlaying(FindComponent<engine::AudioSource>(), isSpraying);
    // `Distance` above 0 marks a jet that has sprayed, so the clean-up runs once after the release
    // and not in every idle step.
    if (!isSpraying) {
        if (Distance > 0) Clear();
        return;
    }
    const float step = engine::Time::PhysicsDelta();
    // At 8 metres per second a step of 0.02 s adds 0.16 m, and a reach of 10 m takes 1.25 s.
    // `Clear` sets it back to 0, so each new burst grows from the nozzle again.
    Distance = std::min(Distance + step * GrowthSpeed, MaxDistance);
    if (debug) waterFlowObject->SetActive(true);
    if (!waterFlowParticles->IsPlaying()) waterFlowParticles->Play();

    const auto self = Sceneling();
    // `Pulse` tilts the ray: -1 points it up, 5 points it down. At a `Distance` of 10 the slope
    // runs from 1/12 up (about 5 degrees) to 5/12 down (about 23 degrees). The added 2 keeps a
    // forward part while the jet is still short, and `Unit` leaves the reach to `Distance` alone.
    const Vector3 direction = (self->Forward() * (Distance + 2) - self->Up() * Pulse).Unit();
    const auto hit = engine::Physics::CastRay(self->Position(), direction, Distance,
                                              {.layers = layerMask, .without = tankManager->Sceneling()});
    if (!hit) return SetJetLength(Distance);
    if (debug) SetJetLength(hit.distance);
    // The direction changes at the ends alone and is kept in between. With steps of 0.02 s `Pulse`
    // moves by 0.8: 4.6 rises to 5.4, which sets `PulseBool`, and the same step brings it back to
    // 4.6. A ray that hits nothing returns earlier, so the sweep pauses where it was.
    if (Pulse <= -1 || Pulse >= 5) PulseBool = Pulse >= 5;
    Pulse += step * (PulseBool ? -PulseSpeed : PulseSpeed);
    Burn(hit.collider);
}

// Runs in every step in which the ray hits. A human with a `HumanFireManager` is set on fire, with
// the tank's last driver passed along; a street vehicle loses its rider, who is thrown along the
// nozzle at 8 and takes 5 damage.
void AcidCannon::Burn(const Ref<engine::Collider>& collider) const {
    const WhoIsMasks& masks = WhoIs::Masks();
    const WhoIsResult found = WhoIs::Resolve(collider, masks.Flamethrower());
    if (found.Compare(masks.AllRagdollableHumans())) {
        if (const auto fire = found.sceneling->FindComponent<HumanFireManager>())
            fire->StartFire(tankManager->Owner, true, {});
    } else if (found.Compare(masks.AllStreetVehicles())) {
        const auto vehicle = found.sceneling->FindComponent<VehicleComponents>();
        // The rider comes from the kick itself. Once he is off, later steps on the same vehicle
        // get nobody and end here, so the damage is not repeated through the empty vehicle.
        const auto rider = vehicle ? vehicle->KickOffCurrentDriver(false, false) : nullptr;
        if (!rider) return;
        rider->FindComponent<RagdollHelper>()->SetRagdollVelocity(Sceneling()->Forward() * 8);
        rider->FindComponent<Health>()->ApplyDamage(5, DamageTypes::None, {}, {}, 1);
    }
}

// --- Crushing

void TankCrushArea::OnObjectCreated() {
    const WhoIsMasks& masks = WhoIs::Masks();
    m_vehicleComponents = FindInParents<VehicleComponents>(true);
    m_Area = FindComponent<engine::BoxCollider>();
    // The killable targets are a subset of all targets. `OnTriggerEnter` needs both, to tell a
    // victim from a vehicle.
    m_killableDef = WhoIsMasks::MergeMasks({masks.AllHumans(), masks.AllRagdollableHumans(), masks.AllAnimals()});
    m_allTargetsDef = WhoIsMasks::MergeMasks({masks.AllVehicles(), m_killableDef});
}

void TankCrushArea::OnPhysicsStep(float deltaTime) {
    constexpr float RollingSpeed = 1, Lead = 0.3f; // metres per second; metres
    // The exchange stores the new position and yields the old one. In the first step after
    // enabling there is no old one, so `way` is zero and a tank that has just been placed
    // elsewhere does not seem to race. Later, 0.1 m in a step of 0.02 s gives 5 metres per second.
    const Vector3 position = Sceneling()->Position(),
                  way = position - std::exchange(m_LastPosition, position).value_or(position);
    // The army's tank is frozen: it drives without a velocity. Any other is also shifted, without one, by people who
    // lean against it at a low frame rate.
    const auto& body = m_vehicleComponents->Rigidbody();
    const Vector3 velocity = body->Frozen() == engine::Freeze::Nothing ? body->Velocity() : way / deltaTime;
    // Sideways sliding drops out of the dot product, and the sign tells forward from reverse.
    const float speed = Dot(velocity, Sceneling()->Forward());
    // A car that rams a parked one sets it in motion, too.
    const bool isRolling = m_vehicleComponents->tankManager->Active && std::abs(speed) > RollingSpeed;
    // Puts the box 0.3 m ahead in the direction of travel: a speed of -3 gives a centre of -0.3
    // along the hull. Its other two coordinates stay as they are.
    if (isRolling) m_Area->SetCenter({m_Area->Center().x, m_Area->Center().y, std::copysign(Lead, speed)});
    m_Area->SetEnabled(isRolling); // then it also meets whoever is already inside
}

// Anything with a `Deformation` is crushed, whether or not somebody drives the tank. A kill needs
// a driver to be credited with it, and the driver himself is spared.
void TankCrushArea::OnTriggerEnter(const Ref<engine::Collider>& other) {
    if (other->IsTrigger()) return;
    const WhoIsResult target = WhoIs::Resolve(other, m_allTargetsDef);
    if (target.IsEmpty()) return;
    if (const auto deformation = target.sceneling->FindComponent<Deformation>()) return deformation->Crash(crushWheels);
    const auto& driver = m_vehicleComponents->driver;
    // Resolved again with the narrower mask, because the first result may be a vehicle without a
    // `Deformation`, which must not be killed through its `Health`.
    const auto victim = WhoIs::Resolve(other, m_killableDef).sceneling;
    const auto health = victim && victim != driver ? victim->FindComponent<Health>() : nullptr;
    if (health && driver) health->Kill(driver, DamageTypes::TankSquash, 1);
}

// --- The wreck

/// Throws the tower off a wreck.
class TankTowerDestroyEffect final : public engine::Component {
    ENGINE_TYPE(TankTowerDestroyEffect)
private:
    // Runs for a single frame. The kick is in the wreck's own axes, so 15 points out of its roof
    // even when it lies tilted, and the wreck's velocity is added so that the tower flies along
    // with it.
    void OnFrame(float) override {
        SetEnabled(false);
        const Vector3 kick{engine::Random::Range(-5.0f, 5.0f), 15, engine::Random::Range(-5.0f, 5.0f)};
        towerRigidbody->SetVelocity(FindComponent<engine::Body>()->Velocity() + Sceneling()->DirectionToWorld(kick));
        const auto tower = towerRigidbody->Sceneling();
        // Detached, the tower no longer follows the wreck's movement and needs its own `Destroy`.
        tower->SetParent({});
        tower->SetTag(engine::Name("Untagged"));
        tower->Destroy(12);
    }

    Ref<engine::Body> towerRigidbody;
};

void WreckHelper::OnObjectCreated() { cameraManager = ServiceLocator::Get<CameraManager>(); }

// Copies the turn of the live tower and of the live camera's pivot, so that neither jumps when the
// wreck takes the tank's place. The rotations are local, so the heading of the hull does not
// matter. Both camera targets need a parent.
void WreckHelper::FixTankTower(const Ref<engine::Sceneling>& liveCameraTarget, const Ref<engine::Sceneling>& tower) {
    tankTower->SetLocalRotation(tower->LocalRotation());
    cameraTarget->Parent()->SetLocalRotation(liveCameraTarget->Parent()->LocalRotation());
}

// The timer starts in the first frame that finds the wreck camera running. If that camera has
// stopped by itself, or there is no manager, the component switches off without touching the
// current camera.
void WreckHelper::OnFrame(float) {
    if (!cameraManager || !cameraManager->RunningWreckCamera()) return SetEnabled(false);
    if (!playerCameraTimer.Running()) playerCameraTimer.Run(1.2f);
    if (!playerCameraTimer.Done()) return;
    cameraManager->SetPlayerCamera();
    SetEnabled(false);
}

/// A hint that shows for six seconds on the first two loads.
class FindTank final : public engine::Component {
    ENGINE_TYPE(FindTank)
private:
    static constexpr const char* Key = "FindTank";

    // A stored 0 or 1 shows the hint and 2 hides it at once. The count rises in `findTankHide`, so
    // a load counts when the six seconds are over, not when it begins.
    void OnObjectCreated() override {
        if (engine::Preferences::Shared().GetInt(Key) >= 2) return Sceneling()->SetActive(false);
        CallLater(6, [this] { findTankHide(); });
    }

    void findTankHide() {
        engine::Preferences::Shared().SetInt(Key, engine::Preferences::Shared().GetInt(Key) + 1);
        Sceneling()->SetActive(false);
    }
};

}

ENGINE_DESCRIBE(App::AcidCannon) {
    ENGINE_FIELD(waterFlowObject);
    ENGINE_FIELD(waterFlowParticles);
    ENGINE_FIELD(MaxDistance);
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(debug);
}
ENGINE_DESCRIBE(App::TankCrushArea) { ENGINE_FIELD(crushWheels); }
ENGINE_DESCRIBE(App::TankTowerDestroyEffect) { ENGINE_FIELD(towerRigidbody); }
ENGINE_DESCRIBE(App::WreckHelper) {
    ENGINE_FIELD(cameraTarget);
    ENGINE_FIELD(tankTower);
}
ENGINE_DESCRIBE(App::FindTank) {}
