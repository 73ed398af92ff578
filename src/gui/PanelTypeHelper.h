#pragma once
#include "gui/PanelType.h"
#include "gui/SceneType.h"

namespace App {

struct PanelTypeHelper {
    /// The screen that a kind of scene begins with.
    static PanelType GetDefaultView(SceneType sceneType);
    /// The HUD to return to after a flight or a respawn.
    static PanelType GetOnFootView(SceneType sceneType);
};

}
