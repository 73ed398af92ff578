#pragma once
#include "engine/scene/Component.h"

namespace App {

class AbstractVehicleDriver;

/// Remembers that the hero has taken this vehicle, until it despawns.
class TakenVehicle final : public engine::Component {
    ENGINE_TYPE(TakenVehicle)
public:
    /// Counts a vehicle that the hero rides for the first time towards an achievement.
    static void Count(AbstractVehicleDriver& hero, const engine::Ref<engine::Sceneling>& vehicle,
                      const char* achievement);

private:
    engine::LifeRef<engine::Sceneling> m_Taken;
};

}
