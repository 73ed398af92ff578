/*
 * Defines how tutorial hints look, where they are placed and what they highlight. The arrow
 * positions are kept in one macro list, from which both the enum and its name table are made.
 */
#pragma once
#include "engine/core/Type.h"
#include "engine/math/Vector.h"
#include "foundation/gui/RectTransformSettings.h"

namespace App {

// Each odd value is the arrow variant of the even one before it.
enum class TutorialViewType : int32_t {
    TextDialog = 0,
    TextDialogWithArrow = 1,
    PersistentText = 2,
    PersistentTextWithArrow = 3
};

// A new position is added here only, with a number that is not taken.
#define APP_TUTORIAL_ARROW_POSITIONS(X) \
    X(LocalPosition, 0)                 \
    X(AnchoredPosition, 1)              \
    X(SnapToVehicleShopButton, 2)       \
    X(SnapToEnclosureButton, 3)         \
    X(SnapToFieldsButton, 4)            \
    X(SnapToFillTrailerButton, 5)       \
    X(SnapToBuyFarmingButton, 6)        \
    X(SnapToTrailerShop, 7)             \
    X(SnapToEnterVehicleButton, 8)      \
    X(SnapToInteractionButton, 9)       \
    X(SnapToWithdrawButton, 10)         \
    X(SnapToCustomTransform, 11)        \
    X(ITutorialTargets, 12)

/// Where an arrow or hint goes.
enum class TutorialArrowPosition : int32_t {
// Makes enumerators such as LocalPosition = 0. It is undefined afterwards, so that the name table
// can define its own form.
#define APP_VALUE(name, number) name = number,
    APP_TUTORIAL_ARROW_POSITIONS(APP_VALUE)
#undef APP_VALUE
};

// The numbers differ from those of TutorialArrowPosition: ITutorialTargets is 2 here and 12 there,
// so never cast between the two.
enum class TutorialBGHolePosition : int32_t { AnchoredPosition = 0, SnapToCustomTransform = 1, ITutorialTargets = 2 };

/// What pulses to draw the eye.
enum class ScaleAnimationTarget : int32_t { None = 0, VehicleButton = 1, Minimap = 2, CustomTransform = 3 };

/// A hand that points at something.
struct HandCircleSettings {
    ENGINE_RECORD(HandCircleSettings)
    RectTransformSettings position;
    // Equal minimum and maximum make the anchor a point, in the middle.
    engine::Vector2 anchorMin = {0.5f, 0.5f};
    engine::Vector2 anchorMax = {0.5f, 0.5f};
    engine::Vector2 anchorPivot = {0.5f, 0.5f};
};

}
