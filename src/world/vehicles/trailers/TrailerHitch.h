#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace App {

class InputActions;
class Trailer;
class TrailerConnector_Child;

/// The hitch of a towing vehicle; its trigger notices couplings.
class TrailerConnector_Parent final : public engine::Component {
    ENGINE_TYPE(TrailerConnector_Parent)
public:
    bool CanConnectTrailer() const;
    bool CanDisconnectTrailer() const { return bool(ConnectedTrailer); }
    void ConnectTrailer();
    void DisconnectTrailer();
    /// Without the message that the player has done it.
    void Release();

    engine::Ref<TrailerConnector_Child> ConnectedTrailer; ///< also one that has torn itself off

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override;
    void OnFrame(float) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;

    engine::Ref<TrailerConnector_Child> avaiableTrailer; ///< inside the trigger
    engine::Ref<VehicleComponents> vehicle;
    engine::Vector3 initLocalPos;
    engine::Quaternion initLocalRot;
};

/// On the towing car: forwards to its hitch.
class TrailerCarManager final : public engine::Component {
    ENGINE_TYPE(TrailerCarManager)
public:
    engine::Ref<Trailer> ConnectedTrailer() const;
    bool CanConnect() const { return trailerConnector->CanConnectTrailer(); }
    bool CanDisconnect() const { return trailerConnector->CanDisconnectTrailer(); }
    void ConnectPressed() { trailerConnector->ConnectTrailer(); }
    void DisconnectPressed() { trailerConnector->DisconnectTrailer(); }
    void Release() { trailerConnector->Release(); }

private:
    void OnObjectCreated() override;

    engine::Ref<TrailerConnector_Parent> trailerConnector;
};

/// The player's trailer buttons.
class PlayerTrailerCarControl final : public VehicleComponent {
    ENGINE_TYPE(PlayerTrailerCarControl)
public:
    engine::Ref<Trailer> ConnectedTrailer() const { return trailerCarManager->ConnectedTrailer(); }
    bool CanConnect() const { return trailerCarManager && trailerCarManager->CanConnect(); }
    bool CanDisconnect() const { return trailerCarManager && trailerCarManager->CanDisconnect(); }

    engine::Ref<engine::Sceneling> TrailerSpawnPoint; ///< new trailers are placed at its height

private:
    void OnInitialize() override;
    void OnDespawn() override { trailerCarManager->Release(); }
    void OnFrame(float) override;

    engine::Ref<InputActions> input;
    engine::Ref<TrailerCarManager> trailerCarManager;
};

}
