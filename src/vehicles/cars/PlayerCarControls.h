#pragma once
#include "engine/scene/Component.h"
#include "vehicles/cars/jobs/ClownCar.h"
#include "vehicles/trailers/TrailerHitch.h"

namespace App {

// What the player can do with cars that do more than drive.

class PlayerFiretruckControl final : public engine::Component {
    ENGINE_TYPE(PlayerFiretruckControl)
};

class PlayerGarbageTruckControl final : public engine::Component {
    ENGINE_TYPE(PlayerGarbageTruckControl)
public:
    bool CanPitchforkUp() const;
    bool CanPitchforkDown() const;
    bool CanDumpStart() const;
    bool CanDumpEnd() const;
    bool CanLift() const;
};

}
