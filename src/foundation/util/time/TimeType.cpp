/*
 * Describes the TimeType enum to the engine, pairing each listed name with its integer value.
 */
#include "engine/core/Value.h"
#include "foundation/util/time/DurationTimer.h"

ENGINE_DESCRIBE_ENUM(App::TimeType) {
    using App::TimeType;
    type.values = {
        {"Default", int(TimeType::Default)}, {"Fixed", int(TimeType::Fixed)}, {"Unscaled", int(TimeType::Unscaled)}};
}
