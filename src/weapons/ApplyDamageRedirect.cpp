/*
 * Passes damage on from this object to targetGO, and finds that target's Health on demand.
 */
#include "weapons/ApplyDamageRedirect.h"
#include "agents/Health.h"
#include "engine/core/Describe.h"
#include "util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::ApplyDamageRedirect) { ENGINE_FIELD(targetGO); }

namespace App {

const engine::Ref<Health>& ApplyDamageRedirect::GetHealth() {
    // Looked up only while health is empty, so a Health once found is kept even if targetGO is
    // changed later.
    if (!health && targetGO) health = GetComponentSafe<Health>(targetGO);
    return health;
}

void ApplyDamageRedirect::ApplyDamage(float damage) {
    // Sent by name, so no Health is needed here; without a target the damage is dropped.
    if (targetGO) targetGO->Send("ApplyDamage", damage);
}

}
