/*
 * Puts the prop beside it into a person's hand and takes it away once that person's despawn is
 * reported.
 */
#include "activities/quests/objectives/Gift.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "world/characters/Agent.h"
#include "world/interaction/HandPropsManager.h"

ENGINE_DESCRIBE(App::Gift) {}

namespace App {

void Gift::GiveTo(const engine::Ref<Agent>& person) {
    FindComponent<HandProp>()->Spawn(*person->Animator());
    person->Despawned().AddUnique(this, &Gift::OnDespawned);
}

void Gift::OnDespawned(const engine::Ref<Agent>& person) {
    // A later despawn of the same agent would otherwise end here again.
    person->Despawned().Remove(this, &Gift::OnDespawned);
    FindComponent<HandProp>()->Deactivate();
}

}
