#pragma once
#include "foundation/gui/hints/HintsBarManager.h"

namespace App {

/// Adds a hint to one of the hint bars for as long as its object is there.
class HintBarItem final : public engine::Component {
    ENGINE_TYPE(HintBarItem)
public:
    const App::HintDefinition& HintDefinition() const { return hintDefinition; }
    bool IsReady() const { return m_hintsManager && m_hintsManager->IsReady(); }

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { Add(); }
    void OnFirstFrame() override { Add(); }
    void OnObjectDisabled() override;
    void Add();

    App::HintDefinition hintDefinition;
    TargetHintBar targetHintBar = TargetHintBar::Top;
    engine::Ref<HintsBarManager> m_hintsManager; ///< nothing in scenes without hints
    bool m_isAdded = false;
};

}
