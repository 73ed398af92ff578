#pragma once
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class CanvasPainter;

enum class CanvasMode : uint8_t {
    Overlay, ///< over everything; the world position of an element is its pixel on the screen, from the lower left
    Camera,  ///< fills the view of a camera, at a distance: models can stand in front of it
    World    ///< a world-space canvas
};

/// The root of a UI tree, which is drawn in hierarchy order.
class Canvas final : public Builtin {
    ENGINE_TYPE(Canvas)
public:
    /// A new canvas over the screen that scales with it.
    static Ref<Canvas> Create(std::string name = "Canvas");
    /// The outermost one above an object.
    static Ref<Canvas> Of(const Ref<engine::Sceneling>& object);

    CanvasMode Mode() const { return m_Mode; }
    void SetMode(CanvasMode mode);
    /// The camera whose view it fills, or through which pointers reach a world-space canvas (the main camera unless
    /// set). A camera canvas without a camera behaves as an overlay.
    const Ref<engine::Camera>& GetCamera() const { return m_Camera; }
    void SetCamera(const Ref<engine::Camera>& camera);
    float Distance() const { return m_Distance; }
    bool IsOverlay() const { return m_Mode == CanvasMode::Overlay || (m_Mode == CanvasMode::Camera && !m_Camera); }
    /// Higher ones are drawn later and get the pointer first.
    int Order() const { return m_Order; }
    void SetOrder(int order) { m_Order = order; }

    /// Screen pixels in one unit.
    float ScaleFactor() const { return m_ScaleFactor; }
    Ref<RectTransform> Frame() const { return FindComponent<RectTransform>(); }
    /// Brings its rectangle up to the size of the screen; happens by itself.
    void Fit();
    /// Through a point of the screen, into the space of the canvas.
    std::optional<Ray> RayAt(Vector2 screenPoint) const;
    /// Where a point of the screen lies on a canvas that fills it, also through a camera.
    Vector3 PointAt(Vector2 screenPoint) const;

    static Vector2 ScreenSize();
    /// Arranges all canvases now, so that sizes and places can be read back.
    static void ForceLayout();
    /// The active canvases in drawing order from that position: overlays last, and world-space canvases of equal order
    /// back to front.
    static std::span<Canvas* const> InDrawingOrder(Vector3 eye);

    bool RunsOnDisplay() const override { return true; }
    void OnObjectCreated() override { Fit(); }
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }

    /// Draws all overlay canvases into the current target.
    static void DrawOverlays();
    /// Draws the other canvases for one camera.
    static void DrawFor(const struct View& view);

private:
    friend class CanvasScaler;
    void Draw(const struct View& view);
    void Place(Vector3 position, Quaternion rotation, float scale, Vector2 size);

    CanvasMode m_Mode = CanvasMode::Overlay;
    Ref<engine::Camera> m_Camera;
    float m_Distance = 10; ///< metres from the camera
    int m_Order = 0;
    float m_ScaleFactor = 1;
};

/// Sets how large a canvas's unit is on the screen.
class CanvasScaler final : public Builtin {
    ENGINE_TYPE(CanvasScaler)
public:
    enum class ScaleMode : uint8_t { ConstantPixels, WithScreen };

    ScaleMode Mode() const { return m_Mode; }
    void SetMode(ScaleMode mode) {
        m_Mode = mode;
        Refit();
    }
    /// The screen size for which the canvas was made.
    Vector2 ReferenceSize() const { return m_ReferenceSize; }
    void SetReferenceSize(Vector2 size) {
        m_ReferenceSize = size;
        Refit();
    }
    /// 0 keeps the reference's width, 1 its height, and between them it blends.
    float Match() const { return m_Match; }
    void SetMatch(float match) {
        m_Match = match;
        Refit();
    }
    void SetPixelsPerUnit(float pixels) {
        m_PixelsPerUnit = pixels;
        Refit();
    }

    float ScaleFor(Vector2 screen) const;

private:
    void Refit();

    ScaleMode m_Mode = ScaleMode::WithScreen;
    Vector2 m_ReferenceSize{1280, 720};
    float m_Match = 0.5f;      ///< 0..1
    float m_PixelsPerUnit = 1; ///< with constant pixels
};

/// Fades everything below immediately, and says whether it can be used.
class CanvasGroup final : public Builtin {
    ENGINE_TYPE(CanvasGroup)
public:
    bool RunsOnDisplay() const override { return true; }
    float Alpha() const { return m_Alpha; }
    void SetAlpha(float alpha) { m_Alpha = Clamp01(alpha); }
    bool IsInteractable() const { return m_IsInteractable; }
    void SetInteractable(bool isInteractable);
    /// Otherwise pointers go through everything below.
    bool BlocksPointer() const { return m_BlocksPointer; }
    void SetBlocksPointer(bool blocks) { m_BlocksPointer = blocks; }
    /// Groups further up do not count for it.
    bool IgnoresParents() const { return m_IgnoresParents; }
    void SetIgnoresParents(bool ignores) { m_IgnoresParents = ignores; }

private:
    float m_Alpha = 1; ///< 0..1
    bool m_IsInteractable = true, m_BlocksPointer = true, m_IgnoresParents = false;
};

/// Clips its descendants to its rectangle without extra draw calls: use it for lists.
class RectMask final : public Builtin {
    ENGINE_TYPE(RectMask)
public:
    bool RunsOnDisplay() const override { return true; }
    /// The rectangle less this, in canvas units: left, bottom, right, top.
    void SetPadding(Vector4 padding) { m_Padding = padding; }
    Rect Area(const RectTransform& rect) const;

private:
    Vector4 m_Padding;
};

/// Shows everything below only where the image on the same object is opaque, or, inverted, only where it is not. Of
/// several masks inside each other the innermost one's image counts, with the rectangles of all.
class Mask final : public Builtin {
    ENGINE_TYPE(Mask)
public:
    bool RunsOnDisplay() const override { return true; }
    bool IsInverted() const { return m_IsInverted; }
    void SetInverted(bool isInverted) { m_IsInverted = isInverted; }
    /// The image itself is drawn too.
    bool ShowsImage() const { return m_ShowsImage; }
    void SetShowsImage(bool shows) { m_ShowsImage = shows; }

private:
    bool m_IsInverted = false, m_ShowsImage = true;
};

}
