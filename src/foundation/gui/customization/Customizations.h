/*
 * Declares every customization as a small class of settings, generated from one table. Rows that
 * change something hold overridable fields, each with its own flag, so a title can replace one
 * setting and leave its neighbours alone. The conditions hold plain values or nothing, since they
 * are compared and not merged. The source file expands the same table again to describe the
 * fields, which is why the table stays defined after this header.
 */
#pragma once
#include "foundation/gui/customization/Overridables.h"

namespace App {

/// What one title changes on the elements that a block selects.
class AbstractCustomization : public engine::Object {
    // Has no fields; it is the common base through which different customizations can be held
    // together.
    ENGINE_TYPE(AbstractCustomization)
};

// GlobalCustomization has one switch for each of these. The numbers are repeated by hand in the
// source file, so a value put before Secondary would shift it to 2 here while the description
// still said 1.
enum class AbilityNumber : int32_t { Primary, Secondary, Tertiary };
// A different type from the CharacterSelectorType that GlobalCustomization holds; as scoped enums
// the two do not compare without a conversion.
enum class CharacterSelectorChoice : int32_t { ClothesShop, CharacterSelector };
// Matches hasFacebook, hasYouTube and hasMoreGames in GlobalCustomization, in that order.
enum class SocialMediaType : int32_t { Facebook, Youtube, MoreGames };

// Those that begin with "Only" are conditions: such an element exists only in titles or scenes that have the thing.
#define APP_CUSTOMIZATIONS(X)                                                                                         \
    X(GlobalCustomization,                                                                                            \
      F(OverridableBool, hasLaser) F(OverridableBool, canFly) F(OverridableBool, hasRope) F(OverridableBool, hasDogs) \
          F(OverridableBool, hasPrimaryAbility) F(OverridableBool, hasSecondaryAbility)                               \
              F(OverridableBool, hasTertiaryAbility) F(OverridableCharacterSelectorType, characterSelectorType)       \
                  F(OverridableBool, hasFacebook) F(OverridableBool, hasYouTube) F(OverridableBool, hasMoreGames))    \
    X(ClothesShopCustomization,                                                                                       \
      F(OverridableClothesKind, defaultClothesKind) F(OverridableClothesKinds, avaialbleClothesKinds))                \
    X(ImageCustomization, F(OverridableSprite, sprite) F(OverridableColor, color))                                    \
    X(ProgressBarCustomization, F(OverridableColorArray, colors))                                                     \
    X(RectFrameCustomization, F(OverridableVector2, anchoredPosition) F(OverridableVector2, sizeDelta)                \
                                  F(OverridablHorizontalAnchor, horizontalAnchor)                                     \
                                      F(OverridableVerticalAnchor, verticalAnchor) F(OverridableFloat, rotationZ))    \
    X(TextCustomization, F(OverridableFont, font))                                                                    \
    X(MvcCustomization, )                                                                                             \
    X(OnlyAbilityCustomization, F(AbilityNumber, number))                                                             \
    X(OnlyCharacterSelectorCustomization, F(CharacterSelectorChoice, characterSelector))                              \
    X(OnlySocialMediaCustomization, F(SocialMediaType, type))                                                         \
    X(OnlySceneCustomization, F(SceneType, sceneType))                                                                \
    X(OnlyScenesCustomization, F(engine::List<SceneType>, sceneTypes))                                                \
    X(OnlyDogsCustomization, )                                                                                        \
    X(OnlyFlyCustomization, )                                                                                         \
    X(OnlyGameCustomization, )                                                                                        \
    X(OnlyLaserCustomization, )                                                                                       \
    X(OnlyRopeCustomization, )

// The empty braces give plain enums and numbers a defined start: a new OnlyAbilityCustomization
// has the number Primary, and an overridable field begins as not overridden.
#define F(Type, name) Type name{};
// The field rows stand side by side without commas between them, so they arrive as one argument,
// and the commas inside each F are shielded by its parentheses. An empty argument yields a class
// without fields.
#define APP_CUSTOMIZATION(Name, fields)         \
    class Name : public AbstractCustomization { \
        ENGINE_TYPE(Name)                       \
    public:                                     \
        fields                                  \
    };
// The row for TextCustomization, for example, becomes a class with the one public member
// OverridableFont font{}. F must be defined by this point, because the rows are expanded here and
// not where the table is written.
APP_CUSTOMIZATIONS(APP_CUSTOMIZATION)
#undef APP_CUSTOMIZATION
#undef F

}
