#pragma once
#include "engine/audio/AudioSource.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

/// On the siren object of a service vehicle, which sounds and flashes while it is active.
class SireneController final : public VehicleComponent {
    ENGINE_TYPE(SireneController)
public:
    /// Also while the whole vehicle is inactive.
    bool Running() const { return Sceneling()->IsActiveSelf(); }
    /// With a random clip.
    void Run();
    void Stop() { Sceneling()->SetActive(false); }

private:
    void OnInitialize() override { audioSource = FindComponent<engine::AudioSource>(); }

    engine::List<engine::Held<engine::AudioClip>> clips; ///< without any the source keeps its own
    engine::Ref<engine::AudioSource> audioSource;
};

}
