#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

class EffectControl;

/// Animates a material: the one it is bound to, else a copy of that of the renderer beside it. It restarts whenever its
/// object is shown.
class MaterialAnimation : public Component {
    ENGINE_TYPE(MaterialAnimation)
public:
    /// Restarts on this material, which must be a copy that nothing else uses. Null unbinds.
    void Bind(const Held<Material>& material);

protected:
    virtual void OnBound(const Material&) {}
    virtual void Restart() = 0;
    virtual void Animate(Material& material, float deltaTime) = 0;

private:
    void OnObjectEnabled() final;
    void OnFrame(float deltaTime) final;

    Held<Material> m_Material;
};

/// Fades in while the nearest `EffectControl` above it is visible (always, without one), and out once it is not.
class MaterialFade : public MaterialAnimation {
    ENGINE_TYPE(MaterialFade)
protected:
    /// `level` runs from 0 (faded out) to 1.
    virtual void Write(Material& material, float level) = 0;

    Name m_Property = "_Color";

private:
    void Restart() final;
    void Animate(Material& material, float deltaTime) final;

    float m_StartLevel = 0;                      ///< 1, under a control that is not visible, only fades out
    float m_StartDelay = 0, m_FadeOutDelay = 0;  ///< seconds
    float m_FadeInSpeed = 4, m_FadeOutSpeed = 2; ///< whole fades per second; 0 is instant
    Ref<EffectControl> m_Control;
    float m_Level = 0;
    float m_Delay = 0; ///< seconds left
    bool m_WasVisible = true;
};

/// Fades the opacity of a colour property.
class ColorFade final : public MaterialFade {
    ENGINE_TYPE(ColorFade)
private:
    void OnBound(const Material& material) override;
    void Write(Material& material, float level) override;

    Color m_FullColor = Color::White;
};

/// Fades a float property between two values.
class FloatFade final : public MaterialFade {
    ENGINE_TYPE(FloatFade)
private:
    void Write(Material& material, float level) override;

    float m_Min = 0, m_Max = 1; ///< faded out, faded in
};

/// Plays the cells of a texture sheet through `_MainTex_ST`, row by row from the upper left.
class SheetAnimation final : public MaterialAnimation {
    ENGINE_TYPE(SheetAnimation)
private:
    void Restart() override { m_Time = 0; }
    void Animate(Material& material, float deltaTime) override;

    int m_Columns = 1, m_Rows = 1;
    float m_FramesPerSecond = 20;
    bool m_Loops = true;
    float m_Time = 0;
};

}
