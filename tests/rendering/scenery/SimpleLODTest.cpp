/*
 * Moves the camera around the switching distance of a group with a high and a low version and
 * checks which is active, then checks how groups are registered and removed. The camera and the
 * groups stand on one line from the origin, so the camera's x is the distance.
 */
#include "world/rendering/lod/SimpleLOD.h"
#include "SmallScene.h"
#include "engine/scene/Scene.h"

using Zt::SimpleLODSystem::SimpleLOD;

namespace {

struct SimpleLODs : SmallScene {
    SimpleLODs() { camera->SetPosition({}); }
    /// Its own object is the high-quality version.
    static engine::Ref<SimpleLOD> AddGroup() {
        const auto lod = Add(R"("SimpleLOD": {"lodDistance": 10})")->FindComponent<SimpleLOD>();
        lod->LowQualityBlueprint = Template("");
        return lod;
    }
};

}

TEST_F(SimpleLODs, VersionsSwitchOnlyAcrossTheBand) {
    camera->SetPosition({10.05f, 0, 0});
    const auto lod = AddGroup();
    // 9.9 brings the high version and 10.2 the low one, while 10 and 10.05 keep what was there. At
    // the start, inside the band, nothing has been chosen and both are active.
    const struct {
        float distance;
        bool high, low;
    } steps[] = {{10.05f, true, true}, {9.9f, true, false}, {10.05f, true, false},
                 {10.2f, false, true}, {10, false, true},   {9.9f, true, false}};
    for (const auto& step : steps) {
        camera->SetPosition({step.distance, 0, 0});
        support::StepFrames(2);
        EXPECT_EQ(lod->Sceneling()->IsActive(), step.high) << step.distance;
        EXPECT_EQ(lod->objects.LowQuality->IsActive(), step.low) << step.distance;
    }
}

TEST_F(SimpleLODs, ADestroyedGroupTakesItsVersionsAlongAndKeepsItsSlot) {
    camera->SetActive(false); // registration needs no camera
    const auto first = AddGroup();
    support::StepFrames(2);
    const auto low = first->objects.LowQuality;
    EXPECT_EQ(first->index, 0);
    first->Destroy();
    const auto second = AddGroup();
    camera->SetActive(true);
    support::StepFrames(2);
    EXPECT_FALSE(low);
    EXPECT_EQ(second->index, 1);
    EXPECT_FALSE(second->objects.LowQuality->IsActive());
}
