/*
 * Shows fire or acid on a skinned body and drains its owner's health in steps until he dies. The
 * two effects exclude each other, and both are switched off at set-up, despawn, respawn and
 * removal. Both must be assigned, as they are used unchecked.
 */
#include "world/abilities/MuscleBodySetUp.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/GameHelper.h"
#include "world/projectiles/effects/DyingFires.h"

ENGINE_DESCRIBE(App::MuscleBodySetUp) {
    ENGINE_FIELD(avatar);
    ENGINE_FIELD(meshRendererGO);
    ENGINE_FIELD(fireEffect);
    ENGINE_FIELD(acidEffect);
}

namespace App {

void MuscleBodySetUp::OnInitialize(const engine::Ref<Agent>& agent) {
    for (const auto& effect : {fireEffect, acidEffect}) effect->Initialize(agent, gameplayDirector->SmartPooler());
    DeactivateEffects();
}

void MuscleBodySetUp::ApplyFireEffect() {
    acidEffect->Sceneling()->SetActive(false);
    fireEffect->Activate();
}

void MuscleBodySetUp::ApplyAcidEffect() {
    fireEffect->Sceneling()->SetActive(false);
    acidEffect->Activate();
}

void MuscleBodySetUp::DeactivateEffects() {
    fireEffect->Deactivate();
    acidEffect->Deactivate();
}

void MuscleBodySetUp::OnUpdate(float deltaTime) {
    if ((damageTimer -= deltaTime) > 0) return;
    // Twice a second 5 percent of the maximum: with 200 health that is 10 points a step. The timer
    // starts at 0, so the first step falls in the first update.
    damageTimer = 0.5f;
    if (owner->IsAlive())
        owner->Health()->ApplyDamage(owner->Health()->MaxHealth() * 0.05f, DamageTypes::Internal,
                                     GameHelper::PlayerObject(), {}, 0);
}

}
