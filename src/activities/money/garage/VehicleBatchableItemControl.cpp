#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "settings/catalogues/VehicleSettings.h"
#include "shop/ShopFeedback.h"
#include "shop/lists/BatchableSettingsItemControl.h"
#include "shop/previews/ShopModel.h"
#include "shop/rows/SpawnData.h"

namespace App {

/// An entry of the showroom's list: the vehicle's picture, or without one its model.
class VehicleBatchableItemControl final : public BatchableSettingsItemControl {
    ENGINE_TYPE(VehicleBatchableItemControl)
public:
    void SetIsSelected(bool isSelected) override {
        BatchableSettingsItemControl::SetIsSelected(isSelected);
        m_ImageSelected->Sceneling()->SetActive(isSelected);
    }

private:
    engine::Ref<KeyloadsSpawnDataBase> GetSpawnData() override { return m_HasSprite ? nullptr : &m_Model; }
    engine::Ref<KeyloadsSpriteSpawnDataBase> GetKeyloadsSpriteSpawnData() override {
        return m_HasSprite ? &m_Sprite : nullptr;
    }

    void Initialize_Internal() override {
        m_Settings = SettingsItem().Cast<VehicleSettingsItem>();
        m_HasSprite = m_Settings->spriteReferece.IsSet() && engine::Assets::Exists(m_Settings->spriteReferece.address);
        m_Image->Sceneling()->SetActive(false);
        if (m_TextDescription) m_TextDescription->SetText(m_Settings->Name());
    }

    void LoadBlueprint_Internal() override {
        if (m_HasSprite)
            Load(m_Sprite, &VehicleBatchableItemControl::ShowSprite);
        else
            Load(m_Model, &VehicleBatchableItemControl::ShowModel);
    }

    template <class Data>
    void Load(Data& data, void (VehicleBatchableItemControl::*show)()) {
        if (data.IsLoaded() || data.IsLoading) return;
        data.Settings = m_Settings;
        m_TextLoading->SetText(ShopFeedback::Text(ShopFeedback::LoadingTextID));
        data.LoadBlueprint([this, show](const auto&) {
            m_TextLoading->SetText({});
            (this->*show)();
        });
    }

    void ShowSprite() {
        m_Image->SetSprite(m_Sprite.Blueprint);
        m_Image->Sceneling()->SetActive(true);
    }

    void ShowModel() {
        m_Model.InstantiateItem = ShopModel::Create(m_Model.Blueprint, m_SpawnPosition);
        if (m_Model.IsSpawned())
            ShopModel::Place(*m_Model.InstantiateItem, m_Settings->transformSetting, true, m_ScaleDivide);
    }

    void DestroyBlueprint_Internal() override {
        m_TextLoading->SetText(ShopFeedback::Text(ShopFeedback::LoadingTextID));
        m_Image->Sceneling()->SetActive(false);
        m_Image->SetSprite({});
        m_Sprite.Clear();
        m_Model.Clear();
    }

    engine::Ref<engine::Sceneling> m_SpawnPosition;
    engine::Ref<engine::Text> m_TextDescription; ///< the vehicle's name; may be missing
    engine::Ref<engine::Text> m_TextLoading;
    engine::Ref<engine::Image> m_Image, m_ImageSelected;
    float m_ScaleDivide = 2.25f; ///< the entry is this much smaller than a row of the shop

    engine::Ref<VehicleSettingsItem> m_Settings;
    bool m_HasSprite = false;
    VehicleSpawnData m_Model;
    VehicleSpriteSpawnData m_Sprite;
};

}

ENGINE_DESCRIBE(App::VehicleBatchableItemControl) {
    ENGINE_FIELD(m_SpawnPosition);
    ENGINE_FIELD(m_TextDescription);
    ENGINE_FIELD(m_TextLoading);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_ImageSelected);
    ENGINE_FIELD(m_ScaleDivide);
}
