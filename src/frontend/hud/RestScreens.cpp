/*
 * Lets the player choose how to rest at a place, and get up again. The offer's controller asks its
 * context what is possible there and sets the view's variables, from which the view shows its
 * buttons and picks the one to select. A choice goes through the view's callbacks to the context,
 * and the offer gives way to the last gameplay view. The resting view has a single action, which
 * tells the context to stop.
 */
#include "frontend/hud/RestScreens.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"

ENGINE_DESCRIBE(App::RestOfferView) {
    ENGINE_FIELD(buttonRestLieDown);
    ENGINE_FIELD(buttonRestSitDown);
    ENGINE_FIELD(buttonRestEat);
    ENGINE_FIELD(buttonSavePosition);
    ENGINE_FIELD(buttonClose);
}
ENGINE_DESCRIBE(App::RestOfferViewController) {
    ENGINE_FIELD(savePositionTextID);
    ENGINE_FIELD(cleanSavedPositionTextID);
}
ENGINE_DESCRIBE(App::RestingView) { ENGINE_FIELD(buttonFinishRest); }
ENGINE_DESCRIBE(App::RestingViewController) {}

namespace App {

// --- The offer

void RestOfferView::OnInitialize() {
    BaseView::OnInitialize();
    textSaveButton = buttonSavePosition->FindInChildren<engine::Text>(true);
}

void RestOfferView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    // The order of the pairs is the priority: with eating and saving offered, eating is selected.
    // If nothing is offered, the loop leaves selection and navigation as they were.
    for (const auto& [isOffered, button] : {std::pair(&canLieDown, &buttonRestLieDown),
                                            {&canSitDown, &buttonRestSitDown},
                                            {&canEat, &buttonRestEat},
                                            {&canSavePosition, &buttonSavePosition}}) {
        // The button is switched on here and not left to OnRefresh, since it has to be active when
        // it is selected.
        if (!isOffered->Value()) continue;
        (*button)->Sceneling()->SetActive(true);
        engine::EventSystem::SetFirstSelected((*button)->Sceneling());
        (*button)->Select();
        engine::EventSystem::SetSendsNavigation(true);
        break;
    }
}

void RestOfferView::OnRefresh(bool force) {
    BaseView::OnRefresh(force);
    if (VarIsDirty(canLieDown)) buttonRestLieDown->Sceneling()->SetActive(canLieDown.Value());
    if (VarIsDirty(canSitDown)) buttonRestSitDown->Sceneling()->SetActive(canSitDown.Value());
    if (VarIsDirty(canEat)) buttonRestEat->Sceneling()->SetActive(canEat.Value());
    if (VarIsDirty(canSavePosition)) buttonSavePosition->Sceneling()->SetActive(canSavePosition.Value());
    if (VarIsDirty(saveButtonText)) textSaveButton->SetText(saveButtonText.Value());
}

void RestOfferView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonRestLieDown, RestLieDown);
    inputs.OnClick(buttonRestSitDown, RestSitDown);
    inputs.OnClick(buttonRestEat, RestEat);
    inputs.OnClick(buttonSavePosition, Save);
    inputs.OnClick(buttonClose, Close);
    inputs.OnClick(m_input->No, Close);
}

void RestOfferViewController::OnShow(bool resume) {
    BaseController::OnShow(resume);
    // Set before the context is tested, so the screen can be closed without one.
    view->Close = [this] { Close(); };
    view->RestLieDown = [this] { Rest(RestType::LieDown); };
    view->RestSitDown = [this] { Rest(RestType::SitDown); };
    view->RestEat = [this] { Rest(RestType::Eat); };
    view->Save = [this] { Save(); };
    // Emptied first, or the kinds of rest from the last place would still be offered at this one.
    availableRestTypes.Clear();
    if (!context) return; // a developer looks at the screen alone
    context->GetRestTypes(availableRestTypes);
    view->canLieDown.SetValue(availableRestTypes.Contains(RestType::LieDown));
    view->canSitDown.SetValue(availableRestTypes.Contains(RestType::SitDown));
    view->canEat.SetValue(availableRestTypes.Contains(RestType::Eat));
    // The label follows the same question that Save asks, so it names what a press will do.
    view->saveButtonText.SetValue(LocalizationManager::GetLocalizedText(
        context->IsSpawnPositionSet() ? cleanSavedPositionTextID : savePositionTextID));
    view->canSavePosition.SetValue(context->CanSaveSpawnPosition());
}

void RestOfferViewController::Close() { viewsManager->ShowLastGameplayView(); }

void RestOfferViewController::Rest(RestType type) {
    context->Rest(type);
    Close();
}

void RestOfferViewController::Save() {
    Close();
    // One button does both: it clears a position that is set and otherwise stores one.
    if (context->IsSpawnPositionSet())
        context->CleanSpawnPosition();
    else
        context->SetSpawnPosition();
}

// --- Resting

void RestingView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonFinishRest, FinishRest);
    inputs.OnClick(m_input->No, FinishRest);
}

void RestingViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->FinishRest = [this] {
        input->FinishPresses(); // the gamepad's button also opens the quick menu
        // The context is looked up at the press, not when the function is made, so it may arrive
        // after OnInitialize. The function changes no view itself.
        if (context) context->StopRest();
    };
}

}
