/*
 * Runs the screen that follows a respawn, and the way back from it into the game. The controller
 * composes texts from the respawner and the reward manager and puts them into the view's
 * variables; OnRefresh carries those that changed to the labels. In the other direction, buttons
 * and keys call the functions that the controller hands to the view in OnInitialize.
 * RevertLostItems and ShowLostItemsMessage stand apart from this: they answer with a text message
 * and leave the view alone.
 */
#include "frontend/hud/RespawnScreens.h"
#include "activities/loot/RewardManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelTypeHelper.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/services/ads/AdsUtils.h"
#include "world/interaction/ShopContexts.h"
#include "world/population/PlayerRespawner.h"

ENGINE_DESCRIBE(App::DeadView) {}
ENGINE_DESCRIBE(App::BustedView) {}
ENGINE_DESCRIBE(App::RespawnView) {
    ENGINE_FIELD(buttonReward);
    ENGINE_FIELD(buttonCancel);
    ENGINE_FIELD(buttonShop);
    ENGINE_FIELD(controlShop);
    ENGINE_FIELD(imageLeft);
    ENGINE_FIELD(textHeader);
    ENGINE_FIELD(textLostItems);
    ENGINE_FIELD(textReceivedHeader);
    ENGINE_FIELD(textReceivedItems);
    ENGINE_FIELD(textInfo);
}
ENGINE_DESCRIBE(App::RespawnViewController) {
    type.Operation("RevertLostItems", &RespawnViewController::RevertLostItems);
    type.Operation("ShowLostItemsMessage", &RespawnViewController::ShowLostItemsMessage);
}

namespace App {

using RespawnType = PlayerRespawner::RespawnType;

void RespawnView::OnRefresh(bool force) {
    BaseView::OnRefresh(force);
    for (const auto& [text, label] : {std::pair(&header, &textHeader),
                                      {&lostItems, &textLostItems},
                                      {&receivedItems, &textReceivedItems},
                                      {&infoText, &textInfo}})
        if (*label && VarIsDirty(*text)) (*label)->SetText(text->Value());
    // The heading goes together with its list; without rewards neither is shown.
    if (VarIsDirty(receivedItems))
        for (const auto& label : {textReceivedHeader, textReceivedItems})
            if (label) label->Sceneling()->SetActive(!receivedItems.Value().empty());
    // Leaves early when the shop's state is unchanged, so whatever else has to be refreshed
    // belongs above this line.
    if (!VarIsDirty(isAvailableShop)) return;
    if (controlShop) controlShop->SetActive(isAvailableShop.Value());
    if (imageLeft) imageLeft->SetActive(!isAvailableShop.Value());
}

void RespawnView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonCancel, Close);
    inputs.OnClick(buttonReward, Reward);
    inputs.OnClick(buttonShop, ShowShop);
    inputs.OnClick(m_input->Yes, Close);
    inputs.OnClick(m_input->No, Close);
    // The reward and shop keys are bound only together with their buttons, while Yes and No both
    // close the screen in any case.
    if (buttonReward) inputs.OnClick(m_input->AltGUI, Reward);
    if (buttonShop) inputs.OnClick(m_input->AltGUI2, ShowShop);
}

void RespawnViewController::OnInitialize() {
    BaseController::OnInitialize();
    // Without a director both managers stay empty, which OnShow and Close allow for.
    if (gameplayDirector) {
        respawner = gameplayDirector->GetManager<PlayerRespawner>();
        rewards = gameplayDirector->GetManager<RewardManager>();
    }
    view->Close = [this] { Close(); };
    view->Reward = [this] { viewsManager->ShowNestedView(PanelType::RewardSelection); };
    view->ShowShop = [this] { ShowShop(); };
    // Has to be set before the next line, which reads it to choose the text.
    view->isAvailableShop.SetValue(AdsUtils::IsRewardedAdsEnabled());
    view->infoText.SetValue(LocalizationManager::GetLocalizedText(view->isAvailableShop.Value() ? 2005 : 2002));
}

