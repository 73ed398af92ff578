/*
 * Registers the names and numbers of the tutorial enums and the fields of the pointing hand. The
 * arrow positions come from the header's list, while the other tables are written by hand and must
 * be kept in step with their enums.
 */
#include "foundation/records/TutorialViewTypes.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::TutorialViewType) {
    type.values = {
        {"TextDialog", 0}, {"TextDialogWithArrow", 1}, {"PersistentText", 2}, {"PersistentTextWithArrow", 3}};
}
ENGINE_DESCRIBE_ENUM(App::TutorialArrowPosition) {
// Turns each entry into a pair such as {"LocalPosition", 0}.
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_TUTORIAL_ARROW_POSITIONS(APP_VALUE)};
#undef APP_VALUE
}
ENGINE_DESCRIBE_ENUM(App::TutorialBGHolePosition) {
    type.values = {{"AnchoredPosition", 0}, {"SnapToCustomTransform", 1}, {"ITutorialTargets", 2}};
}
ENGINE_DESCRIBE_ENUM(App::ScaleAnimationTarget) {
    type.values = {{"None", 0}, {"VehicleButton", 1}, {"Minimap", 2}, {"CustomTransform", 3}};
}
ENGINE_DESCRIBE(App::HandCircleSettings) {
    ENGINE_FIELD(position);
    ENGINE_FIELD(anchorMin);
    ENGINE_FIELD(anchorMax);
    ENGINE_FIELD(anchorPivot);
}
