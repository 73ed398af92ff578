/*
 * Fills the rows of the fields list and its popup from a plot's state and save data. InitRow ties
 * a row to its plot and wires the buttons; RefreshUI may then run again and again, reading the
 * state afresh. A button press does not change the plot here: the row raises an event with itself
 * as the argument and leaves the work to the listener. Derived plot rows run the base step first
 * and then add their own part.
 */
#include "activities/farming/screens/PlotRows.h"
#include "activities/farming/Field.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::Row_Base) {
    ENGINE_FIELD(fieldNameText);
    ENGINE_FIELD(stateText);
    ENGINE_FIELD(smallIcon);
    ENGINE_FIELD(teleportButton);
    ENGINE_FIELD(alertButton);
    ENGINE_FIELD(skipStateButton);
    ENGINE_FIELD(rowdefColor1);
    ENGINE_FIELD(rowdefColor2);
}
ENGINE_DESCRIBE(App::Row_EmptyItemControl) {
    ENGINE_FIELD(grassIcon);
    ENGINE_FIELD(cuttedIcon);
    ENGINE_FIELD(grassyTextID);
    ENGINE_FIELD(cuttedTextID);
    ENGINE_FIELD(empty);
}
ENGINE_DESCRIBE(App::Row_FieldItemControl) {
    ENGINE_FIELD(skipWaitingAdInGameID);
    ENGINE_FIELD(deadFieldIcon);
    ENGINE_FIELD(resetingFieldIcon);
    ENGINE_FIELD(progressProgressBar);
    ENGINE_FIELD(progressText);
    ENGINE_FIELD(adSkipText);
    ENGINE_FIELD(adSkipImage);
    ENGINE_FIELD(readyTextID);
    ENGINE_FIELD(ploughedTextID);
    ENGINE_FIELD(seededTextID);
    ENGINE_FIELD(wateredTextID);
    ENGINE_FIELD(growingTextID);
    ENGINE_FIELD(grownTextID);
    ENGINE_FIELD(harvestedTextID);
    ENGINE_FIELD(resetingTextID);
    ENGINE_FIELD(deadTextID);
    ENGINE_FIELD(remainingTextID);
    ENGINE_FIELD(spoilTextID);
    ENGINE_FIELD(skipTextID);
}
ENGINE_DESCRIBE(App::Row_EnclosureItemControl) {
    ENGINE_FIELD(animalIcon);
    ENGINE_FIELD(animalListButton);
    ENGINE_FIELD(capacityText);
    ENGINE_FIELD(foodText);
    ENGINE_FIELD(enclosureTextID);
    ENGINE_FIELD(capacityTextID);
    ENGINE_FIELD(foodStatusTextID);
}
ENGINE_DESCRIBE(App::Row_NotificationItemControl) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(rowdefColor1);
    ENGINE_FIELD(rowdefColor2);
}

