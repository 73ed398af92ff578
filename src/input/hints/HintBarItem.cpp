#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "quests/HintsBarManager.h"

namespace App {

/// Adds a hint to one of the hint bars for as long as its object is there.
class HintBarItem final : public engine::Component {
    ENGINE_TYPE(HintBarItem)
private:
    void OnObjectCreated() override { m_hintsManager = ServiceLocator::Get<HintsBarManager>(false); }
    void OnObjectEnabled() override { Add(); }
    void OnFirstFrame() override { Add(); }
    void OnObjectDisabled() override {
        if (std::exchange(m_isAdded, false) && m_hintsManager) m_hintsManager->RemoveHint(targetHintBar, hintDefinition);
    }
    void Add() {
        if (m_isAdded || !m_hintsManager || !m_hintsManager->IsReady()) return;
        m_isAdded = true;
        m_hintsManager->AddHint(targetHintBar, hintDefinition);
    }

    HintDefinition hintDefinition;
    TargetHintBar targetHintBar = TargetHintBar::Top;
    engine::Ref<HintsBarManager> m_hintsManager;      ///< nothing in scenes without hints
    bool m_isAdded = false;
};

}

ENGINE_DESCRIBE(App::HintBarItem) {
    type.Field("hintDefinition", &HintBarItem::hintDefinition);
    type.Field("targetHintBar", &HintBarItem::targetHintBar);
}
