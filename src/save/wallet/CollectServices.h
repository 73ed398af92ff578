#pragma once
#include "app/gameplay/GameplayManager.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

class ICollectableItem;
struct RewardBaseData;

class CurrencyCollectService : public engine::Object {
public:
    void Collect(const RewardBaseData&, bool) { engine::NotBuiltYet(); }
};

/// Hands what the player is given to whoever keeps that kind of thing.
class CollectServices final : public GameplayManager {
    ENGINE_TYPE(CollectServices)
public:
    /// False when nobody takes it.
    bool Collect(const engine::Ref<ICollectableItem>&, bool, bool) { return engine::NotBuiltYet(); }
    template <class T> engine::Ref<T> GetCollectService() const { return engine::NotBuiltYet(); }
};

}
