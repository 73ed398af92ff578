#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class CrimeManager final : public GameplayManager {
    ENGINE_TYPE(CrimeManager)
};

}
