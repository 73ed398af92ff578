/*
 * Declares one call for each kind of pickup; all take a position, and only money also takes an
 * amount.
 */
#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// Places pickups from its pools.
class CollectableItemsManager final : public GameplayManager {
    ENGINE_TYPE(CollectableItemsManager)
public:
    void GetMoney(int value, engine::Vector3 position);
    void GetCreditCard(engine::Vector3 position);
    void GetHealBox(engine::Vector3 position);
    void GetArmor(engine::Vector3 position);
};

}
