#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class HandPropsManager final : public GameplayManager {
    ENGINE_TYPE(HandPropsManager)
};

}
