/*
 * Registers the ranges and the amount settings; each name is a separate string, so renaming a
 * member doesn't rename its entry.
 */
#include "engine/core/Describe.h"
#include "util/data/Ranges.h"

ENGINE_DESCRIBE(App::FloatRange) {
    type.Field("Min", &FloatRange::Min);
    type.Field("Max", &FloatRange::Max);
}
ENGINE_DESCRIBE(App::IntRange) {
    type.Field("Min", &IntRange::Min);
    type.Field("Max", &IntRange::Max);
}
ENGINE_DESCRIBE(App::AmountSettings) {
    type.Field("m_HasRange", &AmountSettings::m_HasRange);
    type.Field("m_Range", &AmountSettings::m_Range);
    type.Field("m_Amount", &AmountSettings::m_Amount);
}
