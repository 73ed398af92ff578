/*
 * Sets a progress bar to values inside and outside 0 to 1 and checks the width, colour and text
 * that result.
 */
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "util/SmallScene.h"

using namespace App;

struct Bars : SmallScene {};

TEST_F(Bars, GrowAndChangeTheirColour) {
    const auto object = AddFrom(R"({
        "components": {"RectTransform": {}, "ProgressBarWithPercentages": {"innerBar": "#inner/RectTransform", "changeColor": true, "percentageText": "#text/Text"}},
        "children": {"inner": {"components": {"RectTransform": {"m_SizeDelta": [200, 10]}, "Image": {"m_Color": [1, 1, 1, 0.5]}}},
                     "text": {"components": {"RectTransform": {}, "Text": {}}}}})");
    const auto bar = object->FindComponent<ProgressBar>();
    const auto inner = object->FindChild("inner");
    // The width is the progress limited to 0 to 1, times the full 200: 0.25 gives 50, 1.5 gives
    // 200 and -0.2 gives 0. The text is not limited, hence "150%" and "-20%", and it cuts
    // fractions: 0.555 is "55%". The colour changes, but its alpha stays at the 0.5 of the image.
    const struct {
        float progress, width;
        engine::Color color;
        const char* text;
    } cases[] = {{0.25f, 50, {1, 0.4607843f, 0.0078431f, 0.5f}, "25%"},
                 {1.5f, 200, {0, 1, 0, 0.5f}, "150%"},
                 {-0.2f, 0, {1, 0, 0, 0.5f}, "-20%"},
                 {0.555f, 111, {}, "55%"}};
    for (const auto& [progress, width, color, text] : cases) {
        bar->SetProgress(progress);
        EXPECT_NEAR(inner->FindComponent<engine::RectTransform>()->Width(), width, 0.01f);
        EXPECT_EQ(inner->FindComponent<engine::RectTransform>()->Height(), 10);
        EXPECT_EQ(object->FindInChildren<engine::Text>()->GetText(), text);
        const engine::Color shown = inner->FindComponent<engine::Image>()->GetColor();
        // A default colour marks a case whose colour is not checked.
        if (color != engine::Color())
            EXPECT_TRUE(std::abs(shown.r - color.r) + std::abs(shown.g - color.g) + std::abs(shown.b - color.b) +
                            std::abs(shown.a - color.a) <
                        0.001f)
                << text;
    }
}
