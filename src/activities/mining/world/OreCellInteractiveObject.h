#pragma once
#include "world/interaction/InteractiveObject.h"

namespace App {

class Cell;
struct YesNoViewContext;

/// Offers to blast the ore cell that it sits on, and runs the countdown.
class OreCellInteractiveObject final : public InteractiveObject {
    ENGINE_TYPE(OreCellInteractiveObject)
public:
    void UnregisterAndDestroy();

private:
    void OnInitialized() override;
    void OnInteract(const InteractiveAction&) override;
    void OnExecuteAction(const InteractiveAction&) override {}
    std::string Price() const;
    void ShowYesNoView();
    void ShowNotEnoughCashMessage();
    void OnViewResult(engine::Ref<YesNoViewContext> answer);
    engine::Runlet CountDownAndExplode();
    void FlashEffect() const;

    int blastTunnelMessage = 11228, notEnoughCashMessage = 4099; ///< texts
    engine::Ref<engine::Sceneling> m_Fuses;                      ///< they burn until the blast; may be missing
    engine::Ref<Cell> cell;
    std::shared_ptr<YesNoViewContext> context;
};

}
