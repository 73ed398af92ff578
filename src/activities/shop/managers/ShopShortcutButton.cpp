#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "world/interaction/ShopContexts.h"

namespace App {

/// Opens the shop on one of its categories.
class ShopShortcutButton final : public AbstractMessageButton {
    ENGINE_TYPE(ShopShortcutButton)
private:
    engine::Name GetMessageId() const override { return MessageID::InputSignal::PurchaseScreenOpenClicked; }
    engine::Payload GetParam() const override {
        return std::make_shared<ShopViewContext>(m_CategoryID, ServiceLocator::Get<ViewsManager>());
    }

    /// It belongs to the HUD, but the purse that carries it is shown on other screens too.
    void OnFrame(float) override {
        const auto view = ServiceLocator::Get<ViewsManager>()->GetActiveView();
        Sceneling()->SetLocalScale(engine::Vector3::One * (view && view->IsGameplayView() ? 1.f : 0.f));
    }

    std::string m_CategoryID;
};

}

ENGINE_DESCRIBE(App::ShopShortcutButton) { ENGINE_FIELD(m_CategoryID); }
