/*
 * Supplies settings that carry a value and a flag saying whether it counts. ResolveValue takes the
 * setting's own value if the flag is set and otherwise that of a base setting. One table names a
 * single and a list form for each kind of value, and its expansion makes a struct for each form.
 * The table stays defined because the descriptions are generated from it elsewhere.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/math/Curve.h"
#include "engine/math/Shapes.h"
#include "engine/render/Texture.h"
#include "engine/ui/Font.h"
#include "engine/ui/Sprite.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/records/ClothesKind.h"

namespace App {

/// A setting that a title may replace.
template <class T>
struct AbstractOverridableParam {
    // Kept even while the flag is off, so it says nothing by itself. The flag is needed because
    // false, 0 or an empty list may be a deliberate replacement.
    T value{};
    bool overrideParam = false;

    // With 10 in the base and 25 here, the result is 25 if the flag is set and 10 if not. The
    // base's own flag is not looked at, so this settles one level only. The result refers into one
    // of the two settings, which must outlive it; do not pass a temporary as the base.
    const T& ResolveValue(const AbstractOverridableParam& base) const { return overrideParam ? value : base.value; }
};

// Carries both values itself instead of being resolved against a second setting, and leaves the
// choice to its user.
template <class T>
struct OverridableParam {
    T baseParam{}, overridenParam{};
    bool overrideParam = false;
};

// Stretch comes first and is therefore the value of a setting that nobody filled in. The
// descriptions repeat these numbers by hand, so keep the order.
enum class HorizontalAnchor : int32_t { Stretch, Left, Center, Right };
// Numbered like the horizontal one, from Stretch at 0 to the far edge at 3.
enum class VerticalAnchor : int32_t { Stretch, Top, Middle, Bottom };

using Ints2 = std::array<int32_t, 2>;
using Ints3 = std::array<int32_t, 3>;
using Ints4 = std::array<int32_t, 4>; ///< x, y, width, height
using Ints6 = std::array<int32_t, 6>; ///< position, size
using Floats6 = std::array<float, 6>; ///< centre, extents

/// Each kind comes alone and as a list.
#define APP_OVERRIDABLES(X)                                                                           \
    X(OverridableBool, OverridableBoolArray, bool)                                                    \
    X(OverridableInt, OverridableIntArray, int32_t)                                                   \
    X(OverridableLong, OverridableLongArray, int64_t)                                                 \
    X(OverridableFloat, OverridableFloatArray, float)                                                 \
    X(OverridableDouble, OverridableDoubleArray, double)                                              \
    X(OverridableString, OverridableStringArray, std::string)                                         \
    X(OverridableColor, OverridableColorArray, engine::Color)                                         \
    X(OverridableVector2, OverridableVector2Array, engine::Vector2)                                   \
    X(OverridableVector2Int, OverridableVector2IntArray, Ints2)                                       \
    X(OverridableVector3, OverridableVector3Array, engine::Vector3)                                   \
    X(OverridableVector3Int, OverridableVector3IntArray, Ints3)                                       \
    X(OverridableVector4, OverridableVector4Array, engine::Vector4)                                   \
    X(OverridableRect, OverridableRectArray, engine::Rect)                                            \
    X(OverridableRectInt, OverridableRectIntArray, Ints4)                                             \
    X(OverridableBounds, OverridableBoundsArray, Floats6)                                             \
    X(OverridableBoundsInt, OverridableBoundsIntArray, Ints6)                                         \
    X(OverridableCurve, OverridableCurveArray, engine::Curve)                                         \
    X(OverridableTexture, OverridableTextureArray, engine::Held<engine::Texture>)                     \
    X(OverridableTexture2D, OverridableTexture2DArray, engine::Held<engine::Texture>)                 \
    X(OverridableSprite, OverridableSpriteArray, engine::Held<engine::Sprite>)                        \
    X(OverridableFont, OverridableFonts, engine::Held<engine::Font>)                                  \
    X(OverridableClothesKind, OverridableClothesKinds, ClothesKind)                                   \
    X(OverridableCharacterSelectorType, OverridableCharacterSelectorTypeArray, CharacterSelectorType) \
    X(OverridablHorizontalAnchor, OverridablHorizontalAnchorArray, HorizontalAnchor)                  \
    X(OverridableVerticalAnchor, OverridableVerticalAnchorArray, VerticalAnchor)

// Structs and not aliases, so that each has a name to be described by and stays a type of its own:
// OverridableTexture and OverridableTexture2D hold the same kind of value. Both still convert to
// the same template base, so ResolveValue accepts one as the base of the other. A list is
// overridden as a whole, never item by item.
#define APP_OVERRIDABLE(Single, Several, T)                      \
    struct Single : AbstractOverridableParam<T> {                \
        ENGINE_RECORD(Single)                                    \
    };                                                           \
    struct Several : AbstractOverridableParam<engine::List<T>> { \
        ENGINE_RECORD(Several)                                   \
    };
// The row for bool, for example, gives OverridableBool with a bool and OverridableBoolArray with a
// list of bool.
APP_OVERRIDABLES(APP_OVERRIDABLE)
#undef APP_OVERRIDABLE

template <class T>
using OverridableObject = AbstractOverridableParam<engine::Ref<T>>;
// These templates are plain aliases: they add no type and no description of their own, and equal
// arguments give the same type.
template <class T>
using OverridableObjectArray = AbstractOverridableParam<engine::List<engine::Ref<T>>>;
// Nothing checks that the argument is an enum. With VerticalAnchor it names the very base of
// OverridableVerticalAnchor.
template <class TEnum>
using OverridableEnum = AbstractOverridableParam<TEnum>;
// The flag covers the whole list here too.
template <class TEnum>
using OverridableEnumArray = AbstractOverridableParam<engine::List<TEnum>>;

}
