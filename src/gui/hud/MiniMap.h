/*
 * Declares a bare component that adds no members of its own.
 */
#pragma once
#include "engine/scene/Component.h"

namespace App {

class MiniMap final : public engine::Component {
    ENGINE_TYPE(MiniMap)
};

}
