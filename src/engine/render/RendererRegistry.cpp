/*
 * Keeps the active renderers in parallel arrays, so that the frustum test runs over plain floats
 * and only the survivors have to be looked at themselves. An index means the same renderer in all
 * of these arrays, and the renderer stores it too. `Refresh` retakes the boxes whose version
 * differs and has to run before `Collect`, which reads them. `NotifyVisibility` ends the frame: it
 * compares who was seen with the frame before, tells the components, and advances the counter that
 * the frame stamps here are measured by.
 */
#include "engine/render/RendererRegistry.h"

#include "engine/core/Log.h"
#include "engine/render/LodGroup.h"
#include "engine/render/OcclusionBuffer.h"
#include "engine/render/Quality.h"

namespace engine {
namespace {

constexpr int64_t StillFrames = 60; ///< after which a thing counts as not moving
// Smaller things are left out, in pixels of a view.
constexpr float SmallestSeen = 1.5f, SmallestCaster = 5;
constexpr float SmallestShare = 1 / 320.0f; ///< of a view's height; a phone's pixels are finer than eyes
constexpr float Grown = 1.4f;               ///< times the smallest size: so near they have grown to their own

/// The edge of a square as large as the box's largest side: a long, thin thing fades from sight before a block does.
float ApparentSize(const Bounds& local, const Sceneling& object) {
    const Vector3 s = local.Size() * object.Scale();
    // A pole of 4 by 0.1 by 0.1 metres counts as 0.63, the root of 0.4, while a cube of 4 metres
    // counts as 4.
    return std::sqrt(std::max({std::abs(s.x * s.y), std::abs(s.y * s.z), std::abs(s.z * s.x)}));
}

float ApparentSize(const Renderer& renderer, const Bounds& worldBox) {
    const Bounds local = renderer.LocalBounds(); // does not change as the object turns
    return local.IsEmpty() ? worldBox.Size().Length() : ApparentSize(local, *renderer.Sceneling());
}

/// Over its distance, of what a view still shows.
float LeastHeight(const View& view) {
    if (view.isShadow) return view.leastHeight * SmallestCaster;
    if (view.isOrthographic) return view.leastHeight * SmallestSeen;
    // On fine screens the share wins: a `leastHeight` of 0.001 gives 0.0015 by pixels, but 1/320
    // is 0.0031.
    return std::max(view.leastHeight * SmallestSeen, SmallestShare);
}

bool ShowsThroughWalls(const Renderer& renderer) {
    return std::ranges::any_of(renderer.Materials().Span(), [](const Held<Material>& material) {
        if (!material || !material->Shader()) return false;
        // A state of the material's own takes the place of the one in the shader's first pass.
        const DepthTest test = (material->State() ? *material->State() : material->Shader()->StateOf(0)).depthTest;
        return test == DepthTest::Always || test == DepthTest::Greater;
    });
}

}

RendererRegistry& RendererRegistry::All() {
    static RendererRegistry& stock = *new RendererRegistry; // scenes may end after everything else
    return stock;
}

uint32_t RendererRegistry::VersionOf(const Renderer& renderer) {
    // Versions are only compared for being equal, so it does not matter if the sum wraps around.
    return renderer.Sceneling()->PoseVersion() + renderer.ShapeVersion();
}

void RendererRegistry::Join(Renderer& renderer) {
    if (renderer.m_RegistryIndex >= 0) return;
    renderer.m_RegistryIndex = int(m_Renderers.size());
    m_Renderers.push_back(&renderer);
    // One off from the real version, which makes the next `Refresh` take the box.
    m_Versions.push_back(VersionOf(renderer) - 1);
    for (std::vector<float>& row : m_Boxes) row.push_back(0);
    // Zero says that there is no box yet, so `TakeBox` does not mistake the first one for a
    // movement.
    m_Sizes.push_back(0);
    // A new renderer thus counts as still from the start: even in frame 0 the difference is 60.
    m_Moved.push_back(-StillFrames);
}

void RendererRegistry::Leave(Renderer& renderer) {
    // Leaving twice does nothing, which matters because disabling and destroying both lead here.
    const int index = std::exchange(renderer.m_RegistryIndex, -1);
    if (index < 0) return;
    // The last entry fills the gap in each array, which keeps them dense without moving the rest.
    // The order of renderers therefore changes.
    m_Renderers[index] = m_Renderers.back();
    // If the renderer was itself the last one, writing the index back would mark it as still
    // registered.
    if (m_Renderers[index] != &renderer) m_Renderers[index]->m_RegistryIndex = index;
    m_Renderers.pop_back();
    m_Versions[index] = m_Versions.back();
    m_Versions.pop_back();
    for (std::vector<float>& row : m_Boxes) row[index] = row.back(), row.pop_back();
    m_Sizes[index] = m_Sizes.back();
    m_Sizes.pop_back();
    m_Moved[index] = m_Moved.back();
    m_Moved.pop_back();
}

void RendererRegistry::MarkMoved(const Renderer& renderer) {
    if (renderer.m_RegistryIndex >= 0) m_Versions[renderer.m_RegistryIndex] = VersionOf(renderer) - 1;
}

void RendererRegistry::TakeBox(size_t index) {
    Renderer& renderer = *m_Renderers[index];
    const Bounds box = renderer.m_Box = renderer.WorldBounds();
    const Vector3 center = box.Center(), extents = box.Extents();
    // Read before the loop below overwrites it.
    const Vector3 before{m_Boxes[0][index], m_Boxes[1][index], m_Boxes[2][index]};
    // Shifts of up to a centimetre between two boxes do not count, so trembling things still pass
    // as resting.
    if (m_Sizes[index] > 0 && Distance(before, center) > 0.01f) m_Moved[index] = m_Frame;
    for (int axis = 0; axis < 3; ++axis) {
        // An empty box is put so far off that the tests of planes and size leave it out.
        m_Boxes[axis][index] = box.IsEmpty() ? 1e30f : center[axis];
        m_Boxes[axis + 3][index] = extents[axis];
    }
    // A skinned box has room for outstretched limbs in every direction. Trails follow too, but may lie flat on a road.
    const bool isSkinned = renderer.m_FollowsBones && !renderer.LocalBounds().IsEmpty();
    // Half the extent is a quarter of the height: a figure whose box is 2.4 metres high counts as
    // 0.6.
    m_Sizes[index] = isSkinned ? extents.y / 2 : ApparentSize(renderer, box);
    m_Versions[index] = VersionOf(renderer);
}

void RendererRegistry::Refresh() {
    // Those that follow bones are taken each time, since their version need not change with their
    // box.
    for (size_t i = 0; i < m_Renderers.size(); ++i)
        if (m_Renderers[i]->m_FollowsBones || m_Versions[i] != VersionOf(*m_Renderers[i])) TakeBox(i);
}

bool RendererRegistry::IsGrown(const View& view, const Bounds& local, const Sceneling& object) {
    const float distance = Distance(view.detailPosition, object.ToWorld().Point(local.Center()));
    // The same bound at which growth reaches 1 in `Collect`; change both together.
    return ApparentSize(local, object) * view.detailFactor >= Grown * LeastHeight(view) * distance;
}

void RendererRegistry::Collect(DrawList& list, const View& view, const Limits& limits) {
    const size_t count = m_Renderers.size();
    m_InSight.assign(count, 1);
    std::array<const float*, 6> b;
    for (int i = 0; i < 6; ++i) b[i] = m_Boxes[i].data();
    uint8_t* inSight = m_InSight.data();
    const auto cullBy = [&](const Plane& p) {
        const Vector3 n = p.normal;
        const float ax = std::abs(n.x), ay = std::abs(n.y), az = std::abs(n.z);
        // A box is out only if its corner farthest along the normal lies behind the plane. With
        // the normal along x and a distance of 0, a centre at -2 with an extent of 3 reaches 1 and
        // stays. Results are joined with `&=` instead of a branch, which suits vector
        // instructions.
        for (size_t i = 0; i < count; ++i)
            inSight[i] &= uint8_t(n.x * b[0][i] + n.y * b[1][i] + n.z * b[2][i] + ax * b[3][i] + ay * b[4][i] +
                                      az * b[5][i] + p.distance >=
                                  0);
    };
    std::ranges::for_each(view.planes, cullBy);
    std::ranges::for_each(limits.planes, cullBy);
    const float farScale = Quality::Current().farScale;
    const float leastHeight = LeastHeight(view);
    FrameStats& figures = Device::Figures();
    for (size_t i = 0; i < count; ++i) {
        if (!m_InSight[i]) continue;
        // The lower bound keeps the least size above zero when the eye is at the very centre.
        const float distance = std::max(0.01f, Distance(view.detailPosition, {b[0][i], b[1][i], b[2][i]}));
        const float least = leastHeight * distance;
        float height = m_Sizes[i] * view.detailFactor;
        // Only those near the limit are asked, as this is the first test that has to read the
        // renderer itself.
        if (height < Grown * least && m_Renderers[i]->IsProminent())
            height = std::max(height, m_Sizes[i] * view.fullDetailFactor);
        // Tests from the arrays come before those that follow pointers into renderers and their
        // objects.
        if (m_Sizes[i] < view.leastSize || height < least) continue;
        if (limits.leavesOutMoving && m_Frame - m_Moved[i] < StillFrames) continue;
        Renderer& renderer = *m_Renderers[i];
        // Shares go by id, so a thing stays in the same one however the array is reordered: of 3
        // parts, id 7 falls to part 1.
        if (limits.parts > 1 && int(renderer.Sceneling()->Id() % limits.parts) != limits.part) continue;
        const int layer = renderer.Sceneling()->Layer();
        if (!renderer.IsEnabled() || renderer.m_CanvasFrame == m_Frame || !(view.layers >> layer & 1) ||
            (view.isShadow && !renderer.m_CastsShadows))
            continue;
        // A limit of 0 means none for that layer.
        if (const float limit = view.layerDistances[layer] * farScale; limit > 0 && distance > limit) continue;
        // A large thing may have its centre beyond the limit and still reach inside, so the
        // nearest point of its box decides. It is worked out only when the centre is too far.
        if (distance > limits.distance && view.DistanceTo(renderer.m_Box.ClosestPoint(view.position)) > limits.distance)
            continue;
        // Small things grow from their feet as they come near, or they would pop up.
        list.SetGrowth(view.isShadow || view.isOrthographic ? 1 : InverseLerp(0.9f * least, Grown * least, height));
        CollectFor(renderer, list, view, limits.occlusion);
    }
    // Otherwise whatever is added next, such as something on a canvas, would shrink like the last
    // thing here.
    list.SetGrowth(1);
    figures.allRenderers = int(count);
}

void RendererRegistry::CollectFor(Renderer& renderer, DrawList& list, const View& view,
                                  const OcclusionBuffer* occlusion) {
    if (renderer.m_Group && !(renderer.m_GroupLevels >> renderer.m_Group->LevelFor(view) & 1)) return;
    // The materials are looked at last, only for what is hidden; those that draw behind walls must
    // not be left out.
    if (!occlusion || !occlusion->Hides(renderer.m_Box) || ShowsThroughWalls(renderer))
        Guarded(&renderer, "drawing", [&] { renderer.Collect(list, view); });
    // Being in a shadow map alone does not make a renderer visible.
    if (view.isShadow) return;
    ++Device::Figures().visibleRenderers;
    // The stamp lets several cameras see a renderer while it enters the list once a frame.
    if (std::exchange(renderer.m_SeenFrame, m_Frame) != m_Frame) m_Seen.push_back(&renderer);
}

// Holds for the current frame only and has to come before the cameras collect.
void RendererRegistry::LeaveToCanvas(Renderer& renderer) { renderer.m_CanvasFrame = m_Frame; }

void RendererRegistry::NotifyVisibility() {
    // Counted up first, so that anything drawn by a hook is already stamped with the next frame.
    const int64_t frame = m_Frame++;
    static std::vector<Ref<Renderer>> before; // hooks may draw, destroy and create
    // Three lists change places and keep their memory: `before` gets those of the last frame,
    // `m_SeenBefore` those of this one, and `m_Seen` the list that was emptied at the end of the
    // last call.
    before.swap(m_SeenBefore);
    m_SeenBefore.swap(m_Seen);
    const std::vector<Ref<Renderer>>& seen = m_SeenBefore;
    static List<Ref<Component>> listeners;
    const auto tell = [](Renderer& renderer, Hook hook) {
        // Set before the hooks run, so that they find `IsVisible` up to date.
        renderer.m_IsVisible = hook == Hook::RendererVisible;
        listeners.Clear();
        renderer.Sceneling()->FindAll(listeners);
        for (int i = 0; i < listeners.Count(); ++i) {
            // A hook may destroy a later listener, so each reference is tested just before its
            // turn.
            const Ref<Component> listener = listeners[i];
            if (!listener || !(listener->DescribedType().Hooks() & Bit(hook))) continue;
            Guarded(listener.Get(), "visibility", [&] {
                hook == Hook::RendererVisible ? listener->OnRendererVisible() : listener->OnRendererHidden();
            });
        }
    };
    // Going by the old list is enough, as only what was seen last time can become hidden now.
    // Hidden ones are told before visible ones.
    for (size_t i = 0; i < before.size(); ++i)
        if (const Ref<Renderer> renderer = before[i];
            renderer && renderer->m_SeenFrame != frame && renderer->m_IsVisible)
            tell(*renderer, Hook::RendererHidden);
    for (size_t i = 0; i < seen.size(); ++i)
        if (const Ref<Renderer> renderer = seen[i]; renderer && !renderer->m_IsVisible)
            tell(*renderer, Hook::RendererVisible);
    before.clear();
}

}
