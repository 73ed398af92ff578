#pragma once
#include "activities/shop/rows/SpawnData.h"
#include "activities/shop/rows/StandardShopItemControlBase.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

/// A row whose picture or model is loaded by address. A kind of row picks one of the three in `Initialize_Internal`.
class BatchableShopItemControlBase : public StandardShopItemControlBase, public IBatchableShopItemControl {
    ENGINE_TYPE(BatchableShopItemControlBase)
public:
    engine::Ref<KeyloadsSpawnDataBase> SpawnDataBase() final { return m_SpawnData.get(); }
    engine::Ref<KeyloadsSpriteSpawnDataBase> SpriteSpawnData() final { return m_SpriteSpawnData.get(); }
    void LoadBlueprint() final;
    void DestroyBlueprint() final;
    void SetActiveFrame(bool isActive) final;
    /// The product names a picture that exists.
    bool IsRequiredLoadSprite() const;

protected:
    /// The picture, when `LoadBlueprint` is called. False when the product has none.
    template <class Settings>
    bool UseSprite() {
        if (IsRequiredLoadSprite()) Describe<KeyloadsSpriteSpawnData<Settings>, Settings>(m_SpriteSpawnData);
        return bool(m_SpriteSpawnData);
    }
    /// The model, when `LoadBlueprint` is called.
    template <class Settings>
    void UseModel(const TransformSetting& pose) {
        m_Pose = pose;
        if (Product().Is<Settings>()) Describe<KeyloadsSpawnData<Settings>, Settings>(m_SpawnData);
    }
    /// The model, inside the call.
    void CreateModel(const TransformSetting& pose);

    virtual void OnPreviewShown() {}
    void OnDestroyControl_Internal() override;

    engine::Ref<engine::Sceneling> m_SpawnPosition; ///< the anchor of the model; only for rows that can show one

private:
    template <class Data, class Settings, class Base>
    void Describe(std::unique_ptr<Base>& slot) {
        auto data = std::make_unique<Data>();
        m_BindSettings = [this, bound = data.get()] { bound->Settings = Product().template As<Settings>(); };
        slot = std::move(data);
    }
    void SetLoadingText();
    void ShowSprite();
    void ShowModel();

    std::unique_ptr<KeyloadsSpawnDataBase> m_SpawnData;
    std::unique_ptr<KeyloadsSpriteSpawnDataBase> m_SpriteSpawnData;
    std::function<void()> m_BindSettings; ///< a cleared description has forgotten its record
    TransformSetting m_Pose;
    engine::Ref<engine::Sceneling> m_Item; ///< the model of `CreateModel`
};

}
