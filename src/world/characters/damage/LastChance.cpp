/*
 * Makes the two shares editable through the engine's field description; `Bear` hands back the
 * damage it gets, whatever its kind.
 */
#include "world/characters/damage/LastChance.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/records/DamageTypes.h"

ENGINE_DESCRIBE(App::LastChance) {
    ENGINE_FIELD(m_AtOnce);
    ENGINE_FIELD(m_EachSecond);
}

namespace App {

float LastChance::Bear(float damage, DamageTypes, float) { return damage; }

}
