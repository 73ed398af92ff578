/*
 * Passes damage on to `targetGO` as a message, and looks up that object's `Health` on demand,
 * keeping what it finds for later calls.
 */
#include "world/weapons/ApplyDamageRedirect.h"
#include "engine/core/Describe.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/damage/Health.h"

ENGINE_DESCRIBE(App::ApplyDamageRedirect) { ENGINE_FIELD(targetGO); }

namespace App {

const engine::Ref<Health>& ApplyDamageRedirect::GetHealth() {
    if (!health && targetGO) health = GetComponentSafe<Health>(targetGO);
    return health;
}

void ApplyDamageRedirect::ApplyDamage(float damage) {
    if (targetGO) targetGO->Send("ApplyDamage", damage);
}

}
