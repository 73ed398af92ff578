/*
 * Describes the blackboard and the tree owner, neither with a field listed.
 */
#include "ai/BehaviourTree.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::BehaviourBlackboard) {}
ENGINE_DESCRIBE(App::BehaviourTreeOwner) {}

void App::BehaviourTreeOwner::SendEvent(engine::Name) { engine::NotBuiltYet(); }
