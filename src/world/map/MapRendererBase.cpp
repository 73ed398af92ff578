/*
 * Prepares and draws the full map and the minimap through a common core. Initialising stores the
 * settings, builds the ray cast grid and the submesh bounds, and publishes the target texture. In
 * a frame, Schedule_internal gathers the icons and starts their jobs; Render_internal then records
 * and executes the drawing, waiting for the jobs when it reaches the icons. Those jobs work on
 * members of the renderer and on slot records shared by all renderers, so prepareHandle must be
 * completed before that data is replaced or destroyed.
 */
#include "world/map/MapRendererBase.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/render/Device.h"
#include "engine/ui/Canvas.h"
#include "world/map/MapRenderingSystem.h"
#include "world/map/MapRenderingUtility.h"

ENGINE_DESCRIBE(Zt::Map::MapRendererCore) {}
ENGINE_DESCRIBE(Zt::Map::Main::MapRendererBase) {}
ENGINE_DESCRIBE(Zt::Map::Minimap::MinimapRendererBase) {}

namespace Zt::Map {

using engine::Held, engine::Matrix4, engine::Quaternion, engine::Texture, engine::Vector3;

namespace {

constexpr Vector3 RayTraceCell{200, 1000, 200}; ///< metres
constexpr int IconsPerWorkItem = 64;

/// False when all corners lie beyond one side of the frustum.
bool IsInFrustum(const Matrix4& viewProjection, const engine::Bounds& box) {
    // One bit each for left, right, bottom and top. A bit survives when all eight corners set it:
    // seven corners with 0b0001 and one with 0 leave 0, and the box counts as visible. Near and
    // far are not tested.
    int outside = 0b1111;
    for (int corner = 0; corner < 8; ++corner) {
        const engine::Vector4 clip =
            viewProjection * engine::Vector4(corner & 1 ? box.max.x : box.min.x, corner & 2 ? box.max.y : box.min.y,
                                             corner & 4 ? box.max.z : box.min.z, 1);
        // Comparing with w avoids a division, which would fail for a corner where w is 0.
        outside &= (clip.x < -clip.w) | (clip.x > clip.w) << 1 | (clip.y < -clip.w) << 2 | (clip.y > clip.w) << 3;
    }
    return outside == 0;
}

/// The map and the minimap show the same world, and share it.
std::shared_ptr<const MapRayTraceStructure> StructureOf(const Held<engine::Mesh>& mesh, const Matrix4& toWorld) {
    // A weak pointer, so the grid is freed with the last renderer that holds it and is built anew
    // when next needed.
    static std::weak_ptr<const MapRayTraceStructure> s_Last;
    static engine::Ref<engine::Mesh> s_Mesh;
    static Matrix4 s_ToWorld;
    auto structure = s_Last.lock();
    // Vertices are stored in world space, so the same mesh under another matrix needs its own
    // grid.
    if (structure && s_Mesh == mesh.Get() && s_ToWorld == toWorld) return structure;
    structure = std::make_shared<MapRayTraceStructure>(*mesh, RayTraceCell, toWorld);
    s_Last = structure;
    s_Mesh = mesh;
    s_ToWorld = toWorld;
    return structure;
}

}

void MapRendererCore::InitializeCore(const Held<MapSettingsBase>& settings) {
    // Jobs from an earlier initialisation may still read the grid that is replaced below.
    prepareHandle.Complete();
    m_Common = settings;
    cmd = engine::NewAsset<engine::CommandBuffer>(LogName());
    // The icon job uses the grid without a null check; an empty one has no cells, and casts into
    // it find nothing.
    _RTS = std::make_shared<MapRayTraceStructure>();
    m_SubmeshBounds.clear();
    if (const auto& mesh = settings->worldMesh) {
        _RTS = StructureOf(mesh, WorldMatrix());
        for (const auto& submesh : mesh->submeshes) {
            engine::Bounds box;
            for (uint32_t i = 0; i < submesh.indexCount; ++i)
                box.Add(mesh->positions[mesh->indices[submesh.firstIndex + i]]);
            // Kept in world space for the frustum test. The position in this list is the submesh
            // number that DrawMesh gets, so no submesh may be skipped.
            m_SubmeshBounds.push_back(box.Transformed(WorldMatrix()));
        }
    }
    m_Published = Target();
    MapUtility::UpdateMap(settings->globalId, Target());
}

Held<Texture> MapRendererCore::CreateTexture(const MapSettingsBase& settings, int width, int height, MSAA msaa) const {
    // A single sample is requested as 0, other levels by their enum value.
    const int samples = msaa == MSAA::m_1 ? 0 : int(msaa);
    return engine::NewAsset<Texture>(
        settings.Name() + "_RT",
        engine::TextureInfo{.width = width, .height = height, .hasDepth = true, .samples = samples});
}

void MapRendererCore::OnObjectDestroyed() {
    // The jobs hold pointers to members of this object.
    prepareHandle.Complete();
    if (!m_Common) return;
    // Another renderer may have published its own texture under this id; that entry is left in
    // place.
    if (MapUtility::Maps().GetOr(m_Common->globalId, {}) == Target()) MapUtility::UpdateMap(m_Common->globalId, {});
    Target() = {};
}

Matrix4 MapRendererCore::WorldMatrix() const { return Matrix4::Pose(m_Common->worldOffset, {}, m_Common->worldScale); }

void MapRendererCore::Schedule_internal() {
    if (!m_Common) return;
    // The full map gets a new texture when its size changes, and users of the registry must then
    // be given the new one.
    if (m_Published.Get() != Target().Get()) {
        m_Published = Target();
        MapUtility::UpdateMap(m_Common->globalId, Target());
    }
    Prepare_internal();
}

void MapRendererCore::Prepare_internal() {
    MapUtility::CompletePrepareHandles(); // all renderers share the slot records
    GatherIcons();
    const int slots = int(MapUtility::RefArray().size());
    // Sized before the jobs start, because they write by slot and a later resize could move the
    // memory under them.
    _batch.visibility.resize(slots);
    _batch.mtx.resize(slots);
    _batches.Clear();
    _edgeBatches.Clear();

    const MapCamera& camera = m_Common->camera;
    const Quaternion baseRot = Orientation() * camera.angle;
    const float edge = m_Common->edgeSnapDistance;
    // A member, because the workers get its address and run on after this method has returned.
    // Icons scale with the length of the camera's offset, so they keep their size on the screen as
    // it moves away: a length of 200 and a global scale of 0.01 give 2.
    m_PrepareJob = {.batch = &_batch,
                    .rts = _RTS.get(),
                    .view = camera.Projection() * MapRenderingUtility::ViewMatrix(m_position, Orientation(), camera),
                    .baseRot = baseRot,
                    .scaling = camera.offset.Length() * m_Common->globalScale,
                    .camPos = m_position + baseRot * camera.offset,
                    .edgeBounds = {{-edge, -edge, -0.5f}, {edge, edge, 0.5f}},
                    .edgeDistance = edge,
                    .edgeIconScale = m_Common->edgeIconsScale,
                    .aspectRatio = camera.aspect};
    // Each call writes to its own slot alone, so the slots can run in any order. The gathering job
    // depends on this handle and sees finished slots.
    const engine::JobHandle placed =
        engine::Jobs::RunParallel(slots, IconsPerWorkItem, [job = &m_PrepareJob](int slot) { job->Execute(slot); });
    prepareHandle = engine::Jobs::Run(GatherAllBatchIconsJob{&_batch, &_batches, &_edgeBatches}, placed);
    // Lets the next renderer wait for these jobs before it changes the slot records.
    MapUtility::PrepareHandles().push_back(prepareHandle);
}

void MapRendererCore::Render_internal() {
    if (!m_Common || !Target()) return engine::Log::Error("[{0}] Render Texture is NULL aborting rendering", LogName());
    const engine::DrawTarget previous = engine::Device::CurrentTarget();
    // A failure while recording or drawing is logged and goes no further, so the previous target
    // is set again below in that case too.
    try {
        static const engine::Name unscaledTime = "_unscaledTime";
        engine::ShaderValues::Global().SetFloat(unscaledTime, float(engine::Time::UnscaledNow()));
        Record();
        cmd->Execute();
        Target()->Resolve();
    } catch (const std::exception& error) {
        engine::Log::Error("[{0}] Exception while trying to render\n{1}", LogName(), error.what());
    }
    engine::Device::SetTarget(previous);
}

void MapRendererCore::Record() {
    namespace Utility = MapRenderingUtility;
    const Matrix4 view = Utility::ViewMatrix(m_position, Orientation(), m_Common->camera);
    cmd->Clear();
    cmd->SetTarget(Target());
    cmd->Clear(engine::Color{0, 0, 0, 1});
    cmd->SetMatrices(view, m_Common->projectionMatrix());
    DrawNativeMeshCmd(m_Common->projectionMatrix() * view);
    // Cleared without a colour: the picture stays, and what follows is drawn over it whatever its
    // depth.
    cmd->Clear(std::nullopt);

    // The world needs no icon data, so the wait comes just before the batches are first read,
    // which leaves the jobs the most time.
    prepareHandle.Complete();
    for (const auto& [kind, matrices] : _batches.batchMap)
        Utility::DrawNativeIconBatchInstancedCmd(*cmd, matrices, MapUtility::Icons().at(kind));
    Utility::DrawMaskCmd(*cmd, m_Common->maskMaterial, 0);
    cmd->Clear(std::nullopt);

    // Edge icons are already in projected units, so the camera's matrices give way to a flat space
    // that is 2 high and twice EdgeSpaceWidth wide.
    cmd->SetMatrices({}, Matrix4::Orthographic(-EdgeSpaceWidth(), EdgeSpaceWidth(), -1, 1, 100, -100));
    for (const auto& [kind, matrices] : _edgeBatches.batchMap)
        Utility::DrawNativeEdgeIconBatchInstancedCmd(*cmd, matrices, MapUtility::Icons().at(kind));
}

void MapRendererCore::DrawNativeMeshCmd(const Matrix4& viewProjection) {
    if (!m_Common->worldMesh || !m_Common->worldMaterial) return;
    // Neighbours in a row of tiles are one draw call.
    for (int first = 0, end, count = int(m_SubmeshBounds.size()); first < count; first = end + 1) {
        // Stops at the first submesh out of view. With visible, visible, hidden, visible, the
        // first draw covers 0 and 1, and the search goes on at 3, since 2 is known to be hidden.
        for (end = first; end < count && IsInFrustum(viewProjection, m_SubmeshBounds[end]);) ++end;
        if (end > first)
            cmd->DrawMesh(m_Common->worldMesh, WorldMatrix(), m_Common->worldMaterial, first, 0, {}, end - first);
    }
}

void Main::MapRendererBase::Initialize(const Held<Minimap::MapRendererSettings>& settings) {
    m_settings = settings;
    m_settings->UpdateCamera(0.5f);
    // The core publishes the target, so the texture has to exist before InitializeCore.
    RT_internal();
    Sceneling()->SetPosition(m_position);
    InitializeCore(settings);
}

void Main::MapRendererBase::RT_internal() {
    const engine::Vector2 size = engine::Canvas::ScreenSize() * m_settings->renderScale;
    // At least one pixel, so that a screen of size 0 gives a valid texture and no division by zero
    // in the aspect. 1920 by 1080 at a scale of 0.5 gives 960 by 540.
    const int width = std::max(1, int(size.x)), height = std::max(1, int(size.y));
    Held<Texture>& texture = m_settings->mapRT;
    // A change of the msaa setting alone keeps the present texture.
    if (!texture || texture->Width() != width || texture->Height() != height) {
        // A software rasteriser would store and resolve the whole screen once for each sample.
        const bool isSoftware = engine::Device::IsSoftware();
        texture = CreateTexture(*m_settings, width, height, isSoftware ? MSAA::m_1 : m_settings->msaa);
    }
    m_settings->camera.SetAspect(float(width) / float(height));
}

void Main::MapRendererBase::FreeTexture() {
    m_settings->mapRT = {};
    // The registry entry is emptied as well, so that it does not go on offering the old texture.
    // The next Schedule_internal creates a new one.
    MapUtility::UpdateMap(m_settings->globalId, {});
}

void Main::MapRendererBase::Render() { MapRenderingSystem::ScheduleMap(this); }

void Main::MapRendererBase::Schedule_internal() {
    if (!m_settings) return;
    // Comes before the core's step, which compares targets, so a new texture is published in the
    // same frame.
    RT_internal();
    MapRendererCore::Schedule_internal();
}

void Minimap::MinimapRendererBase::Initialize(const Held<MinimapRendererSettings>& settings) {
    m_settings = settings;
    Held<Texture>& texture = settings->minimapRT;
    // A texture that the settings already hold is reused, whatever resolution they ask for now.
    if (!texture)
        texture = CreateTexture(*settings, std::max(1, int(settings->resolution.x)),
                                std::max(1, int(settings->resolution.y)), MSAA::m_4);
    // Taken from the texture and not from the settings, as a reused one may have another shape.
    settings->camera.SetAspect(float(texture->Width()) / float(texture->Height()));
    InitializeCore(settings);
}

void Minimap::MinimapRendererBase::Render(Vector3 position, Vector3 forward) {
    // The pose is stored before scheduling, because preparing and recording read it from the
    // members.
    m_position = position;
    m_forward = forward;
    MapRenderingSystem::ScheduleMinimap(this);
}

}
