/*
 * Fits canvases to the screen or a camera, lays out their trees and draws them through one shared
 * painter. In each frame the sizes are set in the input phase and again after the late phase, when
 * the layout follows. Cameras then draw the canvases that belong to their view through `DrawFor`,
 * and `DrawOverlays` draws the rest in the draw phase. `s_Active` lists the enabled outermost
 * canvases, and whatever lies inside one is drawn by its recursion. `s_IsSettled` tells a camera
 * that draws outside this order to do the layout itself.
 */
#include "engine/ui/Canvas.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Window.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "engine/render/RendererRegistry.h"
#include "engine/render/WarmUp.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/CanvasTree.h"
#include "engine/ui/HiddenInterface.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Selectable.h"

ENGINE_DESCRIBE_ENUM(engine::CanvasMode) { type.values = {{"Overlay", 0}, {"Camera", 1}, {"World", 2}}; }
ENGINE_DESCRIBE_ENUM(engine::CanvasScaler::ScaleMode) { type.values = {{"ConstantPixels", 0}, {"WithScreen", 1}}; }
ENGINE_DESCRIBE(engine::Canvas) {
    ENGINE_FIELD(m_Mode);
    ENGINE_FIELD(m_Camera);
    ENGINE_FIELD(m_Distance);
    ENGINE_FIELD(m_Order);
    type.Order(Hook::ObjectCreated, -10000); // its children may ask for sizes at once
}
ENGINE_DESCRIBE(engine::CanvasScaler) {
    ENGINE_FIELD(m_Mode);
    ENGINE_FIELD(m_ReferenceSize);
    ENGINE_FIELD(m_Match);
    ENGINE_FIELD(m_PixelsPerUnit);
}
ENGINE_DESCRIBE(engine::CanvasGroup) {
    ENGINE_FIELD(m_Alpha);
    ENGINE_FIELD(m_IsInteractable);
    ENGINE_FIELD(m_BlocksPointer);
    ENGINE_FIELD(m_IgnoresParents);
    type.Operation("SetAlpha", &CanvasGroup::SetAlpha);
}
ENGINE_DESCRIBE(engine::RectMask) { ENGINE_FIELD(m_Padding); }
ENGINE_DESCRIBE(engine::Mask) {
    ENGINE_FIELD(m_IsInverted);
    ENGINE_FIELD(m_ShowsImage);
}