void RespawnViewController::OnShow(bool resume) {
    BaseController::OnShow(resume);
    // Also on the way back from a nested view, because OnHide switches the snippet off when the
    // screen is merely suspended.
    shared->scoreSnippet.SetActive(true);
    if (!resume) input->SetInputDelay(0.5f); // or whoever still presses keys closes it unread
    if (!respawner) return;                  // a developer looks at the screen alone
    // The texts are built again on resume, so they follow what changed while a nested view was
    // open.
    view->header.SetValue(Header());
    view->lostItems.SetValue(LostItems());
    std::string received;
    // The line break goes before each reward but the first, and empty ones are skipped: "A", ""
    // and "B" become two lines with no blank one between or after them.
    if (rewards)
        for (const std::string& reward : rewards->Rewards())
            if (!reward.empty()) received += (received.empty() ? "" : "\n") + reward;
    view->receivedItems.SetValue(received);
}

void RespawnViewController::OnHide(bool suspend) {
    BaseController::OnHide(suspend);
    shared->scoreSnippet.SetActive(false);
}

std::string RespawnViewController::Header() const {
    switch (respawner->RespawnReason()) {
    case RespawnType::Busted: return LocalizationManager::GetLocalizedText(BUSTED_TEXT_ID);
    case RespawnType::Dead: return LocalizationManager::GetLocalizedText(DEAD_TEXT_ID);
    }
    // Reached only by a value outside the two cases; the header is then empty and the screen still
    // opens.
    engine::Log::Error("Unknown RespawnType {0}", int(respawner->RespawnReason()));
    return {};
}

std::string RespawnViewController::LostItems() const {
    std::string lost;
    // No line for a loss of zero or less. Any reason other than Busted is put down to medical aid.
    if (const int money = respawner->LostMoney(); money > 0) {
        const int reason =
            respawner->RespawnReason() == RespawnType::Busted ? PRISON_RELEASE_TEXT_ID : MEDICAL_AID_TEXT_ID;
        lost += CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, money) + " " +
                LocalizationManager::GetLocalizedText(reason) + "\n";
    }
    if (respawner->LostArmor() > 0) lost += LocalizationManager::GetLocalizedText(ARMOR_TEXT_ID) + "\n";
    // Each loss ends with a line break, so money and armor make two lines. The text for no losses
    // is used only when neither was added.
    return lost.empty() ? LocalizationManager::GetLocalizedText(EMPTY_TEXT_ID) : lost;
}

void RespawnViewController::Close() {
    // Pairs with the delay set in OnShow: until it is over, the button and the keys do nothing
    // here, and no reward is handed out.
    if (input->IsInputDelayed()) return; // a finger's taps come through
    if (rewards) {
        rewards->AssignWaitingRewards();
        // An ad comes only when no reward was completed and the manager allows one.
        if (!rewards->HasAnyRewardCompleted() && rewards->CanShowInterestialAd()) rewards->ShowInterstitialAd();
    }
    // The view is changed before the message goes out, so its receivers are called when the screen
    // has already been told to give way.
    viewsManager->ShowView(PanelTypeHelper::GetOnFootView(app->GetSceneType()));
    ServiceLocator::SendMessage(MessageID::GUI::RespawnDialogClosed, this);
}

void RespawnViewController::ShowShop() {
    // The context is made once and kept; later visits only give it the view manager again.
    if (shopContext)
        shopContext->SetFromView(viewsManager);
    else
        shopContext = std::make_shared<ShopViewContext>("Category.Money", viewsManager);
    viewsManager->ShowNestedView(PanelType::CityShop, shopContext);
}

void RespawnViewController::RevertLostItems() {
    // The test and the return use the same two flags. With nothing lost there is no message
    // either.
    if (!respawner->HasLostItems(true, true)) return;
    respawner->ReturnLostItems(true, true);
    const LocalizationManager& texts = LocalizationManager::Instance();
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                texts.GetColoredText(texts.GetLocalizedText(4244), engine::Color{0, 1, 0}));
}

// Only tells of the loss, on the same condition as RevertLostItems, and gives nothing back.
void RespawnViewController::ShowLostItemsMessage() {
    if (!respawner->HasLostItems(true, true)) return;
    const LocalizationManager& texts = LocalizationManager::Instance();
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                texts.GetColoredText(texts.GetLocalizedText(4143), TextColors::Refusal));
}

}
