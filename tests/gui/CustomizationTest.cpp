/*
 * Loads a GUI asset and checks which overrides count, what a block holds and how it is searched by
 * type.
 */
#include "engine/assets/Assets.h"
#include "foundation/gui/customization/TitleGuiConfig.h"

using namespace App;

TEST(TitleGui, OverridesOnlyWhatItNames) {
    engine::Assets::SetWaiting(true);
    const auto config = engine::Assets::Load<TitleGuiConfig>("Assets/gui/Vandrel.asset");
    ASSERT_TRUE(config);
    OverridableBool common;
    common.value = true;
    const GlobalCustomization& global = config->GetGlobalCustomization();
    EXPECT_TRUE(global.hasLaser.ResolveValue(common)); // its own says no, but does not count
    EXPECT_EQ(global.characterSelectorType.ResolveValue({}), CharacterSelectorType::CharacterAndClothes);
    CustomizationBlock& block = config->blocks[0];
    EXPECT_TRUE(block.selector[0].IsValid());
    // A block made in code has no valid selector, so the valid one above comes from the asset.
    EXPECT_FALSE(CustomizationBlock().selector[0].IsValid());
    EXPECT_EQ(block.TryGetCustomization<RectFrameCustomization>()->anchoredPosition.value, engine::Vector2(150, -45));
    // The abstract type finds nothing, although this block holds a RectFrameCustomization.
    EXPECT_FALSE(block.TryGetCustomization<AbstractCustomization>());
}
