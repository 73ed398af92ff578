#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/IVehicleController.h"

namespace App {

/// Removes a wreck 45 seconds after it appeared.
class WreckDestroyer final : public engine::Component, public IVehicleForceApplicator {
    ENGINE_TYPE(WreckDestroyer)
public:
    void AddForceVehicle(float power) override;

private:
    void OnObjectEnabled() override;
    void OnFrame(float) override;

    DurationTimer timer;
};

}
