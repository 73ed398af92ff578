#pragma once
#include "engine/scene/Component.h"

namespace App {

class AIVehicleModesHandler;
class CarAudio;
class IPlayerVehicleController;

enum class VehicleMode : int32_t { Empty, Player, AI };

/// Decides who drives a vehicle by switching its player control, its AI and its audio.
class VehicleModesHandler final : public engine::Component {
    ENGINE_TYPE(VehicleModesHandler)
public:
    void SetMode(VehicleMode value);
    VehicleMode Mode() const { return mode; }

    VehicleMode mode = VehicleMode::Empty; ///< the authored one is applied at creation; change it with `SetMode`

private:
    void OnObjectCreated() override { SetMode(mode); }

    engine::Ref<IPlayerVehicleController> playerControl;
    engine::Ref<AIVehicleModesHandler> aiModesHandler; ///< may be missing
    engine::Ref<CarAudio> carAudio;                    ///< may be missing
    bool initialized = false;
};

}
