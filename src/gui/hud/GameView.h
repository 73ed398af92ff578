#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The screen of the hero on his feet.
class GameView final : public engine::Component {
    ENGINE_TYPE(GameView)
public:
    /// It shows the button that gets into a vehicle.
    bool VehicleAvailable() const;
};

}
