/*
 * Draws soft patches on the ground below figures and vehicles. Enabled components put themselves
 * into one shared list, and a single collector goes through it for each perspective view. Each
 * patch then casts a ray down from its anchor, or from a point above its object, and lays a square
 * on the ground that it hits. The patch pales as the figure leaves the ground and as the camera
 * moves away.
 */
#include "world/rendering/ContactShadow.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Layers.h"

namespace App {

using engine::Ref, engine::Vector3;

constexpr float Range = 30;     ///< metres from the camera
constexpr float FadeHeight = 1; ///< metres above `m_Height` at which it is gone
constexpr float Lift = 0.045f;  ///< metres, above road markings and the floors of garages

// Never destroyed, so that a component disabled while the program ends can still take itself out.
static std::vector<ContactShadow*>& All() {
    static auto& all = *new std::vector<ContactShadow*>;
    return all;
}

/// The square from -0.5 to 0.5 in x and z, facing up.
static const engine::Mesh& Quad() {
    static const auto& quad = *new engine::Held<engine::Mesh>([] {
        const auto mesh = engine::NewAsset<engine::Mesh>("Contact shadow");
        mesh->positions = {{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}};
        mesh->indices = {0, 1, 2, 0, 2, 3};
        mesh->RecomputeBounds();
        return mesh;
    }());
    return *quad;
}

void ContactShadow::OnObjectEnabled() {
    // A static local is set once, so only the first patch to be enabled adds the collector. It
    // stays from then on and draws nothing while the list is empty.
    [[maybe_unused]] static const bool isCollected =
        (engine::Drawing::AddCollector("contact shadows", CollectAll), true);
    All().push_back(this);
}
void ContactShadow::OnObjectDisabled() { std::erase(All(), this); }

void ContactShadow::CollectAll(engine::DrawList& list, const engine::View& view) {
    if (view.isOrthographic) return;
    for (const ContactShadow* shadow : All()) shadow->Collect(list, view);
}

void ContactShadow::Collect(engine::DrawList& list, const engine::View& view) const {
    const Vector3 from = m_Anchor ? m_Anchor->Position() : Sceneling()->Position() + Vector3::Up * m_Height;
    const float distance = view.DistanceTo(from), scale = Sceneling()->Scale().y, height = m_Height * scale;
    const Vector3 size = Vector3{m_Size.x, 1, m_Size.y} * scale;
    // These cheap tests come before the ray. The box around the start of the ray is widened by
    // twice the height, so that it also holds the patch on the ground below.
    if (distance > Range || !(view.layers >> Sceneling()->Layer() & 1) ||
        !view.Sees(engine::Bounds::Around(from, Vector3::One * (size.Length() + 2 * height))))
        return;
    // The ray goes on for `FadeHeight` below the usual ground, for figures in the air, and leaves
    // out the object itself, whose own colliders could stop it. Slopes steeper than about 45
    // degrees get no patch.
    const engine::RayHit ground = engine::Physics::CastRay(
        from, Vector3::Down, height + FadeHeight, {.layers = m_Ground, .hitsTriggers = false, .without = Sceneling()});
    if (!ground || ground.normal.y < 0.7f) return;
    // With a height of 1 and ground 1.25 metres below, the first factor is 0.75; 27 metres from
    // the camera the second is a third, which leaves a strength of 0.25.
    const float strength = engine::InverseLerp(height + FadeHeight, height, ground.distance) *
                           engine::InverseLerp(Range, Range * 0.7f, distance);
    static engine::ShaderValues& values = *new engine::ShaderValues;
    values.SetColor("_Color", {1, 1, 1, strength});
    const Vector3 at = ground.point + ground.normal * Lift;
    // Only the heading of the object counts: its own pitch and roll are left out, as the ground
    // gives the tilt.
    const auto rotation = engine::Quaternion::FromTo(Vector3::Up, ground.normal) *
                          engine::Quaternion::Euler({0, Sceneling()->EulerAngles().y, 0});
    list.Add({.mesh = &Quad(),
              .material = m_Material.Get(),
              .values = &values,
              .matrix = engine::Matrix4::Pose(at, rotation, size),
              .box = engine::Bounds::Around(at, size)});
}

}

ENGINE_DESCRIBE(App::ContactShadow) {
    ENGINE_FIELD(m_Material);
    ENGINE_FIELD(m_Anchor);
    ENGINE_FIELD(m_Height);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Ground);
}
