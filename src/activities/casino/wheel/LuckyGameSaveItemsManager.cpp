/*
 * Counts the player's tickets per wheel id in the owned items save, and saves after each change.
 */
#include "activities/casino/wheel/LuckyGameSaveItemsManager.h"

namespace App {

LuckyGameSaveDataItems& LuckyGameSaveItemsManager::GetSaveDataItems() {
    return m_PlayerSaveEntity->OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData().LuckyGameSaveDataItems();
}

void LuckyGameSaveItemsManager::AddID(const std::string& luckyGameID) {
    if (const auto tickets = m_SaveDataItems->Find(luckyGameID))
        tickets->SetCount(tickets->Count() + 1);
    else {
        const auto first = std::make_shared<LuckyGameSaveDataItem>();
        first->Initialize(luckyGameID, 1);
        Add(first);
    }
    Save();
}

bool LuckyGameSaveItemsManager::RemoveID(const std::string& luckyGameID) {
    const Item tickets = FindItem(luckyGameID);
    if (!tickets) return false;
    tickets->SetCount(tickets->Count() - 1);
    // A record is dropped at zero. From two tickets, the first call leaves a count of 1, the
    // second removes the record, and a third returns false without saving.
    if (tickets->Count() == 0) Remove(tickets);
    Save();
    return true;
}

}
