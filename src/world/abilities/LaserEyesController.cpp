/*
 * Fires a laser at the virtual target while the attack button is held and the energy lasts. Each
 * late frame reads the button, switches the beam on or off through zapniOci or vypniOci, and then
 * moves the hand pose towards the result. ociZaply tells whether the laser is on, while min
 * remembers that the energy ran dry and keeps it off until enough is back. The work is ordered
 * ahead of the beam, which thus casts its ray from the new aim.
 */
#include "world/abilities/LaserEyesController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/abilities/powers/AbilityBeam.h"
#include "world/ai/AIScanner.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/ClimbController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/RopeController.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::LaserEyesController) {
    ENGINE_FIELD(laserFiresFromHand);
    ENGINE_FIELD(laser);
    ENGINE_FIELD(partiklyObj);
    type.Operation("partikly", &LaserEyesController::partikly);
    type.Operation("vypniPartikly", &LaserEyesController::vypniPartikly);
    type.Order(engine::Hook::LateFrame, -5); // before the laser casts its ray
}

namespace App {

constexpr float LaserHandSpeed = 7;                     ///< layer weight per second
// Two thresholds keep the laser from flickering at the edge: at 0.04 it goes out, at 0.1 it stays
// out though the button is held, and from 0.2 it may fire again.
constexpr float DryEnergy = 0.05f, RestedEnergy = 0.2f; ///< 0..1

void LaserEyesController::OnInitialize(const engine::Ref<Agent>& agent) {
    PlayerAgentComponent::OnInitialize(agent);
    input = ServiceLocator::GetInput();
    // The beam is set up before the laser is switched off for the start.
    if (const auto beam = laser->FindInChildren<Beam>(true)) beam->Initialize(agent, {});
    vypniOci();
}

void LaserEyesController::OnLateFrame(float deltaTime) {
    if (!isSpawned) return;
    if (!Owner()->PlayerController()->Controlled()) {
        vypniOci();
        // Without control the hand drops at once instead of fading.
        return SetHandWeight(0);
    }
    if (input->Attack.GetButton())
        zapniOci(deltaTime);
    else
        vypniOci();
    if (ociZaply)
        *AIScanner::LastNoiseTime = float(engine::Time::Now());
    else if (Owner()->EnergyManager()->GetCurrentEnergy() >= RestedEnergy)
        min = true;
    // At 7 per second a full change from 0 to 1 takes about 0.14 seconds.
    SetHandWeight(engine::MoveTowards(Owner()->PlayerAnimatorHandler()->LaserHandLayerWeight(), ociZaply ? 1 : 0,
                                      LaserHandSpeed * deltaTime));
}

void LaserEyesController::SetHandWeight(float weight) {
    if (!laserFiresFromHand) return;
    Owner()->PlayerAnimatorHandler()->SetLaserHandLayerWeight(weight);
    Owner()->PlayerAnimatorHandler()->SetIdleBlend(weight);
}

void LaserEyesController::zapniOci(float deltaTime) {
    const PlayerAgent& hero = *Owner();
    // A hero without such a mode has a null reference here, which counts as not running.
    const auto isOn = [](const auto& mode) { return mode && mode->Running(); };
    if (hero.PlayerController()->UseVehicle() || isOn(hero.ClimbController()) || isOn(hero.RopeController()))
        return vypniOci();
    // Only the clearing happens here; OnLateFrame sets min again, and only in a frame in which the
    // laser is off.
    if (hero.EnergyManager()->GetCurrentEnergy() < DryEnergy) min = false;
    if (!min || !hero.IsAlive() || AgentExtensions::IsRagdolled(Owner())) return vypniOci();

    hero.EnergyManager()->ConsumeLaserEnergy(deltaTime);
    const engine::Vector3 target = gameplayDirector->VirtualTarget()->Sceneling()->Position();
    // A target straight above or below leaves no horizontal direction, and he keeps his facing.
    // The turn comes before the laser is aimed, since a later one would swing a laser that is
    // attached to him off the target.
    if (const engine::Vector3 way = (target - Position()).Flat(); way != engine::Vector3::Zero)
        Sceneling()->SetForward(way);
    laser->LookAt(target);
    ociZaply = true;
    laser->SetActive(true);
    // This runs every frame while he fires, so the sound is started only when it is not playing
    // yet.
    if (const auto sound = laser->FindComponent<engine::AudioSource>(); sound && !sound->IsPlaying()) sound->Play();
}

void LaserEyesController::vypniOci() {
    ociZaply = false;
    laser->SetActive(false);
}

}
