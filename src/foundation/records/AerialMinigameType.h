#pragma once
#include "engine/assets/Assets.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Scene;
}

namespace App {

enum class PanelType : int32_t;

struct AerialMinigameType {
    ENGINE_RECORD(AerialMinigameType)
    int nameId = 0; ///< text
    engine::AssetLink<engine::Scene> sceneAsset;
    PanelType startingPanelType{}; ///< the screen that opens when the scene runs
    engine::Held<engine::Sprite> icon;
};

}
