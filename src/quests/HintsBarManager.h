#pragma once
#include "engine/scene/Component.h"

namespace App {

enum class TargetHintBar : int32_t { Top, Bottom };

/// The bars that say which keys do what.
class HintsBarManager final : public engine::Component {
    ENGINE_TYPE(HintsBarManager)
public:
    void ClearHints(TargetHintBar hintBar, bool forceAll);
};

}
