/*
 * Connects a ship with its driver and with the water it stirs up. Activation wakes the controller
 * and finds the driver's animator, and each update then feeds that animator the throttle and a
 * crouch under low obstacles. Player input takes its own path, from the physics step straight to
 * ShipController::Move. The wake detaches itself from the ship and rebuilds its pose every frame
 * from the one it had at first.
 */
#include "world/vehicles/boats/ShipParts.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/boats/ShipController.h"
#include "world/vehicles/riding/RideControls.h"
#include "world/water/Water.h"

ENGINE_DESCRIBE(App::ShipManager) { ENGINE_FIELD(m_Crash); }
ENGINE_DESCRIBE(App::PlayerShipControl) {}
ENGINE_DESCRIBE(App::WaterSurfaceParticles) { ENGINE_FIELD(offset); }

namespace App {

using engine::Vector3;

void ShipManager::OnObjectCreated() { controller = GetComponentSafe<ShipController>(this); }

// A ship that isn't Motorized needs an owner with a PlayerAnimatorHandler, because the handler is
// used here without a test. On a motorized one a missing handler only makes Update return early.
void ShipManager::Activate(const engine::Ref<engine::Sceneling>& owner) {
    controller->SetEnabled(true);
    controller->Wake();
    m_Owner = owner;
    animatorHandler = owner->FindComponent<PlayerAnimatorHandler>();
    if (controller->ShipType != ShipType::Motorized) controller->EquipPaddle(*animatorHandler->Animator());
}

void ShipManager::Deactivate() {
    // Clears the owner and tests him in one go, so a second call does nothing and IsActive is
    // already false while the controller falls asleep.
    if (!std::exchange(m_Owner, {})) return;
    controller->SetEnabled(false);
    controller->Sleep();
    animatorHandler = {};
    if (controller->ShipType != ShipType::Motorized) controller->ResetPaddle();
}

void ShipManager::OnContactEnter(const engine::Contact& contact) {
    constexpr float Gentle = 4; // metres per second
    // Impulse divided by mass is the change in speed: 6000 on a ship of 1000 kilograms gives 6
    // metres per second, which is above the gentle limit.
    const float jolt = contact.impulse.Flat().Length() / vehicle->Rigidbody()->Mass();
    if (!m_Owner || !m_Crash || jolt < Gentle) return;
    // Switching it off first makes the knock count as a new activation even if the object still
    // shows from the last one.
    m_Crash->SetActive(false);
    m_Crash->SetActive(true);
}

/// The decks of the bridges are lower than somebody who stands at a helm.
void ShipManager::DuckBelowBridges(float deltaTime) {
    constexpr float Knees = 0.5f, Head = 2, Ahead = 0.45f, PerSecond = 3.5f; // metres above his feet, seconds
    const Vector3 knees = m_Owner->Position() + Vector3::Up * Knees;
    // Casts 1.5 metres up from knee height, moved along by the ship's present course. At 10 metres
    // per second the farthest ray starts 4.5 metres ahead. The ship itself is left out, or its own
    // roof would make him crouch.
    const auto isLow = [&](float ahead) {
        return bool(engine::Physics::CastRay(
            knees + vehicle->Rigidbody()->Velocity().Flat() * ahead, Vector3::Up, Head - Knees,
            {.layers = LayerMasks::Obstacles, .hitsTriggers = false, .without = vehicle->Sceneling()}));
    };
    // A full crouch takes about 0.29 seconds, less than the 0.45 seconds of foresight, so he is
    // down in time. The ray at half that distance catches narrow decks between the other two.
    m_Duck = engine::MoveTowards(m_Duck, isLow(0) || isLow(Ahead) || isLow(Ahead / 2), PerSecond * deltaTime);
    animatorHandler->Animator()->SetFloat("ShipDuck", m_Duck);
}

void ShipManager::Update(float deltaTime) {
    if (!m_Owner || !animatorHandler || !controller->IsEnabled()) return;
    animatorHandler->SetShipDrivingSpeed(controller->InputAccel);
    DuckBelowBridges(deltaTime);
    if (controller->ShipType == ShipType::PaddleBoat || controller->ShipType == ShipType::Kayak)
        controller->SyncBoatAnimation(animatorHandler->Animator()->CurrentState().time);
}

void PlayerShipControl::OnFirstFrame() {
    input = ServiceLocator::GetInput();
    shipController = GetComponentSafe<ShipController>(this);
}

void PlayerShipControl::OnPhysicsStep(float) {
    const auto [steering, throttle] = ReadVehicleAxes(*input);
    shipController->Move(steering, throttle, 0, 0);
}

void WaterSurfaceParticles::OnInitialize() {
    const auto self = Sceneling();
    m_ship = vehicle->FindComponent<ShipController>();
    initParent = self->Parent();
    initLocalPos = self->LocalPosition();
    m_InitYaw = self->LocalEulerAngles().y;
    m_initScale = self->LocalScale();
    // The parent and the local values have to be read before this, as they change their meaning
    // once the link is cut.
    self->SetParent({});
    self->SetLocalScale({});
}

void WaterSurfaceParticles::OnDeinitialize() { Sceneling()->SetParent(initParent); }

void WaterSurfaceParticles::OnUpdate(float deltaTime) {
    const auto self = Sceneling();
    // Vanishes at once instead of shrinking slowly. The test also comes before ActiveWater is used
    // below.
    if (!m_ship->IsAwake() || !m_ship->IsPartialyUnderWater()) return self->SetLocalScale({});
    const float size = engine::Clamp01(m_ship->Speed());
    // Full size is reached from 1 metre per second on; at 0.4 the first two axes aim for 0.4 of
    // it. A step of 0.02 seconds closes 4 percent of the gap.
    self->SetLocalScale(Lerp(self->LocalScale(), m_initScale * Vector3{size, size, 1}, 2 * deltaTime));
    Vector3 position = initParent->PointToWorld(initLocalPos);
    position.y = m_ship->ActiveWater()->WaterSurfaceYpos() + offset;
    self->SetPose(position, engine::Quaternion::Euler(0, initParent->EulerAngles().y + m_InitYaw, 0));
}

}
