#pragma once
#include "activities/casino/wheel/LuckyGameSaveEntity.h"
#include "activities/casino/wheel/LuckyWheelController.h"

namespace App {

/// A prize on the wheel: its item id and its win threshold. It is saved as it is.
using LuckyWheelItem = LuckyWheelItemDTO;

/// Looks the prizes up and loads their pictures.
class LuckyGameSpawner {
public:
    using Holders = engine::List<InstantedItemHolder>;

    void Initialize(std::function<void(Holders&)> onSpawned) { m_OnSpawned = std::move(onSpawned); }
    /// Releases the pictures.
    void Deinitialize() { m_Holders.Clear(); }
    /// The callback follows when the last picture is there.
    engine::Runlet SpawnItems(engine::List<LuckyWheelItem> items);
    /// An id that names no product gets no holder.
    engine::Runlet SpawnItem(std::string itemID, float winProbability);

private:
    Holders m_Holders;
    std::function<void(Holders&)> m_OnSpawned;
};

}
