/*
 * Reads curves and gradients from text, samples them, writes them back as text and samples the
 * copy, so evaluation and round trip are checked together. Malformed text has to throw.
 */
#include "engine/core/Describe.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"

using namespace engine;

TEST(Curves, FollowTheirKeys) {
    EXPECT_EQ(Curve().At(3), 0);
    // At 2.5 the looped curve, 2 long, is read at 0.5: 1 + 0.5 * 2 = 2. PingPong mirrors -0.5 to
    // the same spot.
    const struct {
        const char* json;
        float time, value;
    } cases[] = {
        {"[[0, 1], [2, 5]]", 1, 3}, // two points: a straight line
        {"[[0, 1], [2, 5]]", -3, 1},
        {"[[0, 1], [2, 5]]", 9, 5},
        {"[[2, 5], [0, 1], \"Loop\"]", 2.5f, 2},
        {"[\"PingPong\", [0, 1], [2, 5]]", -0.5f, 2},
        {"[[0, 0, 0, 0], [1, 1, 0, 0]]", 0.25f, 0.15625f}, // flat ends ease in and out
        {"[[0, 4, 0, null], [1, 7, 0, 0]]", 0.99f, 4},
        {"[[3, 4], \"Loop\"]", 8, 4},       // no length to repeat
        {"[[1, 2], [1, 3], [2, 4]]", 1, 3}, // a jump
    };
    const ValueType& type = ValueTypeOf<Curve>();
    for (const auto& [json, time, value] : cases) {
        Curve curve, copy;
        type.fromText(&curve, json);
        type.fromText(&copy, type.toText(&curve));
        EXPECT_FLOAT_EQ(curve.At(time), value) << json;
        EXPECT_EQ(copy.At(time), curve.At(time)) << type.toText(&curve);
    }
    for (const char* json : {"", "[[0, 1]", "[[0]]", "[[0, x]]", "[[0, 1], [1, 2, 3, 4]]", "[[null, 1]]",
                             "[[0, 1], \"Lop\"]", "[\"Loop", "[[0, 1]] 5"}) {
        // The key of value 7 shows afterwards that a failed parse leaves the old keys in place.
        Curve curve({{0, 7}});
        EXPECT_THROW(type.fromText(&curve, json), Error) << json;
        EXPECT_EQ(curve.At(0), 7);
    }
}

TEST(Gradients, BlendColorAndOpacityApart) {
    Gradient gradient, copy;
    EXPECT_EQ(gradient.At(0.5f), Color::White);
    const ValueType& type = ValueTypeOf<Gradient>();
    // Longer keys carry time and colour, the short ones time and opacity. At 0.75 opacity is
    // halfway from 1 to 0, hence 0.5.
    type.fromText(&gradient, "[[0, 1, 0, 0], [1, 0, 0, 1], [0.5, 1], [1, 0]]");
    type.fromText(&copy, type.toText(&gradient));
    EXPECT_EQ(copy.At(0.75f), (Color{0.25f, 0, 0.75f, 0.5f}));
    type.fromText(&gradient, "[[0.5, 1, 0, 0], [1, 0, 0, 1], \"Steps\"]");
    EXPECT_EQ(gradient.At(0.4f), Color::Red);
    EXPECT_EQ(gradient.At(0.6f), Color::Blue);
    EXPECT_THROW(type.fromText(&gradient, "[[1, 2, 3]]"), Error);
}
