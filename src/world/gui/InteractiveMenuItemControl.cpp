/*
 * One button of the interaction menu, reused for one action after another.
 * RegisterInteractiveObject fills and shows it, Unregistered empties and hides it, and
 * `ActionData` tells which state it is in. A click and a key press both end in OnClickInteraction,
 * which hands the action to the stored callback. The menu calls RefreshTitle and SetKey on later
 * refreshes to keep the title and key up to date.
 */
#include "world/gui/InteractiveMenuItemControl.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/HintBarItem.h"
#include "foundation/input/hints/InputHelper.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerController.h"

ENGINE_DESCRIBE(App::InteractiveMenuItemSettings) {
    ENGINE_FIELD(m_Postion);
    ENGINE_FIELD(m_ID);
}
ENGINE_DESCRIBE(App::InteractiveMenuItemControl) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_Button);
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_KeyHint);
}

namespace App {

void InteractiveMenuItemControl::OnObjectCreated() {
    // Paired with the unsubscribe in OnObjectDestroyed, so that no message goes to a destroyed
    // button.
    ServiceLocator::SubscribeMessage(MessageID::GUI::LanguageChanged, this,
                                     &InteractiveMenuItemControl::OnLanguageChanged);
}
void InteractiveMenuItemControl::OnObjectDestroyed() {
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::LanguageChanged, this,
                                       &InteractiveMenuItemControl::OnLanguageChanged);
}

void InteractiveMenuItemControl::Initialize(const engine::Ref<GameplayDirectorBase>& director) {
    m_GameplayDirector = director.As<GameplayDirector>();
    m_HintBarItem = FindInChildren<HintBarItem>(true);
    // The text is visible on touch devices only, but its content is set everywhere, because
    // ShowKeyHint copies the title from it.
    m_Text->Sceneling()->SetActive(InputModeProvider::IsMobilePlatform());
    Unregistered(); // each screen initialises the shared menu, perhaps while it shows buttons
}

void InteractiveMenuItemControl::RegisterInteractiveObject(const InteractiveAction& actionData,
                                                           const engine::Held<engine::Sprite>& defaultIcon,
                                                           std::function<void(const InteractiveAction&)> onExecute) {
    // Has to be set before ShowTitle, which returns at once without an action.
    ActionData = actionData;
    OnExecute = std::move(onExecute);
    m_Image->SetSprite(actionData->Icon ? actionData->Icon : defaultIcon);
    // Unregistered removes this listener again, so a reused button runs its action once for each
    // click.
    m_Button->Clicked().Add(this, &InteractiveMenuItemControl::OnClickInteraction);
    if (m_HintBarItem) m_HintBarItem->SetEnabled(true);
    Sceneling()->SetActive(true);
    ShowTitle();
}

void InteractiveMenuItemControl::ShowTitle() {
    if (!ActionData) return;
    // Remembered so that RefreshTitle can tell whether the action has since changed its title.
    m_ShownTitleID = ActionData->TitleID;
    m_Text->SetText(LocalizationManager::GetLocalizedText(m_ShownTitleID));
    ShowKeyHint();
}

void InteractiveMenuItemControl::RefreshTitle() {
    // Called at each refresh, so the text is looked up again only when the title's id differs.
    if (ActionData && ActionData->TitleID != m_ShownTitleID) ShowTitle();
}

void InteractiveMenuItemControl::ShowKeyHint() {
    if (m_KeyHint) m_KeyHint->ChangeHintText(m_Text->GetText());
}

void InteractiveMenuItemControl::Unregistered() {
    ActionData = {};
    // Clears the whole list, so listeners added from elsewhere would go too.
    m_Button->Clicked().Clear();
    m_Image->SetSprite({});
    m_Text->SetText("");
    if (m_HintBarItem) m_HintBarItem->SetEnabled(false);
    Sceneling()->SetActive(false);
}

void InteractiveMenuItemControl::SetBySettings(const InteractiveMenuItemSettings& settings) {
    // The id ties the button to its settings and counts in the builder's GetLastID.
    m_ID = settings.ID();
    Sceneling()->SetLocalPosition(settings.Position());
}

void InteractiveMenuItemControl::SetKey(const std::string& inputActionName, bool isShown) {
    m_Key = inputActionName;
    if (!m_KeyHint) return;
    // The hint is set up again only for a new key, and then given the title once more. An empty
    // key leaves the hint's old action name alone.
    if (!m_Key.empty() && m_Key != m_KeyHint->InputActionName()) {
        m_KeyHint->SetInputActionName(m_Key);
        ShowKeyHint();
    }
    // `isShown` affects the icon alone; `m_Key` is kept either way. An empty key hides the icon
    // whatever `isShown` says.
    m_KeyHint->PrimaryIcon().m_ParentRect->Sceneling()->SetActive(!m_Key.empty() && isShown);
}

void InteractiveMenuItemControl::OnFrame(float) {
    // Goes through the button's own click, so a key press meets the same checks as a pointer.
    if (!m_Key.empty() && ServiceLocator::GetInput()->GetButtonAction(m_Key)->GetButtonDown()) m_Button->Click();
}

void InteractiveMenuItemControl::OnClickInteraction() {
    if (!ActionData) return;
    const auto player = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
    // Ignores the click while the player's controller is not `Controlled`. A missing director,
    // player or controller does not block it.
    if (player && player->PlayerController() && !player->PlayerController()->Controlled()) return;
    const InteractiveAction action = ActionData; // the reaction may free this button
    OnExecute(action);
}

}
