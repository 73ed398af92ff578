#pragma once
#include "engine/render/CommandBuffer.h"
#include "world/map/IconJobs.h"
#include "world/map/MapSettings.h"

namespace Zt::Map {

/// What the full map and the minimap share: the icon jobs, and drawing world, icons, mask and edge icons into a
/// texture.
class MapRendererCore : public engine::Component {
    ENGINE_TYPE(MapRendererCore)
public:
    // The steps of `MapRenderingSystem`
    virtual void Schedule_internal();
    void Render_internal();

    /// This frame's instance matrices by kind id, once its jobs are complete.
    const IconBatches& Batches() const { return _batches; }
    const IconBatches& EdgeBatches() const { return _edgeBatches; }

protected:
    /// Takes the world mesh and publishes the texture, which must exist by now.
    void InitializeCore(const engine::Held<MapSettingsBase>& settings);
    engine::Held<engine::Texture> CreateTexture(const MapSettingsBase& settings, int width, int height,
                                                MSAA msaa) const;
    void OnObjectDestroyed() override;

    /// Where the settings keep the texture.
    virtual engine::Held<engine::Texture>& Target() const = 0;
    virtual engine::Quaternion Orientation() const = 0;
    /// Half the width of the space in which edge icons are drawn; its half height is 1.
    virtual float EdgeSpaceWidth() const = 0;
    virtual const char* LogName() const = 0;

    engine::Vector3 m_position; ///< the point the camera looks at

private:
    void Prepare_internal();
    void Record();
    void DrawNativeMeshCmd(const engine::Matrix4& viewProjection);
    engine::Matrix4 WorldMatrix() const;

    engine::Held<MapSettingsBase> m_Common; ///< nothing until it is initialised
    engine::Held<engine::CommandBuffer> cmd;
    IconsBatch _batch;
    IconBatches _batches, _edgeBatches;
    PrepareAllIconsJob m_PrepareJob; ///< read by the running jobs
    engine::JobHandle prepareHandle;
    std::shared_ptr<const MapRayTraceStructure> _RTS;
    std::vector<engine::Bounds> m_SubmeshBounds; ///< of the world mesh, in the world
    engine::Ref<engine::Texture> m_Published;
};

namespace Main {

/// The full-screen map: north up, around a movable centre, in a texture that follows the screen's size.
class MapRendererBase : public MapRendererCore {
    ENGINE_TYPE(MapRendererBase)
public:
    void Initialize(const engine::Held<Minimap::MapRendererSettings>& settings);
    engine::Vector3 Position() const { return m_position; }
    void SetPosition(engine::Vector3 position) { m_position = position; }
    /// Queues it for this frame.
    void Render();
    void Schedule_internal() override;

protected:
    /// Makes the texture when there is none of the screen's size.
    void RT_internal();
    /// Nobody sees the map now, and its texture is as large as the screen.
    void FreeTexture();

private:
    engine::Held<engine::Texture>& Target() const override { return m_settings->mapRT; }
    engine::Quaternion Orientation() const override { return {}; }
    float EdgeSpaceWidth() const override { return m_settings->camera.aspect; }
    const char* LogName() const override { return "MapRendererBase"; }

    engine::Held<Minimap::MapRendererSettings> m_settings;
};

}

namespace Minimap {

/// The minimap: a texture of fixed size, turned so that a given direction points up.
class MinimapRendererBase : public MapRendererCore {
    ENGINE_TYPE(MinimapRendererBase)
public:
    void Initialize(const engine::Held<MinimapRendererSettings>& settings);
    /// Queues it for this frame.
    void Render(engine::Vector3 position, engine::Vector3 forward);

private:
    engine::Held<engine::Texture>& Target() const override { return m_settings->minimapRT; }
    engine::Quaternion Orientation() const override { return engine::Quaternion::Look(m_forward.Flat().Unit()); }
    float EdgeSpaceWidth() const override { return 1; }
    const char* LogName() const override { return "MinimapRendererBase"; }

    engine::Held<MinimapRendererSettings> m_settings;
    engine::Vector3 m_forward;
};

}

}
