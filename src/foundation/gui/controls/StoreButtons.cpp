#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Component.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/services/RateAppService.h"

// Buttons that lead out of the game, and a mark for designers. Only content names them.

namespace App {

/// Asks for a rating.
class RateAppButton final : public engine::Component {
    ENGINE_TYPE(RateAppButton)
private:
    void OnObjectCreated() override { FindComponent<engine::Button>()->Clicked().Add(this, &RateAppButton::OnClicked); }
    void OnClicked() {
        if (const auto service = DontDestroyOnLoadManager::GetComponent<RateAppService>())
            service->ShowReviewWindow(true);
    }
};

/// Leads to a page of the shop: the game's own to rate it, or that of our other games.
class RateorMoreGameButton final : public engine::Component {
    ENGINE_TYPE(RateorMoreGameButton)
private:
    void OnObjectCreated() override {
        FindComponent<engine::Button>()->Clicked().Add(this, &RateorMoreGameButton::OnClicked);
    }
    void OnClicked() {
        engine::Platform::OpenLink(rateOn ? androidStoreLink + engine::Platform::ApplicationId() : androidStoreLink);
    }

    std::string androidStoreLink;
    bool rateOn = false; ///< the game's own id follows the link
};

enum class GuiSkinType : int32_t { Default = 0, Blue = 1 };

/// For designers: the skin an element was made for.
class GuiSkinControl final : public engine::Component {
    ENGINE_TYPE(GuiSkinControl)
private:
    App::GuiSkinType m_GuiSkinType = App::GuiSkinType::Default;
};

}

ENGINE_DESCRIBE_ENUM(App::GuiSkinType) { type.values = {{"Default", 0}, {"Blue", 1}}; }
ENGINE_DESCRIBE(App::RateAppButton) {}
ENGINE_DESCRIBE(App::RateorMoreGameButton) {
    ENGINE_FIELD(androidStoreLink);
    ENGINE_FIELD(rateOn);
}
ENGINE_DESCRIBE(App::GuiSkinControl) { ENGINE_FIELD(m_GuiSkinType); }
