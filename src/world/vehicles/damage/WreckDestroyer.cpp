/*
 * Gives a wreck a fixed lifetime and then removes it. Enabling restarts the timer and the burning
 * flag, so a reused wreck gets its full time again; the frames that follow put out the fire once,
 * fade the object, and finally despawn or destroy it. A second component, for vehicles,
 * deactivates one that is too far from the player.
 */
#include "world/vehicles/damage/WreckDestroyer.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/abilities/effects/BalloonController.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/VehicleExplosion.h"

namespace App {

void WreckDestroyer::OnObjectEnabled() {
    timer.Run(45);
    m_IsBurning = true;
}

void WreckDestroyer::OnFrame(float) {
    if (!timer.Done()) {
        const float left = timer.GetRemainingTime();
        // Runs once, about 41 seconds in; the flag keeps the fire from being put out again on
        // later frames.
        if (m_IsBurning && left < VehicleExplosion::BurnOutTime) {
            m_IsBurning = false;
            Veil::Extinguish(Sceneling());
        }
        return m_Veil.Show(Sceneling(), left / Veil::DepartureTime);
    }
    // A complete vehicle leaves through its own Despawn and is not destroyed here.
    if (const auto vehicle = FindComponent<VehicleComponents>()) return vehicle->Despawn();
    if (const auto balloon = FindComponent<BalloonController>()) balloon->ResetStates();
    Sceneling()->Destroy();
}

void WreckDestroyer::AddForceVehicle(float power) {
    const auto player = engine::Scenes::FindByTag(Tags::Player);
    const auto body = FindComponent<engine::Body>();
    if (player && body) body->AddForce(player->Forward() * power, engine::Push::Impulse);
}

namespace Vehicles {

/// Hides its vehicle far from the player. Templates should use `DestroySceneling`: any with this one is reported.
class Destroy final : public UpdatableVehicleComponent {
    ENGINE_TYPE(Destroy)
public:
    void SetClearDistance(int value) { clearDistance = value; }

private:
    void OnInitialize() override {
        engine::Log::Error("Oh really? [Destroy] Component exists somewhere...owner is: [{0}]", Sceneling()->Name());
    }

    void OnUpdate(float deltaTime) override {
        const auto player = gameplayDirector->Player();
        // Without a player the test ends before the subtraction, so the countdown pauses.
        if (!player || (interval -= deltaTime) > 0) return;
        interval = 1;
        if (Distance(player->Position(), Position()) > float(clearDistance)) vehicle->SetActive(false);
    }

    int clearDistance = 100; ///< metres
    float interval = 1;      ///< seconds until the next test
};

}
}

ENGINE_DESCRIBE(App::WreckDestroyer) {}
ENGINE_DESCRIBE(App::Vehicles::Destroy) { ENGINE_FIELD(clearDistance); }
