/*
 * Registers enabled cameras in one list, derives view and projection matrices from their settings,
 * and converts points between world, viewport and screen with them. The drawing itself is left to
 * Drawing::Render. The screen conversions go through the viewport ones, and pixel sizes come from
 * m_Target, or the window without one, times m_Area. Another target can therefore change the
 * aspect and the projection, unless those were set by hand.
 */
#include "engine/render/Camera.h"

#include "engine/platform/Window.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/Device.h"
#include "engine/render/Drawing.h"

ENGINE_DESCRIBE(engine::ImageEffects) {
    ENGINE_FIELD(exposure);
    ENGINE_FIELD(saturation);
    ENGINE_FIELD(contrast);
    ENGINE_FIELD(tint);
    ENGINE_FIELD(bloom);
    ENGINE_FIELD(blur);
    ENGINE_FIELD(vignette);
    ENGINE_FIELD(underwater);
    ENGINE_FIELD(waterColor);
}

ENGINE_DESCRIBE_ENUM(engine::Camera::Background) {
    type.values = {{"Sky", 0}, {"Color", 1}, {"Depth", 2}, {"Nothing", 3}};
}

ENGINE_DESCRIBE(engine::Camera) {
    ENGINE_FIELD(m_FieldOfView);
    ENGINE_FIELD(m_IsOrthographic);
    ENGINE_FIELD(m_OrthographicSize);
    ENGINE_FIELD(m_Near);
    ENGINE_FIELD(m_Far);
    ENGINE_FIELD(m_Order);
    ENGINE_FIELD(m_CullingMask);
    ENGINE_FIELD(m_LayerDistances);
    ENGINE_FIELD(m_Background);
    ENGINE_FIELD(m_BackgroundColor);
    ENGINE_FIELD(m_Area);
    ENGINE_FIELD(m_Target);
    ENGINE_FIELD(m_HasDepthTexture);
    ENGINE_FIELD(m_HasShadows);
    ENGINE_FIELD(m_Effects);
}

