#pragma once
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace engine {

class CommandBuffer;

/// Post-processing settings. Effects that are off cost nothing.
struct ImageEffects {
    ENGINE_RECORD(ImageEffects)
    float exposure = 1;
    float saturation = 1; ///< 0 is grey
    float contrast = 1;
    Color tint = Color::White;
    float bloom = 0.25f;  ///< glow around what is bright, 0 for none
    float blur = 0;       ///< 0..1
    float vignette = 0;   ///< darker corners, 0..1
    float underwater = 0; ///< waves and a tint, 0..1
    Color waterColor{0.10f, 0.42f, 0.55f};
};

/// The points in a camera's rendering where other systems can add work.
enum class CameraStage : uint8_t { BeforeOpaque, AfterOpaque, AfterTransparent, AfterEffects, Count };

/// A camera, looking along the object's forward axis. Cameras render in order, each over the previous ones.
class Camera final : public Builtin {
    ENGINE_TYPE(Camera)
public:
    enum class Background : uint8_t { Sky, Color, Depth, Nothing };

    bool RunsOnDisplay() const override { return true; }

    /// The enabled one whose object has the tag "MainCamera"; null when there is none.
    static Ref<Camera> Main();
    /// Enabled ones in the order they draw.
    static List<Ref<Camera>> All();
    static void FindAll(List<Ref<Camera>>& into);

    float FieldOfView() const { return m_FieldOfView; } ///< degrees from bottom to top
    void SetFieldOfView(float degrees) { m_FieldOfView = degrees; }
    bool IsOrthographic() const { return m_IsOrthographic; }
    void SetOrthographic(bool isOrthographic) { m_IsOrthographic = isOrthographic; }
    float OrthographicSize() const { return m_OrthographicSize; } ///< half the height, metres
    void SetOrthographicSize(float meters) { m_OrthographicSize = meters; }
    float Near() const { return m_Near; }
    void SetNear(float meters) { m_Near = meters; }
    float Far() const { return m_Far; }
    void SetFar(float meters) { m_Far = meters; }
    int Order() const { return m_Order; }
    void SetOrder(int order) { m_Order = order; }
    uint32_t CullingMask() const { return m_CullingMask; } ///< layers as bits
    void SetCullingMask(uint32_t layers) { m_CullingMask = layers; }
    /// The cull distance of a layer; 0 uses the far plane.
    float LayerDistance(int layer) const { return m_LayerDistances[layer & 31]; }
    void SetLayerDistance(int layer, float meters) { m_LayerDistances[layer & 31] = meters; }

    Background BackgroundKind() const { return m_Background; }
    void SetBackground(Background kind) { m_Background = kind; }
    Color BackgroundColor() const { return m_BackgroundColor; }
    void SetBackgroundColor(Color color) { m_BackgroundColor = color; }
    /// The normalized viewport, 0..1.
    Rect Area() const { return m_Area; }
    void SetArea(Rect area) { m_Area = area; }
    /// Null is the screen.
    const Held<Texture>& Target() const { return m_Target; }
    void SetTarget(const Held<Texture>& target) { m_Target = target; }
    /// Makes the depth of opaque geometry available to shaders as `_DepthTexture`.
    bool HasDepthTexture() const { return m_HasDepthTexture; }
    void SetDepthTexture(bool isOn) { m_HasDepthTexture = isOn; }
    bool HasShadows() const { return m_HasShadows; }
    void SetShadows(bool isOn) { m_HasShadows = isOn; }
    ImageEffects& Effects() { return m_Effects; }
    const ImageEffects& Effects() const { return m_Effects; }

    int PixelWidth() const;
    int PixelHeight() const;
    float Aspect() const { return m_Aspect > 0 ? m_Aspect : float(PixelWidth()) / float(std::max(1, PixelHeight())); }
    void SetAspect(float aspect) { m_Aspect = aspect; } ///< 0 follows the target

    Matrix4 View() const;
    Matrix4 Projection() const;
    void SetProjection(std::optional<Matrix4> projection) { m_Projection = projection; } ///< null: the camera's own

    /// Only what lies on the side that the normal points to is drawn: for views through portals and mirrors.
    struct ClipPlane {
        Vector3 point, normal;
    };
    void SetClipPlane(std::optional<ClipPlane> plane) { m_ClipPlane = plane; }
    /// A view-projection matrix with its near plane tilted onto the clip plane; unchanged without one.
    Matrix4 Clipped(const Matrix4& viewProjection) const;

    // Pixels from the lower left; z is the view depth, negative behind the camera. Viewport coordinates run from 0 to
    // 1.
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ViewportToWorld(Vector3 point) const;
    Ray ScreenRay(Vector2 pixel) const;
    Ray ViewportRay(Vector2 point) const;

    /// Draws now, also when it is disabled.
    void Render();
    void Render(const Held<Texture>& into);

    void AddCommands(CameraStage stage, const Held<CommandBuffer>& commands);
    void RemoveCommands(CameraStage stage, const Held<CommandBuffer>& commands);
    const std::vector<Held<CommandBuffer>>& Commands(CameraStage stage) const { return m_Commands[int(stage)]; }

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }

    float m_FieldOfView = 60;
    bool m_IsOrthographic = false;
    float m_OrthographicSize = 5;
    float m_Near = 0.3f, m_Far = 1000;
    int m_Order = 0;
    uint32_t m_CullingMask = ~0u;
    std::array<float, 32> m_LayerDistances{};
    Background m_Background = Background::Sky;
    Color m_BackgroundColor{0.19f, 0.30f, 0.47f, 1};
    Rect m_Area{0, 0, 1, 1};
    Held<Texture> m_Target;
    bool m_HasDepthTexture = false;
    bool m_HasShadows = true;
    float m_Aspect = 0;
    ImageEffects m_Effects;
    std::optional<Matrix4> m_Projection;
    std::optional<ClipPlane> m_ClipPlane;
    std::array<std::vector<Held<CommandBuffer>>, int(CameraStage::Count)> m_Commands;
};

}
