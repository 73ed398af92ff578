#pragma once
#include "engine/core/Ref.h"

namespace App {

class ICollectableItem;

/// Passes each item that the player gets to the service for its kind.
class ICollectServices {
public:
    virtual ~ICollectServices() = default;
    /// False when nobody takes it.
    virtual bool Collect(const engine::Ref<ICollectableItem>& collectItem, bool isSaveEntity,
                         bool isShowCollectMessage) = 0;
};

}
