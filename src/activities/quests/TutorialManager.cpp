/*
 * Answers requests to show a tutorial: a message carries its ID, checks on place, settings and
 * repetition follow, and what passes goes to the view. lastTutorialID ties the methods together,
 * since it decides what may be repeated, what is next in line and whose close messages are
 * subscribed. Those subscriptions move with it, so the old ones are dropped before the ID changes.
 * Used IDs and the last ID are read from the preferences at the start and written when a
 * non-repeatable tutorial is shown. The button at the end chains tutorials through the same
 * messages.
 */
#include "activities/quests/TutorialManager.h"
#include "activities/farming/FieldsManager.h"
#include "activities/quests/tutorials/TutorialIDs.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/TutorialViewSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/Drivers.h"

#include <sstream>

namespace App {

using engine::Payload, engine::Ref;

namespace {

// These name entries that outlive the program. Under a changed key, an installation would show its
// one-time tutorials again.
constexpr const char *UsedTutorialsKey = "tutorialUsedIDs", *LastTutorialKey = "lastTutorialID";

Ref<TutorialViewItemSettings> FindTutorial(std::string_view id) {
    return SettingsManager::TutorialViewsSettings()->Find(id);
}

}

Ref<TutorialManager> TutorialManager::Instance() { return ServiceLocator::Get<TutorialManager>(false); }

// Also true between two tutorials, when the view is hidden but the settings it holds name a
// successor. With "B" as the next ID it stays true after closing; with an empty next ID it ends
// with the view.
bool TutorialManager::IsUnderWay() const {
    if (!tutorialView) return false;
    const auto& settings = tutorialView->currentSettings;
    return tutorialView->IsActiveAndEnabled() || (settings && !settings->NextTutorialID().empty());
}

bool TutorialManager::IsFarmingTutorial(std::string_view tutorialID) {
    return tutorialID.starts_with(TutorialIDs::Farming::PREFIX);
}

void TutorialManager::OnInitialize() {
    ServiceLocator::SubscribeMessage(MessageID::Tutorials::ShowTutorialView, this, &TutorialManager::OnShowTutorial);
    ServiceLocator::SubscribeMessage(MessageID::Tutorials::TutorialDialogClosing, this,
                                     &TutorialManager::OnDialogClosing);
    lastTutorialID = engine::Preferences::Shared().GetText(LastTutorialKey);
    std::istringstream stored(engine::Preferences::Shared().GetText(UsedTutorialsKey));
    // "a;b;" gives "a" and "b". An empty piece, as in "a;;b", is dropped, and an empty text adds
    // nothing.
    for (std::string id; std::getline(stored, id, ';');)
        if (!id.empty()) usedDialogIDs.Add(id);
}

void TutorialManager::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::ShowTutorialView, this, &TutorialManager::OnShowTutorial);
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::TutorialDialogClosing, this,
                                       &TutorialManager::OnDialogClosing);
}

// Each ID is followed by ";", so an ID must not contain one. As only non-repeatable tutorials lead
// here, a repeatable one is the last only until the program ends.
void TutorialManager::SaveUsedIDs() const {
    std::string joined;
    for (const std::string& id : usedDialogIDs) joined += id + ";";
    engine::Preferences& store = engine::Preferences::Shared();
    store.SetText(UsedTutorialsKey, joined);
    store.SetText(LastTutorialKey, lastTutorialID);
    store.Flush();
}

bool TutorialManager::IsNextInLine(std::string_view tutorialID) const {
    const auto last = FindTutorial(lastTutorialID);
    return last && last->NextTutorialID() == tutorialID;
}

// A one-time tutorial, or an ID without settings, counts once it is in the used list. A repeatable
// one is held back only directly after itself: of the requests A, A, B, A the second alone is
// refused, and not even that one if its settings ignore the last ID.
bool TutorialManager::WasAlreadyShown(const std::string& tutorialID) const {
    const auto settings = FindTutorial(tutorialID);
    if (!settings || !settings->Repeatable()) return usedDialogIDs.Contains(tutorialID);
    return !settings->IgnoreLastTutorialID() && lastTutorialID == tutorialID;
}

