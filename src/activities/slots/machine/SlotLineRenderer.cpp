/*
 * Turns a pay line into a chain of flat pictures that can be shown, flashed or revealed. Create
 * finds the path and hands each pair of neighbouring points to AddStretch, which the solid, dotted
 * and gradient renderers fill in their own way. Visibility switches the child pieces on and off,
 * while flashing changes the alpha of a shared canvas group. Create has to run first, because it
 * sets that group.
 */
#include "activities/slots/machine/SlotLineRenderer.h"
#include "activities/slots/machine/LinesController.h"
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
    ENGINE_FIELD(lineTexture);
    ENGINE_FIELD(gradient);
}

namespace App::Slots {

List<Vector2> SlotLineRenderer::PathOf(const LineBehavior& line) const {
    List<Vector2> path;
    const auto add = [&](Vector3 inWorld) {
        const Vector3 point = Sceneling()->PointToLocal(inWorld);
        path.Add({point.x, point.y});
    };
    const auto lineCreator = line.FindComponent<LineCreator>();
    // Fewer than two handles can't form a stretch, so the cells are used then.
    if (lineCreator && lineCreator->IsEnabled() && lineCreator->handlesPositions.Count() >= 2)
        for (const Vector2 handle : lineCreator->handlesPositions)
            add(line.Sceneling()->PointToWorld({handle.x, handle.y, 0}));
    else
        for (const auto& cell : line.rayCasters) add(cell->Sceneling()->Position());
    return path;
}

void SlotLineRenderer::Create(const LineBehavior& line) {
    const List<Vector2> path = PathOf(line);
    m_Group = Sceneling()->FindOrAdd<engine::CanvasGroup>();
    // `along` belongs to the start of a stretch: four points give 0, 1/3 and 2/3. Fewer than two
    // points add nothing.
    for (size_t i = 1; i < path.size(); ++i)
        AddStretch(path[i - 1], path[i], useBehColor ? line.lineInfoColor : color,
                   float(i - 1) / float(path.size() - 1));
    SetLineVisible(false);
}

void SlotLineRenderer::AddSegment(Vector2 from, Vector2 to, float thickness, engine::Color tint,
                                  const SpriteAsset& sprite) {
    // From (0, 0) to (100, 100) this makes a piece about 141 long, centred at (50, 50) and turned
    // by 45 degrees.
    const Vector2 step = to - from;
    const Picture piece =
        AddPicture(Sceneling(), from + step * 0.5f, {std::hypot(step.x, step.y), thickness}, tint, sprite);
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
    // Alpha goes from 1 to 0.3 at the half and back to 1, so the rounds join without a jump.
    for (;;) co_await Animate(0.5f, [this](float t) { m_Group->SetAlpha(0.3f + 1.4f * std::abs(t - 0.5f)); });
}

void SlotLineRenderer::LineBurn(bool burn, float delay, Callback completion) {
    m_Burn.Stop();
    if (!burn) return;
    // Hiding also stops `m_Burn`, so it has to come before the new reveal starts.
    SetLineVisible(false);
    m_Burn = StartRunlet(Burn(delay, std::move(completion)));
}

Runlet SlotLineRenderer::Burn(float delay, Callback completion) {
    co_await engine::Seconds(delay);
    for (const Node& piece : Sceneling()->Children()) {
        piece->SetActive(true);
        co_await engine::NextFrame();
    }
    if (completion) completion();
}

void SolidLineRenderer::AddStretch(Vector2 from, Vector2 to, engine::Color tint, float) {
    // Added first so that the line covers its middle; 3 units show on either side.
    if (addLineRenderer) AddSegment(from, to, width + 6, {tint.r, tint.g, tint.b, 0.3f});
    AddSegment(from, to, width, tint);
}

void DotLineRenderer::AddStretch(Vector2 from, Vector2 to, engine::Color tint, float along) {
    CreateDotLine(from, to, tint, along == 0);
}

void DotLineRenderer::CreateDotLine(Vector2 from, Vector2 to, engine::Color tint, bool hasStartDot) {
    const Vector2 step = to - from;
    // Rounding down widens the gaps so that a dot falls on the end point: 100 units at a distance
    // of 16 give 6 gaps of about 16.7. Later stretches leave out the start dot, since the one
    // before has put a dot there.
    const int dots = std::max(1, int(std::hypot(step.x, step.y) / std::max(dotDistance, 1.0f)));
    for (int i = hasStartDot ? 0 : 1; i <= dots; ++i)
        AddPicture(Sceneling(), from + step * (float(i) / float(dots)), {width, width}, tint, dotSprite);
}

void GradientLineRenderer::AddStretch(Vector2 from, Vector2 to, engine::Color tint, float along) {
    const engine::Color mixed = tint * gradient.At(along);
    AddSegment(from, to, width, mixed, lineTexture);
    if (dotTexture) AddPicture(Sceneling(), to, {2 * width, 2 * width}, mixed, dotTexture);
}

}
