/*
 * Keeps the pressed toggles in the order of their pressing and derives both the bet multiplier and
 * the list of held reels from them. Each click updates that list first, then the texts and the
 * listeners.
 */
#include "activities/slots/machine/HoldFeature.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::HoldFeature) {
    ENGINE_FIELD(holdButtons);
    ENGINE_FIELD(m_MultiplierTexts);
    ENGINE_FIELD(maxHold);
    ENGINE_FIELD(betMultiplier_1);
    ENGINE_FIELD(betMultiplier_2);
    ENGINE_FIELD(betMultiplier_3);
    ENGINE_FIELD(betMultiplier_4);
}

namespace App::Slots {

void HoldFeature::OnFirstFrame() {
    for (const auto& button : holdButtons) button->clickEventAction.Add(this, &HoldFeature::ClickEvenHandler);
}

int HoldFeature::GetMultiplier() const {
    // Indexed by the number of held reels: none gives 1, and more than four count as four. The
    // result is at least 1, whatever the fields hold.
    const int byCount[] = {1, betMultiplier_1, betMultiplier_2, betMultiplier_3, betMultiplier_4};
    return std::max(byCount[std::min(m_Held.Count(), 4)], 1);
}

List<bool> HoldFeature::GetHoldReels() const {
    List<bool> holdReels;
    for (const auto& button : holdButtons) holdReels.Add(m_Held.Contains(button));
    return holdReels;
}

void HoldFeature::ClickEvenHandler(const Ref<SceneButton>& button) {
    m_Held.Remove(button);
    if (button->Pressed()) m_Held.Add(button);
    // With a limit of two and A and B held, pressing C releases A and leaves B and C.
    if (m_Held.Count() > maxHold) {
        m_Held.First()->Release();
        m_Held.RemoveAt(0);
    }
    for (const Label& text : m_MultiplierTexts) SetTextString(text, "x" + std::to_string(GetMultiplier()));
    ChangeBetMultiplierEvent.Raise(GetMultiplier());
}

}
