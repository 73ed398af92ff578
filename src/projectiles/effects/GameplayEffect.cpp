#include "projectiles/effects/GameplayEffect.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GameplayEffect) {}
ENGINE_DESCRIBE(App::AddMaterialOnHitEffect) {}

namespace App {

void GameplayEffect::Activate(engine::Vector3, const engine::Ref<engine::Sceneling>&, bool, bool) { engine::NotBuiltYet(); }
void GameplayEffect::Deactivate() { engine::NotBuiltYet(); }
void AddMaterialOnHitEffect::UpdateMaterial(const engine::Ref<engine::Sceneling>&) { engine::NotBuiltYet(); }
void AddMaterialOnHitEffect::SetVisible(bool) { engine::NotBuiltYet(); }

}
