/*
 * Picks one of `count` consecutive text IDs and sends its localized text to the screen. For
 * {84118, 3} the choices are 84118, 84119 and 84120, and Speech::TakeNext chooses among them.
 */
#include "activities/money/minigames/LastWords.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/Speech.h"

namespace App {

int LastWords::Pick() const {
    std::vector<int> texts(static_cast<size_t>(count));
    std::iota(texts.begin(), texts.end(), firstTextID);
    return Speech::TakeNext(texts);
}

void LastWords::Say(const engine::Payload& sender) const { Say(sender, Pick()); }

void LastWords::Say(const engine::Payload& sender, int textID) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, sender, LocalizationManager::GetLocalizedText(textID));
}

}
