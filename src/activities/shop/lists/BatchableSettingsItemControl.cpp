/*
 * Ties an entry to its record and turns a click into a selection: the entry marks itself first and
 * then tells the list through OnSelected.
 */
#include "activities/shop/lists/BatchableSettingsItemControl.h"

#include "engine/core/Describe.h"
#include "engine/ui/RectTransform.h"

ENGINE_DESCRIBE(App::BatchableSettingsItemControl) {}

namespace App {

void BatchableSettingsItemControl::Initialize(const engine::Ref<App::SettingsItem>& settingsItem,
                                              const engine::Ref<QuestManager>& questManager,
                                              const engine::Held<engine::Material>& highlightMaterial) {
    m_QuestManager = questManager;
    m_SettingsItem = settingsItem;
    m_RectFrame = FindComponent<engine::RectTransform>();
    Initialize_Internal();
    m_IsQuestItem = IsQuestItem_Internal();
    m_HighlightMaterial = highlightMaterial;
}

void BatchableSettingsItemControl::OnPointerClick_Internal(const engine::PointerEvent&) {
    SetIsSelected(true);
    // Called through a copy, because the handler may lead to the list's Clear, which empties
    // OnSelected while the call is still running.
    if (const Callback callback = OnSelected) callback(this);
}

}
