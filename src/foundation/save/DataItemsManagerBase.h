/*
 * Gives game code one list of saved records to read, add to and remove from. Initialize must run
 * before the other methods, because it fetches the list and the player's entity that they use. The
 * public methods forward to virtual ones, which a subclass may replace; by default Save writes the
 * player's entity, not just this list.
 */
#pragma once
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"

namespace App {

/// One saved list of records in the hands of the game.
template <class TSaveDataItem, class TSaveDataItems>
class DataItemsManagerBase : public engine::Object {
public:
    using Item = std::shared_ptr<TSaveDataItem>;
    void Initialize(const engine::Ref<GameplayDirector>& gameplayDirector) {
        m_GameplayDirector = gameplayDirector;
        // Set before GetSaveDataItems is called, so that an override can take its list from the
        // player's entity.
        m_PlayerSaveEntity = &gameplayDirector->Saves()->playerSave;
        m_SaveDataItems = &GetSaveDataItems();
        // Comes last, so a subclass finds all three references set.
        Initialize_Internal();
    }
    void Add(const Item& item) { Add_Internal(item); }
    bool Remove(const Item& item) { return Remove_Internal(item); }
    const engine::List<Item>& GetDataItems() const { return GetDataItems_Internal(); }
    void Save() { Save_Internal(); }

protected:
    virtual void Initialize_Internal() {}
    virtual void Add_Internal(const Item& item) { m_SaveDataItems->Add(item); }
    virtual bool Remove_Internal(const Item& item) { return m_SaveDataItems->Remove(item); }
    virtual const engine::List<Item>& GetDataItems_Internal() const { return m_SaveDataItems->Items(); }
    virtual void Save_Internal() { m_PlayerSaveEntity->Save(); }
    virtual TSaveDataItems& GetSaveDataItems() = 0;

    engine::Ref<PlayerSaveEntity> m_PlayerSaveEntity;
    engine::Ref<TSaveDataItems> m_SaveDataItems;
    engine::Ref<GameplayDirector> m_GameplayDirector;
};

}
