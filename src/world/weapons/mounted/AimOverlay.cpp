/*
 * Offers immediate-style drawing on top of UI objects that are kept and reused. `Begin` resets the
 * usage counts, each draw call takes an existing object or creates one, and `End` hides what was
 * not used since. Draw calls therefore belong between the two, in that order. The objects hang
 * under one canvas, which is destroyed with the overlay.
 */
#include "world/weapons/mounted/AimOverlay.h"
#include "engine/render/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

namespace App {

using engine::RectTransform, engine::Ref;

AimOverlay::~AimOverlay() {
    if (m_Canvas) m_Canvas->Sceneling()->Destroy();
}

const Ref<engine::Canvas>& AimOverlay::Canvas() {
    if (m_Canvas) return m_Canvas;
    m_Canvas = engine::Canvas::Create("~AimOverlay");
    m_Canvas->SetOrder(-10);
    m_Canvas->Sceneling()->FindOrAdd<engine::CanvasScaler>()->SetMode(engine::CanvasScaler::ScaleMode::ConstantPixels);
    return m_Canvas;
}

void AimOverlay::Begin() {
    m_UsedImages = 0;
    m_IsLabelUsed = false;
}

void AimOverlay::DrawTexture(const engine::Held<engine::Texture>& texture, engine::Vector2 center) {
    if (!texture) return;
    // Grows the pool only when each image is already in use. After a frame with five marks, one
    // with two reuses the first two and `End` hides the other three.
    if (m_UsedImages == m_Images.Count())
        m_Images.Add(RectTransform::Create("Mark", Canvas()->Frame())->Sceneling()->AddComponent<engine::RawImage>())
            ->SetHitTarget(false);
    const auto& image = m_Images[m_UsedImages++];
    image->SetTexture(texture);
    image->Frame()->SetSize({float(texture->Width()), float(texture->Height())});
    image->Sceneling()->SetPosition({center.x, center.y, 0});
}

void AimOverlay::DrawLabel(std::string text, engine::Vector2 upperLeft) {
    if (!m_Label) {
        const auto frame = RectTransform::Create("Label", Canvas()->Frame(), {200, 30});
        // This pivot is the upper left corner, which makes the position set below refer to that
        // corner.
        frame->SetPivot({0, 1});
        m_Label = frame->Sceneling()->AddComponent<engine::Text>();
        m_Label->SetFontSize(16);
        m_Label->SetShadow(0.8f);
        m_Label->SetColor(engine::Color::White);
        m_Label->SetHitTarget(false);
    }
    m_Label->SetText(std::move(text));
    m_Label->Sceneling()->SetPosition({upperLeft.x, upperLeft.y, 0});
    m_IsLabelUsed = true;
}

void AimOverlay::End() {
    for (int i = 0; i < m_Images.Count(); ++i) SetActiveSafe(m_Images[i], i < m_UsedImages);
    SetActiveSafe(m_Label, m_IsLabelUsed);
}

// An empty frame: with the counts at zero, `End` hides each image and the label but keeps them for
// reuse.
void AimOverlay::Clear() {
    Begin();
    End();
}

}
