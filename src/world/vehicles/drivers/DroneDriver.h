/*
 * Describes a driver that has no animator states of its own for sitting or throwing out. Where
 * other drivers ask the animator, this one answers with running, so the pilot counts as seated for
 * exactly as long as he is under way. Only the exit pose and the loading flag are kept between
 * calls.
 */
#pragma once
#include "engine/core/Payload.h"
#include "engine/math/Rotation.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

/// Creates a drone, flies it, and afterwards stands the pilot where he left. The drone lives for one flight.
class DroneDriver final : public AbstractVehicleDriver {
    ENGINE_TYPE(DroneDriver)
public:
    using SpawnCallback = std::function<void(const engine::Ref<VehicleComponents>&)>;

    void SpawnDroneAndEnter(const std::string& vehicleID, const engine::Ref<engine::Sceneling>& spawnPoint,
                            const engine::Ref<engine::Sceneling>& exitPoint);
    /// In a later frame; nothing happens for an unknown id, or while another drone loads.
    void SpawnDrone(const std::string& vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                    SpawnCallback onSpawned);
    void Stop() override;
    engine::List<HintDefinition>& GetControlHints() const override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Drone; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Drone; }
    const AnimatorState* GetSittingState() const override { return nullptr; }
    const AnimatorState* GetThrowOutDriverState() const override { return nullptr; }
    // No animator parameter stands behind this, so the setter drops its value and running is the
    // single source.
    bool GetUseVehicleParameter() const override { return running; }
    void SetUseVehicleParameter(bool) override {}
    bool SittingIn() const override { return running; }
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnDeinitialize() override;
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation,
                     bool isMorphTransforming) override;
    void EnteringToVehicle() override;
    void ExitedFromVehicle() override;
    // Neither payload is read. Outside a flight the message has no effect, since Stop returns when
    // not running.
    void OnDroneExit(const engine::Payload&, const engine::Payload&) { Stop(); }

    // World pose, written by SpawnDroneAndEnter alone; a plain SpawnDrone leaves the previous one.
    engine::Vector3 _exitPosition;
    engine::Quaternion _exitRotation;
    bool m_IsLoading = false;
};

}
