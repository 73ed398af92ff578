/*
 * Builds a river from three points and a box that keeps water out, then asks at single points
 * whether they are under water.
 */
#include "engine/render/MeshRenderer.h"
#include "rendering/scenery/SmallScene.h"
#include "world/rendering/water/WaterSystem.h"

using Zt::Water::WaterSystem;

struct WaterVolumes : SmallScene {};

TEST_F(WaterVolumes, ARiverIsWetUnderItsStripExceptInBlockers) {
    const auto river = Add(R"("MeshRenderer": {}, "SimpleRiver": {"points": [[0, 0, 0], [0, 0, 20], [20, 0, 40]],
        "width": [4, 6, 6], "depth": [2, 2, 2], "lengthAdd": [0, 0, 0]})");
    const auto hull = Add(R"("WaterBlocker": {"size": [2, 2, 2]})");
    support::StepFrames(2);
    // Three points make two stretches of two triangles each, so 2 * 2 * 3 indices.
    EXPECT_EQ(river->FindComponent<engine::MeshRenderer>()->SharedMesh()->indices.size(), 12u);
    // At z 10 the bank lies between x 2 and 2.2. The point (15, 25) is about 7 from the middle
    // line, beyond the half width of 3, and (0, -1, 1) is in the hull's box.
    const std::pair<engine::Vector3, bool> cases[] = {{{2, -1, 10}, true},    {{2.2f, -1, 10}, false},
                                                      {{0, 0.2f, 10}, false}, {{15, -1, 35}, true},
                                                      {{15, -1, 25}, false},  {{0, -1, 1}, false}};
    for (const auto& [point, isWet] : cases)
        EXPECT_EQ(WaterSystem::WaterCheck(point), isWet) << point.x << ' ' << point.z;

    hull->SetActive(false);
    hull->SetPosition({0, 0, 10});
    hull->SetActive(true);
    EXPECT_TRUE(WaterSystem::WaterCheck({0, -1, 1})) << "the old box is replaced";
    river->Destroy();
    EXPECT_FALSE(WaterSystem::WaterCheck({0, -1, 1}));
}
