#pragma once
#include "foundation/save/DataItemsManagerBase.h"

namespace App {

/// The player's tickets for lucky wheels.
class LuckyGameSaveItemsManager final : public DataItemsManagerBase<LuckyGameSaveDataItem, LuckyGameSaveDataItems> {
public:
    /// One more.
    void AddID(const std::string& luckyGameID);
    /// One less; false when there is none.
    bool RemoveID(const std::string& luckyGameID);
    Item FindItem(std::string_view luckyGameID) const { return m_SaveDataItems->Find(luckyGameID); }

private:
    LuckyGameSaveDataItems& GetSaveDataItems() override;
    void Save_Internal() override { m_PlayerSaveEntity->OwnedItemsSaveEntityManager.Save(); }
};

}
