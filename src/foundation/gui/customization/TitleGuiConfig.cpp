/*
 * Describes the configurations that adapt the interface to a title, along with the selectors,
 * blocks and elements they are made of. The few functions here check a selector part and hand out
 * a title's partial configurations under their abstract type.
 */
#include "foundation/gui/customization/TitleGuiConfig.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::SelectorPartType) { type.values = {{"Id", 0}, {"Group", 1}, {"Version", 2}}; }
ENGINE_DESCRIBE(App::SelectorPartDefinition) {
    ENGINE_FIELD(type);
    ENGINE_FIELD(elementId);
    ENGINE_FIELD(group);
    ENGINE_FIELD(version);
}
ENGINE_DESCRIBE(App::CustomizationBlock) {
    ENGINE_FIELD(selector);
    ENGINE_FIELD(customizations);
    ENGINE_FIELD(keepEvenEmpty);
    ENGINE_FIELD(objectNameWhenCreated);
    ENGINE_FIELD(createdAt);
}
ENGINE_DESCRIBE(App::VariantsOptionDefinition) {
    ENGINE_FIELD(group);
    ENGINE_FIELD(letter);
}
ENGINE_DESCRIBE(App::AbstractTitleGuiConfig) {
    ENGINE_FIELD(blocks);
    ENGINE_FIELD(variants);
}
ENGINE_DESCRIBE(App::TitleGuiConfig) {
    ENGINE_FIELD(globalCustomization);
    ENGINE_FIELD(partials);
}
ENGINE_DESCRIBE(App::CustomizableElement) {
    ENGINE_FIELD(elementId);
    ENGINE_FIELD(groups);
    ENGINE_FIELD(isVariant);
    ENGINE_FIELD(variantGroup);
    ENGINE_FIELD(variantLetter);
}
ENGINE_DESCRIBE(App::GuiRoot) {}
ENGINE_DESCRIBE(App::GuiCustomizationConfigsContainer) {
    ENGINE_FIELD(baseTitleConfig);
    ENGINE_FIELD(titleConfigs);
    ENGINE_FIELD(partialConfigs);
}
ENGINE_DESCRIBE(App::CustomizationPlayModeAwaker) {}

namespace App {

// Empty until someone assigns it, and calling it empty throws. It holds one function, so a later
// assignment replaces the earlier one.
std::function<void()> CustomizationPlayModeAwaker::OnAwake;

// Only the field that the type names is checked. A Group part with an empty group is invalid even
// if its elementId is 7.
bool SelectorPartDefinition::IsValid() const {
    switch (type) {
    // Ids start at 1, so the value 0 counts as not set.
    case SelectorPartType::Id: return elementId > 0;
    case SelectorPartType::Group: return !group.empty();
    case SelectorPartType::Version: return !version.empty();
    }
    // Reached when the type holds a number outside the enum, such as 3, which the switch does not
    // catch.
    return false;
}

// Builds a new list on each call, so adding to the result does not change partials.
engine::List<engine::Held<AbstractTitleGuiConfig>> TitleGuiConfig::GetPartials() const {
    engine::List<engine::Held<AbstractTitleGuiConfig>> found;
    // Each entry is converted on its own, because lists of different element types do not convert
    // as a whole. Order and duplicates are kept.
    for (const auto& partial : partials) found.Add(partial);
    return found;
}

}
