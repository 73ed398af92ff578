#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "quests/HintDefinition.h"

namespace App {

enum class TargetHintBar : int32_t { Top, Bottom };

/// The bars that say which keys do what.
class HintsBarManager final : public engine::Component {
    ENGINE_TYPE(HintsBarManager)
public:
    bool IsReady() const;
    void AddHint(TargetHintBar hintBar, const HintDefinition& hint);
    void RemoveHint(TargetHintBar hintBar, const HintDefinition& hint);
    /// Gone after so many seconds; -1 for never.
    void AddHints(TargetHintBar hintBar, const engine::List<HintDefinition>& hints, float seconds);
    void RemoveHints(TargetHintBar hintBar, const engine::List<HintDefinition>& hints);
    void ClearHints(TargetHintBar hintBar, bool forceAll);
};

}
