#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace App {

class MaterialOverrideHost;

/// Replaces the materials of all meshes of a hierarchy (stone, ice, a highlight) and always gives them back: on
/// `Restore`, when the guard is destroyed or used again, and when the hierarchy is deactivated, as at a despawn.
///
/// Overrides may overlap and end in any order; the latest one shows. Overlay materials stay, and so does a material
/// that somebody else has set in the meantime.
class MaterialOverride {
public:
    /// Tells which renderers take part.
    using Filter = std::function<bool(const engine::Renderer&)>;

    /// Gets a renderer's own material, which may be missing, and gives what replaces it.
    using Change = std::function<engine::Held<engine::Material>(const engine::Held<engine::Material>&)>;

    MaterialOverride() = default;
    MaterialOverride(MaterialOverride&& other) noexcept { *this = std::move(other); }
    MaterialOverride& operator=(MaterialOverride&& other) noexcept;
    ~MaterialOverride() { Restore(); }

    /// Covers the mesh and skinned renderers of `root` and its children, inactive ones included.
    void Apply(const engine::Ref<engine::Sceneling>& root, const engine::Held<engine::Material>& material,
               const Filter& filter = {});
    /// The same with another material for each of its own.
    void Apply(const engine::Ref<engine::Sceneling>& root, const Change& change);
    void Restore();
    bool IsActive() const;
    /// Ends all overrides of a hierarchy: before somebody keeps its materials for later.
    static void EndAll(const engine::Ref<engine::Sceneling>& root);

private:
    void Apply(const engine::Ref<engine::Sceneling>& root, const Change& change, const Filter& filter);

    engine::Ref<MaterialOverrideHost> m_Host;
    uint64_t m_Id = 0;
};

/// How many materials of a mesh or skinned renderer belong to its submeshes; further ones are overlays. 0 for
/// particles, lines and other renderers.
int BaseMaterialCount(const engine::Renderer& renderer);

}
