#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Locks named actions.
class InputLockerManager final : public engine::Component { ENGINE_TYPE(InputLockerManager) };

}
