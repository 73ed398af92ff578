/*
 * Puts an agent into a random choking animation and leaves pain clips on the object of his
 * animator handler, where DeadlyFitBehaviour finds them for its cries. The overload for objects
 * looks up the agent and passes him on.
 */
#include "world/abilities/effects/ChokeHelper.h"
#include "engine/math/Random.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::AudioClipsChokeContainer) { ENGINE_FIELD(clips); }

namespace App {

using engine::Ref;

void ChokeHelper::StartChoke(const Ref<Agent>& agent, const Clips& painFemale, const Clips& painMale) {
    const auto handler = agent ? agent->GetAgentComponent<PlayerAnimatorHandler>() : nullptr;
    if (!handler) return;
    // Must be read before SetChoke overwrites it: somebody already choking adds no progress to the
    // challenge.
    if (handler->Choke() == 0)
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, {}, ChallengeType::KillPeopleWithPigGun);
    handler->SetChoke(engine::Random::Range(101, 108));
    // Added once, so a later choke keeps the clips of the first. An agent without settings gets
    // the male ones.
    if (!handler->FindComponent<AudioClipsChokeContainer>()) {
        const bool isFemale = agent->Settings() && agent->Settings()->Sex() == Sex::Female;
        handler->Sceneling()->AddComponent<AudioClipsChokeContainer>()->clips = isFemale ? painFemale : painMale;
    }
    AgentExtensions::SetRagdollStandUpTimer(agent, 0.1f);
}

void ChokeHelper::StartChoke(const Ref<engine::Sceneling>& object, const Clips& painFemale, const Clips& painMale) {
    if (object) StartChoke(object->FindInParents<Agent>(), painFemale, painMale);
}

}
