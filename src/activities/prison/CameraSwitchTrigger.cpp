/*
 * Switches to another camera when a suitable fighter walks into the trigger outside a fight. The
 * tag test comes first and looks at the collider's own object; the fighter is then searched for
 * among its parents.
 */
#include "activities/prison/CameraSwitchTrigger.h"
#include "activities/prison/PrisonFightManager.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/camera/CameraAnimations.h"

ENGINE_DESCRIBE(App::CameraSwitchTrigger) {
    ENGINE_FIELD(TargetInitiatorTags);
    ENGINE_FIELD(NextCamera);
    ENGINE_FIELD(IgnorePlayer);
}

namespace App {

// The manager is optional here. Without one, the trigger acts as if no fight were on.
void CameraSwitchTrigger::OnObjectCreated() { prisonFightManager = ServiceLocator::Get<PrisonFightManager>(false); }

void CameraSwitchTrigger::OnTriggerEnter(const engine::Ref<engine::Collider>& collider) {
    if ((prisonFightManager && prisonFightManager->IsFighting) ||
        !TargetInitiatorTags.Contains(collider->Sceneling()->Tag()))
        return;
    const auto fighter = collider->FindInParents<BaseFighter>();
    if (!fighter || fighter->SecondaryFighter || (IgnorePlayer && fighter.As<PlayerFighter>())) return;
    // Sent before Play, so that the message cannot stop the new camera too. Without a NextCamera,
    // the message is all that happens.
    ServiceLocator::SendMessage(MessageID::GameEvents::StopAllCamerasAnimations, this);
    if (NextCamera) NextCamera->Play();
}

}
