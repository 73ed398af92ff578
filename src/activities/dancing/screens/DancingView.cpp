/*
 * Runs the HUD shown during a song. Each frame the view turns suit buttons into messages; the
 * controller, subscribed only while the screen is shown, passes them to DancingManager and emits a
 * particle for the suit. The score, combo and fail methods change only what is displayed. The
 * current combo level is kept in memComboSign, which selects the sign, the fire and whether the
 * progress bar is visible.
 */
#include "activities/dancing/screens/DancingView.h"
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"

ENGINE_DESCRIBE(App::DancingMiniGameEnterView) {}
ENGINE_DESCRIBE(App::DancingView) {
    ENGINE_FIELD(comboSigns);
    ENGINE_FIELD(comboFires);
    ENGINE_FIELD(scoreOnFireParticles);
    ENGINE_FIELD(scoreBoomEffect);
    ENGINE_FIELD(scoreText);
    ENGINE_FIELD(prepareForDanceText);
    ENGINE_FIELD(failParticles);
    ENGINE_FIELD(comboAddParticle);
    ENGINE_FIELD(comboTextBoom);
    ENGINE_FIELD(comboProgressBar);
    ENGINE_FIELD(ClubsSpawningPoint);
    ENGINE_FIELD(HeartsSpawningPoint);
    ENGINE_FIELD(DiamondsSpawningPoint);
    ENGINE_FIELD(SpadesSpawningPoint);
    ENGINE_FIELD(SymbolAcceptancePoint);
    ENGINE_FIELD(ClubsEndingPoint);
    ENGINE_FIELD(HeartsEndingPoint);
    ENGINE_FIELD(DiamondsEndingPoint);
    ENGINE_FIELD(SpadesEndingPoint);
    ENGINE_FIELD(announcerEffects);
}
ENGINE_DESCRIBE(App::DancingViewController) {
    ENGINE_FIELD(ClubsParticles);
    ENGINE_FIELD(HeartsParticles);
    ENGINE_FIELD(SpadesParticles);
    ENGINE_FIELD(DiamondsParticles);
}

namespace App {

// The platform's pause event can arrive while this screen is hidden, which is why Leave checks
// that it is active.
void DancingView::OnObjectCreated() { engine::Platform::Paused().Add(this, &DancingView::Leave); }

void DancingView::OnFrame(float) {
    using ID = MessageID::DancingMiniGame;
    // Four separate tests, not a chain, so suits pressed in the same frame all count.
    if (m_input->DanceMinigame_Symbol1.GetButtonDown()) ServiceLocator::SendMessage(ID::SpadesPress, this);
    if (m_input->DanceMinigame_Symbol2.GetButtonDown()) ServiceLocator::SendMessage(ID::HeartsPress, this);
    if (m_input->DanceMinigame_Symbol3.GetButtonDown()) ServiceLocator::SendMessage(ID::ClubsPress, this);
    if (m_input->DanceMinigame_Symbol4.GetButtonDown()) ServiceLocator::SendMessage(ID::DiamondsPress, this);
    // Not the back action: on a gamepad that button is a suit.
    if (m_input->Pause.GetButtonDown())
        m_IsPauseDown = true;
    else if (!m_input->Pause.GetButton() && std::exchange(m_IsPauseDown, false))
        Leave();
}

void DancingView::Leave() {
    if (Sceneling()->IsActive()) ServiceLocator::SendMessage(MessageID::DancingMiniGame::LeaveDancingPressed, this);
}

void DancingView::UpdateScore(int score) {
    scoreText->SetText(std::to_string(score));
    scoreBoomEffect->StartBoom();
}

void DancingView::ChangeComboSign(int sign) {
    // The old sign plays its outro only on a real change; a call with the current level restarts
    // no animation.
    if (sign != memComboSign)
        comboSigns[memComboSign]->Play(engine::PanelAnimation::Outro, [this, old = memComboSign] {
            // The level may have come back before the outro ends. Going 2, 0, 2 quickly, the
            // callback for 2 finds it current again and leaves the sign on.
            if (old != memComboSign) comboSigns[old]->Sceneling()->SetActive(false);
        });
    // Level 0 has no fire, so the lists are shifted by one: going from 2 to 3 stops comboFires[1]
    // and starts comboFires[2].
    if (memComboSign != 0) comboFires[memComboSign - 1]->SetEmitting(false);
    if (sign != 0) comboFires[sign - 1]->SetEmitting(true);
    // The sign is made active before its intro plays, and also when the level is unchanged, so the
    // first call for level 0 shows its sign without an intro.
    comboSigns[sign]->Sceneling()->SetActive(true);
    if (std::exchange(memComboSign, sign) != sign) comboSigns[sign]->PlayIntro();
}

void DancingView::UpdateComboProgress(float progress) {
    comboProgressBar->SetProgress(progress);
    comboTextBoom->StartBoom();
    // At the highest level there is nothing left to fill, so the bar is hidden. With four signs
    // that is level 3.
    comboProgressBar->Sceneling()->SetActive(memComboSign != comboSigns.Count() - 1);
}

void DancingView::StartComboMultiplierEffect() {
    comboAddParticle->Play();
    comboTextBoom->StartBoom();
    // While a stop is pending no second one is scheduled, so the particles stop one second after
    // the first call even if more calls follow.
    if (!m_StopCombo.IsPending()) m_StopCombo = CallLater(1, [this] { StopAddComboMultiplier(); });
}

void DancingView::StopAddComboMultiplier() { comboAddParticle->Stop(); }

void DancingView::StartFailEffect() {
    for (const auto& particles : failParticles) particles->Play();
    // As with the combo effect, repeated fails replay the particles but do not push back the stop.
    if (!m_StopFail.IsPending()) m_StopFail = CallLater(1, [this] { StopFailEffect(); });
}

void DancingView::StopFailEffect() {
    for (const auto& particles : failParticles) particles->Stop();
}

void DancingView::SetScoreOnFire(bool isOn) {
    for (const auto& particles : scoreOnFireParticles) particles->SetEmitting(isOn);
}

// The return type is deduced from the body, so this definition must stay above OnShow and OnHide,
// which use it.
const auto& DancingViewController::Subscriptions() {
    using ID = MessageID::DancingMiniGame;
    static const std::pair<MessageText, void (DancingViewController::*)(P, P)> all[]{
        {ID::ClubsPress, &DancingViewController::OnClubs},
        {ID::HeartsPress, &DancingViewController::OnHearts},
        {ID::SpadesPress, &DancingViewController::OnSpades},
        {ID::DiamondsPress, &DancingViewController::OnDiamonds}};
    return all;
}

void DancingViewController::OnInitialize() {
    BaseController::OnInitialize();
    dancingManager = ServiceLocator::Get<DancingManager>();
}

void DancingViewController::OnShow(bool) {
    shared->scoreSnippet.SetActive(InputModeProvider::IsMobilePlatform());
    for (const auto& [id, handler] : Subscriptions()) ServiceLocator::SubscribeMessage(id, this, handler);
}

void DancingViewController::OnHide(bool) {
    // Walks the same table as OnShow, so a suit added there is also removed here.
    for (const auto& [id, handler] : Subscriptions()) ServiceLocator::UnsubscribeMessage(id, this, handler);
}

void DancingViewController::Push(DancingSymbol symbol, const Particles& particles) {
    // Each press is reported and emits its particles, whether or not it hits a symbol; judging it
    // is left to the manager.
    dancingManager->PushButton(symbol);
    for (const auto& system : particles) system->Emit(1);
}

}
