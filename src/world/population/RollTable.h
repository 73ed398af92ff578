#pragma once
#include "engine/core/List.h"
#include "engine/math/Random.h"

namespace App {

/// Records of which chance picks one. Each has a `Probability`, its weight; below 1 it is never picked.
template <class T>
struct RollTable {
    engine::List<T> Records;

    int GetProbabilityTotal() const {
        int total = 0;
        for (const T& record : Records) total += record.Probability();
        return total;
    }
};

class RollCalculator {
public:
    /// One record by its weight; nothing when the weights add up to nothing.
    template <class T>
    static T* Roll(engine::List<T>& records) {
        int total = 0, eligible = 0;
        for (const T& record : records) {
            total += record.Probability();
            eligible += std::max(record.Probability(), 0);
        }
        if (total < 1) return nullptr;
        int draw = engine::Random::Range(0, eligible);
        return records.Find(
            [&](const T& record) { return record.Probability() > 0 && (draw -= record.Probability()) < 0; });
    }
};

}
