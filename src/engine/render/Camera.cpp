#include "engine/render/Camera.h"

#include "engine/platform/Window.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/Device.h"
#include "engine/render/Drawing.h"

ENGINE_DESCRIBE(engine::ImageEffects) {
    type.Field("exposure", &ImageEffects::exposure);
    type.Field("saturation", &ImageEffects::saturation);
    type.Field("contrast", &ImageEffects::contrast);
    type.Field("tint", &ImageEffects::tint);
    type.Field("bloom", &ImageEffects::bloom);
    type.Field("blur", &ImageEffects::blur);
    type.Field("vignette", &ImageEffects::vignette);
    type.Field("underwater", &ImageEffects::underwater);
    type.Field("waterColor", &ImageEffects::waterColor);
}

ENGINE_DESCRIBE_ENUM(engine::Camera::Background) { type.values = {{"Sky", 0}, {"Color", 1}, {"Depth", 2}, {"Nothing", 3}}; }

ENGINE_DESCRIBE(engine::Camera) {
    type.Field("m_FieldOfView", &Camera::m_FieldOfView);
    type.Field("m_IsOrthographic", &Camera::m_IsOrthographic);
    type.Field("m_OrthographicSize", &Camera::m_OrthographicSize);
    type.Field("m_Near", &Camera::m_Near);
    type.Field("m_Far", &Camera::m_Far);
    type.Field("m_Order", &Camera::m_Order);
    type.Field("m_CullingMask", &Camera::m_CullingMask);
    type.Field("m_LayerDistances", &Camera::m_LayerDistances);
    type.Field("m_Background", &Camera::m_Background);
    type.Field("m_BackgroundColor", &Camera::m_BackgroundColor);
    type.Field("m_Area", &Camera::m_Area);
    type.Field("m_Target", &Camera::m_Target);
    type.Field("m_HasDepthTexture", &Camera::m_HasDepthTexture);
    type.Field("m_HasShadows", &Camera::m_HasShadows);
    type.Field("m_Effects", &Camera::m_Effects);
}

namespace engine {

static std::vector<Camera*>& Cameras() {
    static std::vector<Camera*>& cameras = *new std::vector<Camera*>;
    return cameras;
}

void Camera::OnObjectEnabled() { Cameras().push_back(this); }
void Camera::OnObjectDisabled() { std::erase(Cameras(), this); }

Ref<Camera> Camera::Main() {
    static const Name tag = "MainCamera";
    for (Camera* camera : Cameras()) if (camera->IsEnabled() && camera->Sceneling()->Tag() == tag) return camera;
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
        size_t place = into.size();
        while (place > 0 && into[place - 1]->m_Order > camera->m_Order) --place;
        into.Insert(place, camera);
    }
}

int Camera::PixelWidth() const { return int((m_Target ? m_Target->Width() : std::max(1, Window::Width())) * m_Area.width + 0.5f); }
int Camera::PixelHeight() const { return int((m_Target ? m_Target->Height() : std::max(1, Window::Height())) * m_Area.height + 0.5f); }

Matrix4 Camera::View() const { return Matrix4::View(Sceneling()->Position(), Sceneling()->Rotation()); }

Matrix4 Camera::Projection() const {
    if (m_Projection) return *m_Projection;
    const float near = m_IsOrthographic ? m_Near : std::max(m_Near, 0.001f), far = std::max(m_Far, near + 0.01f);
    if (!m_IsOrthographic) return Matrix4::Perspective(m_FieldOfView, Aspect(), near, far);
    const float height = std::max(std::abs(m_OrthographicSize), 1e-4f), width = height * Aspect();
    return Matrix4::Orthographic(-width, width, -height, height, near, far);
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
    const Vector4 seen = View() * Vector4(point, 1), clip = Projection() * seen;
    const float w = std::abs(clip.w) > 1e-6f ? clip.w : 1e-6f;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, -seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 place) const {
    const Matrix4 projection = Projection();
    const Vector4 inside = projection * Vector4(0, 0, -place.z, 1);   // its depth there
    const float w = std::abs(inside.w) > 1e-6f ? inside.w : 1e-6f;
    const Vector3 seen = projection.Inverse().Project({place.x * 2 - 1, place.y * 2 - 1, inside.z / w});
    return View().Inverse().Point(seen);
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
    const Vector3 place = WorldToViewport(point);
    const float width = float(PixelWidth()), height = float(PixelHeight());
    return {m_Area.x * width / std::max(m_Area.width, 1e-6f) + place.x * width, m_Area.y * height / std::max(m_Area.height, 1e-6f) + place.y * height, place.z};
}

Vector3 Camera::ScreenToWorld(Vector3 p) const {
    const float width = float(PixelWidth()), height = float(PixelHeight());
    return ViewportToWorld({p.x / width - m_Area.x / std::max(m_Area.width, 1e-6f), p.y / height - m_Area.y / std::max(m_Area.height, 1e-6f), p.z});
}

Ray Camera::ViewportRay(Vector2 place) const {
    const Matrix4 back = (Projection() * View()).Inverse();
    const Vector3 near = back.Project({place.x * 2 - 1, place.y * 2 - 1, -1}), far = back.Project({place.x * 2 - 1, place.y * 2 - 1, 1});
    return {near, (far - near).Unit()};
}

Ray Camera::ScreenRay(Vector2 pixel) const {
    const float width = float(PixelWidth()), height = float(PixelHeight());
    return ViewportRay({pixel.x / width - m_Area.x / std::max(m_Area.width, 1e-6f), pixel.y / height - m_Area.y / std::max(m_Area.height, 1e-6f)});
}

void Camera::Render() { Drawing::Render(*this); }
void Camera::Render(const Held<Texture>& into) {
    struct Back {   // also after a failure
        Held<Texture>& target;
        Held<Texture> before;
        ~Back() { target = before; }
    } back{m_Target, std::exchange(m_Target, into)};   // its size decides the aspect
    Drawing::Render(*this);
}

void Camera::AddCommands(CameraStage stage, const Held<CommandBuffer>& commands) { m_Commands[int(stage)].push_back(commands); }
void Camera::RemoveCommands(CameraStage stage, const Held<CommandBuffer>& commands) { std::erase(m_Commands[int(stage)], commands); }

}
