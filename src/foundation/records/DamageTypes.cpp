/*
 * Describes the names and numbers of DamageTypes from its list.
 */
#include "foundation/records/DamageTypes.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::DamageTypes) {
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_DAMAGE_TYPES(APP_VALUE)};
#undef APP_VALUE
}
