/*
 * Binding a material restarts its animation and applies it with zero seconds, so that the first
 * picture is already right; after that each frame advances it. Fades turn the visibility of a
 * control into a level that the derived classes write as opacity or number, while the sheet
 * animation writes scale and offset.
 */
#include "engine/effects/MaterialFades.h"
#include "engine/effects/EffectControl.h"
#include "engine/render/Renderer.h"

ENGINE_DESCRIBE(engine::MaterialAnimation) {}

ENGINE_DESCRIBE(engine::MaterialFade) {
    ENGINE_FIELD(m_Property);
    ENGINE_FIELD(m_StartLevel);
    ENGINE_FIELD(m_StartDelay);
    ENGINE_FIELD(m_FadeInSpeed);
    ENGINE_FIELD(m_FadeOutDelay);
    ENGINE_FIELD(m_FadeOutSpeed);
}

ENGINE_DESCRIBE(engine::ColorFade) {}

ENGINE_DESCRIBE(engine::FloatFade) {
    ENGINE_FIELD(m_Min);
    ENGINE_FIELD(m_Max);
}

ENGINE_DESCRIBE(engine::SheetAnimation) {
    ENGINE_FIELD(m_Columns);
    ENGINE_FIELD(m_Rows);
    ENGINE_FIELD(m_FramesPerSecond);
    ENGINE_FIELD(m_Loops);
}

namespace engine {

void MaterialAnimation::Bind(const Held<Material>& material) {
    // Only a different material is looked at, before anything is written to it; a colour fade
    // would otherwise take a faded colour for the full one.
    if (material && material != m_Material) OnBound(*material);
    m_Material = material;
    Restart();
    OnFrame(0);
}

void MaterialAnimation::OnObjectEnabled() {
    const auto renderer = m_Material ? nullptr : FindComponent<Renderer>();
    Bind(renderer ? renderer->OwnMaterial() : m_Material);
}

void MaterialAnimation::OnFrame(float deltaTime) {
    if (m_Material) Animate(*m_Material, deltaTime);
}

void MaterialFade::Restart() {
    m_Control = FindInParents<EffectControl>(true);
    m_Level = m_StartLevel;
    m_Delay = m_StartDelay;
    // A control that is already hidden then counts as a change in the first frame, and the
    // fade-out delay replaces the start delay.
    m_WasVisible = true;
}

void MaterialFade::Animate(Material& material, float deltaTime) {
    const bool isVisible = !m_Control || m_Control->m_IsVisible;
    if (std::exchange(m_WasVisible, isVisible) != isVisible) m_Delay = isVisible ? 0 : m_FadeOutDelay;
    m_Delay -= deltaTime;
    if (m_Delay <= 0) {
        const float speed = isVisible ? m_FadeInSpeed : m_FadeOutSpeed;
        // At speed 4 a whole fade takes a quarter of a second; without a speed, the step of 1
        // covers it at once.
        m_Level = MoveTowards(m_Level, isVisible ? 1.0f : 0.0f, speed > 0 ? speed * deltaTime : 1);
    }
    Write(material, m_Level);
}

void ColorFade::OnBound(const Material& material) {
    m_FullColor = material.Values().Has(m_Property) ? material.Values().GetColor(m_Property) : Color::White;
}

void ColorFade::Write(Material& material, float level) {
    material.Values().SetColor(m_Property, m_FullColor * Color{1, 1, 1, level});
}

void FloatFade::Write(Material& material, float level) {
    material.Values().SetFloat(m_Property, Lerp(m_Min, m_Max, level));
}

void SheetAnimation::Animate(Material& material, float deltaTime) {
    static const Name scaleAndOffset = "_MainTex_ST";
    const int columns = std::max(m_Columns, 1), rows = std::max(m_Rows, 1);
    m_Time += deltaTime;
    const int played = int(m_Time * m_FramesPerSecond);
    const int cell = m_Loops ? played % (columns * rows) : std::min(played, columns * rows - 1);
    const float width = 1.0f / float(columns), height = 1.0f / float(rows);
    // Texture height runs upwards: in a sheet of 4 by 4, cell 5 lies at column 1 and row 1, so its
    // offset is 0.25, 0.5.
    material.Values().SetVector(scaleAndOffset,
                                {width, height, float(cell % columns) * width, 1 - float(cell / columns + 1) * height});
}

}
