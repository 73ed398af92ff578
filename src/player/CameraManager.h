#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class CameraManager final : public GameplayManager {
    ENGINE_TYPE(CameraManager)
};

}
