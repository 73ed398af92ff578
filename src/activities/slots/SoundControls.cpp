/*
 * Connects the volume buttons and the sound and music switches to SlotSoundController. Clicks go
 * to the controller, which clamps, stores and applies the setting, and the widgets then show what
 * it reports. The volume bar follows ChangeVolumeEvent, while the settings popup and the switch
 * buttons redraw themselves after their own clicks. The controller's Instance has to exist before
 * any of them reads it.
 */
#include "activities/slots/SoundMaster.h"
#include "activities/slots/lobby/Sliders.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"

namespace App::Slots {

namespace {

// Moves the volume by a tenth; SetVolume clamps it, so a step up from 1 stays at 1.
void StepVolume(int direction) {
    const auto sound = SlotSoundController::Instance;
    sound->SetVolume(sound->Volume() + 0.1f * float(direction));
}

}

/// A plus and a minus button around a bar.
class VolumeController final : public engine::Component {
    ENGINE_TYPE(VolumeController)
    void OnFirstFrame() override {
        if (!barSlider) return;
        // The event tells the bar about later changes, so the present volume has to be set by hand
        // first.
        barSlider->SetFillAmount(SlotSoundController::Instance->Volume());
        SlotSoundController::Instance->ChangeVolumeEvent.Add(barSlider.Get(), &ProgressBarSlider::SetFillAmount);
    }
    void VolumePlusButton_Click() { StepVolume(1); }
    void VolumeMinusButton_Click() { StepVolume(-1); }

    Ref<ProgressBarSlider> barSlider;
};

/// The popup with the volume row.
class SettingsMenuController final : public PopUpsController {
    ENGINE_TYPE(SettingsMenuController)
    void SoundPlusButton_Click() {
        StepVolume(1);
        RefreshWindow();
    }
    void SoundMinusButton_Click() {
        StepVolume(-1);
        RefreshWindow();
    }
    void RefreshWindow() override {
        // Rounds because repeated steps of 0.1 are inexact in float: with 10 pictures a volume of
        // 0.6999 still lights 7, where cutting off would light 6. In the default rounding mode a
        // half goes to the even number, so 2.5 lights 2.
        const int lit = int(std::nearbyint(SlotSoundController::Instance->Volume() * float(volume.Count())));
        for (int i = 0; i < volume.Count(); ++i) SetShown(volume[size_t(i)], i < lit);
    }

    List<Picture> volume;
};

enum class SoundMusic { Sound, Music };

/// Switches the sound or the music, and shows whether it is on.
class GUIMusicSoundButtonBehavior final : public engine::Component {
    ENGINE_TYPE(GUIMusicSoundButtonBehavior)
    void OnObjectCreated() override {
        FindComponent<engine::Button>()->Clicked().Add(this, &GUIMusicSoundButtonBehavior::Toggle);
        // Reads the controller while this object is being created, so the controller has to be
        // created earlier.
        Redraw();
    }
    bool IsOn() const {
        const auto sound = SlotSoundController::Instance;
        return soundOrMusic == SoundMusic::Music ? sound->MusicOn() : sound->SoundOn();
    }
    // Both setters take the opposite of the present state. SetMusic also starts the music or fades
    // it out, while SetSound leaves clips that are already playing alone.
    void Toggle() {
        if (soundOrMusic == SoundMusic::Music)
            SlotSoundController::Instance->SetMusic(!IsOn());
        else
            SlotSoundController::Instance->SetSound(!IsOn());
        // The controller raises no event for these two switches, so the button has to redraw
        // itself.
        Redraw();
    }
    void Redraw() {
        // Without an on sprite the button keeps the image it has, instead of having it replaced by
        // an empty one.
        if (buttonSpriteOn) SetImageSprite(FindComponent<engine::Image>(), IsOn() ? buttonSpriteOn : buttonSpriteOff);
        SetImageSprite(iconOnOff, IsOn() ? iconSpriteOn : iconSpriteOff);
        if (textOnOff) textOnOff->SetText(LocalizationManager::GetLocalizedText(IsOn() ? textOn : textOff));
    }

    SoundMusic soundOrMusic = SoundMusic::Sound;
    Picture iconOnOff; ///< may be missing
    Label textOnOff;   ///< may be missing
    SpriteAsset buttonSpriteOn, buttonSpriteOff, iconSpriteOn, iconSpriteOff;
    int textOn = 0, textOff = 0; ///< text ids
};

}

ENGINE_DESCRIBE(App::Slots::VolumeController) {
    ENGINE_FIELD(barSlider);
    type.Operation("VolumePlusButton_Click", &App::Slots::VolumeController::VolumePlusButton_Click);
    type.Operation("VolumeMinusButton_Click", &App::Slots::VolumeController::VolumeMinusButton_Click);
}
ENGINE_DESCRIBE(App::Slots::SettingsMenuController) {
    ENGINE_FIELD(volume);
    type.Operation("SoundPlusButton_Click", &App::Slots::SettingsMenuController::SoundPlusButton_Click);
    type.Operation("SoundMinusButton_Click", &App::Slots::SettingsMenuController::SoundMinusButton_Click);
}
// The numbers have to match the enumerators of SoundMusic, where Sound comes first and is 0.
ENGINE_DESCRIBE_ENUM(App::Slots::SoundMusic) { type.values = {{"Sound", 0}, {"Music", 1}}; }
ENGINE_DESCRIBE(App::Slots::GUIMusicSoundButtonBehavior) {
    ENGINE_FIELD(soundOrMusic);
    ENGINE_FIELD(iconOnOff);
    ENGINE_FIELD(textOnOff);
    ENGINE_FIELD(buttonSpriteOn);
    ENGINE_FIELD(buttonSpriteOff);
    ENGINE_FIELD(iconSpriteOn);
    ENGINE_FIELD(iconSpriteOff);
    ENGINE_FIELD(textOn);
    ENGINE_FIELD(textOff);
}
