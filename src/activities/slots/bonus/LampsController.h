#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

enum class LampsFlash { Random, All, Sequence, NoneEnabled, NoneDisabled };

/// Plays a pattern on the images below it, by fading a lit copy over each.
class LampsController final : public engine::Component {
    ENGINE_TYPE(LampsController)
public:
    /// Fades a lamp in and out over about so many seconds, unless it is lit.
    void EnableLamp(int index, float time);
    void EnableAll() { SetAll(true); }
    void DisableAll() { SetAll(false); }

    LampsFlash lampFlash = LampsFlash::Random;

private:
    void OnFirstFrame() override;
    Runlet Flash();
    void SetAll(bool isOn);

    SpriteAsset lampOn;
    List<Picture> lampsOn;
    int enabledCount = 0;
};

}
