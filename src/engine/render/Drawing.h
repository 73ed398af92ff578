#pragma once
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"

namespace engine {

/// Renders the world once a frame, in the loop's rendering phases: shadows, then every camera.
class Drawing {
public:
    /// A mesh for this frame only: every camera draws it, and the shadow map if it casts.
    struct Once {
        Held<engine::Mesh> mesh;
        int submesh = 0;
        Held<engine::Material> material;
        Matrix4 matrix;
        Bounds bounds; ///< in the world; empty takes those of the mesh
        bool castsShadows = false, receivesShadows = true;
        int layer = 0;
        std::shared_ptr<const ShaderValues> values;
        Held<GraphicsBuffer> arguments; ///< five 32-bit words for each command, instead of `instances`
        int command = 0, commands = 1;  ///< the first, and how many
        int instances = 1;              ///< more than one: the shader places them by InstanceId()
        /// All instances of a command, where they are flat: a software rasteriser draws only those that are seen.
        std::shared_ptr<const std::vector<DrawList::Pane>> panes;
    };
    static void Submit(Once once);

    /// Called for every camera at this stage, with its target set. For whole systems: canvases, water, overlays.
    static void AddStage(CameraStage stage, std::string name, std::function<void(const View&)> call, int order = 0);
    /// Set by the interface: a camera whose view a canvas fills ignores the resolution scale, which would blur its
    /// text.
    static inline bool (*ShowsCanvas)(const Camera&) = nullptr;
    /// The target of the camera whose stage is running; otherwise the screen.
    static DrawTarget CameraTarget();

    /// Called for every view, shadows too, while its draw list is collected; for geometry that has no renderer.
    static void AddCollector(std::string name, std::function<void(DrawList&, const View&)> call);
    static void Remove(std::string_view name); ///< a stage or a collector

    /// The material of meshes that have none.
    static const Held<engine::Material>& DefaultMaterial();

    /// While the interface hides all that cameras see, they needn't draw.
    static void SetCovered(bool isCovered);

    // For drawing outside cameras
    /// Takes the last frame's light and fog, seen from this view.
    static void UseView(const View& view, const ImageEffects& effects = {});
    static void UseMatrices(const Matrix4& view, const Matrix4& projection);
    /// Draws into the current target immediately.
    static void DrawNow(const engine::Mesh& mesh, int submesh, const engine::Material& material, int pass,
                        std::span<const Matrix4> matrices, const ShaderValues* values = nullptr, int submeshes = 1);
    /// A texture through one pass of a material, which finds it as _MainTex; without one it is copied.
    static void Blit(const Held<Texture>& from, const DrawTarget& to, const engine::Material* material = nullptr,
                     int pass = 0);

private:
    friend class Camera;
    /// Renders the camera immediately.
    static void Render(const Camera& camera);
};

}
