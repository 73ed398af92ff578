/*
 * Switches camera animations when a suitable fighter enters the trigger: running ones are told to
 * stop, then the next one plays.
 */
#include "player/camera/CameraSwitchTrigger.h"
#include "activities/side/prison/PrisonFightManager.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "player/camera/CameraAnimations.h"

ENGINE_DESCRIBE(App::CameraSwitchTrigger) {
    ENGINE_FIELD(TargetInitiatorTags);
    ENGINE_FIELD(NextCamera);
    ENGINE_FIELD(IgnorePlayer);
}

namespace App {

void CameraSwitchTrigger::OnObjectCreated() { prisonFightManager = ServiceLocator::Get<PrisonFightManager>(false); }

void CameraSwitchTrigger::OnTriggerEnter(const engine::Ref<engine::Collider>& collider) {
    // A running prison fight blocks the trigger altogether; the manager may be absent, and then
    // only the tag counts.
    if ((prisonFightManager && prisonFightManager->IsFighting) ||
        !TargetInitiatorTags.Contains(collider->Sceneling()->Tag()))
        return;
    const auto fighter = collider->FindInParents<BaseFighter>();
    if (!fighter || fighter->SecondaryFighter || (IgnorePlayer && fighter.As<PlayerFighter>())) return;
    // Sent before Play, so the stop comes ahead of the new animation. It goes out even without a
    // NextCamera.
    ServiceLocator::SendMessage(MessageID::GameEvents::StopAllCamerasAnimations, this);
    if (NextCamera) NextCamera->Play();
}

}
