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
        const auto director = frontend ? frontend->GameplayDirector() : nullptr;
        const auto crimes = director ? director->GetManager<CrimeManager>() : nullptr;
        const float progress = crimes && director->Player() ? crimes->ArrestProgress() : 0;
        if (const bool isShown = progress > 0; isShown != m_Content->IsActiveSelf()) {
            m_Content->SetActive(isShown);
            if (isShown) Explain(*director->Player());
        }
        constexpr float Patience = 1; // seconds
        m_HeldUpFor = progress > 0 && ArrestWarning::IsOnThePedals(*director->Player()) ? m_HeldUpFor + deltaTime : 0;
        if (m_HeldUpFor > Patience) m_Text->SetText(LocalizationManager::GetLocalizedText(BoxedIn));
        m_Bar->SetProgress(progress);
        const double phase = std::fmod(engine::Time::Now(), Beat);
        m_Text->SetTint(phase < Beat / 2 ? engine::Color::White : Alarm);
    }

    void Explain(const PlayerAgent& hero) {
        const auto vehicle = hero.GetVehicle();
        const bool hasPedals = vehicle && !vehicle->IsStreetVehicle();
        m_Text->SetText(LocalizationManager::GetLocalizedText(hasPedals ? DriveOff : vehicle ? RideOn : RunOrStrike));
        m_PadKey->SetInputActionName(hasPedals ? "Plus" : "Joystick");
        CameraSounds::Play(m_Alarm);
    }

    static constexpr int DriveOff = 4252, RunOrStrike = 4253, RideOn = 4254, BoxedIn = 4255; // texts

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
