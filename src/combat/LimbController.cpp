/*
 * Describes LimbController to the engine and holds its method bodies. CutBonePart has two
 * overloads, and the first argument picks between them: a scene object or a human bone.
 */
#include "combat/LimbController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::LimbController) {}

namespace App {

void LimbController::ResetStates() { engine::NotBuiltYet(); }
void LimbController::CutBonePart(const engine::Ref<engine::Sceneling>&, const engine::Ref<engine::Sceneling>&,
                                 DamageTypes, bool) {
    engine::NotBuiltYet();
}
void LimbController::CutBonePart(engine::HumanBone, const engine::Ref<engine::Sceneling>&, DamageTypes, bool, bool) {
    engine::NotBuiltYet();
}
bool LimbController::IsValidBoneType(engine::HumanBone) const { return engine::NotBuiltYet(); }

}
