/*
 * Describes RagdollHelper to the engine with no fields, so neither the list of body parts nor the
 * listeners are in the description; both are reached through its accessors.
 */
#include "agents/RagdollHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::RagdollHelper) {}

namespace App {

bool RagdollHelper::Ragdolled() const { return engine::NotBuiltYet(); }
void RagdollHelper::SetRagdolled(bool) { engine::NotBuiltYet(); }
bool RagdollHelper::StandingUp() const { return engine::NotBuiltYet(); }
void RagdollHelper::ApplyForce(engine::Vector3, float) { engine::NotBuiltYet(); }
engine::HumanBone RagdollHelper::GetHumanBoneType(const engine::Ref<engine::Sceneling>&) const { return engine::NotBuiltYet(); }

}
