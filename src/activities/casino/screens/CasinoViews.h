/*
 * Declares the screens of the casino's hall and of its roulette, blackjack and horse race tables,
 * each as a view paired with a controller. The three tables derive from a common view and a common
 * controller template, which connect the exit button to an exit message and keep the chip balance
 * up to date. A controller reaches its view through the view pointer, and the view answers through
 * callbacks the controller has stored in it. Roulette alone extends this path, with a spin
 * callback and its own clean-up on exit.
 */
#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"

namespace App {

class CurrencyExchangeMoneyControl;

/// The HUD of the casino's hall.
class CasinoGameView final : public GameViewBase {
    ENGINE_TYPE(CasinoGameView)
public:
    PanelType GetViewType() const override { return PanelType::CasinoGame; }
    bool IsAllowedBossHealthBar() const override { return false; }
    // The hall has the view lock the cursor; the table views do not override this.
    bool LockingCursor() const override { return true; }

private:
    void OnShow(bool resume) override;
};

class CasinoGameViewController final : public GameViewBaseController<CasinoGameView> {
    ENGINE_TYPE(CasinoGameViewController)
private:
    void OnShow(bool resume) override;
};

/// What the screens of the tables share: the chip balance and the way out.
class CasinoTableView : public BaseView {
    ENGINE_TYPE(CasinoTableView)
public:
    bool IsGameplayView() const override { return true; }
    /// The confirm button presses what lies under the gamepad's cursor, not a selection.
    bool IgnoreEventSystem() const override { return true; }
    // Has to run before RefreshChips, since it sets up the data that the balance is read from.
    // Both do nothing when there is no money control.
    void ShowChips();
    void RefreshChips();

    engine::Ref<engine::Button> exitButton;
    // Filled by CasinoTableController::OnInitialize and called without a check for empty.
    std::function<void()> onExitClick;

protected:
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool) override;

private:
    engine::Ref<CurrencyExchangeMoneyControl> currencyExchangeMoneyControl; ///< none at a practice table
};

namespace detail {
// Declared apart from the template below, so that this header does not need the messaging
// includes.
void SendCasinoExit(engine::Component* sender);
}

// Base for the controller of one table. View has to provide onExitClick, ShowChips and
// RefreshChips, as CasinoTableView does.
template <class View>
class CasinoTableController : public BaseController<View> {
protected:
    void OnInitialize() override {
        BaseController<View>::OnInitialize();
        // The lambda calls the virtual OnExit, so a derived override such as the roulette one runs
        // on the click. It captures this, so the view must not call it after the controller is
        // gone.
        this->view->onExitClick = [this] { OnExit(); };
    }
    void OnShow(bool) override { this->view->ShowChips(); }
    void OnRefresh(bool) override { this->view->RefreshChips(); }
    virtual void OnExit() { detail::SendCasinoExit(this); }
};

class RouletteCasinoMiniGameView final : public CasinoTableView {
    ENGINE_TYPE(RouletteCasinoMiniGameView)
public:
    PanelType GetViewType() const override { return PanelType::RouletteGame; }
    // Switches the whole group under one parent node, not single buttons.
    void SetActiveButtons(bool isActive) { buttons->SetActive(isActive); }

    engine::Ref<engine::Text> resultText;
    std::function<void()> onSpinClick;

private:
    void OnRegisterInputs() override;

    engine::Ref<engine::Button> spinButton;
    engine::Ref<engine::Sceneling> buttons;
};

class RouletteCasinoMiniGameViewController final : public CasinoTableController<RouletteCasinoMiniGameView> {
    ENGINE_TYPE(RouletteCasinoMiniGameViewController)
private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnExit() override;
    void OnSpin();
};

class BlackJackCasinoMiniGameView final : public CasinoTableView {
    ENGINE_TYPE(BlackJackCasinoMiniGameView)
public:
    PanelType GetViewType() const override { return PanelType::BlackJackGame; }
};

// Adds nothing to the base: a click on exit goes straight to the exit message, with no clean-up of
// the table here.
class BlackJackCasinoMiniGameViewController final : public CasinoTableController<BlackJackCasinoMiniGameView> {
    ENGINE_TYPE(BlackJackCasinoMiniGameViewController)
};

class HorsesRaceCasinoMiniGameView final : public CasinoTableView {
    ENGINE_TYPE(HorsesRaceCasinoMiniGameView)
public:
    PanelType GetViewType() const override { return PanelType::HorsesRaceGame; }
};

class HorsesRaceCasinoMiniGameViewController final : public CasinoTableController<HorsesRaceCasinoMiniGameView> {
    ENGINE_TYPE(HorsesRaceCasinoMiniGameViewController)
};

}
