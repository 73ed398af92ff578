/*
 * Shows the progress of an arrest each frame with a blinking advice that fits what the hero is
 * doing. OnLateFrame reads the progress from the crime manager and hides everything when there is
 * none; otherwise it lets Explain choose the advice. Explain remembers the text it set last, so
 * text and pad key are touched only on a change.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/GUIBehaviour.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/input/hints/InputHelper.h"
#include "foundation/sound/CameraSounds.h"
#include "world/characters/PlayerAgent.h"
#include "world/crime/ArrestWarning.h"
#include "world/crime/CrimeManager.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// Fills while an officer arrests the hero, and says how to get out of it.
class ArrestBar final : public GUIBehaviour {
    ENGINE_TYPE(ArrestBar)
private:
    void OnObjectCreated() override { m_Content->SetActive(false); }

    void OnLateFrame(float deltaTime) override {
        constexpr double Beat = 0.5; // seconds
        constexpr engine::Color Alarm{1, 0.45f, 0.35f, 1};
        // Frontend, director, crime manager or hero may be missing; progress then counts as 0 and
        // the bar is hidden. Past the return below, director and player are thus known to exist.
        const auto director = frontend ? frontend->GameplayDirector() : nullptr;
        const auto crimes = director ? director->GetManager<CrimeManager>() : nullptr;
        const float progress = crimes && director->Player() ? crimes->ArrestProgress() : 0;
        const bool isShown = progress > 0;
        // Has to come before SetActive: the content is still hidden only on the first frame of an
        // arrest, so the alarm sounds once.
        if (isShown && !m_Content->IsActiveSelf()) CameraSounds::Play(m_Alarm);
        m_Content->SetActive(isShown);
        // Forgetting the text makes the next arrest set it afresh.
        if (!isShown) return void(m_TextID = 0);
        Explain(*director->Player(), deltaTime);
        m_Bar->SetProgress(progress);
        // White for the first quarter second, alarm colour for the second: at 12.3 s the phase is
        // 0.3, which gives the alarm colour.
        const double phase = std::fmod(engine::Time::Now(), Beat);
        m_Text->SetTint(phase < Beat / 2 ? engine::Color::White : Alarm);
    }

    void Explain(const PlayerAgent& hero, float deltaTime) {
        constexpr int DriveOff = 4252, RunOrStrike = 4253, RideOn = 4254, BoxedIn = 4255; // texts
        constexpr float Patience = 1;                                                     // seconds
        const auto vehicle = hero.GetVehicle();
        const bool hasPedals = vehicle && !vehicle->IsStreetVehicle();
        // Counts time on the pedals without a break; letting go sets it back to 0. With frames of
        // 0.25 s, four reach 1.0, which is not yet over Patience, and the fifth brings BoxedIn.
        m_HeldUpFor = hasPedals && ArrestWarning::IsOnThePedals(hero) ? m_HeldUpFor + deltaTime : 0;
        const int text = m_HeldUpFor > Patience ? BoxedIn : hasPedals ? DriveOff : vehicle ? RideOn : RunOrStrike;
        // The pad key needs no check of its own: DriveOff and BoxedIn occur only with pedals, the
        // other two only without, so a change of key comes with a change of text.
        if (std::exchange(m_TextID, text) == text) return;
        m_Text->SetText(LocalizationManager::GetLocalizedText(text));
        m_PadKey->SetInputActionName(hasPedals ? "Plus" : "Joystick");
    }

    int m_TextID = 0;      ///< that it shows
    float m_HeldUpFor = 0; ///< seconds
    engine::Ref<engine::Sceneling> m_Content;
    engine::Ref<ProgressBar> m_Bar;
    engine::Ref<engine::Text> m_Text;
    engine::Ref<InputHelper> m_PadKey;
    engine::Held<engine::AudioClip> m_Alarm;
};

}

ENGINE_DESCRIBE(App::ArrestBar) {
    ENGINE_FIELD(m_Content);
    ENGINE_FIELD(m_Bar);
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_PadKey);
    ENGINE_FIELD(m_Alarm);
}
