/*
 * Declares a gameplay manager that adds no methods or data of its own.
 */
#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class StatusEffectsManager final : public GameplayManager {
    ENGINE_TYPE(StatusEffectsManager)
};

}
