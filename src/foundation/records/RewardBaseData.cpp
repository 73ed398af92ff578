/*
 * Registers the fields of both reward records, whose similar money fields differ in case.
 */
#include "foundation/records/RewardBaseData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RewardBaseData) {
    ENGINE_FIELD(money);
    ENGINE_FIELD(currencyType);
}
ENGINE_DESCRIBE(App::Reward) {
    ENGINE_FIELD(Money);
    ENGINE_FIELD(Experience);
}
