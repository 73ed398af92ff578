/*
 * Declares a gameplay manager that adds only its engine type to the base.
 */
#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class SmartPooler final : public GameplayManager {
    ENGINE_TYPE(SmartPooler)
};

}
