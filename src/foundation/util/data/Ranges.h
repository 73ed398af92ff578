#pragma once
#include "engine/core/Type.h"
#include "engine/math/Random.h"

namespace App {

/// Authored limits, both included.
struct FloatRange {
    ENGINE_RECORD(FloatRange)
    float Min = 0, Max = 0;

    bool IsInRange(float value) const { return Min <= value && value <= Max; }
    float GetRandomValue() const { return engine::Random::Range(Min, Max); }
    float Clamp(float value) const { return value < Min ? Min : value > Max ? Max : value; }
    /// `Max` for equal values, falling to `Min` for those that lie 1 or more apart.
    float GetInterpolationTime(float oldValue, float newValue) const {
        return Max - std::min(std::abs(oldValue - newValue), 1.0f) * (Max - Min);
    }
    bool IsEmpty() const { return Min == 0 && Max == 0; }
};

struct IntRange {
    ENGINE_RECORD(IntRange)
    int Min = 0, Max = 0;

    bool IsInRange(int value) const { return Min <= value && value <= Max; }
    /// A whole number.
    float GetRandomValue() const { return float(engine::Random::Range(Min, Max + 1)); }
    int Clamp(int value) const { return value < Min ? Min : value > Max ? Max : value; }
};

/// An amount that is fixed, or rolled once for each object.
struct AmountSettings {
    ENGINE_RECORD(AmountSettings)
    bool m_HasRange = false;
    IntRange m_Range; ///< only with `m_HasRange`
    int m_Amount = 0; ///< only without

    int Amount() const {
        if (!m_IsInitialized) m_CalculatedAmount = m_HasRange ? int(m_Range.GetRandomValue()) : m_Amount;
        m_IsInitialized = true;
        return m_CalculatedAmount;
    }

private:
    mutable bool m_IsInitialized = false;
    mutable int m_CalculatedAmount = 0;
};

}
