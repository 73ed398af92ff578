#pragma once
#include "engine/core/List.h"
#include "engine/scene/Sceneling.h"

namespace App {

/// A part of an effect template that its owner restarts before it shows the effect again.
class IReset {
public:
    virtual ~IReset() = default;
    virtual void ResetObject() = 0;
};

/// All parts of an effect, which may be missing.
inline void ResetEffect(const engine::Ref<engine::Sceneling>& effect, bool alsoInactive = true) {
    engine::List<engine::Ref<IReset>> parts;
    if (effect) effect->FindAllInChildren(parts, alsoInactive);
    for (const auto& part : parts) part->ResetObject();
}

}
