/*
 * Registers the fields of a guidance step and the catalogue of steps. The names are those of the
 * members, whose spelling sometimes differs from that of the accessors. Sprite is included because
 * the header only declares it.
 */
#include "foundation/settings/catalogues/TutorialViewSettings.h"
#include "engine/core/Describe.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::TutorialViewItemSettings) {
    ENGINE_FIELD(textLocalizeID);
    ENGINE_FIELD(textLocalizeID_PC);
    ENGINE_FIELD(textLocalizeID_Gamepad);
    // Drives two tests in the header: TextDialogWithArrow counts as a dialog and shows the arrow,
    // TextDialog is only a dialog, and PersistentTextWithArrow only has the arrow.
    ENGINE_FIELD(viewType);
    ENGINE_FIELD(arrowPositionType);
    ENGINE_FIELD(hideArrowOnPC_Switch);
    ENGINE_FIELD(arrowTransformSettings);
    ENGINE_FIELD(persistentTextTranformsettings);
    ENGINE_FIELD(stopTime);
    ENGINE_FIELD(stopTimeAfterClose);
    ENGINE_FIELD(nextTutorialID);
    // True by default, so a step with a successor has to switch this off explicitly.
    ENGINE_FIELD(immediatelySwitchToNext);
    ENGINE_FIELD(maxLifetime);
    ENGINE_FIELD(scaleAnimationTarget);
    ENGINE_FIELD(closeOnMessageIDs);
    ENGINE_FIELD(markVehicleToBuy);
    ENGINE_FIELD(repeatable);
    ENGINE_FIELD(ignoreLastTutorialID);
    ENGINE_FIELD(leaveVehicle);
    ENGINE_FIELD(imageRef);
    ENGINE_FIELD(smallDialog);
    ENGINE_FIELD(hiddenDialog);
    ENGINE_FIELD(targetsID);
    ENGINE_FIELD(inputHelperVisible);
    ENGINE_FIELD(inputAction);
    ENGINE_FIELD(inputHelperCustomText_Keyboard);
    ENGINE_FIELD(inputHelperCustomText_Gamepad);
    ENGINE_FIELD(inputHelperPositionType);
    ENGINE_FIELD(bgHolePositionType);
    ENGINE_FIELD(inputHelperPosition);
    ENGINE_FIELD(handCircleSettings);
    ENGINE_FIELD(floatingImageVisible);
    ENGINE_FIELD(floatingImageRef);
    // The accessor is spelt FloatingImagePosition, so a search for one name misses the other.
    ENGINE_FIELD(floatingImagePositon);
    ENGINE_FIELD(floatingImageAnchorMin);
    ENGINE_FIELD(floatingImageAnchorMax);
    ENGINE_FIELD(floatingImageAnchorPivot);
    ENGINE_FIELD(addHints);
    ENGINE_FIELD(targetHintBar);
    ENGINE_FIELD(hints);
    ENGINE_FIELD(bg_HoleAction);
    ENGINE_FIELD(bg_HiddenDialogAction);
    // Anchors and pivots, here and below, default to 0.5 on both axes.
    ENGINE_FIELD(arrowAnchorMin);
    ENGINE_FIELD(arrowAnchorMax);
    ENGINE_FIELD(arrowAnchorPivot);
    // The three text anchors that follow matter only together with this flag.
    ENGINE_FIELD(useTextAnchoredPosition);
    ENGINE_FIELD(textAnchorMin);
    ENGINE_FIELD(textAnchorMax);
    ENGINE_FIELD(textAnchorPivot);
    ENGINE_FIELD(textAlignment);
    ENGINE_FIELD(helperAnchorMin);
    ENGINE_FIELD(helperAnchorMax);
    ENGINE_FIELD(helperAnchorPivot);
}
ENGINE_DESCRIBE(App::TutorialViewSettings) { DescribeItems(type); }
