/*
 * Describes the duration to the engine and turns it into localized text, either with all four
 * parts or with only those that count.
 */
#include "foundation/records/BoringContract.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"

ENGINE_DESCRIBE(App::BoringContract) { ENGINE_FIELD(seconds); }

namespace App {

std::string BoringContract::remainingTimeText() const {
    const auto [days, hours, minutes, rest] = remainingTime();
    return engine::Format(LocalizationManager::GetLocalizedText(10008), days, hours, minutes, rest);
}

std::string BoringContract::simplifiedTimeText() const {
    std::string text;
    // Counts down in step with the parts: 10014 days, 10013 hours, 10012 minutes, 10011 seconds.
    int textID = 10014; // days; hours, minutes and seconds stand below
    for (const int part : remainingTime()) {
        if (part != 0) text += " " + engine::Format(LocalizationManager::GetLocalizedText(textID), part);
        // Runs for a skipped part too, or the later parts would get the wrong unit. 3605 seconds
        // give hours with 10013 and seconds with 10011.
        --textID;
    }
    // Starts with a blank unless every part was zero; then it is empty.
    return text;
}

}
