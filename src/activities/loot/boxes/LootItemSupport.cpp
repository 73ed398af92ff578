/*
 * Plays the stages of a dropped item's stand and acts on the item at the right moment of each.
 * OnFrame starts Act for the current stage, and Act sets the next one: FlyingMissile leads to
 * Spawnning and then rests at Spawned, while Despawning leads to Despawned, where the stand
 * destroys itself. Initialize supplies the item that the spawning step activates. SpawningMissile
 * is a separate component that just falls.
 */
#include "activities/loot/boxes/LootItemSupport.h"
#include "activities/loot/CollectableLootItem.h"
#include "engine/core/Describe.h"

namespace App {

void LootItemSupport::Initialize(const engine::Ref<App::CollectableLootItem>& item) {
    CollectableLootItem = item;
    RarityType = item->LootItem()->Rarity();
}

void LootItemSupport::OnFrame(float) {
    using enum LootItemSupportActionType;
    // Default and Spawned are resting stages, left only when CurrentActionType is set from outside
    // Act.
    if (m_IsRunletDone && CurrentActionType != Default && CurrentActionType != Spawned)
        StartRunlet(Act(CurrentActionType));
}

engine::Runlet LootItemSupport::Act(LootItemSupportActionType action) {
    using enum LootItemSupportActionType;
    m_IsRunletDone = false;
    if (action == FlyingMissile) {
        co_await PlayEffect("flyingmissile");
    } else if (action == Spawnning) {
        co_await PlayEffect("spawnning", [this] {
            if (CurrentActionType == Spawnning)
                CollectableLootItem->ActivateLoot(); // unless it was picked up meanwhile
        });
    } else if (action == Despawning) {
        co_await PlayEffect("despawning", [this] {
            // The item may be gone by the time the effect gets here, hence the check.
            if (CollectableLootItem) CollectableLootItem->DestroyItem();
        });
    } else {
        Sceneling()->Destroy();
        // Leaves with m_IsRunletDone still false, so no second runlet starts on the destroyed
        // stand.
        co_return;
    }
    // A stage set during the effect wins: Despawning requested while Spawnning plays is kept and
    // runs next.
    if (CurrentActionType == action)
        CurrentActionType = action == FlyingMissile ? Spawnning : action == Spawnning ? Spawned : Despawned;
    m_IsRunletDone = true;
}

/// The stand of a Christmas gift.
class ChristmansGiftSupport final : public LootItemSupport {
    ENGINE_TYPE(ChristmansGiftSupport)
};

/// Drops straight to a height and switches itself off there.
class SpawningMissile final : public engine::Component {
    ENGINE_TYPE(SpawningMissile)
private:
    void OnFirstFrame() override {
        // Taking over x and z from the start position leaves a purely vertical way.
        targePosition.x = Sceneling()->Position().x;
        targePosition.z = Sceneling()->Position().z;
    }
    void OnFrame(float deltaTime) override {
        const engine::Vector3 way = targePosition - Sceneling()->Position();
        // At speed 10 and a frame of 0.02 seconds a step is 0.2, so a remaining 0.15 is covered
        // exactly, without overshooting. A length of zero also counts as arrived, which keeps the
        // division below from dividing by zero.
        const bool arrives = way.Length() <= speed * deltaTime;
        Sceneling()->Translate(arrives ? way : way * (speed * deltaTime / way.Length()), false);
        if (arrives) Sceneling()->SetActive(false);
    }

    engine::Vector3 targePosition{0, -5, 0}; ///< only its height counts
    float speed = 10;                        ///< metres per second
};

}

ENGINE_DESCRIBE(App::LootItemSupport) { ENGINE_FIELD(lootItemPosition); }
ENGINE_DESCRIBE(App::ChristmansGiftSupport) {}
ENGINE_DESCRIBE(App::SpawningMissile) {
    ENGINE_FIELD(targePosition);
    ENGINE_FIELD(speed);
}
