#pragma once
#include "world/interaction/InteractiveShoppingZone.h"

namespace App {

/// Where the player asks the tree for gifts.
class ChristmasTreeTriggerZone : public InteractiveShoppingZone {
    ENGINE_TYPE(ChristmasTreeTriggerZone)
};

}
