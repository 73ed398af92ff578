#include "activities/slots/machine/SlotLineRenderer.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::SlotLineRenderer) {
    ENGINE_FIELD(width);
    ENGINE_FIELD(color);
    ENGINE_FIELD(useBehColor);
}
ENGINE_DESCRIBE(App::Slots::SolidLineRenderer) { ENGINE_FIELD(addLineRenderer); }
ENGINE_DESCRIBE(App::Slots::DotLineRenderer) {
    ENGINE_FIELD(dotSprite);
    ENGINE_FIELD(dotDistance);
}
ENGINE_DESCRIBE(App::Slots::GradientLineRenderer) {
    ENGINE_FIELD(dotTexture);
    ENGINE_FIELD(m_EndColor);
}

namespace App::Slots {

void SlotLineRenderer::Create(const List<Vector2>& path, engine::Color lineColor) {
    m_Group = Sceneling()->FindOrAdd<engine::CanvasGroup>();
    for (size_t i = 1; i < path.size(); ++i)
        AddStretch(path[i - 1], path[i], useBehColor ? lineColor : color, float(i - 1) / float(path.size() - 1));
    SetLineVisible(false);
}

void SlotLineRenderer::AddSegment(Vector2 from, Vector2 to, float thickness, engine::Color tint) {
    const Vector2 step = to - from;
    const Picture piece = AddPicture(Sceneling(), from + step * 0.5f, {std::hypot(step.x, step.y), thickness}, tint);
    piece->Sceneling()->SetLocalEulerAngles({0, 0, std::atan2(step.y, step.x) * 180 / std::numbers::pi_v<float>});
}

void SlotLineRenderer::SetLineVisible(bool isVisible) {
    m_Burn.Stop();
    for (const Node& piece : Sceneling()->Children()) piece->SetActive(isVisible);
}

void SlotLineRenderer::LineFlashing(bool isOn) {
    m_Flash.Stop();
    m_Group->SetAlpha(1);
    if (isOn) m_Flash = StartRunlet(Flash());
}

Runlet SlotLineRenderer::Flash() {
    for (;;) co_await Animate(0.5f, [this](float t) { m_Group->SetAlpha(0.3f + 1.4f * std::abs(t - 0.5f)); });
}

void SlotLineRenderer::LineBurn(float delay) {
    SetLineVisible(false);
    m_Burn = StartRunlet(Burn(delay));
}

Runlet SlotLineRenderer::Burn(float delay) {
    co_await engine::Seconds(delay);
    for (const Node& piece : Sceneling()->Children()) {
        piece->SetActive(true);
        co_await engine::NextFrame();
    }
}

void SolidLineRenderer::AddStretch(Vector2 from, Vector2 to, engine::Color tint, float) {
    if (addLineRenderer) AddSegment(from, to, width + 6, {tint.r, tint.g, tint.b, 0.3f});
    AddSegment(from, to, width, tint);
}

void DotLineRenderer::AddStretch(Vector2 from, Vector2 to, engine::Color tint, float) {
    const Vector2 step = to - from;
    const int dots = std::max(1, int(std::hypot(step.x, step.y) / std::max(dotDistance, 1.0f)));
    for (int i = 0; i <= dots; ++i)
        AddPicture(Sceneling(), from + step * (float(i) / float(dots)), {width, width}, tint, dotSprite);
}

void GradientLineRenderer::AddStretch(Vector2 from, Vector2 to, engine::Color tint, float along) {
    const engine::Color mixed{std::lerp(tint.r, m_EndColor.r, along), std::lerp(tint.g, m_EndColor.g, along),
                              std::lerp(tint.b, m_EndColor.b, along), tint.a};
    AddSegment(from, to, width, mixed);
    if (dotTexture) AddPicture(Sceneling(), to, {2 * width, 2 * width}, mixed, dotTexture);
}

}
