#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "foundation/gui/hints/HintDefinition.h"

namespace App {

class GameplayDirectorBase;
class HintsBar;
class InputActions;

enum class TargetHintBar : int32_t { Top, Bottom };

/// The two bars that say which keys do what. Inert on touch screens and while the options switch hints off.
class HintsBarManager final : public engine::Component {
    ENGINE_TYPE(HintsBarManager)
public:
    using Definitions = engine::List<HintDefinition>;

    void Initialize();
    bool IsReady();
    bool CanAddHints();

    /// One for an action that does not exist is skipped.
    void AddHint(TargetHintBar hintBar, const HintDefinition& hint);
    /// With `seconds` above 0 the bar is cleared after so much game time.
    void AddHints(TargetHintBar hintBar, const Definitions& hints, float seconds);
    void RemoveHint(TargetHintBar hintBar, const HintDefinition& hint);
    void RemoveHints(TargetHintBar hintBar, const Definitions& hints);
    /// Hints with `DontClear` stay unless it is forced.
    void ClearHints(TargetHintBar hintBar, bool forceAll);
    /// Hides the present hints without `DontClear` for a while, in which their time runs on.
    void SetHintsAside(TargetHintBar hintBar, bool isAside);
    /// Shows the hint's current `CustomText` and restarts its time; with `refreshAll` every hint's own.
    void RefreshHint(TargetHintBar hintBar, const HintDefinition& hint, bool refreshAll = false);
    bool HasHint(TargetHintBar hintBar, const HintDefinition& hint);
    bool CanUseHintAction(const HintDefinition& hint);

    const engine::Ref<HintsBar>& Bar(TargetHintBar hintBar) const {
        return hintBar == TargetHintBar::Top ? TopHintBar : BottomHintBar;
    }

private:
    engine::Ref<HintsBar> TopHintBar, BottomHintBar;
    engine::Ref<InputActions> m_input;
    engine::Ref<GameplayDirectorBase> m_gameplayDirector;
};

}
