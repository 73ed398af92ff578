#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// Wind and tyres, louder and higher the faster the hero drives: in town he hears the tyres, on the highway the wind.
class DrivingNoise final : public engine::Component {
    ENGINE_TYPE(DrivingNoise)
private:
    void OnFrame(float) override {
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto hero = director ? director->Player() : nullptr;
        const auto vehicle = hero ? hero->GetVehicle() : nullptr;
        const auto body = vehicle ? vehicle->Rigidbody() : nullptr;
        const float speed = body ? body->Velocity().Length() : 0; // metres a second
        const bool rolls = vehicle && std::ranges::any_of(vehicle->AllWheelColliders,
                                                          [](const auto& wheel) { return wheel->IsGrounded(); });
        Play(*m_Wind, engine::InverseLerp(9, 45, speed), 0.85f, 0.6f, 1.3f);
        Play(*m_Tyres, rolls ? engine::InverseLerp(1, m_Fast, speed) : 0, 0.4f, 0.6f, 1.4f);
    }

    static void Play(engine::AudioSource& source, float share, float loudest, float lowest, float highest) {
        source.SetVolume(loudest * share);
        source.SetPitch(engine::Lerp(lowest, highest, share));
    }

    engine::Ref<engine::AudioSource> m_Wind, m_Tyres;
    float m_Fast = 30; ///< metres a second at which the tyres are at their loudest
};

}

ENGINE_DESCRIBE(App::DrivingNoise) {
    ENGINE_FIELD(m_Wind);
    ENGINE_FIELD(m_Tyres);
    ENGINE_FIELD(m_Fast);
}
