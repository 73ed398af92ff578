/*
 * Turns the stored pixel margins into anchors, as fractions of the screen, and touches the
 * rectangle only when they differ from its present ones.
 */
#include "engine/ui/SafeArea.h"
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"

ENGINE_DESCRIBE(engine::SafeArea) {}

namespace engine {

static Vector4 s_Margins;

void SafeArea::SetMargins(Vector4 margins) { s_Margins = margins; }
Vector4 SafeArea::Margins() { return s_Margins; }

void SafeArea::OnFrame(float) {
    const Vector2 screen = Canvas::ScreenSize();
    // A left margin of 60 on a screen 1200 wide gives 0.05.
    const Vector2 min(s_Margins.x / screen.x, s_Margins.y / screen.y),
        max(1 - s_Margins.z / screen.x, 1 - s_Margins.w / screen.y);
    const Ref<RectTransform> frame = FindComponent<RectTransform>();
    if (frame->AnchorMin() == min && frame->AnchorMax() == max) return;
    frame->SetAnchors(min, max);
    frame->SetOffsets({}, {});
}

}
