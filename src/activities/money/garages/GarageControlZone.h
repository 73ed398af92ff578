/*
 * Declares a scene component with one yes-or-no query about the player.
 */
#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Before a garage's doors.
class GarageControlZone final : public engine::Component {
    ENGINE_TYPE(GarageControlZone)
public:
    bool IsPlayerIn() const;
};

}
