/*
 * Keeps the menu's buttons in step with the actions in reach. At each refresh
 * CheckInteractiveObjects takes the current objects, gives new actions a free or newly made
 * button, releases buttons whose action is gone and then shares out the keys. The builder places
 * buttons by matching their ids to the settings. Initialize has to come first, as it supplies the
 * director and the default icon that buttons receive.
 */
#include "world/gui/InteractiveMenuControl.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputConditionsSolver.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"

ENGINE_DESCRIBE(App::InteractiveMenuControl) {
    ENGINE_FIELD(m_Blueprint);
    ENGINE_FIELD(m_Settings);
    ENGINE_FIELD(m_SettingsOnTouch);
    ENGINE_FIELD(m_Keys);
    ENGINE_FIELD(m_Buttons);
}

namespace App {

using engine::Ref;

/// Beside a vehicle the same button of a gamepad gets him in.
static bool IsSecondKeyTaken() {
    // The condition has to be matched by the solver; without a solver, or without a gamepad, the
    // second key counts as free.
    SavedInputCondition besideVehicle(InputCondition::IsVehicleAvaiable);
    const auto conditions = ServiceLocator::Get<InputConditionsSolver>(false);
    return InputHelperManager::IsGamepad() && conditions && conditions->Match({&besideVehicle});
}

void InteractionButtonBuilder::CheckSettings() {
    // A button whose id has no settings keeps the place it has.
    for (const auto& button : m_InteractiveMenuControl.Buttons())
        if (const auto* settings = FindSettingsByID(button->ID())) button->SetBySettings(*settings);
}

const InteractiveMenuItemSettings* InteractionButtonBuilder::FindSettingsByID(int id) const {
    return m_InteractiveMenuControl.Settings().Find(
        [&](const InteractiveMenuItemSettings& settings) { return settings.ID() == id; });
}

int InteractionButtonBuilder::GetLastID() const {
    // Starting from 0 makes 1 the first id to be created. Gaps are not filled: ids 1, 2 and 4 lead
    // to 5.
    int last = 0;
    for (const auto& button : m_InteractiveMenuControl.Buttons()) last = std::max(last, button->ID());
    return last;
}

Ref<InteractiveMenuItemControl> InteractionButtonBuilder::CreateAndAddButton() {
    // The settings limit the menu's size: when no entry has the next id, no button is made.
    const auto* settings = FindSettingsByID(GetLastID() + 1);
    if (!settings || !m_InteractiveMenuControl.Blueprint()) return {};
    const auto button = m_InteractiveMenuControl.Blueprint()
                            ->Instantiate(m_InteractiveMenuControl.Sceneling())
                            ->FindComponent<InteractiveMenuItemControl>();
    // Gives the new button its id too, from which the next GetLastID counts on.
    button->SetBySettings(*settings);
    return m_InteractiveMenuControl.Buttons().Add(button);
}

void InteractiveMenuControl::Initialize(const Ref<GameplayDirectorBase>& director) {
    m_GameplayDirector = director;
    m_DefaultInteractionIcon = SettingsManager::GameSettings()->Interactions.DefaultIcon;
    m_InteractionButtonBuilder.CheckSettings();
    // Buttons made later are initialised in FindFreeButton instead.
    for (const auto& button : m_Buttons) button->Initialize(director);
}

const engine::List<InteractiveMenuItemSettings>& InteractiveMenuControl::Settings() const {
    return InputModeProvider::IsMobilePlatform() ? m_SettingsOnTouch : m_Settings;
}

bool InteractiveMenuControl::IsAnyButtonActive() const {
    return m_Buttons.Find([](const auto& button) { return button->Sceneling()->IsActive(); });
}

bool InteractiveMenuControl::CheckInteractiveObjects(const engine::List<Ref<InteractiveObject>>& objects) {
    if (objects.IsEmpty())
        UnregisterInteractiveObjects();
    else
        RegisterInteractiveObjects(objects);
    return !objects.IsEmpty();
}

Ref<InteractiveMenuItemControl> InteractiveMenuControl::FindFreeButton() {
    // The first free button in list order wins, so a new one is made only when all are reserved.
    if (const auto* free = m_Buttons.Find([](const auto& button) { return !button->IsReserved(); })) return *free;
    const auto button = m_InteractionButtonBuilder.CreateAndAddButton();
    if (button) button->Initialize(m_GameplayDirector);
    return button;
}

void InteractiveMenuControl::RegisterInteractiveObjects(const engine::List<Ref<InteractiveObject>>& objects) {
    m_Actions.Clear();
    for (const auto& object : objects) {
        if (!object) continue;
        for (const InteractiveAction& action : object->GetActions()) {
            // Added even if no button can be found, so the action still holds its rank in
            // `m_Arrived`.
            m_Actions.Add(action);
            // Actions with the same id share a button: the first one keeps it.
            if (m_Buttons.Find([&](const auto& button) {
                    // IsReserved is tested first because Unregistered empties a free button's
                    // `ActionData`.
                    return button->IsReserved() && button->ActionData->ActionID == action->ActionID;
                }))
                continue;
            const auto button = FindFreeButton();
            if (!button) continue;
            // The object travels with the callback, so the click reaches the object that offered
            // the action. It is tested again then, since the click comes later than this refresh.
            button->RegisterInteractiveObject(action, m_DefaultInteractionIcon,
                                              [object](const InteractiveAction& chosen) {
                                                  if (object) object->Interact(chosen);
                                              });
            ServiceLocator::SendMessage(MessageID::InteractiveObject::Avaiable, this, action);
        }
    }
    // Runs after the new actions have been placed, so a button released here can be taken at the
    // next refresh at the earliest. RefreshTitle does nothing on a free button.
    for (const auto& button : m_Buttons)
        if (button->IsReserved() && !m_Actions.Contains(button->ActionData))
            button->Unregistered();
        else
            button->RefreshTitle();
    ShareKeys();
}

/// Whatever its place, what came first has the first key until it goes, so no key changes under the player's thumb.
void InteractiveMenuControl::ShareKeys() {
    // Ids that are gone leave first, so those behind them move up before newcomers join.
    m_Arrived.RemoveAll([&](const std::string& id) {
        return !m_Actions.Find([&](const InteractiveAction& action) { return action->ActionID == id; });
    });
    // Known ids keep their rank and new ones go to the end. If A and B were there, A leaves and C
    // comes, the order is B, C: B moves to the first key and C gets the second.
    for (const InteractiveAction& action : m_Actions) m_Arrived.AddUnique(action->ActionID);
    for (const auto& button : m_Buttons) {
        if (!button->IsReserved()) continue;
        // Always found: a button still reserved has its action in `m_Actions`, and the ids of
        // those were all added above.
        const int rank = m_Arrived.IndexOf(button->ActionData->ActionID);
        // Ranks beyond the list get an empty key: with two keys the third action can only be
        // clicked. The first key's hint is shown in any case, later ones only while the second key
        // is free.
        button->SetKey(rank < m_Keys.Count() ? m_Keys[rank] : std::string(), rank == 0 || !IsSecondKeyTaken());
    }
}

void InteractiveMenuControl::UnregisterInteractiveObjects() {
    // With nothing in reach the order starts afresh, so an action that returns queues like a new
    // one.
    m_Arrived.Clear();
    for (const auto& button : m_Buttons) {
        // Taken before Unregistered empties `ActionData`, so that the message can still carry the
        // action.
        const InteractiveAction action = button->ActionData;
        button->Unregistered();
        ServiceLocator::SendMessage(MessageID::InteractiveObject::Unavaiable, this, action);
    }
}

}
