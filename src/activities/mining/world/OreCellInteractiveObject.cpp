/*
 * Lets the player pay to blast an ore cell open. An interaction checks the cash and opens a yes/no
 * dialog with the price; a Yes reports the blast to the game manager, saves the cell as mined and
 * starts a countdown, at whose end the cell is really opened. The dialog context is created once
 * and used again for each question, so its result handler is attached on opening and cleared on
 * answering.
 */
#include "activities/mining/world/OreCellInteractiveObject.h"
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/screens/MineMapControls.h"
#include "activities/mining/world/Cell.h"
#include "activities/quests/tutorials/TutorialIDs.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::OreCellInteractiveObject) {
    ENGINE_FIELD(blastTunnelMessage);
    ENGINE_FIELD(notEnoughCashMessage);
    ENGINE_FIELD(m_Fuses);
}

namespace App {

void OreCellInteractiveObject::OnInitialized() {
    cell = FindComponent<Cell>();
    // Only ore can be blasted, so on any other cell, or without one, the object removes itself
    // before it registers.
    if (!cell || cell->cellData.TypeOfCell() != CellType::Ore) return UnregisterAndDestroy();
    context = std::make_shared<YesNoViewContext>();
    context->SetShowScoreSnippet(true);
    Register();
}

void OreCellInteractiveObject::UnregisterAndDestroy() {
    Deinitialize();
    Destroy();
}

void OreCellInteractiveObject::OnInteract(const InteractiveAction&) {
    const auto manager = GameplayDirector()->GetManager<BoringGameManager>();
    if (!manager->CanBlastOreCell()) return ShowNotEnoughCashMessage();
    // AddUnique keeps a single handler even if the question is opened again before an answer came.
    context->OnViewResult.AddUnique(this, &OreCellInteractiveObject::OnViewResult);
    context->SetShowViewAfterClosing(ServiceLocator::Get<ViewsManager>()->GetActiveView(), false);
    context->SetMessage(engine::Format(LocalizationManager::GetLocalizedText(blastTunnelMessage), Price()));
    ShowYesNoView();
}

// Asks for the cost each time, since it changes with every blast.
std::string OreCellInteractiveObject::Price() const {
    const auto manager = GameplayDirector()->GetManager<BoringGameManager>();
    return CurrencyTypeExt::GetFormatWithSymbol(BoringGameSettings::MiningCurrency, manager->TunnelBlastCost());
}

void OreCellInteractiveObject::ShowYesNoView() {
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, context);
}

void OreCellInteractiveObject::ShowNotEnoughCashMessage() {
    ServiceLocator::SendMessage(
        MessageID::GUI::ShowText, this,
        LocalizationManager::Instance().GetColoredText(notEnoughCashMessage, TextColors::Refusal));
}

void OreCellInteractiveObject::OnViewResult(engine::Ref<YesNoViewContext> answer) {
    // The context outlives the dialog, so the handler is taken off whatever the answer was.
    answer->OnViewResult.Clear();
    if (answer->Result != DialogResult::Yes) return;
    GameplayDirector()->GetManager<BoringGameManager>()->BlastOreCell();
    cell->SaveMined(GameplayDirector()); // leaving during the countdown must not lose the tunnel
    StartRunlet(CountDownAndExplode());
}

// Takes 1 second for the fuses, 5 for the numbers 5 to 1 and 1 after the excavation effect, then
// the rise of the flash: 7 seconds plus AlphaUpDuration until the cell is mined.
engine::Runlet OreCellInteractiveObject::CountDownAndExplode() {
    const auto manager = GameplayDirector()->GetManager<BoringGameManager>();
    if (!BoringUtils::Save().IsTutorialCompleted())
        ServiceLocator::SendMessage(MessageID::BoringGame::TutorialHideBlast, this);
    // Done before the first wait, so that the blast cannot be started a second time during the
    // countdown.
    Unregister();
    // Follows BlastOreCell, so the new multiplier applies to the next blast and not to the price
    // just quoted.
    manager->UpdateTunnelBlastCostMultiplier();
    manager->PlayBlastSound();
    if (m_Fuses) m_Fuses->SetActive(true);
    co_await engine::Seconds(1);
    for (int countdown = 5; countdown > 0; --countdown) {
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, std::to_string(countdown));
        manager->PlayCountDownSound(countdown);
        co_await engine::Seconds(1);
    }
    cell->ExcavationEffect(GameplayDirector()->Player()->Position());
    co_await engine::Seconds(1);
    FlashEffect();
    // Waits for the flash to rise, so that the cell changes behind it.
    co_await engine::Seconds(BoringUtils::Settings().AlphaUpDuration());
    cell->MineCell(GameplayDirector());
    // The tutorial messages go out only while the Blasted step is not yet recorded. They use the
    // local manager and no member of this object.
    if (BoringUtils::Save().HasTutorialStep(TutorialState::Blasted)) co_return;
    ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, manager, TutorialState::Blasted);
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, manager, TutorialIDs::Boring::HIRE_MINER);
}

void OreCellInteractiveObject::FlashEffect() const {
    // The flash is optional; without it, or while it is disabled, the blast goes on with the same
    // timing.
    const auto flash = ServiceLocator::Get<ExcavationFlash>(false);
    if (flash && flash->IsActiveAndEnabled()) flash->FlashEffect();
}

}
