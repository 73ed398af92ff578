#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace App {

class GameplayDirector;
class VehicleComponents;
struct WhoIsResult;

/// The inside of a garage: it knows its vehicles, and whether the player is there.
class GarageInterior : public engine::Component {
    ENGINE_TYPE(GarageInterior)
public:
    void Initialize(const engine::Ref<GameplayDirector>& director) { gameplayDirector = director; }
    /// Whether a solid collider of the vehicle still overlaps the box beside this component.
    bool Overlaps(const engine::Ref<VehicleComponents>& vehicle) const;

    bool IsPlayerInside = false;
    /// Despawned vehicles drop out of the list.
    engine::List<engine::LifeRef<VehicleComponents>> Vehicles;

protected:
    virtual void OnGarageTriggerEnter(const engine::Ref<engine::Collider>& other);
    virtual void OnGarageTriggerExit(const engine::Ref<engine::Collider>& other);
    /// Detects the player, on foot or driving; returns the vehicle if it is one.
    engine::Ref<VehicleComponents> Classify(const WhoIsResult& found, bool isEntering);
    bool IsPlayersVehicle(const engine::Ref<VehicleComponents>& vehicle) const;
    void Remove(const engine::Ref<VehicleComponents>& vehicle);
    void Add(const engine::Ref<VehicleComponents>& vehicle) { Remove(vehicle), Vehicles.Add(vehicle); }

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) final {
        if (gameplayDirector) OnGarageTriggerEnter(other);
    }
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) final {
        if (gameplayDirector) OnGarageTriggerExit(other);
    }

    engine::Ref<GameplayDirector> gameplayDirector;
};

/// A yard whose vehicles the garage takes in too.
class GarageExterior final : public GarageInterior {
    ENGINE_TYPE(GarageExterior)
    void OnGarageTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnGarageTriggerExit(const engine::Ref<engine::Collider>& other) override;
};

}
