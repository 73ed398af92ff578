/*
 * Gives four component types their engine descriptions, none of which lists a field, and moves a
 * patrol point onto the navigation mesh. The calls on the two managers go straight to
 * engine::NotBuiltYet.
 */
#include "ai/Activities.h"
#include "agents/EnemyAgent.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/navigation/Navigation.h"

ENGINE_DESCRIBE(App::AIActivityPoint) {}
ENGINE_DESCRIBE(App::PatrolPoint) {}
ENGINE_DESCRIBE(App::AIActivityManager) {}
ENGINE_DESCRIBE(App::AIDialogManager) {}

namespace App {

using engine::Ref;

bool PatrolPoint::ValidatePosition(float maxDistance) {
    // The nearest point within maxDistance replaces the position, so a stop 0.3 m off the mesh is
    // shifted by those 0.3 m. When nothing is found the position stays as it was.
    if (const auto point = engine::Navigation::Nearest(Position(), maxDistance)) {
        SetPosition(point.position);
        return true;
    }
    engine::Log::Error("Patrol Point [{0}] is NOT placed on NavMesh! Path: [{1}]", Sceneling()->Name(),
                       Sceneling()->Path());
    return false;
}

Ref<AIActivityPoint> AIActivityManager::GetBestActivityPoint(engine::Vector3, float) const {
    return engine::NotBuiltYet();
}
bool AIActivityManager::AssignActivityPoint(const Ref<AIActivityPoint>&, const Ref<EnemyAgent>&) {
    return engine::NotBuiltYet();
}
bool AIActivityManager::SpawnChattingCouple(EnemyType, engine::Vector3, const SpawnFunction&) {
    return engine::NotBuiltYet();
}
bool AIDialogManager::StartMonolog(const Ref<EnemyAgent>&) { return engine::NotBuiltYet(); }

}
