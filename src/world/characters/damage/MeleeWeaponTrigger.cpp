/*
 * Passes the engine's trigger callbacks on as events and adds the collider of its own object, so a
 * listener elsewhere learns which pair touched.
 */
#include "world/characters/damage/MeleeWeaponTrigger.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(App::MeleeWeaponTrigger) {}

namespace App {

void MeleeWeaponTrigger::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
    _OnTriggerEnter.Raise(other, FindComponent<engine::Collider>());
}
void MeleeWeaponTrigger::OnTriggerStay(const engine::Ref<engine::Collider>& other) {
    _OnTriggerStay.Raise(other, FindComponent<engine::Collider>());
}

}
