#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class AudioManager final : public GameplayManager {
    ENGINE_TYPE(AudioManager)
};

}
