/*
 * Turns a worn exoskeleton into a character mode of the hero. SetExoskeleton has the factory
 * choose a manager by the exoskeleton's concrete type and initializes it with the hero and the
 * exoskeleton; the controller then passes mode calls and ticks on to that manager. The hero's
 * death leads back out through the exoskeletons component, which unequips.
 */
#include "world/abilities/exoskeletons/ExoskeletonController.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/exoskeletons/ExoskeletonRoboHands.h"
#include "world/abilities/exoskeletons/ExoskeletonTentacles.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/HumanAgent.h"
#include "world/player/CharacterModesHandler.h"

ENGINE_DESCRIBE(App::ExoskeletonController) {}

namespace App {

using engine::Ref;

// The references are stored before OnInitialize, because derived managers read them there, for
// example to search m_ExoskeletonBase for its animator handler. The initialized flag comes last,
// so the default OnCanUpdate stays false until the hook has finished.
void ExoskeletonManagerBase::Initialize(const Ref<HumanAgent>& humanAgent, const Ref<ExoskeletonBase>& exoskeleton) {
    m_HumanAgent = humanAgent;
    m_GameplayDirector = humanAgent->GameplayDirector();
    m_ExoskeletonBase = exoskeleton;
    m_Input = ServiceLocator::GetInput();
    m_PlayerAnimatorHandler = humanAgent->PlayerAnimatorHandler();
    OnInitialize();
    m_IsInitialized = true;
}

bool ExoskeletonManagerBase::IsRunningAttack() const { return m_ExoskeletonBase && m_ExoskeletonBase->IsRunningAttack; }
const Ref<CharacterModesHandler>& ExoskeletonManagerBase::CharacterModesHandler() const {
    return m_HumanAgent->CharacterModesHandler();
}

// Driving is asked separately from the flag test; one running provider of the listed modes is
// enough to make the hero not free.
bool ExoskeletonManagerBase::IsHeroFree() const {
    using Mode = App::CharacterMode;
    const auto& modes = CharacterModesHandler();
    return !modes->IsRunningAnyVehicleDrivers() &&
           !modes->ContainsRunningProvidersFlags(Mode::Gun | Mode::Glide | Mode::Climb | Mode::Rope | Mode::Fly |
                                                 Mode::Swim);
}

std::unique_ptr<ExoskeletonManagerBase>
ExoskeletonControllerManagerFactory::GetControllerManager(const Ref<ExoskeletonBase>& exoskeleton) {
    if (exoskeleton.Is<ExoskeletonTentacles>()) return std::make_unique<ExoskeletonTentaclesControllerManager>();
    if (exoskeleton.Is<ExoskeletonRoboHands>()) return std::make_unique<ExoskeletonRoboHandsControllerManager>();
    return nullptr;
}

// A kind the factory does not know leaves the controller with no manager: its mode calls then do
// nothing and CharacterMode falls back to ExoskeletonDefault. Replacing a manager does not call
// Stop on the previous one.
void ExoskeletonController::SetExoskeleton(const Ref<ExoskeletonBase>& exoskeleton) {
    m_CurrentManager = ExoskeletonControllerManagerFactory::GetControllerManager(exoskeleton);
    if (m_CurrentManager) m_CurrentManager->Initialize(humanOwner, exoskeleton);
}

const Ref<CharacterModesHandler>& ExoskeletonController::CharacterModesHandler() const {
    return humanOwner->CharacterModesHandler();
}

void ExoskeletonController::OnDied(const Ref<engine::Sceneling>&, DamageTypes) {
    if (const auto exoskeletons = owner->GetAgentComponent<PlayerExoskeletonsComponent>()) exoskeletons->Unequip();
}

}
