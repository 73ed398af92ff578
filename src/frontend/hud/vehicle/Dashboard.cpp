#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/physics/Body.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/WheelDeformation.h"

namespace App {

using engine::Ref;

/// How fast the hero drives or flies, why he does not get on, and when he had better get out.
class Dashboard final : public engine::Component {
    ENGINE_TYPE(Dashboard)
private:
    void OnObjectEnabled() override { m_Interval.Stop(); }

    void OnFrame(float) override {
        constexpr float Interval = 0.15f; // seconds: figures that change faster cannot be read
        if (m_Interval.InProgress()) return;
        m_Interval.Run(Interval);
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto hero = director ? director->Player() : nullptr;
        const auto vehicle = hero ? hero->GetVehicle() : nullptr;
        const auto body = vehicle ? vehicle->Rigidbody() : nullptr;
        const float speed = body ? body->Velocity().Length() : 0;
        ShowSpeed(speed);
        if (m_Wind) Blow(speed);
        const auto isBurst = [](const auto& tyre) { return tyre && tyre->IsDeformated(); };
        const bool isFlat = vehicle && std::ranges::count_if(vehicle->wheelDeformations, isBurst) > 1; // one is no end
        Show(m_FlatTyres, isFlat);
        constexpr float Safe = 0.7f; // share of its health: the next heavy hit may bring it down
        const auto health = vehicle ? vehicle->Health() : nullptr;
        Show(m_BadlyHit, health && health->GetCurrentHealth() < Safe);
    }

    static void Show(const Ref<engine::Sceneling>& word, bool isShown) {
        if (word && word->IsActiveSelf() != isShown) word->SetActive(isShown);
    }

    void ShowSpeed(float speed) {
        constexpr int SpeedText = 76062;
        constexpr float PerHour = 3.6f; // km/h for each metre a second
        const int shown = int(std::lround(speed * PerHour));
        if (std::exchange(m_Shown, shown) != shown)
            m_Speed->SetText(engine::Format(LocalizationManager::GetLocalizedText(SpeedText), shown));
    }

    void Blow(float speed) const {
        constexpr float From = 9, To = 28, Loudest = 0.45f, Pitch = 0.6f; // metres a second
        const float share = engine::InverseLerp(From, To, speed);
        m_Wind->SetVolume(Loudest * share);
        m_Wind->SetPitch(engine::Lerp(Pitch, 1, share));
    }

    Ref<engine::Text> m_Speed;
    Ref<engine::AudioSource> m_Wind;    ///< may be missing: aircraft have one of their own
    Ref<engine::Sceneling> m_FlatTyres; ///< may be missing
    Ref<engine::Sceneling> m_BadlyHit;  ///< only aircraft have it
    DurationTimer m_Interval{TimeType::Unscaled};
    int m_Shown = -1; ///< km/h
};

}

ENGINE_DESCRIBE(App::Dashboard) {
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_Wind);
    ENGINE_FIELD(m_FlatTyres);
    ENGINE_FIELD(m_BadlyHit);
}
