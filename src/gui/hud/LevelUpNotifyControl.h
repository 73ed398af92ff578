#pragma once
#include "gui/MvcApp.h"

namespace App {

/// Makes the skills button pulse.
class LevelUpNotifyControl final : public GUIBehaviour {
    ENGINE_TYPE(LevelUpNotifyControl)
public:
    void SetActiveEffect(bool isActive);
};

}
