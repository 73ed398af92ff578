/*
 * Describes MeshManager to the engine with no fields. SwitchToMesh takes a scene object, a
 * skeleton and a list of further scene objects.
 */
#include "combat/MeshManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::MeshManager) {}

namespace App {

void MeshManager::SwitchToMesh(const engine::Ref<engine::Sceneling>&, const engine::Ref<engine::Skeleton>&,
                               const engine::List<engine::Ref<engine::Sceneling>>&) {
    engine::NotBuiltYet();
}
bool MeshManager::IsSwitchedToOtherMesh() const { return engine::NotBuiltYet(); }

}
