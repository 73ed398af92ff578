/*
 * Declares the screen shown while the scene starts, the HUD of a running song and that HUD's
 * controller. The view sends suit presses as messages and offers methods to display score, combo
 * and failure. The controller receives the presses and forwards them with their suit, so the view
 * never calls the game logic for them directly.
 */
#pragma once
#include "activities/dancing/DancingManager.h"
#include "activities/panels/AnimatedPanels.h"
#include "world/gui/BaseController.h"

namespace App {

class GuiParticles;
class ProgressBar;

/// Shown while the scene starts.
class DancingMiniGameEnterView final : public BaseView {
    ENGINE_TYPE(DancingMiniGameEnterView)
public:
    PanelType GetViewType() const override { return PanelType::DancingMiniGameEnterView; }
    bool IsGameplayView() const override { return true; }
};

/// The HUD of a song: four lanes, score and combo.
class DancingView final : public BaseAnimatedView {
    ENGINE_TYPE(DancingView)
public:
    PanelType GetViewType() const override { return PanelType::DancingMiniGame; }
    bool IsGameplayView() const override { return true; }

    void UpdateScore(int score);
    // sign must lie between 0 and comboSigns.Count() - 1, and comboFires needs an entry for each
    // level above 0, since neither index is checked.
    void ChangeComboSign(int sign);
    void ResetComboSigns() { ChangeComboSign(0); }
    // When the level changes too, call ChangeComboSign first, because the bar's visibility depends
    // on the level stored there.
    void UpdateComboProgress(float progress);
    void StartComboMultiplierEffect();
    void StartFailEffect();
    void StartScoreOnFireEffect() { SetScoreOnFire(true); }
    void StopScoreOnFireEffect() { SetScoreOnFire(false); }

    using Point = engine::Ref<engine::Sceneling>;
    Point ClubsSpawningPoint, HeartsSpawningPoint, DiamondsSpawningPoint, SpadesSpawningPoint;
    Point ClubsEndingPoint, HeartsEndingPoint, DiamondsEndingPoint, SpadesEndingPoint;
    Point SymbolAcceptancePoint; ///< symbols at or above its height can be hit
    engine::Ref<engine::PanelAnimator> prepareForDanceText;
    engine::List<AnnouncerEffect> announcerEffects;

private:
    void OnObjectCreated() override;
    void OnRefresh(bool) override { shared->scoreSnippet.SetActive(false); }
    void OnFrame(float) override;
    void InitCustomPopupManager() override {}
    // Only sends the request to leave; it neither stops the song nor closes the screen itself.
    void Leave();
    void SetScoreOnFire(bool isOn);
    void StopAddComboMultiplier();
    void StopFailEffect();

    engine::List<engine::Ref<engine::PanelAnimator>> comboSigns; ///< by combo level
    engine::List<engine::Ref<GuiParticles>> comboFires;          ///< by combo level - 1
    engine::List<engine::Ref<GuiParticles>> scoreOnFireParticles, failParticles;
    engine::Ref<GuiParticles> comboAddParticle;
    engine::Ref<TextBoomEffect> scoreBoomEffect, comboTextBoom;
    engine::Ref<engine::Text> scoreText;
    engine::Ref<ProgressBar> comboProgressBar;
    // The level now on display, starting at 0 for no combo. ChangeComboSign is the only place that
    // writes it.
    int memComboSign = 0;
    bool m_IsPauseDown = false; ///< went down on this screen; the question opens on release, or it would answer itself
    // Kept so that a start can tell whether a stop is already on its way.
    engine::CallHandle m_StopCombo, m_StopFail;
};

class DancingViewController final : public BaseController<DancingView> {
    ENGINE_TYPE(DancingViewController)
private:
    using P = const engine::Payload&;
    using Particles = engine::List<engine::Ref<GuiParticles>>;
    // The one table of messages and handlers, so that showing and hiding stay in step.
    static const auto& Subscriptions();
    void OnInitialize() override;
    void OnShow(bool) override;
    void OnHide(bool) override;
    // The four handlers ignore the payloads and differ only in the suit and particle list they
    // give to Push.
    void OnClubs(P, P) { Push(DancingSymbol::Clubs, ClubsParticles); }
    void OnHearts(P, P) { Push(DancingSymbol::Hearts, HeartsParticles); }
    void OnSpades(P, P) { Push(DancingSymbol::Spades, SpadesParticles); }
    void OnDiamonds(P, P) { Push(DancingSymbol::Diamonds, DiamondsParticles); }
    void Push(DancingSymbol symbol, const Particles& particles);

    // One list per suit; a press emits a single particle from each system in it, and an empty list
    // simply shows nothing.
    Particles ClubsParticles, HeartsParticles, SpadesParticles, DiamondsParticles;
    // Set in OnInitialize and used by Push without a check.
    engine::Ref<DancingManager> dancingManager;
};

}
