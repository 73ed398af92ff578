/*
 * Checks text and vector helpers by comparing their results with worked answers, mostly from small
 * tables. Nothing here needs a scene or a stepped loop. Order matters only for the tags, where a
 * parser leaves text alone until a tag type is registered.
 */
#include "foundation/util/extensions/ColorExt.h"
#include "foundation/util/extensions/StringExtensions.h"
#include "foundation/util/extensions/Vector3Extensions.h"
#include "foundation/util/text/TextTagParser.h"

using namespace App;
using engine::Vector3;

// A capital gets a space before it unless it starts the text, even after another capital or a
// space, hence the double space in "Fast  Car".
TEST(Texts, CapitalsStartWords) {
    struct {
        const char *text, *split;
    } cases[] = {{"", ""},
                 {"FastCar", "Fast Car"},
                 {"fastCAR", "fast C A R"},
                 {"Fast Car", "Fast  Car"},
                 {"žlutýŽluťas 5", "žlutý Žluťas 5"}};
    for (const auto& c : cases) EXPECT_EQ(SplitOnCapitalLetters(c.text), c.split);
    EXPECT_EQ(FormatWith("{1}/{0}", 5, "x"), "x/5");
    EXPECT_EQ(FormatWith("", 5), "");
}

// Channels are clamped, scaled by 255 and rounded, and alpha is dropped: 0.04 gives 10.2 and so
// 0A, while 0.999995 gives 254.999, which has to become FF and not FE.
TEST(Texts, ColoursAsHexadecimalDigits) {
    struct {
        engine::Color color;
        const char* text;
    } cases[] = {{engine::Color::Red, "FF0000"},
                 {{0.999995f, 0, 0, 1}, "FF0000"},
                 {{2, -1, 0.6f, 0}, "FF0099"},
                 {{0.04f, 0.502f, 1}, "0A80FF"}};
    for (const auto& c : cases) EXPECT_EQ(GetHexaStringColor(c.color), c.text);
}

TEST(Texts, VectorsTurnAboutOneAxis) {
    EXPECT_EQ(RotateX({0, 0, 1}, 90), (Vector3{0, -1, 0}));
    EXPECT_EQ(RotateY({0, 0, 1}, 90), (Vector3{1, 0, 0}));
    EXPECT_EQ(RotateZ({1, 0, 0}, 90), (Vector3{0, 1, 0}));
    // The point lies (0, 0, 1) from the pivot; turned by 90 about y that is (1, 0, 0), and adding
    // the pivot gives (1, 0, 1).
    EXPECT_EQ(RotateAround({0, 0, 2}, {0, 0, 1}, {0, 90, 0}), (Vector3{1, 0, 1}));
    EXPECT_EQ(ReplaceAxis({1, 2, 3}, KeepAxis, 5), (Vector3{1, 5, 3}));
    // The axis is not brought to unit length first: 2 * 0.5 is 1, where a unit axis would give 2.
    EXPECT_EQ(GetMagnitudeOnAxis({2, 0, 0}, {0.5f, 0, 0}), 1);
}

TEST(Texts, TagsComeOffInPairs) {
    TextTagParser parser;
    EXPECT_EQ(parser.ReplaceTags("<color=red>a</color>"), "<color=red>a</color>"); // nothing is registered yet
    parser.RegisterTag<ColorTextTag>();
    // Registering a type twice must not find its tags twice; the count of 1 below depends on that.
    parser.RegisterTag<ColorTextTag>();
    // An opening tag pairs with the first closing one after it, so in the nested row the blue
    // opening and the last closing tag stay as text. Halves without a partner stay too.
    struct {
        const char *text, *plain;
    } cases[] = {{"", ""},
                 {"a > b", "a > b"},
                 {"a <color=#FF0000>red</color> car", "a red car"},
                 {"<color=red>a</color><color=blue></color>b", "ab"},
                 {"<color=red>a<color=blue>b</color>c</color>", "a<color=blue>bc</color>"},
                 {"<color=red>a</color> <color=red", "a <color=red"},
                 {"<color=red>a</color> <color=red>b", "a <color=red>b"}};
    for (const auto& c : cases) EXPECT_EQ(parser.ReplaceTags(c.text), c.plain);
    const TextTags tags = parser.Parse("a <color=red>bc</color>");
    ASSERT_EQ(tags.Count(), 1);
    // The opening tag covers characters 2 to 12 and the closing one 15 to 22, both ends included;
    // 13 and 14 are the "bc" between them.
    EXPECT_TRUE(tags[0]->IsTag(2) && tags[0]->IsTag(12) && tags[0]->IsTag(15) && tags[0]->IsTag(22) &&
                !tags[0]->IsTag(13));
    EXPECT_TRUE(tags[0]->IsBetweenTag(13) && tags[0]->IsBetweenTag(14) && !tags[0]->IsBetweenTag(15));
}
