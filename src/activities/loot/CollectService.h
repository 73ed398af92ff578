#pragma once
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/wallet/CollectableItems.h"

namespace App {

/// Keeps one kind of thing that the player can be given.
class ICollectService : public engine::Object {
public:
    virtual void Collect(const engine::Ref<ICollectableItem>& collectItem, bool isSaveEntity,
                         bool isShowCollectMessage) = 0;
    virtual bool CanCollect(const engine::Ref<ICollectableItem>& collectItem) const = 0;

protected:
    /// In green, to the player.
    void ShowText(std::string_view text);
};

/// For the items that are a T.
template <class T>
class CollectServiceBase : public ICollectService {
public:
    explicit CollectServiceBase(const engine::Ref<App::PlayerSaveEntity>& playerSaveEntity)
        : m_PlayerSaveEntity(playerSaveEntity) {}
    const engine::Ref<App::PlayerSaveEntity>& PlayerSaveEntity() const { return m_PlayerSaveEntity; }
    void SetPlayerSaveEntity(const engine::Ref<App::PlayerSaveEntity>& playerSaveEntity) {
        m_PlayerSaveEntity = playerSaveEntity;
    }

    bool CanCollect(const engine::Ref<ICollectableItem>& collectItem) const override { return collectItem.Is<T>(); }
    void Collect(const engine::Ref<ICollectableItem>& collectItem, bool isSaveEntity,
                 bool isShowCollectMessage) override {
        Collect_Internal(collectItem.Cast<T>(), isSaveEntity, isShowCollectMessage);
    }

protected:
    /// Gains are saved in any case. `isSaveEntity` also tells those who show them elsewhere.
    virtual void Collect_Internal(const engine::Ref<T>& item, bool isSaveEntity, bool isShowCollectMessage) = 0;

    engine::Ref<App::PlayerSaveEntity> m_PlayerSaveEntity;
};

}
