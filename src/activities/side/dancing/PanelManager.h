#pragma once
#include "gui/controls/AnimatedPanels.h"

namespace App {

/// The panels of the dancing game, and of the other games that are made like it.
class PanelManager final : public BasePanelManager {
    ENGINE_TYPE(PanelManager)
};

}
