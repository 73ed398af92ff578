#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/hints/HintsBar.h"
#include "foundation/gui/hints/HintsBarManager.h"

namespace App {

/// On a key cap beside a picture: it is there only while no hint names the key, with words.
class SpareKeyCap final : public engine::Component {
    ENGINE_TYPE(SpareKeyCap)
    void OnFrame(float) override {
        if (!m_Hints) m_Hints = ServiceLocator::Get<HintsBarManager>(false);
        const auto isNamed = [&](TargetHintBar which) {
            const auto& bar = m_Hints->Bar(which);
            return bar && bar->Names(m_Action);
        };
        const bool isSpare = m_Hints && (isNamed(TargetHintBar::Top) || isNamed(TargetHintBar::Bottom));
        m_Group->SetAlpha(isSpare ? 0 : 1);
    }

    std::string m_Action;
    engine::Ref<engine::CanvasGroup> m_Group;
    engine::Ref<HintsBarManager> m_Hints; ///< may be missing
};

}

ENGINE_DESCRIBE(App::SpareKeyCap) {
    ENGINE_FIELD(m_Action);
    ENGINE_FIELD(m_Group);
}
