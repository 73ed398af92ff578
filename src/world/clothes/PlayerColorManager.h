#pragma once
#include "engine/render/Material.h"
#include "world/characters/AgentComponent.h"

namespace engine {
class SkinnedRenderer;
}

namespace App {

/// The colours that the player can choose for the hero.
class PlayerColorManager final : public AgentComponent {
    ENGINE_TYPE(PlayerColorManager)
public:
    int ColorIndex() const { return m_ColorIndex; }
    /// Ignores an invalid index.
    void SetColorIndex(int index);

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;

    engine::Ref<engine::SkinnedRenderer> _renderer;
    engine::List<engine::Held<engine::Material>> materials;
    int m_ColorIndex = 0;
};

}
