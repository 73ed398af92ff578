#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class Body;
class BoxCollider;
class ConfigurableJoint;
class Particles;
class Renderer;
class Wheel;
}

namespace App {

class TrailerConnector_Child;
class TrailerConnector_Parent;

/// The part that makes a vehicle a trailer: it owns the joint and turns the wheel meshes.
class Trailer final : public UpdatableVehicleComponent {
    ENGINE_TYPE(Trailer)
public:
    bool IsConnected() const { return bool(ConnectedVehicle()); }
    engine::Ref<VehicleComponents> ConnectedVehicle() const;
    const engine::Ref<engine::ConfigurableJoint>& Joint() const { return confJoint; } ///< only while coupled
    void Disconnect();
    void CreateJoint();
    void DestroyJoint();

    engine::List<engine::Ref<engine::Renderer>> AllRenderers;

private:
    void OnInitialize() override;
    void OnDespawn() override { Disconnect(); }
    void OnUpdate(float deltaTime) override;

    engine::List<engine::Ref<engine::Wheel>> WheelColliders;
    engine::List<engine::Ref<engine::Sceneling>> WheelMeshes; ///< one for each collider
    engine::Ref<engine::Body> thisRigidbody;
    engine::Ref<TrailerConnector_Child> connectorChild;
    engine::Ref<engine::ConfigurableJoint> confJoint;
};

/// The coupling of a trailer.
class TrailerConnector_Child final : public engine::Component {
    ENGINE_TYPE(TrailerConnector_Child)
public:
    static constexpr float DISTANCE_TO_DISCONNECT = 5; ///< metres from the hitch

    /// Only the first call counts.
    void Initialize(const engine::Ref<Trailer>& trailer);
    void Connect(const engine::Ref<TrailerConnector_Parent>& hitch,
                 const engine::Ref<App::VehicleComponents>& towingVehicle);
    /// The hitch keeps it until it is told to let go.
    void Disconnect();
    void PlayParticles();
    void StopParticles();

    bool IsConnected() const { return bool(connectedVehicle); }
    const engine::Ref<App::VehicleComponents>& ConnectedVehicle() const { return connectedVehicle; }
    const engine::Ref<App::VehicleComponents>& VehicleComponents() const { return vehicleComponents; }
    const engine::Ref<TrailerConnector_Parent>& ConnectedConnector() const { return connectedParentConnector; }

    engine::Ref<Trailer> ParentTrailer;

private:
    void OnPhysicsStep(float) override;
    engine::Runlet Bump();

    engine::Ref<engine::BoxCollider> Stand;         ///< solid while it is parked; may be missing
    engine::Ref<engine::Particles> attachParticles; ///< play within reach of a hitch
    engine::Ref<App::VehicleComponents> vehicleComponents, connectedVehicle;
    engine::Ref<TrailerConnector_Parent> connectedParentConnector;
    engine::RunletHandle m_Bump;
    bool initialized = false;
};

}
