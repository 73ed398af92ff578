#pragma once
#include "foundation/gui/SceneType.h"

namespace App {

enum class PanelType : int32_t;

struct PanelTypeHelper {
    /// The screen that a kind of scene begins with.
    static PanelType GetDefaultView(SceneType sceneType);
    /// The HUD to return to after a flight or a respawn.
    static PanelType GetOnFootView(SceneType sceneType);
};

}
