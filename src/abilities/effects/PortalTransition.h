#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The trigger of a portal: shots pass it.
class PortalTransition final : public engine::Component {
    ENGINE_TYPE(PortalTransition)
};

}
