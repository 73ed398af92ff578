/*
 * Lets a caller overwrite some components of a quaternion and keep the rest, using one reserved
 * float as the mark of an omitted argument.
 */
#pragma once
#include "engine/math/Rotation.h"

namespace App {

/// Optional float arguments: the lowest float stands for one that was not given.
struct ValueHelper {
    static constexpr float NotGiven = std::numeric_limits<float>::lowest();
    // The comparison is exact, so zero and other negative numbers count as given.
    static float ReplaceValue(float value, float originalValue) { return value == NotGiven ? originalValue : value; }
    static float AddValue(float value, float originalValue) { return value + originalValue; }
};

inline namespace QuaternionExtension {

// ReplaceAxis(q, 0) sets x to 0 and keeps y, z and w; the result is not normalised.
inline engine::Quaternion ReplaceAxis(engine::Quaternion quaternion, float x = ValueHelper::NotGiven,
                                      float y = ValueHelper::NotGiven, float z = ValueHelper::NotGiven,
                                      float w = ValueHelper::NotGiven) {
    return {ValueHelper::ReplaceValue(x, quaternion.x), ValueHelper::ReplaceValue(y, quaternion.y),
            ValueHelper::ReplaceValue(z, quaternion.z), ValueHelper::ReplaceValue(w, quaternion.w)};
}

}
}
