/*
 * Describes the loot shop component to the engine, without any fields.
 */
#include "loot/LootShopManager.h"

#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::LootShopManager) {}
