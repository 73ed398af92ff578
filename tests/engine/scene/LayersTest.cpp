/*
 * Loads layer names, tags and the collision matrix from content and checks that names are
 * case-sensitive, then converts a layer mask to text and back.
 */
#include "engine/scene/Layers.h"
#include "Fixture.h"
#include "engine/core/Value.h"

using namespace engine;

TEST(Layers, NamesAndCollisionMatrixComeFromContent) {
    Layers::Load("content/layers.json");
    EXPECT_EQ(Layers::Find("Ground"), 20);
    EXPECT_EQ(Layers::Find("IgnoreRaycast"), Layers::IgnoreRays);
    EXPECT_EQ(Layers::Find("ground"), -1);
    EXPECT_FALSE(Layers::Touch(Layers::UI, 0) || Layers::Touch(20, Layers::UI));
    EXPECT_TRUE(Layers::Touch(0, 20));
    EXPECT_TRUE(Layers::IsTag("Player"));
    EXPECT_FALSE(Layers::IsTag("player"));

    LayerMask mask;
    const ValueType& type = ValueTypeOf<LayerMask>();
    type.fromText(&mask, R"(["Default", "Ground"])");
    // Default is layer 0 and Ground layer 20, so bits 0 and 20 are set.
    EXPECT_EQ(mask.bits, 1u | 1u << 20);
    EXPECT_EQ(type.toText(&mask), R"(["Default","Ground"])");
    EXPECT_THROW(type.fromText(&mask, R"(["Grund"])"), Error);
    // The highest layer number is 31.
    EXPECT_THROW(type.fromText(&mask, "[32]"), Error);
}
