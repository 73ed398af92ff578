#include "engine/render/Renderer.h"
#include "support/ProvingGround.h"

namespace {

class Occluders : public support::ProvingGround {};

TEST_F(Occluders, AParasolIsTranslucentOnlyWhileItHidesTheHero) {
    const auto table = Place("Assets/templates/rest/cafe_table.blueprint.json", {0, 0, -2});
    const auto beside = Place("Assets/templates/rest/cafe_table.blueprint.json", {3, 0, 2});
    const auto isTranslucent = [](const engine::Ref<engine::Sceneling>& object) {
        return object->FindComponent<engine::Renderer>()->SharedMaterial()->Queue() >= 3000;
    };
    support::StepSeconds(0.5f);
    support::Screenshot("occluder");
    EXPECT_TRUE(isTranslucent(table));
    EXPECT_FALSE(isTranslucent(beside));
    support::Hold(engine::KeyCode::W);
    EXPECT_TRUE(support::StepUntil([&] { return !isTranslucent(table); }, 3));
    support::Hold(engine::KeyCode::W, false);
}

}
