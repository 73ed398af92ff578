/*
 * Gives the engine the card types as pairs of name and number.
 */
#include "foundation/records/ActionCardType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::ActionCardType) {
    type.values = {{"Default", 0}, {"Empty", 1}, {"Win", 2}, {"Malicious", 3}, {"SearchingNumber", 4}};
}
