#include "activities/money/minigames/LastWords.h"

#include "engine/math/Random.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

namespace App {

int LastWords::Pick() const {
    static int last = 0;
    int textID = firstTextID + engine::Random::Range(0, count);
    if (textID == last) textID = firstTextID + (textID - firstTextID + 1) % count;
    return last = textID;
}

void LastWords::Say(const engine::Payload& sender) const { Say(sender, Pick()); }

void LastWords::Say(const engine::Payload& sender, int textID) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, sender, LocalizationManager::GetLocalizedText(textID));
}

}
