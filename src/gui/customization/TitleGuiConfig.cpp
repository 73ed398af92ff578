/*
 * Describes the records that make up a title's GUI customization: selector parts, the blocks that
 * use them, variants and the configs that group blocks. Beyond the descriptions it checks whether
 * a selector part is usable and hands out a title's partial configs under their abstract type.
 */
#include "gui/customization/TitleGuiConfig.h"
#include "engine/core/Describe.h"

// The names are paired with numbers by hand, so the pairs must be kept in step with the
// enumerators.
ENGINE_DESCRIBE_ENUM(App::SelectorPartType) { type.values = {{"Id", 0}, {"Group", 1}, {"Version", 2}}; }
ENGINE_DESCRIBE(App::SelectorPartDefinition) {
    type.Field("type", &SelectorPartDefinition::type);
    type.Field("elementId", &SelectorPartDefinition::elementId);
    type.Field("group", &SelectorPartDefinition::group);
    type.Field("version", &SelectorPartDefinition::version);
}
ENGINE_DESCRIBE(App::CustomizationBlock) {
    type.Field("selector", &CustomizationBlock::selector);
    type.Field("customizations", &CustomizationBlock::customizations);
    type.Field("keepEvenEmpty", &CustomizationBlock::keepEvenEmpty);
    type.Field("objectNameWhenCreated", &CustomizationBlock::objectNameWhenCreated);
    type.Field("createdAt", &CustomizationBlock::createdAt);
}
ENGINE_DESCRIBE(App::VariantsOptionDefinition) {
    type.Field("group", &VariantsOptionDefinition::group);
    type.Field("letter", &VariantsOptionDefinition::letter);
}
ENGINE_DESCRIBE(App::AbstractTitleGuiConfig) {
    type.Field("blocks", &AbstractTitleGuiConfig::blocks);
    type.Field("variants", &AbstractTitleGuiConfig::variants);
}
ENGINE_DESCRIBE(App::TitleGuiConfig) {
    type.Field("globalCustomization", &TitleGuiConfig::globalCustomization);
    type.Field("partials", &TitleGuiConfig::partials);
}
ENGINE_DESCRIBE(App::CustomizableElement) {
    type.Field("elementId", &CustomizableElement::elementId);
    type.Field("groups", &CustomizableElement::groups);
    type.Field("isVariant", &CustomizableElement::isVariant);
    type.Field("variantGroup", &CustomizableElement::variantGroup);
    type.Field("variantLetter", &CustomizableElement::variantLetter);
}
ENGINE_DESCRIBE(App::GuiRoot) {}
ENGINE_DESCRIBE(App::GuiCustomizationConfigsContainer) {
    type.Field("baseTitleConfig", &GuiCustomizationConfigsContainer::baseTitleConfig);
    type.Field("titleConfigs", &GuiCustomizationConfigsContainer::titleConfigs);
    type.Field("partialConfigs", &GuiCustomizationConfigsContainer::partialConfigs);
}
ENGINE_DESCRIBE(App::CustomizationPlayModeAwaker) {}

namespace App {

// One callback shared by all instances. It starts empty, and calling an empty `std::function`
// throws, so test it before use.
std::function<void()> CustomizationPlayModeAwaker::OnAwake;

// Only the field that `type` selects is checked: a Group part with group "hud" is valid even if
// its `elementId` is 0.
bool SelectorPartDefinition::IsValid() const {
    switch (type) {
        case SelectorPartType::Id: return elementId > 0;
        case SelectorPartType::Group: return !group.empty();
        case SelectorPartType::Version: return !version.empty();
    }
    // Reached only when `type` holds a number outside the three cases, such as 3.
    return false;
}

// Builds a new list entry by entry, because a list of one handle type is not a list of another.
// Order and duplicates are kept, and adding to the result leaves `partials` alone.
engine::List<engine::Held<AbstractTitleGuiConfig>> TitleGuiConfig::GetPartials() const {
    engine::List<engine::Held<AbstractTitleGuiConfig>> found;
    for (const auto& partial : partials) found.Add(partial);
    return found;
}

}
