#pragma once
#include "engine/core/Json.h"
#include "engine/core/Ref.h"

namespace App {

class TrafficManager;

/// Runs the road generator over a description, in the active scene: the network's commands in their order, and between
/// them the corrections that lanes, turns and entry rules need. Faults raise an error that names the road or crossing.
engine::Ref<TrafficManager> GenerateRoads(engine::Json description);

/// An exported road tree as the text of a template.
std::string WriteRoadGraph(const engine::Ref<TrafficManager>& manager);

/// Both, from file to file, in a scene of their own.
void GenerateRoadFile(const std::filesystem::path& description, const std::filesystem::path& output);

}
