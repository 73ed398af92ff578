/*
 * Copies the car's revs, speed and throttle to the engine sound each frame and makes up the gear
 * changes. GearChanging divides the speed range into five equal gears, and a change of gear or of
 * drive direction starts a short pause. The pause is read at the top of OnUpdate, so a shift is
 * heard from the next frame on.
 */
#include "engine/core/Describe.h"
#include "engine/physics/Wheel.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/audio/RealisticEngineSound.h"
#include "world/vehicles/cars/CarController.h"

namespace App {

enum class ReleaseGasPedal : int32_t { True, False };

namespace {

/// Feeds the engine sound beside it from the car's physics, with a five-speed gearbox whose shifts make short pauses.
class SetRPMFromVelmoCar final : public UpdatableVehicleComponent {
    ENGINE_TYPE(SetRPMFromVelmoCar)
    static constexpr int NoOfGears = 5;

    void OnInitialize() override {
        velmoCar = vehicle->FindComponent<CarController>();
        res = FindComponent<RealisticEngineSound>();
        if (!velmoCar) return;
        // With the defaults the limit is 6800, so full revs of 7000 come to 1.03 of it and the
        // limiter is reached shortly before them.
        res->maxRPMLimit = carMaxRPM - maxRPMSensity;
        res->carMaxSpeed = velmoCar->MaxSpeed();
        if (const auto plain = vehicle->FindComponent<engine::AudioSource>()) plain->SetEnabled(false);
    }

    void OnUpdate(float) override {
        if (!velmoCar) return;
        const bool changingGear = m_ShiftPause.InProgress();
        res->engineCurrentRPM = carMaxRPM * velmoCar->Revs();
        res->carCurrentSpeed = velmoCar->CurrentSpeed();
        res->isShifting = changingGear;

        const float accel = velmoCar->AccelInput();
        const float torque = velmoCar->WheelColliders().Last()->MotorTorque();
        // Below the negative dead zone neither branch applies and the last value stands, unless
        // the torque decides.
        if (accel >= gasPedalSensity)
            res->gasPedalPressing = ReleaseGasPedalAtShifting == ReleaseGasPedal::False || !changingGear;
        else if (accel > -gasPedalSensity)
            res->gasPedalPressing = false;
        // Driving backwards counts as an open throttle, even during a shift.
        if (torque < 0) res->gasPedalPressing = true;
        res->isReversing = torque < 0 && res->enableReverseGear;
        // Zero torque leaves `onoff` alone, so coasting between two forward pushes is no shift.
        if (torque != 0 && std::exchange(onoff, torque > 0) != (torque > 0)) Shift();
        GearChanging();
    }

    void GearChanging() {
        // At 90 of 200 this gives 2.25, which belongs to gear 2. The number moves by one gear a
        // frame at most and stays within 0..4.
        const float gear = res->carMaxSpeed > 0 ? velmoCar->CurrentSpeed() / res->carMaxSpeed * NoOfGears : 0;
        const int before = m_GearNum;
        if (before > 0 && gear < float(before)) --m_GearNum;
        if (gear > float(before + 1) && before < NoOfGears - 1) ++m_GearNum;
        if (m_GearNum != before) Shift();
    }

    void Shift() {
        // A running pause is not restarted, so shifts in quick succession can't stretch it.
        if (!m_ShiftPause.InProgress()) m_ShiftPause.Run(waitAtShifting);
    }

    ReleaseGasPedal ReleaseGasPedalAtShifting = ReleaseGasPedal::True;
    float gasPedalSensity = 0.1f; ///< dead zone of the throttle
    float carMaxRPM = 7000;
    float maxRPMSensity = 200;   ///< the limiter sets in this far below `carMaxRPM`
    float waitAtShifting = 0.2f; ///< seconds

    engine::Ref<CarController> velmoCar;
    engine::Ref<RealisticEngineSound> res;
    DurationTimer m_ShiftPause;
    int m_GearNum = 0;
    bool onoff = false; ///< the last motor torque drove forwards
};

}
}

ENGINE_DESCRIBE_ENUM(App::ReleaseGasPedal) { type.values = {{"True", 0}, {"False", 1}}; }
ENGINE_DESCRIBE(App::SetRPMFromVelmoCar) {
    ENGINE_FIELD(ReleaseGasPedalAtShifting);
    ENGINE_FIELD(gasPedalSensity);
    ENGINE_FIELD(carMaxRPM);
    ENGINE_FIELD(maxRPMSensity);
    ENGINE_FIELD(waitAtShifting);
}
