/*
 * Describes two kinds of reward to the engine; the names match the members in case too, "money" in
 * one and "Money" in the other.
 */
#include "loot/RewardBaseData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RewardBaseData) {
    type.Field("money", &RewardBaseData::money);
    type.Field("currencyType", &RewardBaseData::currencyType);
}
ENGINE_DESCRIBE(App::Reward) {
    type.Field("Money", &Reward::Money);
    type.Field("Experience", &Reward::Experience);
}
