#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class DayNightProvider;
class VehicleModesHandler;

/// Headlights: on at night while somebody drives.
class VehicleLights final : public UpdatableVehicleComponent {
    ENGINE_TYPE(VehicleLights)
public:
    static constexpr float TIME_CHECK_INTERVAL = 2; ///< seconds

    bool IsVehicleEmpty() const;

private:
    void OnInitialize() override;
    void OnUpdate(float) override;
    void OnObjectDisabled() override;
    void Switch(bool isOn);

    engine::List<engine::Ref<engine::Sceneling>> lights;
    bool ignoreVehicleMode = false;                    ///< on at night also without a driver
    engine::Ref<DayNightProvider> m_dayNightProvirder; ///< without one the lights stay off
    DurationTimer m_checkTimer;
    bool m_areLightsOn = false;
    engine::Ref<VehicleModesHandler> m_vehicleModes;
};

}
