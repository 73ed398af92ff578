#pragma once
#include "engine/scene/Scene.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"

namespace support {

/// Whether the city has people and traffic, which take most of the time of its frames.
inline void SetStreetLife(bool isOn) {
    const auto people = engine::Scenes::Find<App::HumanSpawner>();
    const auto vehicles = engine::Scenes::Find<App::VehicleSpawner>();
    people->SetCanSpawn(isOn);
    vehicles->SetCanSpawn(isOn);
    if (isOn) return;
    people->DespawnAll();
    vehicles->ReleaseAllVehicles();
}

}