namespace App {

using engine::Ref;

void Row_Base::InitRow(bool isAlternate, const Ref<App::GameplayDirector>& director, const Ref<Field>& field) {
    // Comes first because RefreshUI asks the director for the player.
    Initialize(director);
    fieldInstance = field;
    saveEntity = field->SaveEntity;
    FindComponent<engine::Image>()->SetColor(RowColor(isAlternate));
    m_Listeners.OnClick(teleportButton, [this] { OnTeleport.Raise(this); });
    m_Listeners.OnClick(alertButton, [this] { OnAlert.Raise(this); });
    m_Listeners.OnClick(skipStateButton, [this] { SkipByAdvert(); });
}

// Needs InitRow to have run, as plot, save data and director are used unchecked. Teleport is
// hidden while the player sits in a vehicle, and the skip button appears in the two states whose
// wait can be cut short.
void Row_Base::RefreshUI() {
    const FieldState state = fieldInstance->State();
    alertButton->Sceneling()->SetActive(saveEntity->HasNotifications());
    teleportButton->Sceneling()->SetActive(!m_GameplayDirector->Player()->GetVehicle());
    if (skipStateButton)
        skipStateButton->Sceneling()->SetActive(state == FieldState::Growing || state == FieldState::Resetting);
}

// The order of the list is the order of preference. Missing and hidden buttons are passed over,
// and with none shown the focus stays where it is. A growing crop offers its skip button first;
// once grown, that button is hidden and teleport is next.
void Row_Base::SelectFirstShown(std::initializer_list<Button> buttons) {
    const auto shown =
        std::ranges::find_if(buttons, [](const Button& button) { return button && button->Sceneling()->IsActive(); });
    if (shown != buttons.end()) FarmTabsView::SelectFirst(*shown);
}

void Row_Base::SkipByAdvert() {
    // Shared by the rows, so a later press elsewhere cancels an earlier one: press skip on plot 3,
    // then on plot 5, and a result for plot 3 finds 5 here and is dropped.
    SELECTED_FIELD_ID = fieldInstance->UniqueID;
    m_SkipOffer.Watch(this, [this, state = fieldInstance->State()](AdsShowResultType result) {
        if (result != AdsShowResultType::Completed || SELECTED_FIELD_ID != fieldInstance->UniqueID) return;
        // The wait may have ended during the advert; skipping then would harvest the crop.
        if (fieldInstance->State() == state && !std::exchange(adSkipped, true)) OnSkipFieldState.Raise(this);
    });
}

void Row_EmptyItemControl::RefreshUI() {
    Row_Base::RefreshUI();
    const bool isGrassy = fieldInstance->State() == FieldState::Grassy;
    fieldNameText->SetText(engine::Format("{0} {1}", Feedback::Text(empty), saveEntity->SettingsID));
    smallIcon->SetSprite(isGrassy ? grassIcon : cuttedIcon);
    stateText->SetText(Feedback::Text(isGrassy ? grassyTextID : cuttedTextID));
}

void Row_FieldItemControl::InitRow(bool isAlternate, const Ref<App::GameplayDirector>& director,
                                   const Ref<Field>& field) {
    Row_Base::InitRow(isAlternate, director, field);
    // The offer needs its advert ID before RefreshUI asks CanWatch.
    m_SkipOffer.Bind(skipWaitingAdInGameID);
}

void Row_FieldItemControl::RefreshUI() {
    Row_Base::RefreshUI();
    const FieldState state = fieldInstance->State();
    const auto& crop = fieldInstance->UsedSettings;
    fieldNameText->SetText(saveEntity->GetName());
    // Dead wins over the rest. The test for a missing crop stands before crop->icon, so a plot
    // without settings gets the resetting icon and no null is read.
    smallIcon->SetSprite(state == FieldState::Dead                 ? deadFieldIcon
                         : state == FieldState::Resetting || !crop ? resetingFieldIcon
                                                                   : crop->icon);
    stateText->SetText(StateName(state));
    progressText->SetText(TimeLeft(state));
    // Progress is a percentage while the bar takes 0 to 1: 100 fills it, and 150 would be held at
    // 1.
    progressProgressBar->SetProgress(engine::Clamp01(fieldInstance->CurrentStateProgress() / 100));
    adSkipText->SetText(Feedback::Text(skipTextID));
    adSkipImage->SetEnabled(true);
    skipStateButton->SetInteractable(m_SkipOffer.CanWatch());
}

std::string Row_FieldItemControl::StateName(FieldState state) const {
    const int textIDs[] = {readyTextID, ploughedTextID,  seededTextID,   wateredTextID, growingTextID,
                           grownTextID, harvestedTextID, resetingTextID, deadTextID};
    // Counts from Bought, so the array must follow the enum: the fourth state after Bought gives
    // growingTextID. A state before Bought turns into a huge unsigned number, fails the size check
    // and reads "?".
    const auto index = size_t(int(state) - int(FieldState::Bought));
    return index < std::size(textIDs) ? Feedback::Text(textIDs[index]) : "?";
}

std::string Row_FieldItemControl::TimeLeft(FieldState state) const {
    using FarmTime::Countdown;
    switch (state) {
    case FieldState::Growing: return FarmText(remainingTextID, Countdown(saveEntity->GetRemainingTimeToGrow(false)));
    case FieldState::Resetting: return FarmText(remainingTextID, Countdown(saveEntity->GetRemainingTimeToReset(false)));
    // A grown crop counts down to its death, using the spoil text instead of the remaining-time
    // text.
    case FieldState::Grown: return FarmText(spoilTextID, Countdown(saveEntity->GetRemainingTimeToDead(false)));
    case FieldState::Dead: return "-";
    default: return "";
    }
}

void Row_EnclosureItemControl::InitRow(bool isAlternate, const Ref<App::GameplayDirector>& director,
                                       const Ref<Field>& field) {
    Row_Base::InitRow(isAlternate, director, field);
    m_Listeners.OnClick(animalListButton, [this] { OnAnimalList.Raise(this); });
}

void Row_EnclosureItemControl::RefreshUI() {
    Row_Base::RefreshUI();
    // A pen is named by its plot's UniqueID, where empty plots use the SettingsID and crops the
    // saved name.
    fieldNameText->SetText(FarmText(enclosureTextID, fieldInstance->UniqueID));
    smallIcon->SetSprite(animalIcon);
    capacityText->SetText(CapacityText(*fieldInstance, capacityTextID));
    foodText->SetText(FoodStatusText(*fieldInstance, foodStatusTextID));
}

// Reads the message once and keeps no reference to the notification in the row.
void Row_NotificationItemControl::InitRow(bool isAlternate, const FarmingNotificationSaveEntity& notification) {
    FindComponent<engine::Image>()->SetColor(RowColor(isAlternate));
    text->SetText(notification.Message);
}

}
