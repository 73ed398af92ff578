#pragma once
#include "engine/core/Ref.h"

namespace App {

class ICollectableItem;

/// Hands what the player is given to whoever keeps that kind of thing.
class ICollectServices {
public:
    virtual ~ICollectServices() = default;
    /// False when nobody takes it.
    virtual bool Collect(const engine::Ref<ICollectableItem>& collectItem, bool isSaveEntity,
                         bool isShowCollectMessage) = 0;
};

}
