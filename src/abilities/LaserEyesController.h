#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// The older of the two powers that burn by looking.
class LaserEyesController final : public AgentComponent {
    ENGINE_TYPE(LaserEyesController)
public:
    bool ociZaply = false; ///< the eyes burn
};

}
