/*
 * Describes the names and numbers of CharacterMode, marked as flags because values combine.
 */
#include "foundation/records/CharacterMode.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::CharacterMode) {
    type.isFlags = true;
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_CHARACTER_MODES(APP_VALUE)};
#undef APP_VALUE
}