namespace engine {

// Allocated once and never freed, so cameras that go away during static destruction still find a
// valid list.
static std::vector<Camera*>& Cameras() {
    static std::vector<Camera*>& cameras = *new std::vector<Camera*>;
    return cameras;
}

void Camera::OnObjectEnabled() { Cameras().push_back(this); }
// Does nothing when the camera is no longer listed, which matters because OnMarkedDestroyed calls
// it as well.
void Camera::OnObjectDisabled() { std::erase(Cameras(), this); }

// Takes the first match in the order of enabling; m_Order plays no part.
Ref<Camera> Camera::Main() {
    static const Name tag = "MainCamera";
    for (Camera* camera : Cameras())
        if (camera->IsEnabled() && camera->Sceneling()->Tag() == tag) return camera;
    return {};
}

List<Ref<Camera>> Camera::All() {
    List<Ref<Camera>> enabled;
    FindAll(enabled);
    return enabled;
}

void Camera::FindAll(List<Ref<Camera>>& into) {
    into.Clear();
    for (Camera* camera : Cameras()) {
        if (!camera->IsEnabled()) continue;
        // Insertion from the back with a strict comparison keeps equal orders as they were
        // enabled: of orders 0, 2, 0 the third camera goes to index 1.
        size_t index = into.size();
        while (index > 0 && into[index - 1]->m_Order > camera->m_Order) --index;
        into.Insert(index, camera);
    }
}

int Camera::PixelWidth() const {
    return int((m_Target ? m_Target->Width() : std::max(1, Window::Width())) * m_Area.width + 0.5f);
}
int Camera::PixelHeight() const {
    return int((m_Target ? m_Target->Height() : std::max(1, Window::Height())) * m_Area.height + 0.5f);
}

Matrix4 Camera::View() const { return Matrix4::View(Sceneling()->Position(), Sceneling()->Rotation()); }

Matrix4 Camera::Projection() const {
    if (m_Projection) return *m_Projection;
    // Perspective needs a near plane above 0, while orthographic may start at 0 or behind the
    // camera. Far stays beyond near, or the depth range would be empty.
    const float near = m_IsOrthographic ? m_Near : std::max(m_Near, 0.001f), far = std::max(m_Far, near + 0.01f);
    if (!m_IsOrthographic) return Matrix4::Perspective(m_FieldOfView, Aspect(), near, far);
    const float height = std::max(std::abs(m_OrthographicSize), 1e-4f), width = height * Aspect();
    return Matrix4::Orthographic(-width, width, -height, height, near, far);
}

Matrix4 Camera::Clipped(const Matrix4& viewProjection) const {
    // From the plane itself, or beyond it, the depth range would collapse.
    if (!m_ClipPlane || Dot(m_ClipPlane->normal, Sceneling()->Position() - m_ClipPlane->point) > -m_Near)
        return viewProjection;
    const Vector4 plane(m_ClipPlane->normal, -Dot(m_ClipPlane->normal, m_ClipPlane->point));
    const auto side = [&](Vector4 v) { return Dot(plane.XYZ(), v.XYZ()) + plane.w * v.w; };
    // Scaled so that the far corner of the frustum that lies farthest from the plane stays at depth 1.
    const Matrix4 back = viewProjection.Inverse();
    // The largest side value on the far plane: x and y run from -1 to 1, so their terms count by
    // magnitude, while z and w are both 1.
    const float reach =
        std::abs(side(back.columns[0])) + std::abs(side(back.columns[1])) + side(back.columns[2] + back.columns[3]);
    if (reach <= 0) return viewProjection;
    Matrix4 clipped = viewProjection;
    // Makes clip z equal 2 * side / reach - w. On the plane, side is 0 and z is -w, the near
    // limit; at the far corner side is reach and w is 1, so z is 1.
    for (int i = 0; i < 4; ++i) clipped.columns[i].z = 2 * (&plane.x)[i] / reach - clipped.columns[i].w;
    return clipped;
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
    const Vector4 seen = View() * Vector4(point, 1), clip = Projection() * seen;
    const float w = std::abs(clip.w) > 1e-6f ? clip.w : 1e-6f;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, -seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 point) const {
    const Matrix4 projection = Projection();
    const Vector4 inside = projection * Vector4(0, 0, -point.z, 1); // its depth there
    const float w = std::abs(inside.w) > 1e-6f ? inside.w : 1e-6f;
    const Vector3 seen = projection.Inverse().Project({point.x * 2 - 1, point.y * 2 - 1, inside.z / w});
    return View().Inverse().Point(seen);
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
    const Vector3 inView = WorldToViewport(point);
    const float width = float(PixelWidth()), height = float(PixelHeight());
    // width / m_Area.width is the full target width: with 1000 pixels and an area from 0.5 to 1,
    // viewport 0.5 lands at 500 + 250 = 750.
    return {m_Area.x * width / std::max(m_Area.width, 1e-6f) + inView.x * width,
            m_Area.y * height / std::max(m_Area.height, 1e-6f) + inView.y * height, inView.z};
}

Vector3 Camera::ScreenToWorld(Vector3 p) const {
    const float width = float(PixelWidth()), height = float(PixelHeight());
    return ViewportToWorld({p.x / width - m_Area.x / std::max(m_Area.width, 1e-6f),
                            p.y / height - m_Area.y / std::max(m_Area.height, 1e-6f), p.z});
}

Ray Camera::ViewportRay(Vector2 point) const {
    const Matrix4 back = (Projection() * View()).Inverse();
    // Starts on the near plane, not at the camera, so it also holds for orthographic views, where
    // the rays are parallel.
    const Vector3 near = back.Project({point.x * 2 - 1, point.y * 2 - 1, -1}),
                  far = back.Project({point.x * 2 - 1, point.y * 2 - 1, 1});
    return {near, (far - near).Unit()};
}

Ray Camera::ScreenRay(Vector2 pixel) const {
    const float width = float(PixelWidth()), height = float(PixelHeight());
    return ViewportRay({pixel.x / width - m_Area.x / std::max(m_Area.width, 1e-6f),
                        pixel.y / height - m_Area.y / std::max(m_Area.height, 1e-6f)});
}

void Camera::Render() { Drawing::Render(*this); }
void Camera::Render(const Held<Texture>& into) {
    struct Back { // also after a failure
        Held<Texture>& target;
        Held<Texture> before;
        ~Back() { target = before; }
    } back{m_Target, std::exchange(m_Target, into)}; // its size decides the aspect
    Drawing::Render(*this);
}

void Camera::AddCommands(CameraStage stage, const Held<CommandBuffer>& commands) {
    m_Commands[int(stage)].push_back(commands);
}
void Camera::RemoveCommands(CameraStage stage, const Held<CommandBuffer>& commands) {
    std::erase(m_Commands[int(stage)], commands);
}

}
