/*
 * Couples a trailer to a towing car and lets it go again. The hitch's trigger remembers the
 * coupling within reach, ConnectTrailer turns that candidate into ConnectedTrailer, and Release
 * clears it. The player's buttons reach the hitch through the manager on the car, which forwards
 * them. A coupling that has torn itself off still counts as ConnectedTrailer, so Release must run
 * before the hitch can take another.
 */
#include "world/vehicles/trailers/TrailerHitch.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/input/InputActions.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/trailers/Trailer.h"

ENGINE_DESCRIBE(App::TrailerConnector_Parent) {}
ENGINE_DESCRIBE(App::TrailerCarManager) {}
ENGINE_DESCRIBE(App::PlayerTrailerCarControl) { ENGINE_FIELD(TrailerSpawnPoint); }

namespace App {

using engine::Ref;

// The pose is kept because OnFrame turns the hitch towards its trailer; Release puts it back.
void TrailerConnector_Parent::OnObjectCreated() {
    vehicle = FindInParents<VehicleComponents>();
    initLocalPos = Sceneling()->LocalPosition();
    initLocalRot = Sceneling()->LocalRotation();
}

void TrailerConnector_Parent::OnObjectDisabled() {
    if (avaiableTrailer) avaiableTrailer->StopParticles();
    avaiableTrailer = {}; // no trigger exit will come
}

bool TrailerConnector_Parent::CanConnectTrailer() const {
    return !ConnectedTrailer && avaiableTrailer && avaiableTrailer->Sceneling()->IsActive() &&
           !avaiableTrailer->IsConnected();
}

void TrailerConnector_Parent::OnTriggerEnter(const Ref<engine::Collider>& other) {
    const auto coupling = ConnectedTrailer ? nullptr : other->FindComponent<TrailerConnector_Child>();
    if (!coupling) return;
    avaiableTrailer = coupling;
    coupling->PlayParticles();
}

void TrailerConnector_Parent::OnTriggerExit(const Ref<engine::Collider>& other) {
    // A trailer may have other colliders that leave the trigger, so the exit must come from the
    // coupling's own object.
    if (!avaiableTrailer || other->Sceneling() != avaiableTrailer->Sceneling()) return;
    avaiableTrailer->StopParticles();
    avaiableTrailer = {};
}

void TrailerConnector_Parent::ConnectTrailer() {
    if (!CanConnectTrailer()) return;
    // Held locally, so that the steps below work on one coupling even if a listener or a trigger
    // event changes the candidate.
    const auto coupling = avaiableTrailer;
    ServiceLocator::SendMessage(MessageID::Vehicle::TrailerConnect, this, coupling->VehicleComponents());
    coupling->Connect(this, vehicle);
    coupling->StopParticles();
    ConnectedTrailer = coupling;
}

void TrailerConnector_Parent::DisconnectTrailer() {
    if (!ConnectedTrailer) return;
    // Sent before Release, while listeners can still find the trailer through ConnectedTrailer.
    ServiceLocator::SendMessage(MessageID::Vehicle::TrailerDisconnect, this, ConnectedTrailer->VehicleComponents());
    Release();
}

void TrailerConnector_Parent::Release() {
    // The hitch is already empty when Disconnect runs, so anything that asks it meanwhile finds no
    // trailer.
    const auto coupling = std::exchange(ConnectedTrailer, {});
    if (coupling && coupling->ConnectedConnector() == this) coupling->Disconnect(); // another may tow it by now
    Sceneling()->SetLocalPosition(initLocalPos);
    Sceneling()->SetLocalRotation(initLocalRot);
}

void TrailerConnector_Parent::OnFrame(float) {
    // A despawned trailer raises no trigger exit, and its pool may put it anywhere next.
    if (avaiableTrailer && !avaiableTrailer->Sceneling()->IsActive()) avaiableTrailer = {};
    if (!ConnectedTrailer) return;
    const engine::Vector3 direction = (ConnectedTrailer->Sceneling()->Position() - Sceneling()->Position()).Unit();
    // With both objects at the same point there is no direction to face, and the hitch keeps its
    // last one.
    if (direction != engine::Vector3::Zero) Sceneling()->SetForward(direction);
}

void TrailerCarManager::OnObjectCreated() { trailerConnector = FindInChildren<TrailerConnector_Parent>(); }

Ref<Trailer> TrailerCarManager::ConnectedTrailer() const {
    return trailerConnector->ConnectedTrailer ? trailerConnector->ConnectedTrailer->ParentTrailer : nullptr;
}

void PlayerTrailerCarControl::OnInitialize() {
    input = ServiceLocator::GetInput();
    trailerCarManager = FindComponent<TrailerCarManager>();
}

// Presses last one frame, and a frame may have no physics step.
void PlayerTrailerCarControl::OnFrame(float) {
    if (IsMenuShown() || !isInitialized || !vehicle->VehicleModesHandler ||
        vehicle->VehicleModesHandler->Mode() != VehicleMode::Player)
        return;
    // Both actions may share a button: uncoupled, a press connects; coupled, it falls through to
    // the disconnect. The else keeps one press from doing both.
    if (input->TrailerConnect.GetButtonDown() && !CanDisconnect())
        trailerCarManager->ConnectPressed();
    else if (input->TrailerDisconnect.GetButtonDown())
        trailerCarManager->DisconnectPressed();
    if (input->TrailerShop.GetButtonDown()) ServiceLocator::SendMessage(MessageID::GUI::ShowTrailersShop, this);
}

}
