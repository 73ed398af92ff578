#pragma once
#include "engine/scene/Component.h"

namespace App {

/// An element that many screens share.
struct AnyGuiItem {
    ENGINE_RECORD(AnyGuiItem)
    engine::Ref<engine::Sceneling> uiTransform;    ///< may be missing

    template <class T>
    engine::Ref<T> GetSnippet() const { return uiTransform ? uiTransform->FindComponent<T>() : engine::Ref<T>(); }
};

class SharedGui final : public engine::Component {
    ENGINE_TYPE(SharedGui)
public:
    AnyGuiItem playerLevelSnippet;
};

}
