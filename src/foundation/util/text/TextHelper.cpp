/*
 * Shows a text by its id, either through the `LocalizedText` found from the text or by writing the
 * finished string directly.
 */
#include "foundation/util/text/TextHelper.h"
#include "engine/core/Text.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/localization/LocalizedText.h"

namespace App {

void TextHelper::SetText(const engine::Ref<engine::Text>& text, int textID, bool isUpperCase,
                         const std::string& addCustomText) {
    if (!text) return;
    if (const auto localized = text->FindComponent<LocalizedText>()) {
        if (addCustomText.empty()) {
            localized->SetTextID(textID);
            localized->SetIsUpperCase(isUpperCase);
            // An earlier call with an own text may have switched it off.
            localized->SetEnabled(true);
            localized->GetDisplayTextUpdate();
            return;
        }
        localized->SetEnabled(false);
    }
    std::string shown = LocalizationManager::Instance().GetTextWithReplacedNewLine(textID);
    // The space only separates two parts: "Level" and "3" give "Level 3", while an empty first
    // part gives "3".
    if (!addCustomText.empty()) shown += (shown.empty() ? "" : " ") + addCustomText;
    text->SetText(isUpperCase ? engine::ToUpper(shown) : shown);
}

}
