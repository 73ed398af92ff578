/*
 * Gives the advert states and networks their described names; names and numbers here must be kept
 * in step with the enums in the header.
 */
#include "foundation/services/ads/AdItemState.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::AdItemState) {
    type.values = {{"Disabled", 0}, {"NotAvaiableAd", 1}, {"Waiting", 2},
                   {"Ready", 3},    {"Reward", 4},        {"DisabledByAppType", 5}};
}
ENGINE_DESCRIBE_ENUM(App::AdsProviderType) {
    type.values = {{"None", 0}, {"Velmo", 1}, {"Drassik", 2}, {"Vexlor", 3}, {"Plindt", 4}, {"Brolvec", 5}};
}
