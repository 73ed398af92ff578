#pragma once
#include "engine/assets/Assets.h"
#include "engine/math/Vector.h"
#include "foundation/gui/hints/HintDefinition.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/records/TutorialViewTypes.h"
#include "foundation/settings/SettingsAsset.h"

namespace engine {
class Sprite;
}

namespace App {

/// One step of guidance on the screen.
class TutorialViewItemSettings final : public SettingsItem {
    ENGINE_TYPE(TutorialViewItemSettings)
public:
    APP_SETTING(int, textLocalizeID,
                TextLocalizeID) ///< text while playing by touch, with keyboard and mouse, with a gamepad
    APP_SETTING(int, textLocalizeID_PC, TextLocalizeID_PC)
    APP_SETTING(int, textLocalizeID_Gamepad, TextLocalizeID_Gamepad)
    APP_SETTING(TutorialViewType, viewType, ViewType)
    APP_SETTING(TutorialArrowPosition, arrowPositionType, ArrowPositionType,
                App::TutorialArrowPosition::AnchoredPosition)
    APP_SETTING(bool, hideArrowOnPC_Switch, HideArrowOnPC_Switch) ///< only touch has the arrow
    APP_SETTING(RectTransformSettings, arrowTransformSettings, ArrowTransformSettings)
    APP_SETTING(RectTransformSettings, persistentTextTranformsettings, PersistentTextTranformsettings)
    APP_SETTING(bool, stopTime, StopTime)                     ///< while it shows
    APP_SETTING(bool, stopTimeAfterClose, StopTimeAfterClose) ///< and afterwards
    APP_SETTING(std::string, nextTutorialID, NextTutorialID)
    APP_SETTING(bool, immediatelySwitchToNext, ImmediatelySwitchToNext, true)
    APP_SETTING(float, maxLifetime, MaxLifetime, 1) ///< minutes of game time
    APP_SETTING(App::ScaleAnimationTarget, scaleAnimationTarget, ScaleAnimationTarget)
    APP_SETTING(engine::List<std::string>, closeOnMessageIDs, CloseOnMessageIDs)
    APP_SETTING(std::string, markVehicleToBuy, VehicleToBuy)      ///< the shop points at it
    APP_SETTING(bool, repeatable, Repeatable)                     ///< not only once
    APP_SETTING(bool, ignoreLastTutorialID, IgnoreLastTutorialID) ///< does not count as the last step shown
    APP_SETTING(bool, leaveVehicle, LeaveVehicle)                 ///< gets the hero out first
    APP_SETTING(engine::AssetLink<engine::Sprite>, imageRef, ImageRef)
    APP_SETTING(bool, smallDialog, SmallDialog)
    APP_SETTING(bool, hiddenDialog, HiddenDialog) ///< only arrow, hints and background
    APP_SETTING(int, targetsID, TargetsID)        ///< among the screen's own targets
    APP_SETTING(bool, inputHelperVisible, InputHelperVisible)
    APP_SETTING(std::string, inputAction, InputAction) ///< that the hint names and the step waits for
    APP_SETTING(int, inputHelperCustomText_Keyboard,
                InputHelperCustomText_Keyboard) ///< text in place of the key's name
    APP_SETTING(int, inputHelperCustomText_Gamepad, InputHelperCustomText_Gamepad)
    APP_SETTING(TutorialArrowPosition, inputHelperPositionType, InputHelperPositionTye,
                App::TutorialArrowPosition::AnchoredPosition)
    APP_SETTING(TutorialBGHolePosition, bgHolePositionType,
                BgHolePositionType) ///< the bright spot of the dark background
    APP_SETTING(RectTransformSettings, inputHelperPosition, InputHelperPosition)
    APP_SETTING(engine::List<App::HandCircleSettings>, handCircleSettings, HandCircleSettings) ///< at most 15
    APP_SETTING(bool, floatingImageVisible, FloatingImageVisible)
    APP_SETTING(engine::AssetLink<engine::Sprite>, floatingImageRef, FloatingImageRef)
    APP_SETTING(RectTransformSettings, floatingImagePositon, FloatingImagePosition)
    APP_SETTING(engine::Vector2, floatingImageAnchorMin, FloatinImageAnchorMin, 0.5f, 0.5f)
    APP_SETTING(engine::Vector2, floatingImageAnchorMax, FloatinImageAnchorMax, 0.5f, 0.5f)
    APP_SETTING(engine::Vector2, floatingImageAnchorPivot, FloatinImagePivot, 0.5f, 0.5f)
    APP_SETTING(bool, addHints, AddHints)
    APP_SETTING(App::TargetHintBar, targetHintBar, TargetHintBar)
    APP_SETTING(engine::List<HintDefinition>, hints, Hints)
    APP_SETTING(std::string, bg_HoleAction, BG_HoleAction, "Yes") ///< what a tap on the bright spot presses
    APP_SETTING(std::string, bg_HiddenDialogAction, BG_HiddenDialogAction,
                "Yes") ///< what a tap beside it presses while the dialog is hidden
    APP_SETTING(engine::Vector2, arrowAnchorMin, ArrowAnchorMin, 0.5f, 0.5f)
    APP_SETTING(engine::Vector2, arrowAnchorMax, ArrowAnchorMax, 0.5f, 0.5f)
    APP_SETTING(engine::Vector2, arrowAnchorPivot, ArrowAnchorPivot, 0.5f, 0.5f)
    APP_SETTING(bool, useTextAnchoredPosition, UseTextAnchoredPosition) ///< with the next three
    APP_SETTING(engine::Vector2, textAnchorMin, TextAnchorMin, 0.5f, 0.5f)
    APP_SETTING(engine::Vector2, textAnchorMax, TextAnchorMax, 0.5f, 0.5f)
    APP_SETTING(engine::Vector2, textAnchorPivot, TextAnchorPivot, 0.5f, 0.5f)
    APP_SETTING(int, textAlignment, TextAlignment, 4097) ///< left, half way up
    APP_SETTING(engine::Vector2, helperAnchorMin, HelperAnchorMin, 0.5f, 0.5f)
    APP_SETTING(engine::Vector2, helperAnchorMax, HelperAnchorMax, 0.5f, 0.5f)
    APP_SETTING(engine::Vector2, helperAnchorPivot, HelperAnchorPivot, 0.5f, 0.5f)

    void SetCloseOnMessageIDs(engine::List<std::string> messageIDs) { closeOnMessageIDs = std::move(messageIDs); }
    bool IsDialog() const {
        return viewType == App::TutorialViewType::TextDialog || viewType == App::TutorialViewType::TextDialogWithArrow;
    }
    bool ArrowVisible() const {
        return viewType == App::TutorialViewType::TextDialogWithArrow ||
               viewType == App::TutorialViewType::PersistentTextWithArrow;
    }
};

class TutorialViewSettings final : public SettingsAsset<TutorialViewItemSettings> {
    ENGINE_TYPE(TutorialViewSettings)
};

}
