#pragma once
#include "engine/core/Records.h"

namespace App {

/// How the game's own formats are written and read: SerializeUtils::Serializer::Store(tunnels).
struct SerializeUtils {
    using Serializer = engine::Records;
};

}
