/*
 * Works out what a text element shows and writes it there. The source text is chosen by id, filled
 * with the display value, passed through ReplaceNewLines and put into upper case if asked. The
 * reload functions run this same update on the components found below the scene roots.
 */
#include "foundation/app/localization/LocalizedText.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"

ENGINE_DESCRIBE(App::LocalizedText) {
    ENGINE_FIELD(m_TextID);
    ENGINE_FIELD(m_IsUpperCase);
    ENGINE_FIELD(tmpText);
}

namespace App {

void LocalizedText::ReloadAll() {
    for (const auto& scene : engine::Scenes::All())
        for (const auto& root : scene->Roots()) ReloadAllBelow(root);
}

void LocalizedText::ReloadAllBelow(const engine::Ref<engine::Sceneling>& root) {
    engine::List<engine::Ref<LocalizedText>> texts;
    root->FindAllInChildren(texts, true);
    for (const auto& text : texts) text->ReloadText();
}

void LocalizedText::GetDisplayTextUpdate() {
    if (!tmpText) tmpText = FindComponent<engine::Text>();
    if (!tmpText) return;
    // Must come before SetText. On the first run m_ShownText is still empty, so any text already
    // on the element is kept as its own.
    if (tmpText->GetText() != m_ShownText) m_OwnText = tmpText->GetText(); // somebody else wrote it
    const std::string& text = m_TextID ? LocalizationManager::GetLocalizedText(m_TextID) : m_OwnText;
    m_DisplayText = LocalizationManager::ReplaceNewLines(
        m_DisplayTextValue.empty() ? text : engine::Format(text, m_DisplayTextValue));
    m_ShownText = m_IsUpperCase ? engine::ToUpper(m_DisplayText, engine::Culture::Fixed) : m_DisplayText;
    tmpText->SetText(m_ShownText);
}

}
