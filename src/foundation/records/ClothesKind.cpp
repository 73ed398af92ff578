/*
 * Describes the names and numbers of ClothesKind from its list.
 */
#include "foundation/records/ClothesKind.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::ClothesKind) {
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_CLOTHES_KINDS(APP_VALUE)};
#undef APP_VALUE
}
