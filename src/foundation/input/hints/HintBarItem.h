#pragma once
#include "foundation/gui/hints/HintsBarManager.h"

namespace App {

/// Adds a hint to one of the hint bars for as long as its object is there.
class HintBarItem final : public engine::Component {
    ENGINE_TYPE(HintBarItem)
public:
    const App::HintDefinition& HintDefinition() const { return hintDefinition; }
    bool IsReady() const { return m_hintsManager && m_hintsManager->IsReady(); }
    /// Its screen calls these with its own hints. The time of one that is there begins anew, as theirs does.
    void Add();
    void Remove();

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { Add(); }
    void OnFirstFrame() override { Add(); }
    void OnObjectDisabled() override { Remove(); }

    App::HintDefinition hintDefinition;
    TargetHintBar targetHintBar = TargetHintBar::Top;
    engine::Ref<HintsBarManager> m_hintsManager; ///< nothing in scenes without hints
};

}
