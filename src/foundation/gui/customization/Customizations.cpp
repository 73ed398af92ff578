/*
 * Describes the enums, the overridable settings and the customizations. Settings and
 * customizations are expanded from the tables in the headers, so a new row there needs no change
 * here, whereas enum values are listed by hand and must follow their declarations.
 */
#include "foundation/gui/customization/Customizations.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::HorizontalAnchor) {
    type.values = {{"Stretch", 0}, {"Left", 1}, {"Center", 2}, {"Right", 3}};
}
ENGINE_DESCRIBE_ENUM(App::VerticalAnchor) { type.values = {{"Stretch", 0}, {"Top", 1}, {"Middle", 2}, {"Bottom", 3}}; }
ENGINE_DESCRIBE_ENUM(App::AbilityNumber) { type.values = {{"Primary", 0}, {"Secondary", 1}, {"Tertiary", 2}}; }
ENGINE_DESCRIBE_ENUM(App::CharacterSelectorChoice) { type.values = {{"ClothesShop", 0}, {"CharacterSelector", 1}}; }
ENGINE_DESCRIBE_ENUM(App::SocialMediaType) { type.values = {{"Facebook", 0}, {"Youtube", 1}, {"MoreGames", 2}}; }

#define APP_DESCRIBE(Name)           \
    ENGINE_DESCRIBE(App::Name) {     \
        ENGINE_FIELD(value);         \
        ENGINE_FIELD(overrideParam); \
    }
// Both the single and the list form have the same two fields, inherited from the template.
#define APP_OVERRIDABLE(Single, Several, T) APP_DESCRIBE(Single) APP_DESCRIBE(Several)
APP_OVERRIDABLES(APP_OVERRIDABLE)

ENGINE_DESCRIBE(App::AbstractCustomization) {}
// A field row does not know its class, so it goes through the alias Own that the surrounding macro
// sets.
#define F(Type, name) type.Field(#name, &Own::name);
// Customizations without fields, such as OnlyRopeCustomization, never use Own, hence the attribute
// that silences the warning.
#define APP_CUSTOMIZATION(Name, fields)    \
    ENGINE_DESCRIBE(App::Name) {           \
        using Own [[maybe_unused]] = Name; \
        fields                             \
    }
APP_CUSTOMIZATIONS(APP_CUSTOMIZATION)
