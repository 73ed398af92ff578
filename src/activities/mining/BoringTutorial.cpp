/*
 * Leads the player through the mine's first steps by opening tutorial pages and choosing the page
 * behind the help button. Two paths decide the page: walking into the trigger judges the whole
 * saved state, while mine messages report one step just done. The component also sends
 * TutorialComplete itself and hears it again through its own subscription, which then offers the
 * matching page.
 */
#include "activities/mining/BoringTutorial.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/quests/tutorials/TutorialIDs.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::BoringTutorial) {}

namespace App {

using engine::Payload;
using MinePages = TutorialIDs::Boring;

void BoringTutorial::OnObjectCreated() {
    interactionTrigger = Sceneling()->AddComponent<engine::SphereCollider>();
    interactionTrigger->SetTrigger(true);
    interactionTrigger->SetRadius(interactionTriggerRange);
    // Pushed forward by its own radius, the sphere reaches from the object's origin to 3 metres in
    // front of it.
    interactionTrigger->SetCenter({0, 0, interactionTriggerRange});
}

void BoringTutorial::OnFirstFrame() {
    ServiceLocator::SubscribeMessage(MessageID::BoringGame::Mine, this, &BoringTutorial::OnMine);
    ServiceLocator::SubscribeMessage(MessageID::BoringGame::TutorialComplete, this,
                                     &BoringTutorial::OnTutorialComplete);
}

void BoringTutorial::OnObjectDestroyed() {
    // The collider sits on the object, not in this component, so it would outlive the tutorial if
    // left there.
    if (interactionTrigger) interactionTrigger->Destroy();
}

void BoringTutorial::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
    if (WhoIs::Compare(other, WhoIs::Masks().Player())) OnShowTutorial(this, BoringUtils::Save().TutorialState);
}

void BoringTutorial::OfferPage(const char* id) {
    ServiceLocator::SendMessage(MessageID::BoringGame::ActivateTutorialButton, this, id);
}

void BoringTutorial::OnShowTutorial(const Payload&, const Payload& data) {
    const auto state = data.Value<TutorialState>();
    if (!state) return;
    // The state is a set of bits, one or more per finished step.
    const auto has = [&](TutorialState step) { return (int(*state) & int(step)) != 0; };
    // An exact match, not a bit test: once another step is added to Welcome, this page is no
    // longer offered.
    if (state == TutorialState::Welcome) {
        OfferPage(MinePages::WELCOME_BORING);
    } else if (state == TutorialState::None) {
        ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, MinePages::WELCOME_BORING);
        ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, this, TutorialState::Welcome);
    } else if (has(TutorialState::Blasted) && !has(TutorialState::Hired)) {
        // Hiring comes before selling: with Blasted set and both others open, the hire page wins.
        OfferPage(MinePages::HIRE_MINER);
    } else if (has(TutorialState::Blasted) && !has(TutorialState::Sold)) {
        OfferPage(MinePages::SELL_MINERAL);
    }
    // Runs after the choice above, so a complete state ends with an empty button.
    if (IsComplete(*state)) DeactiveTutorialButton();
}

void BoringTutorial::OnMine(const Payload&, const Payload&) {
    // Dropped before the check, so the first mining message is the last one handled, whether or
    // not the step was already saved.
    ServiceLocator::UnsubscribeMessage(MessageID::BoringGame::Mine, this, &BoringTutorial::OnMine);
    if (BoringUtils::Save().HasTutorialStep(TutorialState::Mined)) return;
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, MinePages::SELL_MINERAL);
    ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, this, TutorialState::Mined);
}

void BoringTutorial::OnTutorialComplete(const Payload&, const Payload& data) {
    // Here the payload is a single step, so whole values are compared; a combination of steps
    // falls to the default and leaves the button alone.
    switch (data.ValueOr(TutorialState::None)) {
    case TutorialState::Blasted:
    case TutorialState::Hired: return OfferPage(MinePages::HIRE_MINER);
    case TutorialState::Sold: return DeactiveTutorialButton();
    case TutorialState::Mined: return OfferPage(MinePages::SELL_MINERAL);
    case TutorialState::Welcome: return OfferPage(MinePages::WELCOME_BORING);
    default: return;
    }
}

}
