#pragma once
#include "engine/core/Event.h"
#include "app/gameplay/GameplayObject.h"
#include "engine/core/DateTime.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

class VehicleComponents;

class GarageManager : public GameplayObject {
    ENGINE_TYPE(GarageManager)
public:
    /// A vehicle is being stored; raised before it despawns.
    engine::Event<const engine::Ref<VehicleComponents>&> VehicleGaraged;
};

struct StolenData {
    std::string ID;
    engine::DateTime Duration;
};

/// The vehicles in one of the player's garages.
class GarageSaveEntity : public engine::Object {
public:
    engine::List<std::string> Vehicles;
    engine::List<StolenData> StolenVehicles;
};

class GarageSaveEntitiesManager {
public:
    /// Adds the player's garages, then those of the scene that are not among them.
    void LoadGarageIDs(const engine::List<engine::Ref<GarageManager>>&, engine::List<int>&) const {
        engine::NotBuiltYet();
    }
    engine::Ref<GarageSaveEntity> GetOrCreateSaveEntity(int) { return engine::NotBuiltYet(); }
};

}
