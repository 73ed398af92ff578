/*
 * Turns the speed of the hero's vehicle into the volume and pitch of a wind sound, once per frame.
 */
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// Louder and higher the faster the hero drives.
class DrivingWind final : public engine::Component {
    ENGINE_TYPE(DrivingWind)
private:
    void OnFrame(float) override {
        constexpr float From = 9, To = 28, Loudest = 0.45f, Pitch = 0.6f; // metres a second
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto hero = director ? director->Player() : nullptr;
        const auto vehicle = hero ? hero->GetVehicle() : nullptr;
        const auto body = vehicle ? vehicle->Rigidbody() : nullptr;
        // Without a vehicle or body the speed counts as 0. At 18.5 metres a second the share is
        // (18.5 - 9) / (28 - 9) = 0.5, which gives a volume of 0.225 and a pitch of 0.8.
        const float share = engine::InverseLerp(From, To, body ? body->Velocity().Length() : 0);
        m_Wind->SetVolume(Loudest * share);
        m_Wind->SetPitch(engine::Lerp(Pitch, 1, share));
    }

    engine::Ref<engine::AudioSource> m_Wind;
};

}

ENGINE_DESCRIBE(App::DrivingWind) { ENGINE_FIELD(m_Wind); }
