#pragma once
#include "engine/core/Value.h"
#include "engine/math/Random.h"

namespace App {

struct MeshUtil {
    /// Any value of a described enumeration, 0 when it has none.
    template <class T>
    static T RandomEnumValue() {
        const auto& values = engine::EnumTypeOf<T>().values;
        return values.empty() ? T() : T(values[engine::Random::Range(0, int(values.size()))].number);
    }
};

}
