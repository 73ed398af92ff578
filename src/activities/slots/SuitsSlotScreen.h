#pragma once
#include "activities/casino/screens/CurrencyExchangeMoneyControl.h"
#include "activities/slots/SlotKit.h"
#include "foundation/gui/IPauseKeyTaker.h"
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"

namespace App::Slots {

/// What the game's own interface lays over the slot scene: the chips and the way out.
class SuitsSlotCasinoMiniGameView final : public BaseView, public IPauseKeyTaker {
    ENGINE_TYPE(SuitsSlotCasinoMiniGameView)
public:
    PanelType GetViewType() const override { return PanelType::SuitsSlotGame; }
    bool IsGameplayView() const override { return true; }
    bool TakePauseKey() override;

    Ref<CurrencyExchangeMoneyControl> currencyExchangeMoneyControl;
    Callback onExitClick;
    std::function<bool()> onBack; ///< false when there was nothing to close

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;

    Ref<engine::Button> exitButton;
    int64_t m_ShownFrame = 0;
};

class SuitsSlotCasinoMiniGameViewController final : public BaseController<SuitsSlotCasinoMiniGameView> {
    ENGINE_TYPE(SuitsSlotCasinoMiniGameViewController)
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool) override;
};

}
