#pragma once
#include "activities/slots/TouchPad.h"

namespace App::Slots {

/// One toggle under each reel that keeps it still, for a higher bet.
class HoldFeature final : public engine::Component {
    ENGINE_TYPE(HoldFeature)
public:
    int Length() const { return holdButtons.Count(); }
    int GetMultiplier() const;
    List<bool> GetHoldReels() const;

    Event<int> ChangeBetMultiplierEvent;

private:
    void OnFirstFrame() override;
    void ClickEvenHandler(const Ref<SceneButton>& button);

    List<Ref<SceneButton>> holdButtons;
    List<Label> m_MultiplierTexts;
    int maxHold = 2;
    int betMultiplier_1 = 2, betMultiplier_2 = 4, betMultiplier_3 = 6, betMultiplier_4 = 8; ///< by held reels
    List<Ref<SceneButton>> m_Held;                                                          ///< the longest held first
};

}
