#pragma once
#include "engine/animation/Animator.h"

namespace App::AnimatorValue {
using Bool = bool;
using Integer = int;
using Float = float;
}

/// A property that reads a parameter of an animator at once; `Animator` is the member that holds it.
#define APP_ANIMATOR_READS(Animator, Kind, Property, Text) \
    App::AnimatorValue::Kind Property() const {            \
        static const engine::Name name(Text);              \
        return Animator->Kind(name);                       \
    }
/// The same with a setter, which may do more after writing.
#define APP_ANIMATOR_PARAMETER(Animator, Kind, Property, Setter, Text, ...) \
    APP_ANIMATOR_READS(Animator, Kind, Property, Text)                      \
    void Setter(App::AnimatorValue::Kind value) {                           \
        static const engine::Name name(Text);                               \
        Animator->Set##Kind(name, value);                                   \
        __VA_ARGS__;                                                        \
    }
