#pragma once
#include "activities/slots/SlotKit.h"
#include "gui/BaseController.h"
#include "gui/minigames/CurrencyExchangeMoneyControl.h"

namespace App::Slots {

/// What the game's own interface lays over the slot scene: the chips and the way out.
class SuitsSlotCasinoMiniGameView final : public BaseView {
    ENGINE_TYPE(SuitsSlotCasinoMiniGameView)
public:
    PanelType GetViewType() const override { return PanelType::SuitsSlotGame; }
    bool IsGameplayView() const override { return true; }

    Ref<CurrencyExchangeMoneyControl> currencyExchangeMoneyControl;
    Callback onExitClick, onBack;

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;

    Ref<engine::Button> exitButton;
};

class SuitsSlotCasinoMiniGameViewController final : public BaseController<SuitsSlotCasinoMiniGameView> {
    ENGINE_TYPE(SuitsSlotCasinoMiniGameViewController)
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool) override { view->currencyExchangeMoneyControl->Refresh(); }
};

}
