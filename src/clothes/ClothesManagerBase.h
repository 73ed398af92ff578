#pragma once
#include "agents/AgentComponent.h"

namespace App {

enum class ClothesKind : int32_t;

/// What a character wears.
class ClothesManagerBase : public AgentComponent {
    ENGINE_TYPE(ClothesManagerBase)
public:
    /// The object of what is worn of this kind, or nothing.
    engine::Ref<engine::Sceneling> GetWearedItem(ClothesKind kind) const;
    void RemoveAllBoughtClothes();
};

}