bool TutorialManager::IsVehicleMarked(std::string_view vehicleID) {
    if (lastMarkedVehicle.empty() || !lastMarkedVehicle.starts_with(vehicleID)) return false;
    // The mark answers one successful query: with "truck_red" marked, asking for "truck" gives
    // true and asking again gives false.
    lastMarkedVehicle.clear();
    return true;
}

void TutorialManager::ConnectView() {
    // Tells that a search was made, not that it found a view, so later tutorials don't search
    // again on their own.
    viewConnected = true;
    if (const auto app = ServiceLocator::Get<MvcApp>(false)) tutorialView = app->FindInChildren<TutorialView>(true);
}

void TutorialManager::SetCustomTransformForArrow(const Ref<engine::Sceneling>& target) {
    if (!viewConnected) ConnectView();
    if (tutorialView) tutorialView->CustomTransformToSnap = target;
}

void TutorialManager::OnShowTutorial(const Payload&, const Payload& data) {
    const auto id = data.ValueOr(std::string());
    // Outside the farmlands the request is dropped before anything is recorded, so the same
    // tutorial can still be shown later.
    if (IsFarmingTutorial(id)) {
        const auto fields = ServiceLocator::Get<FieldsManager>(false);
        if (!fields || !fields->PlayerIsInFarmlands()) return;
    }
    const auto settings = FindTutorial(id);
    if (!settings) return engine::Log::Warning("There is no tutorial [{0}]", id);
    if (WasAlreadyShown(id)) return;
    // Must come before the next line, which overwrites the only record of the previous tutorial.
    // Otherwise its close messages would go on closing the new one.
    ListenToCloseMessages(FindTutorial(lastTutorialID), false);
    lastTutorialID = id;
    if (!viewConnected) ConnectView();
    if (tutorialView) {
        tutorialView->ShowTutorial(settings);
        const auto player = settings->LeaveVehicle() ? m_GameplayDirector->Player() : nullptr;
        if (player && player->CarDriver() && player->CarDriver()->Running()) player->CarDriver()->Stop();
    }
    // Runs after lastTutorialID is set, so that both preferences are saved in step.
    if (!settings->Repeatable()) {
        usedDialogIDs.Add(id);
        SaveUsedIDs();
    }
    ListenToCloseMessages(settings, true);
}

// Both directions walk the same list, so passing the same settings again undoes a subscription.
// Null settings are ignored, which lets callers hand over a lookup result unchecked.
void TutorialManager::ListenToCloseMessages(const Ref<TutorialViewItemSettings>& settings, bool isListening) {
    if (!settings) return;
    for (const std::string& id : settings->CloseOnMessageIDs()) {
        if (id.empty()) continue;
        if (isListening)
            ServiceLocator::SubscribeMessage(engine::Name(id), this, &TutorialManager::OnForceClose);
        else
            ServiceLocator::UnsubscribeMessage(engine::Name(id), this, &TutorialManager::OnForceClose);
    }
}

void TutorialManager::OnDialogClosing(const Payload&, const Payload& settings) {
    ListenToCloseMessages(settings.As<TutorialViewItemSettings>(), false);
}

void TutorialManager::OnForceClose(const Payload&, const Payload&) {
    ListenToCloseMessages(FindTutorial(lastTutorialID), false); // first: its successor may wait for the same message
    if (const auto hints = ServiceLocator::Get<HintsBarManager>(false)) hints->ClearHints(TargetHintBar::Top, true);
    ServiceLocator::SendMessage(MessageID::Tutorials::CloseTutorialView, this);
}

/// A button inside a tutorial that moves on to another one.
class TutorialButton final : public engine::Component {
    ENGINE_TYPE(TutorialButton)
private:
    void OnObjectCreated() override { button->Clicked().Add(this, &TutorialButton::OnClick); }
    void OnClick() {
        // Closing comes first, since in the other order it would hit the tutorial just opened.
        ServiceLocator::SendMessage(MessageID::Tutorials::CloseTutorialView, this);
        // The successor passes the usual checks, so a one-time tutorial already used is not shown
        // again and the click just closes this one.
        ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, NextTutorialViewID);
    }

    std::string NextTutorialViewID;
    Ref<engine::Button> button;
};

}

ENGINE_DESCRIBE(App::TutorialManager) {}
ENGINE_DESCRIBE(App::TutorialButton) {
    ENGINE_FIELD(NextTutorialViewID);
    ENGINE_FIELD(button);
}
