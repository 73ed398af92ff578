#pragma once
#include "engine/core/Json.h"
#include "engine/core/Ref.h"

namespace App {

class SplinoTraffic;

/// Builds the authoring objects of a road network (splines, connections, roads and crossroads) from its description;
/// docs/traffic.md has the format. A fault raises an error with file, line and the name of the road.
engine::Ref<SplinoTraffic> ReadRoadDescription(engine::Json description);

}
