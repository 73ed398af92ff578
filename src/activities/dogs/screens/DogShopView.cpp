/*
 * Draws the dog shop and passes the player's input on, without deciding anything about dogs
 * itself. The controller writes observable values into the view, and OnRefresh copies those that
 * changed into texts, visibility and button states. Buttons, keys and the stick end in the same
 * six callbacks, which the controller sets. The separate menu button moves the camera to the shop
 * and sends a message that it was clicked.
 */
#include "activities/dogs/screens/DogShopView.h"
#include "activities/shop/ShopFeedback.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/controls/OfferLook.h"
#include "foundation/input/InputActions.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::DogStatsControl) {
    ENGINE_FIELD(textLevel);
    ENGINE_FIELD(textHP);
    ENGINE_FIELD(textHPBase);
    ENGINE_FIELD(textDamage);
    ENGINE_FIELD(textDamageBase);
    ENGINE_FIELD(textXPLabel);
    ENGINE_FIELD(sliderXP);
}
ENGINE_DESCRIBE(App::DogShopButton) {}
ENGINE_DESCRIBE(App::DogShopView) {
    ENGINE_FIELD(buttonAction);
    ENGINE_FIELD(buttonBack);
    ENGINE_FIELD(buttonPrev);
    ENGINE_FIELD(buttonNext);
    ENGINE_FIELD(buttonRevive);
    ENGINE_FIELD(buttonRename);
    ENGINE_FIELD(textBreed);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textPrice);
    ENGINE_FIELD(textReviveError);
    ENGINE_FIELD(textDead);
    ENGINE_FIELD(textReviveTime);
    ENGINE_FIELD(reviveControl);
    ENGINE_FIELD(bg);
}

namespace App {

// Added on each enabling, so OnObjectDisabled has to take it away again; otherwise a button
// switched on twice would react twice to one click.
void DogShopButton::OnObjectEnabled() { FindComponent<engine::Button>()->Clicked().Add(this, &DogShopButton::OnClick); }

void DogShopButton::OnObjectDisabled() {
    // Clears the button's whole list of handlers, not just the one added here. The button is
    // checked because it may be gone by the time this is disabled.
    if (const auto button = FindComponent<engine::Button>()) button->Clicked().Clear();
}

void DogShopButton::OnClick() {
    ServiceLocator::Get<CameraManager>()->SetDogShopCamera();
    ServiceLocator::SendMessage(MessageID::InputSignal::DogShopClicked, this);
}

void DogShopView::OnInitialize() {
    BaseView::OnInitialize();
    // The label is a child of the action button and is looked up here, not assigned as a described
    // field. OnRefresh writes the text for buying, equipping and so on into it.
    actionText = buttonAction->FindInChildren<engine::Text>(true);
    stats = FindInChildren<DogStatsControl>(true);
}

void DogShopView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    shared->scoreSnippet.SetActive(true);
}

void DogShopView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    // On-screen buttons are bound first, so they work even when there is no input object for the
    // keys below.
    for (const auto& [button, call] : {std::pair{buttonAction, Action},
                                       {buttonBack, Close},
                                       {buttonPrev, Prev},
                                       {buttonNext, Next},
                                       {buttonRevive, Revive},
                                       {buttonRename, Rename}})
        inputs.OnClick(button, call);
    if (!m_input) return;
    inputs.OnClick(m_input->Yes, Action);
    inputs.OnClick(m_input->No, Close);
    inputs.OnClick(m_input->AltGUI_LB, Prev);
    inputs.OnClick(m_input->AltGUI_RB, Next);
    inputs.OnClick(m_input->AltGUI2, Revive);
    // The key still arrives while the rename button is hidden, so ownership is checked at the
    // moment of the press. The matching check for reviving is in the controller's OnRevive.
    inputs.OnClick(m_input->AltGUI, [this] {
        if (isOwned.Value()) Rename();
    });
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Left, Prev);
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Right, Next);
}

void DogShopView::OnRefresh(bool) {
    // Each value is paired with the text it feeds, and a text is written just when its value has
    // changed.
    for (const auto& [var, text] : {std::pair{&dogName, textName},
                                    {&dogBreed, textBreed},
                                    {&price, textPrice},
                                    {&action, actionText},
                                    {&reviveTime, textReviveTime}})
        if (VarIsDirty(*var)) text->SetText(var->Value());
    // One value may drive several objects: isOwned shows both the name and the rename button. It
    // is tested again further down, so this relies on VarIsDirty not clearing the mark within a
    // refresh.
    for (const auto& [var, object] : {std::pair{&isOwned, textName->Sceneling()},
                                      {&isOwned, buttonRename->Sceneling()},
                                      {&isDead, textDead->Sceneling()},
                                      {&isDead, textReviveTime->Sceneling()},
                                      {&isReviveError, textReviveError->Sceneling()},
                                      {&canRevive, reviveControl},
                                      {&isSpawnOnGui, bg}})
        if (VarIsDirty(*var)) object->SetActive(var->Value());
    // The opposite of the name: a price is shown just for a dog the player does not own yet.
    if (VarIsDirty(isOwned)) textPrice->Sceneling()->SetActive(!isOwned.Value());
    // The last argument is false in one case: the dog is for sale and the money is short. Owned
    // and locked dogs count as affordable, since no payment is at stake. All three values are
    // watched, as a change in one of them can alter the outcome.
    if (VarIsDirty(hasMoney, isOwned, isLocked))
        OfferLook::Show(buttonAction, textPrice, isOwned.Value() || isLocked.Value() || hasMoney.Value());
    if (VarIsDirty(isLocked)) buttonAction->SetInteractable(!isLocked.Value());
    RefreshStats();
}

// Writes the values on each refresh without checking for changes.
void DogShopView::RefreshStats() {
    stats->textLevel->SetText(level.Value());
    stats->textHP->SetText(health.Value());
    stats->textDamage->SetText(damage.Value());
    // The base values are blanked by an empty text, and their objects stay active.
    stats->textHPBase->SetText(showBaseStats.Value() ? baseHealth.Value() : "");
    stats->textDamageBase->SetText(showBaseStats.Value() ? damageBase.Value() : "");
    stats->sliderXP->SetValue(expProgress.Value());
    stats->textXPLabel->Sceneling()->SetActive(showXP.Value());
}

}
