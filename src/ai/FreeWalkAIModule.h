#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// Lets somebody wander about.
class FreeWalkAIModule final : public BaseBehaviour {
    ENGINE_TYPE(FreeWalkAIModule)
};

}
