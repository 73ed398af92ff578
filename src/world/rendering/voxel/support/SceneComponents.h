#pragma once
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Blueprint.h"
#include "world/rendering/voxel/VoxelLight.h"

namespace Zt::VoxelRendering {

class AlignData final : public engine::Asset {
    ENGINE_TYPE(AlignData)
public:
    engine::List<engine::Vector3> basePoses; ///< in the local space of the component that saved them
};

/// What the two align components share.
class SurfaceAligner : public engine::Component {
    ENGINE_TYPE(SurfaceAligner)
public:
    static void PositionOntoSurface(const engine::Ref<engine::Sceneling>& object, float height,
                                    const engine::RayHit& hit);

    engine::LayerMask layerMask;
    engine::Vector3 rotationOffset; ///< Euler angles added after aligning
    bool positionOntoSurface = false;
    float offset = 0; ///< metres above the ground

protected:
    /// Looks for ground from 1 m above the origin to 9 m below. Without any the object keeps its rotation, and counts
    /// as over ground at height 0.
    bool AlignFrom(const engine::Ref<engine::Sceneling>& object, engine::Vector3 origin) const;
};

/// Tilts one object to the ground below this component.
class AlignWithSurface final : public SurfaceAligner {
    ENGINE_TYPE(AlignWithSurface)
public:
    void Align() { AlignWithSurfacee(transformToAlign); }
    void AlignWithSurfacee(const engine::Ref<engine::Sceneling>& object) { AlignFrom(object, Sceneling()->Position()); }

    engine::Ref<engine::Sceneling> transformToAlign;
};

/// Puts objects at stored positions and tilts each to the ground there.
class AlignWithSurfaceMultiple final : public SurfaceAligner {
    ENGINE_TYPE(AlignWithSurfaceMultiple)
public:
    /// Needs one stored position for each object.
    void Align();
    void AlignWithSurface(const engine::Ref<engine::Sceneling>& object, int index);
    void SavePoses();

    engine::List<engine::Ref<engine::Sceneling>> transformsToAlign;
    engine::Held<AlignData> alignData;
};

class InstantiateWithDestroy final : public engine::Component {
    ENGINE_TYPE(InstantiateWithDestroy)
public:
    /// Only turns the light up.
    void Instantiate() { voxelLight->m_strenght = 2; }
    void Instantiate(engine::Vector3 position);

    engine::Held<engine::Blueprint> blueprint;
    float destroyTime = 0; ///< seconds
    engine::Ref<App::VoxelLight> voxelLight;
};

/// Swaps the shader of the renderers' shared materials when the scene has started.
class OverrideMaterialShaderLate final : public engine::Component {
    ENGINE_TYPE(OverrideMaterialShaderLate)
public:
    void Override();
    void Clear();

    engine::List<engine::Ref<engine::MeshRenderer>> renderers;
    engine::Held<engine::Shader> shader;
    engine::Held<engine::Shader> previous; ///< the last one replaced
    bool enableWeather = true;

private:
    void OnFirstFrame() override { Override(); }
};

// clang-format off
enum class TextureSize : int32_t {
    m_2 = 2, m_4 = 4, m_8 = 8, m_16 = 16, m_32 = 32, m_64 = 64, m_128 = 128, m_256 = 256, m_512 = 512,
    m_1024 = 1024, m_2048 = 2048, m_4096 = 4096, m_8192 = 8192
};
// clang-format on

/// Describes a texture array and its source textures.
class TextureArraySO final : public engine::Asset {
    ENGINE_TYPE(TextureArraySO)
public:
    std::string name, path;
    engine::TextureWrap wrapMode = engine::TextureWrap::Repeat;
    engine::TextureFilter filterMode = engine::TextureFilter::Smooth;
    int anisoLevel = 2;
    engine::Held<engine::Texture> array;
    engine::List<engine::Held<engine::Texture>> textures;
};

}
