#pragma once
#include "gui/PanelType.h"
#include "gui/SceneType.h"

namespace App {

struct PanelTypeHelper {
    /// The screen that a kind of scene begins with.
    static PanelType GetDefaultView(SceneType sceneType);
};

}
