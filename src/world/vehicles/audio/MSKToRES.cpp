#include "engine/core/Describe.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/audio/RealisticEngineSound.h"
#include "world/vehicles/bikes/BikeController.h"

namespace App {

/// Feeds the engine sound beside it from a geared motorbike's physics.
class MSKToRES final : public UpdatableVehicleComponent {
    ENGINE_TYPE(MSKToRES)
private:
    void OnInitialize() override {
        m_Sound = FindComponent<RealisticEngineSound>();
        m_Sound->maxRPMLimit = m_MaxRPM;
    }

    void OnUpdate(float) override {
        const BikeController& bike = *vehicle->bikeController;
        if (std::exchange(m_Gear, bike.currentGear) != bike.currentGear) m_ShiftPause.Run(m_ShiftSeconds);
        m_Sound->engineCurrentRPM = bike.motorRPM;
        m_Sound->carCurrentSpeed = bike.speed;
        m_Sound->isShifting = m_ShiftPause.InProgress();
        m_Sound->gasPedalPressing = bike.CurrentAcceleration() > 0 && !m_Sound->isShifting;
    }

    float m_MaxRPM = 5200;       ///< where the limiter sets in
    float m_ShiftSeconds = 0.2f; ///< that the throttle is closed for a shift
    engine::Ref<RealisticEngineSound> m_Sound;
    DurationTimer m_ShiftPause;
    int m_Gear = 0;
};

}

ENGINE_DESCRIBE(App::MSKToRES) {
    ENGINE_FIELD(m_MaxRPM);
    ENGINE_FIELD(m_ShiftSeconds);
}
