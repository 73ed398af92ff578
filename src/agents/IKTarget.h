#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// Where a hand or foot reaches for something.
class IKTarget final : public BaseBehaviour {
    ENGINE_TYPE(IKTarget)
};

}
