/*
 * Switches a list of materials between two shaders as the component goes on and off; the list has
 * to be filled at creation, before the first switch.
 */
#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace App {

/// Lets everything below glow while it is on.
class HighlightMaterials final : public engine::Component {
    ENGINE_TYPE(HighlightMaterials)
private:
    static constexpr const char* DEFAULT_SHADER = "Zt/Mobile/DN_Lit";
    static constexpr const char* HIGHLIGHT_SHADER = "Zt/Mobile/DN_Lit_HighlightEffect";

    void OnObjectCreated() override;
    void OnObjectEnabled() override { SetShader(HIGHLIGHT_SHADER); }
    // No earlier shader is remembered: whatever a material had before, it ends up with the default
    // one.
    void OnObjectDisabled() override { SetShader(DEFAULT_SHADER); }
    void SetShader(const char* name);

    engine::List<engine::Held<engine::Material>> materials;
};

}
