#pragma once
#include "engine/core/Payload.h"
#include "engine/scene/Blueprint.h"
#include "foundation/records/TutorialViewTypes.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Button;
class Image;
class RectTransform;
class Text;
}

namespace App {

class HintsBarManager;
class InputActions;
class InputHelper;
class IView;
class MvcApp;
class TutorialViewItemSettings;
class UIScaleEffect;

/// The overlay that shows the current tutorial. Its object is active only meanwhile. A dialog stops the game and takes
/// the input from the screen below; a persistent text does neither.
class TutorialView final : public engine::Component {
    ENGINE_TYPE(TutorialView)
public:
    /// Replaces the one that is showing.
    void ShowTutorial(const engine::Ref<TutorialViewItemSettings>& settings);
    /// With the outro animation; ignored while an animation plays.
    void OnCloseDialogClick();
    /// At once, and on to the next tutorial of a chain.
    void CloseDialog();
    /// After the canvas was scaled anew.
    void RefreshSize();
    bool IsDialogActive() const;
    /// Otherwise the text is hidden.
    bool BelongsToActiveView() const;
    /// Whether its arrow or a ring marks something in that part of the screen, in pixels.
    bool PointsAt(const engine::Rect& area) const;
    /// A dialog without its box: a dark background with a hole.
    bool isHiddenDialog() const;

    engine::Ref<TutorialViewItemSettings> currentSettings; ///< nothing while none shows
    engine::Ref<engine::Sceneling> CustomTransformToSnap;

private:
    using Rect = engine::Ref<engine::RectTransform>;
    using Object = engine::Ref<engine::Sceneling>;
    struct Anchoring {
        engine::Vector2 min, max, pivot;
    };

    void Initialize();
    void OnFrame(float) override;
    void OnObjectDisabled() override;
    void OnCloseMessage(const engine::Payload&, const engine::Payload&) { CloseDialog(); }
    void OnViewChanged(const engine::Payload&, const engine::Payload&);
    engine::Ref<IView> ActiveView() const;
    /// A text of the HUD may come while the hero is still being brought back.
    bool BelongsToHud() const;
    bool HasFixedTargets() const;
    void TakeControl();
    void RestoreCursor() const;
    void Deactivate();
    void RemoveHints() const;
    void Pulse(const Object& target);
    engine::Runlet Animate(bool isIntro);

    // In TutorialViewLayout.cpp
    void ShowPointers();
    void ShowArrow() const;
    void ShowText();
    void ShowHole() const;
    void ShowPictures();
    void FollowCustomTransform() const;
    bool CoversHero() const;
    Object FindSnapTarget(TutorialArrowPosition positionType) const;
    Object FindPulseTarget() const;
    void SetControlPosition(const Rect& control, const RectTransformSettings& settings,
                            TutorialArrowPosition positionType, const Anchoring& anchoring) const;

    Rect arrow, dialogContent, persistentContent;
    engine::Ref<engine::Text> dialogTextFull, dialogTextImage, persistentTextText; ///< without and with an image
    engine::Ref<engine::Button> closeDialogButton;
    engine::Ref<engine::Image> tutorialImage, floatingImage;
    engine::Ref<InputHelper> inputHelper;
    engine::Held<engine::Blueprint> randomHandCircleBlueprint;
    Rect bg_hiddenDialog, bg_hole, bg_holeButton; ///< the first and the last carry an `EasyButton`

    bool initialized = false;
    engine::Ref<MvcApp> m_App;
    engine::Ref<InputActions> m_Input;
    engine::Ref<HintsBarManager> m_Hints; ///< may be missing
    DurationTimer automaticCloseTimer, hintsCheckTimer{TimeType::Unscaled};
    engine::RunletHandle m_Animation;
    engine::Ref<UIScaleEffect> m_Pulse;
    engine::List<Rect> randomHandCircles;
    bool m_IsForGamepad = false; ///< its text and key are
    float m_Fading = 0;          ///< 1 while his head is behind the text
    bool viewInputsUnregistered = false;
    engine::Ref<IView> m_OpenedOn;
    Object m_ArrowTarget; ///< the arrow hides with the screen that has it; may be null
};

}
