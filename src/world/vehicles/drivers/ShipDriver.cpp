#include "world/vehicles/drivers/ShipDriver.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/HumanAgent.h"
#include "world/player/CharacterRotator.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/SwimController.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/boats/ShipController.h"
#include "world/vehicles/boats/ShipParts.h"

ENGINE_DESCRIBE(App::ShipDriver) {}

namespace App {

const AnimatorState* ShipDriver::GetSittingState() const { return &animatorHandler->SittingInShipState(); }
const AnimatorState* ShipDriver::GetThrowOutDriverState() const { return &animatorHandler->ThrowOutDriverState(); }
bool ShipDriver::GetUseVehicleParameter() const { return animatorHandler->UseShip(); }
void ShipDriver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUseShip(useVehicle); }
engine::List<HintDefinition>& ShipDriver::GetControlHints() const {
    return ControlHintsDefinition::SHIP_CONTROL_HINTS();
}

/// Nobody gets in from a bridge that the ship lies below, or from high above it.
static bool IsInReach(const VehicleComponents& ship, engine::Vector3 from) {
    constexpr float Highest = 3.5f, Deck = 0.5f; // metres above its deck
    const engine::Vector3 deck = ship.sitPoint->Position() + engine::Vector3::Up * Deck;
    const float height = from.y - deck.y;
    return height <= 0 || (height < Highest && !engine::Physics::CastRay(deck, engine::Vector3::Up, height + Deck,
                                                                         {.layers = LayerMasks::Obstacles,
                                                                          .hitsTriggers = false,
                                                                          .without = ship.Component::Sceneling()}));
}

bool ShipDriver::Runnable(bool useTargetTrigger, bool) const {
    if (!(useTargetTrigger ? vehicleHandleSensor->TargetTriggered() : vehicleHandleSensor->Triggered())) return false;
    const auto vehicle = GetTriggeredVehicle();
    return vehicle && vehicle->type == VehicleType::Ship && IsInReach(*vehicle, Position());
}

void ShipDriver::ActivateDriver() {
    VehicleComponents& ship = *vehicleComponents;
    moveTowardVehicleHandle = false;
    SetUseVehicleParameter(true);
    animatorHandler->SetShipType(int(ship.shipManager->Controller()->ShipType));
    if (const auto exoskeletons = owner->GetAgentComponent<PlayerExoskeletonsComponent>()) exoskeletons->Disarm();
    Sceneling()->SetPose(ship.sitPoint->Position(), ship.sitPoint->Rotation());
    ship.driver = Sceneling();
    ship.vehicleModesHandler->SetMode(isPlayer ? VehicleMode::Player : VehicleMode::AI);
    ship.shipManager->Activate(Sceneling());
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
}

void ShipDriver::Stop() {
    if (!running) return;
    vehicleComponents->shipManager->Deactivate();
    SetUseVehicleParameter(false);
}

/// On deck. A ship under way would run him down and a light boat would sink under him, so he leaves those into the
/// water: behind the ship, or beside it.
static engine::Vector3 PlaceToLeave(const VehicleComponents& ship) {
    constexpr float UnderWay = 1, Light = 300, Clearance = 1; // metres per second, kg, metres
    const auto body = ship.Rigidbody();
    const float speed = Dot(body->Velocity(), ship.Sceneling()->Forward());
    const bool isUnderWay = std::abs(speed) >= UnderWay;
    const auto hull = ship.FindComponent<engine::BoxCollider>();
    const engine::Vector3 deck = ship.handleTrigger->Position();
    if (!hull || (!isUnderWay && body->Mass() > Light)) return deck;
    const engine::Vector3 aside{hull->Size().x / 2 + Clearance, 0, 0};
    const engine::Vector3 behind{0, 0, (hull->Size().z / 2 + Clearance) * (speed > 0 ? -1 : 1)};
    const engine::Vector3 from = ship.sitPoint->Position();
    for (const engine::Vector3 offset : {isUnderWay ? behind : -aside, -aside, aside}) {
        const engine::Vector3 place = ship.Sceneling()->PointToWorld(hull->Center() + offset), way = place - from;
        const engine::Filter solid{
            .layers = LayerMasks::Obstacles, .hitsTriggers = false, .without = ship.Component::Sceneling()};
        if (!engine::Physics::CastSphere(from, 0.3f, way.Unit(), way.Length(), solid)) return place;
    }
    return deck;
}

void ShipDriver::OnFrame(float) {
    if (!running || !vehicleComponents) return;
    if (moveTowardVehicleHandle) return ActivateDriver();
    if (vehicleComponents->shipManager->IsActive()) return;
    SetPosition(PlaceToLeave(*vehicleComponents));
    SetVehicled(false, {}, true, false);
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Leave, this);
}

void ShipDriver::SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool, bool isMorphTransforming) {
    // First: the end of swimming gives back the weapons and controls that the helm takes away.
    if (vehicled && swimController && swimController->Running()) swimController->Stop();
    // Or it would turn him at the helm to where he swam.
    if (const auto rotator = vehicled ? FindComponent<CharacterRotator>() : nullptr) rotator->Interrupt();
    ManagePlayerStates(vehicled, isMorphTransforming);
    AbstractVehicleDriver::SetVehicled(vehicled, vehicle, true, isMorphTransforming);
}

/// Also when he is killed or thrown out.
void ShipDriver::ExitedFromVehicle() {
    AbstractVehicleDriver::ExitedFromVehicle();
    vehicleComponents->shipManager->Deactivate();
    if (const auto exoskeletons = owner->GetAgentComponent<PlayerExoskeletonsComponent>()) exoskeletons->Arm();
}

}
