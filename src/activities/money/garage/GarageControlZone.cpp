/*
 * Works the doors of a garage from a trigger zone around them. Entering on foot sets two flags:
 * m_IsPlayerIn lets the button act, and distanceControl has OnFrame measure how far the player has
 * gone until the doors are closed behind him. Driving in opens the doors directly. Initialize has
 * to come before OnRun, and until OnRun the frames and triggers are ignored.
 */
#include "activities/money/garage/GarageControlZone.h"

#include "activities/money/garage/GarageDoors.h"
#include "activities/money/garage/GarageManager.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/PlayerRespawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::GarageControlZone) { ENGINE_FIELD(doors); }

namespace App {

using engine::Ref, engine::Vector3;

void GarageControlZone::Initialize(const Ref<IGarageManagerContext>& garage, const Ref<GameplayDirector>& director) {
    garageManager = garage;
    gameplayDirector = director;
    Sceneling()->FindAll(colliders);
    // A respawn can move the player away without a trigger exit, so the flag is cleared here.
    // distanceControl is kept, and the doors can still close by distance.
    if (const auto respawner = director->GetManager<PlayerRespawner>())
        respawner->AfterRespawn.Add(this, [this] { m_IsPlayerIn = false; });
}

void GarageControlZone::OnRun() {
    const auto player = gameplayDirector->Player();
    // Without a player or a capsule the radius keeps its earlier value.
    if (const auto capsule = player ? player->FindComponent<engine::CapsuleCollider>() : nullptr)
        playerColliderRadius = capsule->Radius();
    isRunning = true;
}

void GarageControlZone::TryOpenDoor() { doors->Open(); }

float GarageControlZone::GetPlayerDistanceFromControlZone() const {
    const auto player = gameplayDirector->Player();
    // A missing player counts as endlessly far, which lets the doors close. A zone without
    // colliders gives 0 instead, so distance does not close them.
    float nearest = std::numeric_limits<float>::max();
    if (!player) return nearest;
    for (const auto& box : colliders)
        nearest = std::min(nearest, Distance(player->Position(), box->ClosestPoint(player->Position())));
    return colliders.IsEmpty() ? 0 : nearest;
}

/// With his feet at least, as the trigger sees it: whoever jumps within it does not enter again.
bool GarageControlZone::IsPlayerStillIn() const {
    const auto player = gameplayDirector->Player();
    constexpr float Slack = 0.2f; // metres; triggers report a touch a little early
    // Tests six points around the player, 60 degrees apart, at his radius plus the slack: 0.5 m
    // out for a radius of 0.3. Each carries a thin box from 0.2 m below to 1 m above, and one
    // touch is enough. Without a player the loop does not run and the answer is false.
    for (int side = 1; player && side <= 6; ++side) {
        const Vector3 out = engine::Quaternion::Euler(0, 60.f * float(side), 0) * player->Sceneling()->Forward();
        const Vector3 point = player->Position() + out * (playerColliderRadius + Slack);
        const engine::Bounds body{point - Vector3::Up * Slack, point + Vector3::Up};
        if (colliders.Find([&](const auto& box) { return box->WorldBounds().Touches(body); })) return true;
    }
    return false;
}

void GarageControlZone::OnButton() {
    if (doors->State == GarageDoorsState::Opened) return doors->Close();
    // Doors that are neither open nor closed ignore the button.
    if (doors->State != GarageDoorsState::Closed) return;
    // An empty garage has nothing to choose from, so it just opens. Otherwise only the offer is
    // sent and the doors stay shut here.
    if (garageManager->IsEmpty()) return doors->Open();
    ServiceLocator::SendMessage(MessageID::Garage::GarageOffer, this, garageManager.As<engine::Object>());
}

void GarageControlZone::OnFrame(float) {
    if (!isRunning || IsDisabled) return;
    if (m_IsPlayerIn && ServiceLocator::GetInput()->GarageDoors.GetButtonDown() && !IsMenuShown()) OnButton();
    // Does not ask for m_IsPlayerIn, which is usually cleared long before he is this far away.
    // Clearing distanceControl afterwards keeps Close from being called again each frame.
    if (distanceControl && GetPlayerDistanceFromControlZone() > garageManager->CloseDoorsDistance()) {
        doors->Close();
        distanceControl = m_IsPlayerIn = false;
    }
    // This can only clear the flag; setting it again takes a new trigger entry.
    if (m_IsPlayerIn) m_IsPlayerIn = IsPlayerStillIn();
}

/// By driving up to it; for the others he gets off and presses the button.
static bool OpensDoor(VehicleType type) {
    using enum VehicleType;
    constexpr std::array Kinds{Car, Bike, Skateboard, Tank, Mech, Transformer, Animal};
    return std::ranges::find(Kinds, type) != Kinds.end();
}

void GarageControlZone::OnTriggerEnter(const Ref<engine::Collider>& other) {
    if (!isRunning || IsDisabled) return;
    const WhoIsResult found = WhoIs::Resolve(other, WhoIs::Masks().GarageControlZone());
    if (found.IsEmpty()) return;
    if (found.Compare(WhoIs::Entities().Player)) {
        m_IsPlayerIn = distanceControl = true;
        return ServiceLocator::SendMessage(MessageID::Garage::ZoneEntered, this, garageManager.As<engine::Object>());
    }
    const auto player = gameplayDirector->Player();
    const auto vehicle = found.sceneling->FindComponent<VehicleComponents>();
    // Only the vehicle the player is in counts, so traffic passing through the zone leaves the
    // doors alone.
    if (vehicle && player && player->GetVehicle() == vehicle && OpensDoor(vehicle->type)) TryOpenDoor();
}

void GarageControlZone::OnTriggerExit(const Ref<engine::Collider>& other) {
    if (isRunning && !IsDisabled && other->Sceneling()->Tag() == Tags::Player) m_IsPlayerIn = false;
}

}
