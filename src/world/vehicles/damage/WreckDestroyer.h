#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/population/Veil.h"
#include "world/vehicles/IVehicleController.h"

namespace App {

/// Removes a wreck 45 seconds after it appeared. In the last ones its fire goes out and it fades.
class WreckDestroyer final : public engine::Component, public IVehicleForceApplicator {
    ENGINE_TYPE(WreckDestroyer)
public:
    void AddForceVehicle(float power) override;

private:
    void OnObjectEnabled() override;
    void OnFrame(float) override;

    DurationTimer timer;
    Veil m_Veil;
    bool m_IsBurning = true;
};

}
