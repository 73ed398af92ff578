/*
 * Adds chance dismemberment and felling to the hits of a pair of swords: limbs are judged on the
 * health before the blow, falls on what is left after it.
 */
#include "world/weapons/melee/DoubleKatana.h"
#include "engine/core/Describe.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/MeleeWeaponController.h"

ENGINE_DESCRIBE(App::DoubleKatana) {
    ENGINE_FIELD(m_Cuts);
    ENGINE_FIELD(forceManageMeleeController);
}

namespace App {

void DoubleKatana::OnUpdate(float) {
    if (forceManageMeleeController && meleeWeaponController && !meleeWeaponController->Running())
        meleeWeaponController->Run();
}

void DoubleKatana::ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider, float reduction) {
    const auto controller = meleeWeaponController;
    const auto health = target->FindComponent<Health>();
    if (!health || !controller->IsNewHit(target, collider)) return;
    const float damage = GetDamage(health);
    if (!health->Dead()) {
        m_Cuts.TryCutLimb(*health, damage, Owner(), true);
        controller->TryDoScream(health);
        // Only the applied damage is divided. With damage 50 and reduction 2, 25 is applied, while
        // the limb and fall checks still work with 50.
        ApplyDamage(health, damage / reduction);
    }
    controller->DoHitBaseEffect(target, collider, m_AudioSource, humanHitSounds, true);
    m_Cuts.TryFell(*health, damage, *controller);
}

}
