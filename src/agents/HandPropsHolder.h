#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// Where a character holds things.
class HandPropsHolder final : public BaseBehaviour {
    ENGINE_TYPE(HandPropsHolder)
};

}
