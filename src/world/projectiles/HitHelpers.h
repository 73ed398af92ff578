#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "foundation/records/DamageTypes.h"

namespace engine {
class Line;
}

// Small steps that many shots and blasts share. Each accepts missing objects.

namespace App {

class Agent;
class Health;
class VehicleComponents;

/// Throws the driver clear of the vehicle and answers him; nobody when it has none, or keeps him.
engine::Ref<Agent> KickOffDriverAgent(const engine::Ref<VehicleComponents>& vehicle);

/// Turns an AI character against an attacker; an amount of 0 counts as much as the kind of damage usually does.
void RaiseAggression(const engine::Ref<engine::Sceneling>& victim, const engine::Ref<Agent>& attacker, DamageTypes kind,
                     float amount = 0);

/// The hero's object, on whom scripted deaths are blamed; nothing in a scene without him.
engine::Ref<engine::Sceneling> PlayerObject();

/// The nearest living one among the spawned vehicles and citizens; of equally near ones the last.
engine::Ref<Health> FindNearestSpawnedTarget(const engine::Ref<Agent>& seeker, engine::Vector3 position,
                                             float maxHealth = std::numeric_limits<float>::infinity());

/// Makes it a line of two points.
void SetLine(const engine::Ref<engine::Line>& line, engine::Vector3 from, engine::Vector3 to);

}
