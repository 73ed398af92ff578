/*
 * Describes the authored records and enums to the engine, naming each field as in C++, and builds
 * the matrix record shared with shaders. The value tables of the enums are written by hand, so a
 * change to an enum in the header must be repeated here.
 */
#include "world/rendering/details/DetailRecords.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(Zt::DetailsRenderingSystem::ProceduralGenerationField) {
    ENGINE_FIELD(position);
    ENGINE_FIELD(normal);
    ENGINE_FIELD(size);
}
ENGINE_DESCRIBE_ENUM(Zt::DetailsRenderingSystem::DetailMask::Type) {
    // These numbers must equal those the compiler gives the enumerators, which count up from 0;
    // one inserted in the middle shifts all that follow.
    type.values = {{"Fill", 0}, {"GradientNoise", 1}, {"VoronoiNoise", 2}};
}
ENGINE_DESCRIBE(Zt::DetailsRenderingSystem::DetailMask) { ENGINE_FIELD(type); }
ENGINE_DESCRIBE(Zt::DetailsRenderingSystem::DetailInstanceData) {
    ENGINE_FIELD(instanceData);
    ENGINE_FIELD(scale);
    ENGINE_FIELD(masks);
}
ENGINE_DESCRIBE(Zt::DetailsRenderingSystem::GenerationSettings) {
    ENGINE_FIELD(pregenerate);
    ENGINE_FIELD(cellSize);
    ENGINE_FIELD(spacing);
    ENGINE_FIELD(meshSizeMin);
    ENGINE_FIELD(meshSizeMax);
    ENGINE_FIELD(normalOffset);
    ENGINE_FIELD(maxNormalDiff);
    ENGINE_FIELD(maxNormalDistanceDiff);
    ENGINE_FIELD(layerMask);
}
ENGINE_DESCRIBE(Zt::DetailsRenderingSystem::CullingSettings) {
    ENGINE_FIELD(RenderDistance);
    ENGINE_FIELD(DotFov);
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(DistanceThreshold);
    ENGINE_FIELD(DotThreshold);
}
ENGINE_DESCRIBE_ENUM(Zt::DetailsRenderingSystem::BufferSize) {
    type.values = {{"Bytes_500_000", 500'000},      {"Bytes_1_000_000", 1'000'000}, {"Bytes_2_000_000", 2'000'000},
                   {"Bytes_3_000_000", 3'000'000},  {"Bytes_4_000_000", 4'000'000}, {"Bytes_8_000_000", 8'000'000},
                   {"Bytes_16_000_000", 16'000'000}};
}

namespace Zt::DetailsRenderingSystem {

// Drops the fourth component of each column, which for an affine matrix is 0, 0, 0 and 1. That
// leaves 2 * 4 columns of three floats, 96 bytes. A projective matrix would lose its last row.
InstanceMatrix::InstanceMatrix(const engine::Matrix4& toWorld) {
    const engine::Matrix4 inverse = toWorld.Inverse();
    for (int column = 0; column < 4; ++column) {
        objToWorld[column] = toWorld.columns[column].XYZ();
        worldToObj[column] = inverse.columns[column].XYZ();
    }
}

}
