#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace engine {
class RectTransform;
}

namespace App {

/// A screen with elements that tutorials can point at, by their index.
class ITutorialTargets {
public:
    virtual ~ITutorialTargets() = default;
    virtual const engine::List<engine::Ref<engine::RectTransform>>& TutorialTargets() const = 0;
};

}
