/*
 * Loads and releases the picture or model of a shop row. LoadBlueprint starts from the description
 * that the row chose, shows a loading text and, when the asset arrives, refreshes the row and puts
 * up the sprite or the model. DestroyBlueprint drops the asset but keeps the description, so the
 * row can load again later. CreateModel goes another way and builds its model at once.
 */
#include "activities/shop/rows/BatchableShopItemControlBase.h"

#include "activities/shop/ShopFeedback.h"
#include "activities/shop/previews/ShopModel.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"

ENGINE_DESCRIBE(App::BatchableShopItemControlBase) { ENGINE_FIELD(m_SpawnPosition); }

namespace App {

// An address can be set although no such asset exists, so both are tested. On false, rows can fall
// back to a model.
bool BatchableShopItemControlBase::IsRequiredLoadSprite() const {
    const auto assets = Product().As<IKeyloadSettingsItem>();
    return assets && assets->SpriteReference().IsSet() && engine::Assets::Exists(assets->SpriteReference().address);
}

void BatchableShopItemControlBase::SetActiveFrame(bool isActive) {
    if (m_Frame) m_Frame->SetActive(isActive);
}

void BatchableShopItemControlBase::SetLoadingText() {
    if (m_TextTopDescription) m_TextTopDescription->SetText(ShopFeedback::Text(ShopFeedback::LoadingTextID));
}

void BatchableShopItemControlBase::LoadBlueprint() {
    const auto load = [this](auto& data, void (BatchableShopItemControlBase::*show)()) {
        // Repeated calls are harmless: nothing starts while the asset is loading or already
        // loaded.
        if (!data || data->IsLoaded() || data->IsLoading) return;
        m_BindSettings();
        SetLoadingText(); // first: an asset that is in memory calls back inside the load
        data->LoadBlueprint([this, show](const auto&) {
            if (!m_Setup.gameplayDirector || !m_Setup.gameplayDirector->Scene()) return; // it has ended meanwhile
            Refresh();
            (this->*show)();
        });
    };
    load(m_SpriteSpawnData, &BatchableShopItemControlBase::ShowSprite);
    load(m_SpawnData, &BatchableShopItemControlBase::ShowModel);
}

void BatchableShopItemControlBase::ShowSprite() {
    m_Image->SetSprite(m_SpriteSpawnData->Blueprint);
    // The object may be off, either since DestroyBlueprint or because the row hid it at the start.
    m_Image->Sceneling()->SetActive(true);
    m_Image->SetEnabled(true);
    OnPreviewShown();
}

void BatchableShopItemControlBase::ShowModel() {
    if (m_SpawnData->IsSpawned()) return;
    // The model is also stored in the description, so that IsSpawned stops a second one from being
    // built. If creation fails, the picture stays as it is.
    const auto model = m_SpawnData->InstantiateItem = ShopModel::Create(m_SpawnData->Blueprint, m_SpawnPosition);
    if (!model) return;
    m_Image->Sceneling()->SetActive(false);
    ShopModel::Place(*model, m_Pose, true);
    Configure(*model);
}

void BatchableShopItemControlBase::CreateModel(const TransformSetting& pose) {
    const auto assets = Product().As<IKeyloadSettingsItem>();
    m_Item = assets ? ShopModel::Create(assets->BlueprintReference().Load(), m_SpawnPosition) : nullptr;
    if (!m_Item) return;
    m_Image->Sceneling()->SetActive(false);
    ShopModel::Place(*m_Item, pose, false);
    Configure(*m_Item);
}

// A model from CreateModel is left alone, since LoadBlueprint could not bring it back.
void BatchableShopItemControlBase::DestroyBlueprint() {
    if (m_SpriteSpawnData) {
        m_Image->Sceneling()->SetActive(false);
        m_Image->SetSprite({});
        m_SpriteSpawnData->Clear();
    }
    if (m_SpawnData) m_SpawnData->Clear();
    if (m_SpriteSpawnData || m_SpawnData) SetLoadingText();
}

void BatchableShopItemControlBase::OnDestroyControl_Internal() {
    if (m_SpriteSpawnData) m_SpriteSpawnData->Clear();
    if (m_SpawnData) m_SpawnData->Clear();
    // The member is emptied before the model is destroyed, so a second call finds nothing to
    // destroy.
    if (const auto model = std::exchange(m_Item, {})) model->Destroy();
}

}
