#pragma once
#include "foundation/util/animation/AnimatorState.h"

namespace App {

/// How somebody is thrown out of the present vehicle, or throws.
struct ThrowOutAnimation {
    App::AnimatorState AnimatorState;
};

}
