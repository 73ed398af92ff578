#include "weapons/ApplyDamageRedirect.h"
#include "agents/Health.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ApplyDamageRedirect) { ENGINE_FIELD(targetGO); }

namespace App {

const engine::Ref<Health>& ApplyDamageRedirect::GetHealth() {
    if (!health && targetGO) health = targetGO->FindComponent<Health>();
    return health;
}

void ApplyDamageRedirect::ApplyDamage(float damage) {
    if (targetGO) targetGO->Send("ApplyDamage", damage);
}

}