namespace engine {
namespace {

// Kept sorted by `m_Order`, which `Fit` restores; `DrawOverlays` relies on it.
std::vector<Canvas*> s_Active;
bool s_IsSettled = false; ///< arranged for the frame that is being drawn
CanvasPainter s_Painter;

void DrawBelow(const Sceneling& object, float opacity, Vector3 shift) {
    // The settings are gathered before anything is drawn, so a group or mask counts for graphics
    // of its own object whatever the order of the components.
    bool isClipped = false, isMasked = false, showsImage = true;
    const RectTransform* rect = CanvasTree::RectOf(object);
    const Mask* mask = nullptr;
    const RectMask* clip = nullptr;
    CanvasTree::EachPart<Builtin>(object, [&](Builtin& part) {
        const Type& type = part.DescribedType();
        if (type.IsA(CanvasGroup::StaticType())) {
            const auto& group = static_cast<const CanvasGroup&>(part);
            // Below a parent at 0.5, an alpha of 0.4 gives 0.2, or 0.4 if the group ignores its
            // parents.
            opacity = (group.IgnoresParents() ? 1 : opacity) * group.Alpha();
        } else if (type.IsA(Mask::StaticType())) {
            mask = static_cast<const Mask*>(&part);
            showsImage = mask->ShowsImage();
        } else if (type.IsA(RectMask::StaticType()))
            clip = static_cast<const RectMask*>(&part);
    });
    if (rect) {
        opacity *= rect->Presence();
        // Adds up on the way down, so children rise with a lifted parent.
        if (rect->Lift() != 0) shift += object.ToWorld().Direction({0, rect->Lift(), 0});
    }
    // Leaves out the whole branch, including groups further down that ignore their parents.
    if (opacity <= 0.001f) return;
    const auto place = [&] { s_Painter.SetPlace(Matrix4::Pose(shift, {}) * object.ToWorld(), opacity); };

    if (rect) {
        const Image* shape = nullptr;
        CanvasTree::EachPart<Graphic>(object, [&](Graphic& graphic) {
            // The first image gives the mask its shape. It has to be found even when it is not
            // shown, hence before the check below.
            if (mask && !shape && graphic.DescribedType().IsA(Image::StaticType()))
                shape = static_cast<const Image*>(&graphic);
            if (!showsImage) return;
            place();
            Guarded(&graphic, "draw", [&] { graphic.Draw(s_Painter); });
        });
        // Clip and mask are given in this object's space, and with no graphic drawn the painter
        // would still hold the place of another object.
        if (mask || clip) place();
        if (clip) {
            // Pushed after the object's own graphics, so it cuts the models and children but not
            // the object itself.
            s_Painter.PushClip(clip->Area(*rect));
            isClipped = true;
        }
        if (mask) {
            s_Painter.PushMask(shape ? shape->DrawnRect() : rect->LocalRect(),
                               shape ? shape->GetSprite().Get() : nullptr, mask->IsInverted());
            isMasked = true;
        }
    }
    CanvasTree::EachPart<Renderer>(object, [&](Renderer& model) {
        place();
        s_Painter.Model(model);
    });
    CanvasTree::EachChild(object, [&](const Sceneling& child) { DrawBelow(child, opacity, shift); });
    // Undone in the reverse order of pushing, to keep the painter's clips and masks nested.
    if (isMasked) s_Painter.PopMask();
    if (isClipped) s_Painter.PopClip();
}

void LeaveModels(const Sceneling& object) {
    CanvasTree::EachPart<Renderer>(object, [](Renderer& model) { RendererRegistry::All().LeaveToCanvas(model); });
    CanvasTree::EachChild(object, [](const Sceneling& child) { LeaveModels(child); });
}

// The comma expression exists for its side effect: it registers the listener during static
// initialization and yields a value for the constant.
const bool s_IsListening = (WarmUp::Asked().Add([](const Ref<Scene>&) {
    if (Device::IsOpen()) s_Painter.WarmUp();
}),
                            true);

const AtPhase s_Fit(
    Phase::Input, "canvas size",
    [](float) {
        s_IsSettled = false;
        // Goes by index, because `Fit` may reorder the list and a canvas that gets enabled is
        // added to it.
        for (size_t i = 0; i < s_Active.size(); ++i) s_Active[i]->Fit();
    },
    200);
const AtPhase s_Arrange(
    Phase::AfterLate, "canvas layout",
    [](float) {
        for (size_t i = 0; i < s_Active.size(); ++i) {
            s_Active[i]->Fit(); // cameras have moved
            ArrangeBelow(*CanvasTree::ObjectOf(*s_Active[i]), false);
            if (s_Active[i]->Mode() != CanvasMode::World) LeaveModels(*CanvasTree::ObjectOf(*s_Active[i]));
        }
        s_IsSettled = true;
    },
    1000);
const AtPhase s_Draw(
    Phase::Draw, "canvases",
    [](float) {
        const auto start = std::chrono::steady_clock::now();
        Canvas::DrawOverlays();
        // The next frame's changes are not laid out yet, so the mark must not outlive this
        // drawing.
        s_IsSettled = false;
        if (Device::IsMeasuring()) Device::Finish();
        Device::Figures().canvasMilliseconds +=
            std::chrono::duration<float, std::milli>(std::chrono::steady_clock::now() - start).count();
    },
    1000);

}

Ref<Canvas> Canvas::Create(std::string name) {
    const Ref<RectTransform> frame = RectTransform::Create(std::move(name));
    frame->Sceneling()->SetLayer(5);
    // The scaler comes first, so that it is there when the canvas looks for one to fit itself.
    frame->Sceneling()->AddComponent<CanvasScaler>();
    return frame->Sceneling()->AddComponent<Canvas>();
}

Ref<Canvas> Canvas::Of(const Ref<engine::Sceneling>& object) {
    Canvas* found = nullptr;
    // Does not stop at the first canvas found but climbs to the root, so the outermost one wins.
    for (const engine::Sceneling* at = object.Get(); at; at = CanvasTree::ParentOf(*at))
        if (const Ref<Canvas> canvas = at->FindComponent<Canvas>()) found = canvas.Get();
    return found;
}

// At least one pixel each way, because `Fit` divides by the height and `ScaleFor` takes logarithms
// of both.
Vector2 Canvas::ScreenSize() { return {float(std::max(1, Window::Width())), float(std::max(1, Window::Height()))}; }

std::span<Canvas* const> Canvas::InDrawingOrder(Vector3 eye) {
    // Reused to avoid allocating; the span returned is valid until the next call.
    static std::vector<Canvas*> sorted;
    sorted = s_Active;
    const auto place = [&](const Canvas* canvas) {
        if (canvas->IsOverlay()) return std::tuple(true, canvas->m_Order, 0.0f);
        // Overlays sort last, as false comes before true. With equal order the farther one goes
        // first: distances 5 and 2 give -25 and -4.
        return std::tuple(false, canvas->m_Order, -(canvas->Sceneling()->Position() - eye).LengthSquared());
    };
    for (auto next = sorted.begin(); next != sorted.end(); ++next) // a stable sort would allocate in every frame
        std::rotate(std::ranges::upper_bound(sorted.begin(), next, place(*next), {}, place), next, next + 1);
    return sorted;
}

void Canvas::OnObjectEnabled() {
    if (Of(Sceneling()) != this) return; // one inside another is drawn with it
    s_Active.push_back(this);
    Fit();
}

void Canvas::OnObjectDisabled() { std::erase(s_Active, this); }

void Canvas::SetMode(CanvasMode mode) {
    m_Mode = mode;
    Fit();
}

void Canvas::SetCamera(const Ref<engine::Camera>& camera) {
    m_Camera = camera;
    Fit();
}

void Canvas::Fit() {
    // Checked first because this runs several times in a frame, while the order rarely needs
    // mending.
    if (!std::ranges::is_sorted(s_Active, {}, &Canvas::m_Order))
        std::ranges::stable_sort(s_Active, {}, &Canvas::m_Order);
    if (m_Mode == CanvasMode::World || Of(Sceneling()) != this) return;
    // From here on a canvas that is no overlay uses `m_Camera` unchecked, so `IsOverlay` has to be
    // true when there is none.
    const bool isOverlay = IsOverlay();
    const Vector2 screen =
        isOverlay ? ScreenSize() : Vector2{float(m_Camera->PixelWidth()), float(m_Camera->PixelHeight())};
    const Ref<CanvasScaler> scaler = FindComponent<CanvasScaler>();
    m_ScaleFactor = scaler ? std::max(scaler->ScaleFor(screen), 0.0001f) : 1;
    // One unit of the world is one pixel here. A screen of 1920 by 1080 at a factor of 1.5 gives a
    // canvas of 1280 by 720 units with its middle at (960, 540).
    if (isOverlay)
        return Place({screen.x / 2, screen.y / 2, 0}, Quaternion::Identity, m_ScaleFactor, screen / m_ScaleFactor);
    // What the camera sees from bottom to top at that distance. A view of 60 degrees at distance
    // 10 gives 2 * 10 * tan(30°), about 11.55; divided by the pixels of the height this is the
    // size of one pixel in the world.
    const float height = m_Camera->IsOrthographic()
                             ? 2 * m_Camera->OrthographicSize()
                             : 2 * m_Distance * std::tan(m_Camera->FieldOfView() / 2 * ToRadians);
    const engine::Sceneling& eye = *m_Camera->Sceneling();
    Place(eye.Position() + eye.Forward() * m_Distance, eye.Rotation(), height / screen.y * m_ScaleFactor,
          screen / m_ScaleFactor);
}

void Canvas::Place(Vector3 position, Quaternion rotation, float scale, Vector2 size) {
    engine::Sceneling& object = *CanvasTree::ObjectOf(*this);
    RectTransform* frame = CanvasTree::RectOf(object);
    if (!frame) return;
    const engine::Sceneling* parent = CanvasTree::ParentOf(object);
    // Cancels the parent's scale, taking its x for all three axes; the lower limit avoids a
    // division by zero.
    const Vector3 localScale = Vector3::One * (scale / (parent ? std::max(parent->Scale().x, 0.0001f) : 1));
    // Most calls find nothing to change and must not touch the transforms.
    if (frame->SizeDelta() == size && object.Position() == position && object.Rotation() == rotation &&
        object.LocalScale() == localScale)
        return;
    // With both anchors in one point the size delta is the size itself, and the middle pivot makes
    // the position the canvas's centre.
    frame->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    frame->SetPivot({0.5f, 0.5f});
    frame->SetSizeDelta(size);
    object.SetPose(position, rotation);
    object.SetLocalScale(localScale);
}

std::optional<Ray> Canvas::RayAt(Vector2 point) const {
    // An overlay's world is measured in pixels, so the point is the position already and the ray
    // runs straight along z.
    if (IsOverlay()) return Ray{{point.x, point.y, -100000}, Vector3::Forward};
    const Ref<engine::Camera> camera = m_Camera ? m_Camera : engine::Camera::Main();
    return camera ? std::optional(camera->ScreenRay(point)) : std::nullopt;
}

Vector3 Canvas::PointAt(Vector2 point) const {
    // From screen pixels to canvas units around the middle: on 1920 by 1080 with a factor of 1.5,
    // the point (1260, 540) becomes (200, 0). This holds for a canvas that fills the screen.
    const Vector2 fromMiddle = (point - ScreenSize() * 0.5f) / m_ScaleFactor;
    return Sceneling()->PointToWorld({fromMiddle.x, fromMiddle.y, 0});
}

void Canvas::ForceLayout() {
    for (size_t i = 0; i < s_Active.size(); ++i) ArrangeBelow(*CanvasTree::ObjectOf(*s_Active[i]), true);
}

void Canvas::Draw(const View& view) {
    if (HiddenInterface::IsHidden()) return;
    // Pixels to one unit of the world. An orthographic view 10 units high has 0.2 in this column,
    // so a target of 1000 rows gives 0.2 * 1000 / 2 = 100. In perspective it holds at distance 1.
    const float pixels = IsOverlay() ? 1 : view.projection.columns[1].y * float(Device::TargetHeight()) / 2;
    // A full atlas starts anew while we draw: then all that was placed before must be placed again.
    for (int attempt = 0; attempt < 3; ++attempt) {
        const uint32_t version = Atlas::Version();
        s_Painter.Begin(
            {view, IsOverlay(), m_ScaleFactor, pixels, Sceneling()->Position(), m_Mode != CanvasMode::World});
        DrawBelow(*CanvasTree::ObjectOf(*this), 1, {});
        if (version == Atlas::Version()) break;
    }
    s_Painter.End();
}

void Canvas::DrawOverlays() {
    if (std::ranges::none_of(s_Active, &Canvas::IsOverlay)) return;
    constexpr float Depth = 10000; ///< pixels before and behind the canvas in which models are seen
    const Vector2 screen = ScreenSize();
    View view;
    view.position = view.detailPosition = {0, 0, -Depth};
    view.isOrthographic = true;
    view.view = Matrix4::View(view.position, Quaternion::Identity);
    // The bounds are the screen's pixels, matching how `Fit` places overlays. The eye stands
    // `Depth` before the canvas at z = 0, so z from -10000 to 10000 is seen.
    view.projection = Matrix4::Orthographic(0, screen.x, 0, screen.y, 0, 2 * Depth);
    view.viewProjection = view.projection * view.view;
    view.detailFactor = view.projection.columns[1].y / 2;
    view.FindPlanes();
    for (Canvas* canvas : s_Active)
        if (canvas->IsOverlay()) canvas->Draw(view);
}

/// Boards in the world, and what fills this camera's view.
void Canvas::DrawFor(const View& view) {
    // Skipped in the regular course of a frame, where the layout phase has done this already.
    for (size_t i = 0; !s_IsSettled && i < s_Active.size(); ++i) { // a camera draws on demand
        if (s_Active[i]->IsOverlay()) continue;
        s_Active[i]->Fit();
        ArrangeBelow(*CanvasTree::ObjectOf(*s_Active[i]), false);
    }
    for (Canvas* canvas : InDrawingOrder(view.position)) {
        // A board in the world shows when the bit of its layer is set in the view: layer 5 needs
        // bit 5. Otherwise the canvas must belong to this very camera.
        const bool isHere = canvas->m_Mode == CanvasMode::World ? view.layers >> canvas->Sceneling()->Layer() & 1
                                                                : canvas->m_Camera == view.camera;
        if (!canvas->IsOverlay() && isHere) canvas->Draw(view);
    }
}

static const bool s_IsInWorld = [] {
    Drawing::AddStage(CameraStage::AfterTransparent, "canvases in the world", &Canvas::DrawFor);
    Drawing::ShowsCanvas = [](const Camera& camera) {
        // Asks for the mode as well, since a canvas may keep its camera while it is in another
        // mode.
        return std::ranges::any_of(s_Active, [&](const Canvas* canvas) {
            return canvas->Mode() == CanvasMode::Camera && canvas->GetCamera().Get() == &camera;
        });
    };
    return true;
}();

float CanvasScaler::ScaleFor(Vector2 screen) const {
    if (m_Mode == ScaleMode::ConstantPixels) return m_PixelsPerUnit;
    const float width = std::log2(screen.x / std::max(m_ReferenceSize.x, 1.0f)),
                height = std::log2(screen.y / std::max(m_ReferenceSize.y, 1.0f));
    // Blends the logarithms, so that twice the width and half the height cancel out at a match of
    // 0.5. With the width at 2 times the reference and the height at 1, the factor is 2^0.5, about
    // 1.41.
    return std::exp2(LerpUnclamped(width, height, m_Match));
}

void CanvasScaler::Refit() {
    if (const Ref<Canvas> canvas = FindComponent<Canvas>()) canvas->Fit();
}

void CanvasGroup::SetInteractable(bool isInteractable) {
    // Stores the new value and stops if it is the old one, since the refresh concerns every
    // selectable.
    if (isInteractable == std::exchange(m_IsInteractable, isInteractable)) return;
    Selectable::RefreshAll();
}

Rect RectMask::Area(const RectTransform& frame) const {
    const Rect rect = frame.LocalRect();
    // x and y move the near edges, z and w the far ones. A width of 100 with x = 10 and z = 20
    // starts 10 further in and is 70 wide; negative padding enlarges the area.
    return {rect.x + m_Padding.x, rect.y + m_Padding.y, rect.width - m_Padding.x - m_Padding.z,
            rect.height - m_Padding.y - m_Padding.w};
}

}
