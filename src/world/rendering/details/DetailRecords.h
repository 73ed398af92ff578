#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "engine/math/Math.h"
#include "engine/scene/Layers.h"

// What a details renderer is authored with, and the records it shares with shaders. See docs/world.md.
namespace Zt::DetailsRenderingSystem {

/// A disc over which details are scattered.
struct ProceduralGenerationField {
    ENGINE_RECORD(ProceduralGenerationField)
    engine::Vector3 position; ///< in the world
    engine::Vector3 normal = engine::Vector3::Up;
    float size = 1; ///< metres: its radius, and the length of its rays
};

struct DetailMask {
    ENGINE_RECORD(DetailMask)
    enum class Type : int32_t { Fill, GradientNoise, VoronoiNoise };
    Type type = Type::Fill;
};

/// One kind of detail. Of several kinds the last is never chosen.
struct DetailInstanceData {
    ENGINE_RECORD(DetailInstanceData)
    int32_t instanceData = 0;                     ///< becomes `arrayID`
    engine::Vector3 scale = engine::Vector3::One; ///< multiplies the generated scale
    engine::List<DetailMask> masks;               ///< nothing reads them
};

struct NativeDetailInstanceData {
    int32_t instanceData = 0;
    engine::Vector3 scale;
};

struct GenerationSettings {
    ENGINE_RECORD(GenerationSettings)
    bool pregenerate = false; ///< all cells, not only those that come into range
    float cellSize = 16;      ///< metres; a cell holds at most 1022 instances
    float spacing = 1;        ///< least metres between two instances
    engine::Vector3 meshSizeMin = engine::Vector3::One, meshSizeMax = engine::Vector3::One;
    float normalOffset = 0;          ///< metres off the surface
    float maxNormalDiff = 0;         ///< least dot product of the field's and the surface's normal
    float maxNormalDistanceDiff = 0; ///< least metres from a ray's origin to its hit
    engine::LayerMask layerMask{engine::LayerMask::Everything};
};

struct CullingSettings {
    ENGINE_RECORD(CullingSettings)
    float RenderDistance = 200;   ///< metres to a cell's centre
    float DotFov = 0.3f;          ///< nothing reads it
    float Speed = 0.25f;          ///< seconds between periodic culls
    float DistanceThreshold = 10; ///< metres of camera travel that cause a cull
    float DotThreshold = 0.25f;   ///< cosine of the camera turn that causes a cull
};

/// The budget for instance matrices, in bytes.
enum class BufferSize : int32_t {
    Bytes_500_000 = 500'000,
    Bytes_1_000_000 = 1'000'000,
    Bytes_2_000_000 = 2'000'000,
    Bytes_3_000_000 = 3'000'000,
    Bytes_4_000_000 = 4'000'000,
    Bytes_8_000_000 = 8'000'000,
    Bytes_16_000_000 = 16'000'000
};

/// Two 3x4 matrices, column by column.
struct InstanceMatrix {
    InstanceMatrix() = default;
    explicit InstanceMatrix(const engine::Matrix4& toWorld);
    InstanceMatrix(engine::Vector3 position, engine::Quaternion rotation, engine::Vector3 scale)
        : InstanceMatrix(engine::Matrix4::Pose(position, rotation, scale)) {}
    engine::Vector3 GetPositionWS() const { return objToWorld[3]; }

    std::array<engine::Vector3, 4> objToWorld, worldToObj;
};
static_assert(sizeof(InstanceMatrix) == 96);

/// Only the drawing shader and whoever sets them know what the words mean.
struct InstanceData {
    InstanceData() = default;
    InstanceData(int32_t arrayID, float custom0, int32_t custom1 = 0, float custom2 = 0)
        : arrayID(arrayID),
          custom0(std::bit_cast<int32_t>(custom0)),
          custom1(custom1),
          custom2(std::bit_cast<int32_t>(custom2)) {}
    float custom0_float() const { return std::bit_cast<float>(custom0); }
    float custom1_float() const { return std::bit_cast<float>(custom1); }
    float custom2_float() const { return std::bit_cast<float>(custom2); }
    friend bool operator==(const InstanceData&, const InstanceData&) = default;

    int32_t arrayID = 0, custom0 = 0, custom1 = 0, custom2 = 0;
};
static_assert(sizeof(InstanceData) == 16);

/// Names an instance until its renderer is initialised again.
struct DetailId {
    int32_t cellId = 0, instanceId = 0;
    friend bool operator==(const DetailId&, const DetailId&) = default;
};

}
