/*
 * Describes the authored fields of the ranges and amounts; the amount once rolled is left out,
 * being run-time state.
 */
#include "foundation/util/data/Ranges.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::FloatRange) {
    ENGINE_FIELD(Min);
    ENGINE_FIELD(Max);
}
ENGINE_DESCRIBE(App::IntRange) {
    ENGINE_FIELD(Min);
    ENGINE_FIELD(Max);
}
ENGINE_DESCRIBE(App::AmountSettings) {
    ENGINE_FIELD(m_HasRange);
    ENGINE_FIELD(m_Range);
    ENGINE_FIELD(m_Amount);
}
