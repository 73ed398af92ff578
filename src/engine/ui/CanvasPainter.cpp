/*
 * Gathers the shapes and models of a canvas in drawing order and turns them into as few draw calls
 * as that order allows. Begin empties the lists, SetPlace and Use set the state for what follows,
 * and shapes are then cut against the current clips on the CPU and appended to shared vertex and
 * index lists. A new batch starts when the texture, material or mask changes, when models and
 * shapes alternate, or when 16-bit indices run out. Nothing is drawn until End walks the batches,
 * so textures, materials, sprites and renderers, kept as plain pointers, must live until then.
 */
#include "engine/ui/CanvasPainter.h"
#include "engine/assets/Assets.h"
#include "engine/render/DeviceState.h"
#include "engine/render/FrameBlock.h"
#include "engine/render/Renderer.h"
#include "engine/render/RendererRegistry.h"
#include "engine/render/TargetPool.h"
#include "engine/ui/Sprite.h"

#include <GLES3/gl32.h>

namespace engine {
namespace {

// Cutting a convex shape with one plane adds at most one corner, so an eight-cornered polygon has
// room for 32 planes, which is eight nested clips.
constexpr size_t MaxCorners = 40;            ///< of a shape after clipping
// Add compares this with the place where a shape starts, not where it ends: one that starts at
// 65000 with 40 corners ends at index 65039, still below 65536.
constexpr uint32_t MaxBatchVertices = 65000; ///< what 16-bit indices reach

// Must match Vertex byte for byte: 12 bytes of position, 8 of texture coordinates and 4 of packed
// colour make the stride of 24.
const VertexLayout Layout{{{0, 3, VertexAttribute::Type::Float, 0},
                           {1, 2, VertexAttribute::Type::Float, 12},
                           {2, 4, VertexAttribute::Type::ByteUnit, 20}},
                          {24, 0, 0}};

struct Names {
    Name texture = "_MainTexture", matrix = "_CanvasMatrix", mask = "MASK", maskMatrix = "_MaskMatrix",
         maskTexture = "_MaskTexture", maskPart = "_MaskPart", maskBorder = "_MaskBorder",
         maskBorderUv = "_MaskBorderUv", maskSize = "_MaskSize";
};

/// One for each shader of canvas elements: the canvas's own, and those of screens that open later.
std::vector<Held<Material>> MaterialsToWarmUp() {
    std::vector<Held<Material>> found;
    for (const std::string& file : Assets::Files("Assets/shaders")) {
        const std::string name = std::filesystem::path(file).stem();
        if (!name.starts_with("Canvas")) continue;
        // WarmUp draws each material with and without a mask, so only shaders that know the
        // keyword belong here.
        if (const Held<Shader> shader = Shader::Find(name); shader->HasKeyword("MASK"))
            found.push_back(NewAsset<Material>(name, shader));
    }
    return found;
}

/// Models were drawn apart; this lays them over the current target.
void LayOver(const Held<Texture>& models, float strength) {
    // Allocated and never freed, so that no destructor runs at exit when the device may already be
    // gone.
    static const Held<Material>& material =
        *new Held<Material>(NewAsset<Material>("CanvasModels", Shader::Find("CanvasModels")));
    static const Name source = "_MainTex", opacity = "_Opacity";
    static ShaderValues& values = *new ShaderValues; // textures cannot go after the device
    values.SetTexture(source, models);
    values.SetFloat(opacity, strength);
    // No layout or vertices are passed, so the shader itself has to place the three corners of a
    // triangle over the viewport.
    Device::Submit({.material = material.Get(), .block = &values, .count = 3});
    // The values outlive this call and would otherwise keep hold of a target that goes back to the
    // pool.
    values.SetTexture(source, {});
}

}

// With no texture set, Add drops shapes until Use is called. Place and opacity are not reset, so
// SetPlace has to come before the first shape too.
void CanvasPainter::Begin(const Scope& scope) {
    m_Scope = scope;
    m_Models.clear();
    m_Cuts.clear();
    m_Vertices.clear();
    m_Indices.clear();
    m_Batches.clear();
    m_Clips.clear();
    m_Masks.clear();
    m_Mask = -1;
    m_Texture = nullptr;
}

// Applies to shapes, clips, masks and models added afterwards; what is already in the lists keeps
// its old place.
void CanvasPainter::SetPlace(const Matrix4& toWorld, float opacity) {
    m_Place = toWorld;
    m_Opacity = opacity;
    const Vector3 x = toWorld.columns[0].XYZ(), y = toWorld.columns[1].XYZ();
    // The size of a unit on the screen is taken from the vertical axis. In a perspective view it
    // shrinks with distance: an axis of length 0.01 with 1000 pixels per unit gives 10, and 2 at a
    // distance of 5. The lower limit of 0.01 avoids a division by zero at the eye.
    m_PixelsPerUnit = y.Length() * m_Scope.pixelsPerUnit;
    if (!m_Scope.view.isOrthographic)
        m_PixelsPerUnit /= std::max(Distance(toWorld.Translation(), m_Scope.view.position), 0.01f);
    const float exact = m_Scope.canvasScale;
    // True only for an overlay element that is neither turned, mirrored nor scaled beyond the
    // canvas itself, within a thousandth: at a canvas scale of 1.5 both axes must lie within
    // 0.0015 of it.
    m_IsAligned = m_Scope.isOverlay && std::abs(x.x - exact) < exact * 0.001f &&
                  std::abs(y.y - exact) < exact * 0.001f && std::abs(x.y) < exact * 0.001f &&
                  std::abs(y.x) < exact * 0.001f;
}

// Red goes into the lowest byte, so in little-endian memory the bytes lie in the order r, g, b, a
// that the layout reads. Opacity touches alpha alone: alpha 0.5 at opacity 0.5 gives 64.25, stored
// as 64.
uint32_t CanvasPainter::Tint(Color color) const {
    const auto byte = [](float v) { return uint32_t(Clamp01(v) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a * m_Opacity) << 24;
}

// A null material stands for the canvas's own, which End fills in.
void CanvasPainter::Use(const Texture& texture, const Material* material) {
    m_Texture = &texture;
    m_Material = material;
}

void CanvasPainter::Quad(const Rect& r, const Rect& uv, uint32_t tint) {
    // A tint whose alpha byte is zero leaves no trace, so it costs neither vertices nor a batch.
    if (!(tint >> 24)) return;
    // One point and two directions give all four corners, which go around the edge in order, as
    // clipping and the triangle fan in Add need.
    const Vector3 origin = m_Place.Point({r.x, r.y, 0}), right = m_Place.Direction({r.width, 0, 0}),
                  up = m_Place.Direction({0, r.height, 0});
    const Vertex corners[] = {{origin, {uv.x, uv.y}, tint},
                              {origin + up, {uv.x, uv.y + uv.height}, tint},
                              {origin + up + right, {uv.x + uv.width, uv.y + uv.height}, tint},
                              {origin + right, {uv.x + uv.width, uv.y}, tint}};
    AddClipped(corners);
}

// The rectangle is already in screen pixels, which are world positions on an overlay, so the
// current place is not applied and gives only the depth. Clips still work, because their planes
// are in world space.
void CanvasPainter::PixelQuad(const Rect& r, const Rect& uv, uint32_t tint) {
    const float z = m_Place.columns[3].z;
    const Vertex corners[] = {{{r.x, r.y, z}, {uv.x, uv.y}, tint},
                              {{r.x, r.y + r.height, z}, {uv.x, uv.y + uv.height}, tint},
                              {{r.x + r.width, r.y + r.height, z}, {uv.x + uv.width, uv.y + uv.height}, tint},
                              {{r.x + r.width, r.y, z}, {uv.x + uv.width, uv.y}, tint}};
    AddClipped(corners);
}

// Corners must go around a convex outline, since Add makes a fan of them, and each needs its own
// entry in uvs. Corners after the eighth are ignored.
void CanvasPainter::Polygon(std::span<const Vector2> corners, std::span<const Vector2> uvs, Color color) {
    const uint32_t tint = Tint(color);
    if (!(tint >> 24)) return;
    std::array<Vertex, 8> vertices;
    const size_t count = std::min(corners.size(), vertices.size());
    for (size_t i = 0; i < count; ++i) vertices[i] = {m_Place.Point({corners[i].x, corners[i].y, 0}), uvs[i], tint};
    AddClipped({vertices.data(), count});
}

// Errs on the side of visible: true only if a single clip plane has all four corners behind or on
// it. A rectangle that lies diagonally past a clip's corner can be outside without being reported.
// Without clips nothing is hidden.
bool CanvasPainter::IsHidden(const Rect& r) const {
    const Vector3 corners[] = {m_Place.Point({r.x, r.y, 0}), m_Place.Point({r.x + r.width, r.y, 0}),
                               m_Place.Point({r.x, r.y + r.height, 0}),
                               m_Place.Point({r.x + r.width, r.y + r.height, 0})};
    return std::ranges::any_of(m_Clips, [&](const Plane& clip) {
        return std::ranges::all_of(corners, [&](Vector3 corner) { return clip.DistanceTo(corner) <= 0; });
    });
}

void CanvasPainter::AddClipped(std::span<const Vertex> corners) {
    // Two buffers take turns, because the result of one cut is the input of the next and must not
    // be overwritten while it is read.
    static std::array<Vertex, MaxCorners> a, b;
    for (const Plane& clip : m_Clips) {
        size_t inside = 0;
        for (const Vertex& corner : corners) inside += clip.DistanceTo(corner.position) >= 0;
        // Fully inside this plane: the corners pass on uncopied. Fully outside any one plane, the
        // whole shape is dropped.
        if (inside == corners.size()) continue;
        if (inside == 0) return;
        // Cut along the mask's edge.
        auto& cut = corners.data() == a.data() ? b : a;
        size_t count = 0;
        for (size_t i = 0; i < corners.size(); ++i) {
            const Vertex &from = corners[i], &to = corners[(i + 1) % corners.size()];
            const float before = clip.DistanceTo(from.position), after = clip.DistanceTo(to.position);
            if (before >= 0) cut[count++] = from;
            // The edge crosses the plane, so a new corner goes where the distance is zero: from 3
            // before to -1 after, t is 3 / 4 = 0.75. The signs differ, so the divisor cannot be
            // zero. The colour needs no blending, as the shapes built above have one tint
            // throughout.
            if ((before >= 0) != (after >= 0) && count < MaxCorners - 1) {
                const float t = before / (before - after);
                cut[count++] = {LerpUnclamped(from.position, to.position, t), from.uv + (to.uv - from.uv) * t,
                                from.color};
            }
        }
        corners = {cut.data(), count};
    }
    Add(corners);
}

void CanvasPainter::Add(std::span<const Vertex> corners) {
    // Cutting can leave fewer than three corners, which make no triangle.
    if (corners.size() < 3 || !m_Texture) return;
    const uint32_t first = uint32_t(m_Vertices.size());
    // Only the last batch can be continued; joining an earlier one would change what lies over
    // what.
    if (m_Batches.empty() || m_Batches.back().firstModel >= 0 || m_Batches.back().texture != m_Texture ||
        m_Batches.back().material != m_Material || m_Batches.back().mask != m_Mask ||
        first - m_Batches.back().firstVertex > MaxBatchVertices)
        m_Batches.push_back({m_Texture, m_Material, m_Mask, first, uint32_t(m_Indices.size())});
    // Indices count from the batch's first vertex, not from the start of the list, so that they
    // fit into 16 bits however long the list gets.
    const uint32_t from = first - m_Batches.back().firstVertex;
    m_Vertices.insert(m_Vertices.end(), corners.begin(), corners.end());
    // A fan around the first corner: four corners give 0, 1, 2 and 0, 2, 3.
    for (size_t i = 2; i < corners.size(); ++i)
        for (const size_t corner : {size_t(0), i - 1, i}) m_Indices.push_back(uint16_t(from + corner));
}

// Adds four world-space planes facing inwards, so clips of differently turned elements can be
// nested, and the same area in pixels for models, which are cut by scissor instead. Each call
// needs its PopClip, which relies on exactly four planes.
void CanvasPainter::PushClip(const Rect& r) {
    const Vector3 low = m_Place.Point({r.x, r.y, 0}), high = m_Place.Point({r.x + r.width, r.y + r.height, 0});
    const Vector3 right = m_Place.Direction(Vector3::Right).Unit(), up = m_Place.Direction(Vector3::Up).Unit();
    m_Cuts.push_back(InPixels(r));
    m_Clips.insert(m_Clips.end(), {Plane::Through(low, right), Plane::Through(low, up), Plane::Through(high, -right),
                                   Plane::Through(high, -up)});
}

void CanvasPainter::PopClip() {
    m_Clips.resize(m_Clips.size() - 4);
    m_Cuts.pop_back();
}

// The upright box around the projected corners, rounded outwards so that no partly covered pixel
// is lost: edges at 10.2 and 20.5 give a start of 10 and a width of 11. For a turned rectangle it
// is larger than the rectangle itself.
Rect CanvasPainter::InPixels(const Rect& r) const {
    const float width = float(Device::TargetWidth()), height = float(Device::TargetHeight());
    Vector2 low{width, height}, high;
    for (const Vector2 corner : {Vector2{r.x, r.y}, Vector2{r.x + r.width, r.y}, Vector2{r.x, r.y + r.height},
                                 Vector2{r.x + r.width, r.y + r.height}}) {
        const Vector3 place = m_Scope.view.viewProjection.Project(m_Place.Point({corner.x, corner.y, 0}));
        const Vector2 pixel{(place.x + 1) / 2 * width, (place.y + 1) / 2 * height};
        low = {std::min(low.x, pixel.x), std::min(low.y, pixel.y)};
        high = {std::max(high.x, pixel.x), std::max(high.y, pixel.y)};
    }
    return {std::floor(low.x), std::floor(low.y), std::max(0.0f, std::ceil(high.x) - std::floor(low.x)),
            std::max(0.0f, std::ceil(high.y) - std::floor(low.y))};
}

// Models are cut to the overlap of all current clips in pixels; masks do not apply to them.
// Neighbouring models with the same cut and opacity share a batch.
void CanvasPainter::Model(Renderer& renderer) {
    if (!m_Scope.hasModels) return;
    Rect cut{0, 0, float(Device::TargetWidth()), float(Device::TargetHeight())};
    for (const Rect& other : m_Cuts) {
        const float x = std::max(cut.x, other.x), y = std::max(cut.y, other.y);
        cut = {x, y, std::min(cut.x + cut.width, other.x + other.width) - x,
               std::min(cut.y + cut.height, other.y + other.height) - y};
    }
    if (cut.width <= 0 || cut.height <= 0) return;
    // A batch of models has no vertices, but it still records where the lists stand, because End
    // takes the end of each batch from the start of the next.
    if (m_Batches.empty() || m_Batches.back().firstModel < 0 || !(m_Batches.back().cut == cut) ||
        m_Batches.back().opacity != m_Opacity)
        m_Batches.push_back({nullptr, nullptr, -1, uint32_t(m_Vertices.size()), uint32_t(m_Indices.size()),
                             int(m_Models.size()), 0, cut, m_Opacity});
    m_Models.push_back(&renderer);
    ++m_Batches.back().modelCount;
}

// Models of an overlay go through a multisampled target of their own; those of other canvases are
// drawn straight into the current one, so that the depth already there can hide them.
void CanvasPainter::DrawModels(const Batch& batch) {
    // Light from the viewer's upper left, whatever time of day it is in the world.
    static const FrameBlock studio = [] {
        FrameBlock block{};
        block.sunDirection = {Vector3{-0.45f, 0.7f, -0.65f}.Unit(), 0};
        block.sunColor = {1.35f, 1.3f, 1.2f, 1};
        block.ambientTop = {0.5f, 0.55f, 0.62f, 1};
        block.ambientSide = {0.36f, 0.38f, 0.44f, 1};
        block.ambientBottom = {0.22f, 0.21f, 0.2f, 1};
        block.skyTop = block.ambientTop, block.skyHorizon = {0.7f, 0.72f, 0.75f, 1},
        block.skyBottom = block.ambientBottom;
        block.grading = {1, 1, 1, 1};
        block.grading2 = {1, 1, 0, 0};
        return block;
    }();
    static DrawList list;
    engine::View view = m_Scope.view;
    if (!m_Scope.isOverlay) {
        // All of their depth is pressed into a thin layer behind the canvas: what is drawn over them stays over them,
        // and what stands before the canvas before them.
        float near = 1e30f, far = 0;
        // Each model counts as a sphere around its bounds, so the range holds however it is
        // turned.
        for (int i = 0; i < batch.modelCount; ++i) {
            const Bounds box = m_Models[batch.firstModel + i]->WorldBounds();
            const float distance = Dot(box.Center() - view.position, view.rotation * Vector3::Forward),
                        reach = box.Extents().Length();
            near = std::min(near, distance - reach);
            far = std::max(far, distance + reach);
        }
        // Both limits keep the divisions below valid: near stays above zero and far stays apart
        // from it.
        near = std::max(near, 0.01f);
        far = std::max(far, near * 1.01f);
        Matrix4& p = view.projection;
        // Replaces only the depth terms of the projection, so the picture stays in place. With
        // near 2 and far 6 in perspective they are -2 and -6, which sends a point 2 ahead to -1
        // and one 6 ahead to 1.
        p.columns[2].z = view.isOrthographic ? -2 / (far - near) : -(far + near) / (far - near);
        p.columns[3].z = view.isOrthographic ? -(far + near) / (far - near) : -2 * far * near / (far - near);
        const float depth = (m_Scope.view.viewProjection.Project(m_Scope.center).z + 1) / 2;
        constexpr float Layer = 0.0005f;
        glDepthRangef(std::min(depth + Layer * 0.1f, 1.0f), std::min(depth + Layer, 1.0f));
        // The combined matrix and the planes derive from the projection and would otherwise still
        // describe the old depth range.
        view.viewProjection = p * view.view;
        view.FindPlanes();
    }
    FrameBlock block = studio;
    block.view = view.view;
    block.viewProjection = view.viewProjection;
    block.fromClip = view.viewProjection.Inverse();
    block.eye = {view.position, view.isOrthographic ? 0.0f : 1.0f};
    block.forward = {view.rotation * Vector3::Forward, 0};
    const float width = float(Device::TargetWidth()), height = float(Device::TargetHeight());
    block.screen = {width, height, 1 / width, 1 / height};
    DeviceState::UseFrame(block);

    const auto draw = [&] {
        list.Begin(view);
        for (int i = 0; i < batch.modelCount; ++i)
            RendererRegistry::All().CollectFor(*m_Models[batch.firstModel + i], list, view);
        list.Finish();
        list.Submit(0, 1 << 15);
    };
    if (!m_Scope.isOverlay) {
        Device::SetScissor(batch.cut);
        draw();
        Device::SetScissor({});
        // The depth range is global state: left narrow, it would squeeze everything drawn later.
        glDepthRangef(0, 1);
        return;
    }

    // Small models need smooth edges: they are drawn apart, finer than the screen, and laid over what is there.
    Bounds box;
    // World positions on an overlay are pixels, so the bounds can be compared with the cut
    // directly.
    for (int i = 0; i < batch.modelCount; ++i) box.Add(m_Models[batch.firstModel + i]->WorldBounds());
    const float x = std::max(batch.cut.x, std::floor(box.min.x)), y = std::max(batch.cut.y, std::floor(box.min.y));
    const Rect part{x, y, std::min(batch.cut.x + batch.cut.width, std::ceil(box.max.x)) - x,
                    std::min(batch.cut.y + batch.cut.height, std::ceil(box.max.y)) - y};
    if (part.width <= 0 || part.height <= 0) return;
    const auto target = Device::CurrentTarget();
    // 100 becomes 128, and 128 stays 128.
    const auto stepped = [](float pixels) { return (int(pixels) + 31) & ~31; }; // rounded so the pool finds a match
    const Held<Texture> fine = TargetPool::Take(
        {.width = stepped(part.width), .height = stepped(part.height), .hasDepth = true, .samples = 4});
    Device::SetTarget({.color = fine.Get()});
    Device::Clear(Color::Clear);
    Device::SetScissor(Rect{0, 0, part.width, part.height});
    // Keeps the full screen's size but shifts it, so that the pixel at the corner of the part
    // lands at 0, 0 of the small target and the view needs no change.
    Device::SetViewport({-part.x, -part.y, width, height});
    draw();
    // The samples have to be merged before the texture can be read in LayOver.
    fine->Resolve();
    Device::SetTarget(target);
    // Uses the rounded size of the texture, not that of the part, so one texel covers exactly one
    // pixel. The surplus was cleared to transparent.
    Device::SetViewport({part.x, part.y, float(fine->Width()), float(fine->Height())});
    LayOver(fine, batch.opacity);
    Device::SetViewport({0, 0, width, height});
}

// Keeps the way from the world back into the mask's own space, where End can compare elements with
// its rectangle, and the index of the mask around it.
void CanvasPainter::PushMask(const Rect& rect, const Sprite* sprite, bool isInverted) {
    m_Masks.push_back({m_Place.Inverse(), rect, sprite, isInverted, m_Mask});
    m_Mask = int(m_Masks.size()) - 1;
}

// The entry stays in the list, since batches refer to masks by index until End. After masks 0 and
// 1 inside it, a pop returns to 0, and the next push becomes 2.
void CanvasPainter::PopMask() { m_Mask = m_Masks[m_Mask].outer; }

// Draws once with every combination that the loop below makes, so that programs are ready before
// they are first needed. It calls Begin and so discards whatever was gathered: never use it
// between another Begin and End.
void CanvasPainter::WarmUp() {
    const DrawTarget before = Device::CurrentTarget();
    Device::SetTarget(); // drivers finish a program for the target that it draws to; none of this can be seen
    Begin({});
    SetPlace({}, 1);
    const std::vector<Held<Material>> materials = MaterialsToWarmUp();
    const Held<Texture> picture = NewAsset<Texture>("Canvas picture", TextureInfo{.hasMips = true}); // like large ones
    for (const Texture* texture : {Sprite::White().texture, picture.Get()})
        for (const Held<Material>& material : materials) {
            Use(*texture, material.Get());
            // An empty rectangle covers no pixel but still makes a batch. The mask changes between
            // the two quads, so they cannot be merged and both variants of the shader get drawn.
            Quad({}, {}, Color::White);
            PushMask({}, nullptr, false);
            Quad({}, {}, Color::White);
            PopMask();
        }
    // The materials and the picture are local, so this has to run before they go out of scope.
    End();
    LayOver({}, 0);
    Device::SetTarget(before);
}

void CanvasPainter::End() {
    static const Names names;
    static const Held<Material>& own = *new Held<Material>(NewAsset<Material>("Canvas", Shader::Find("Canvas")));
    static ShaderValues& values = *new ShaderValues; // textures cannot go after the device
    Matrix4 toScreen = m_Scope.view.viewProjection;
    // Drops the depth of a position and the constant offset, so that no element is cut off by the
    // near or far plane.
    if (m_Scope.isOverlay) toScreen.columns[2] = {}, toScreen.columns[3].z = 0; // elements may have any depth
    values.SetMatrix(names.matrix, toScreen);
    // Both sides are visible, and no depth is written, so elements in the same plane do not block
    // those drawn after them.
    static const RenderState inWorld{.blend = Blend::Premultiplied, .cull = Cull::None, .writesDepth = false};
    for (size_t i = 0; i < m_Batches.size(); ++i) {
        const Batch& batch = m_Batches[i];
        // Drawn at its turn in the list, so shapes added later lie over the models.
        if (batch.firstModel >= 0) {
            DrawModels(batch);
            continue;
        }
        const bool isLast = i + 1 == m_Batches.size();
        const uint32_t endVertex = isLast ? uint32_t(m_Vertices.size()) : m_Batches[i + 1].firstVertex;
        const uint32_t endIndex = isLast ? uint32_t(m_Indices.size()) : m_Batches[i + 1].firstIndex;

        Draw draw;
        draw.material = batch.material ? batch.material : own.Get();
        draw.block = &values;
        draw.layout = &Layout;
        if (!m_Scope.isOverlay) draw.state = &inWorld;
        draw.count = int(endIndex - batch.firstIndex);
        values.SetTexture(names.texture, const_cast<Texture*>(batch.texture));
        if (batch.mask >= 0) {
            const Mask& mask = m_Masks[batch.mask];
            // Moves the rectangle's lower left corner to the origin: with rect.x at -50, a point
            // at -50 arrives at 0.
            Matrix4 toCorner;
            toCorner.columns[3] = {-mask.rect.x, -mask.rect.y, 0, 1};
            values.SetMatrix(names.maskMatrix, toCorner * mask.fromWorld);
            Vector4 border, borderUv;
            if (mask.sprite) {
                const Sprite::Source source = mask.sprite->SourceFor(1);
                values.SetTexture(names.maskTexture, source.texture);
                values.SetVector(names.maskPart, {source.uv.x, source.uv.y, source.uv.width, source.uv.height});
                const Vector4 pixels = mask.sprite->Border();
                const Rect part = mask.sprite->Part();
                // The border is needed in units on the element and as a share of the image: 16
                // pixels at 100 per unit are 0.16 units, and in a part 64 pixels wide a quarter of
                // it.
                border = pixels * (1 / mask.sprite->PixelsPerUnit());
                borderUv = {pixels.x / part.width, pixels.y / part.height, pixels.z / part.width,
                            pixels.w / part.height};
            } else
                values.SetTexture(names.maskTexture, {});
            values.SetVector(names.maskBorder, border);
            values.SetVector(names.maskBorderUv, borderUv);
            values.SetVector(names.maskSize, {mask.rect.width, mask.rect.height, mask.isInverted ? 1.0f : 0.0f, 0});
            // The bit is asked of the shader that this batch uses, so it has to follow the choice
            // of material above.
            draw.moreKeywords = draw.material->Shader()->KeywordBit(names.mask);
        }
        // A batch of shapes is only created together with at least three vertices, so the first
        // element exists.
        const std::span<const Vertex> vertices{&m_Vertices[batch.firstVertex], endVertex - batch.firstVertex};
        Device::SubmitTransient(draw, std::as_bytes(vertices),
                                {&m_Indices[batch.firstIndex], endIndex - batch.firstIndex});
    }
}

}
