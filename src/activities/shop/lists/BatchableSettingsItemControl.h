/*
 * Joins the public face of a list entry to protected hooks that a derived class fills in. The list
 * calls Initialize once after making the entry, then LoadBlueprint and DestroyBlueprint as the
 * entry enters and leaves the load window, and a click ends in OnSelected.
 */
#pragma once
#include "activities/shop/rows/IBatchableControl.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace engine {
class RectTransform;
}

namespace App {

class QuestManager;
class SettingsItem;

/// The base of an entry of a lazily filled list of settings records.
class BatchableSettingsItemControl : public engine::Component, public IBatchableControl, public engine::IPointerClick {
    ENGINE_TYPE(BatchableSettingsItemControl)
public:
    using Callback = std::function<void(const engine::Ref<BatchableSettingsItemControl>&)>;

    void Initialize(const engine::Ref<App::SettingsItem>& settingsItem, const engine::Ref<QuestManager>& questManager,
                    const engine::Held<engine::Material>& highlightMaterial);

    engine::Ref<KeyloadsSpawnDataBase> SpawnDataBase() override { return GetSpawnData(); }
    engine::Ref<KeyloadsSpriteSpawnDataBase> SpriteSpawnData() override { return GetKeyloadsSpriteSpawnData(); }
    void LoadBlueprint() override { LoadBlueprint_Internal(); }
    void DestroyBlueprint() override { DestroyBlueprint_Internal(); }
    void SetActiveFrame(bool) override {}
    void OnPointerClick(const engine::PointerEvent& event) override { OnPointerClick_Internal(event); }

    const engine::Ref<App::SettingsItem>& SettingsItem() const { return m_SettingsItem; }
    const engine::Ref<engine::RectTransform>& RectFrame() const { return m_RectFrame; }
    bool IsSelected() const { return m_IsSelected; }
    virtual void SetIsSelected(bool isSelected) { m_IsSelected = isSelected; }
    // Asks the hook afresh at each call, while m_IsQuestItem keeps the answer from Initialize.
    bool IsQuestItem() const { return IsQuestItem_Internal(); }

    Callback OnSelected; ///< set by the list

protected:
    // May be null, as when the entry shows a picture in place of a model.
    virtual engine::Ref<KeyloadsSpawnDataBase> GetSpawnData() = 0;
    virtual engine::Ref<KeyloadsSpriteSpawnDataBase> GetKeyloadsSpriteSpawnData() = 0;
    // Runs inside Initialize when the record, the quest manager and the frame are set, but before
    // m_IsQuestItem and m_HighlightMaterial are.
    virtual void Initialize_Internal() = 0;
    /// Called again and again: returns at once while the asset is loaded or loading.
    virtual void LoadBlueprint_Internal() = 0;
    // Must leave the entry fit for another load: the list keeps the control and calls
    // LoadBlueprint on it again when it is scrolled back.
    virtual void DestroyBlueprint_Internal() = 0;
    virtual bool IsQuestItem_Internal() const { return false; }
    virtual void OnPointerClick_Internal(const engine::PointerEvent& event);

    bool m_IsSelected = false;
    engine::Ref<QuestManager> m_QuestManager; ///< missing in scenes without quests
    bool m_IsQuestItem = false;
    engine::Held<engine::Material> m_HighlightMaterial; ///< may be missing

private:
    engine::Ref<App::SettingsItem> m_SettingsItem;
    engine::Ref<engine::RectTransform> m_RectFrame;
};

}
