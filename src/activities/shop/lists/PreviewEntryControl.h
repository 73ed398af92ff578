/*
 * Shows a record in a list entry as a picture if its asset exists, and otherwise as a model.
 * Initialize_Internal makes that choice once, and loading, spawn data and display all follow
 * m_HasSprite. Both kinds share one Load, which shows a loading text and calls the matching show
 * method when the asset arrives.
 */
#pragma once
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/lists/BatchableSettingsItemControl.h"
#include "activities/shop/previews/ShopModel.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "world/population/KeyloadsSpawnData.h"

namespace App {

/// A list entry that shows its record's picture or, without one, its model.
template <class Record>
class PreviewEntryControl : public BatchableSettingsItemControl {
public:
    void SetIsSelected(bool isSelected) override {
        BatchableSettingsItemControl::SetIsSelected(isSelected);
        m_ImageSelected->Sceneling()->SetActive(isSelected);
    }

protected:
    engine::Ref<Record> Settings() const { return SettingsItem().template Cast<Record>(); }
    // Called only with a model that has been spawned.
    virtual void PlaceModel(engine::Sceneling& model) const = 0;

    void Initialize_Internal() override {
        const auto& picture = Settings()->SpriteReference();
        // A reference that is set but whose asset is missing also falls back to the model.
        m_HasSprite = picture.IsSet() && engine::Assets::Exists(picture.address);
        m_Image->Sceneling()->SetActive(false);
    }

    engine::Ref<engine::Sceneling> m_SpawnPosition;
    engine::Ref<engine::Text> m_TextLoading;
    engine::Ref<engine::Image> m_Image, m_ImageSelected;

private:
    engine::Ref<KeyloadsSpawnDataBase> GetSpawnData() override { return m_HasSprite ? nullptr : &m_Model; }
    engine::Ref<KeyloadsSpriteSpawnDataBase> GetKeyloadsSpriteSpawnData() override {
        return m_HasSprite ? &m_Sprite : nullptr;
    }

    void LoadBlueprint_Internal() override {
        if (m_HasSprite)
            Load(m_Sprite, &PreviewEntryControl::ShowSprite);
        else
            Load(m_Model, &PreviewEntryControl::ShowModel);
    }

    template <class Data>
    void Load(Data& data, void (PreviewEntryControl::*show)()) {
        // The list asks again whenever its results change, so a load that is done or under way
        // must not be started twice.
        if (data.IsLoaded() || data.IsLoading) return;
        data.Settings = Settings();
        m_TextLoading->SetText(ShopFeedback::Text(ShopFeedback::LoadingTextID));
        data.LoadBlueprint([this, show](const auto&) {
            m_TextLoading->SetText({});
            (this->*show)();
        });
    }

    void ShowSprite() {
        m_Image->SetSprite(m_Sprite.Blueprint);
        m_Image->Sceneling()->SetActive(true);
        // Applied on each showing, so an entry that was released and loaded again gets its
        // highlight back if it is still a quest item.
        if (m_HighlightMaterial && IsQuestItem()) m_Image->SetMaterial(m_HighlightMaterial);
    }

    void ShowModel() {
        m_Model.InstantiateItem = ShopModel::Create(m_Model.Blueprint, m_SpawnPosition);
        if (m_Model.IsSpawned()) PlaceModel(*m_Model.InstantiateItem);
    }

    void DestroyBlueprint_Internal() override {
        m_TextLoading->SetText("Destroyed");
        m_Image->Sceneling()->SetActive(false);
        // The image lets go of the sprite before the data behind it is cleared. Both kinds of data
        // are cleared, whichever was in use.
        m_Image->SetSprite({});
        m_Sprite.Clear();
        m_Model.Clear();
    }

    bool m_HasSprite = false;
    KeyloadsSpawnData<Record> m_Model;
    KeyloadsSpriteSpawnData<Record> m_Sprite;
};

}
