#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"

namespace App {

/// Makes what its object holds when that is first shown, so that places where nobody comes cost no memory.
class ContentOnDemand final : public engine::Component {
    ENGINE_TYPE(ContentOnDemand)
private:
    void OnObjectEnabled() override {
        if (std::exchange(m_IsRequested, true)) return;
        if (m_Meanwhile) m_Meanwhile->SetActive(true);
        const auto show = [this](const engine::Ref<engine::Sceneling>&) {
            if (m_Meanwhile && Sceneling()->IsActiveSelf()) m_Meanwhile->SetActive(false);
        };
        engine::Blueprint::InstantiateAsync(m_Content.address, this, Sceneling()).Then(this, show);
    }

    engine::AssetLink<engine::Blueprint> m_Content;
    engine::Ref<engine::Sceneling> m_Meanwhile; ///< is shown until it is there
    bool m_IsRequested = false;
};

}

ENGINE_DESCRIBE(App::ContentOnDemand) {
    ENGINE_FIELD(m_Content);
    ENGINE_FIELD(m_Meanwhile);
}
