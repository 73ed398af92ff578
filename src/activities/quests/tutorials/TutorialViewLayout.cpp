// Where `TutorialView` puts its texts, arrow, key hint, hole and pictures.
#include "activities/quests/tutorials/TutorialView.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ITutorialTargets.h"
#include "foundation/gui/IView.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/buttons/MessageButtons.h"
#include "foundation/input/hints/InputActionInfo.h"
#include "foundation/input/hints/InputHelper.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/input/touch/EasyButton.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/TutorialViewSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/gui/InteractiveMenuControl.h"
#include "world/gui/InteractiveMenuItemControl.h"

namespace App {

using engine::RectTransform, engine::Ref, engine::Vector2, engine::Vector3;

/// Marks the element of a screen or snippet that tutorials with this position type point at.
class TutorialSnapTarget final : public engine::Component {
    ENGINE_TYPE(TutorialSnapTarget)
public:
    // FindSnapTarget compares this with the wanted type in its default branch. Give a value to one
    // mark at a time, because a search returns a single element.
    TutorialArrowPosition m_Position{};
};

class RandomHandCircleImage final : public engine::Component {
    ENGINE_TYPE(RandomHandCircleImage)
public:
    // Deals the sprites out in turn: with 4 of them, index 5 takes sprite 1. An empty list leaves
    // the image as the blueprint has it.
    void Initialize(int index) const {
        if (!handCircleSprites.IsEmpty())
            FindComponent<engine::Image>()->SetSprite(handCircleSprites[index % handCircleSprites.Count()]);
    }

private:
    engine::List<engine::Held<engine::Sprite>> handCircleSprites;
};

namespace {

// Size of the pool that ShowPictures fills. Settings past the fifteenth get no ring, which is why
// OnFrame takes the smaller of the two counts.
constexpr int MaxHandCircles = 15;
constexpr float SmallDialogInset = 220, DialogInset = 75; ///< canvas units at each side
// RefreshSize takes away at most this share, so the scale stays between 0.8 and 1.
constexpr float LargestShrink = 0.2f;

// Returns the object of a component of type T below the root that passes the test. A null root or
// no match gives null, so callers can pass on a screen that may be missing.
template <class T, class Test>
Ref<engine::Sceneling> FindElement(const Ref<engine::Sceneling>& root, Test isWanted) {
    engine::List<Ref<T>> all;
    if (root) root->FindAllInChildren(all, true);
    const auto* found = all.Find(isWanted);
    return found ? (*found)->Sceneling() : nullptr;
}

/// The settings keep the horizontal alignment in the low byte (1 left, 2 centre, 4 right) and the vertical one in the
/// high byte (1 top, 4 bottom, else the middle).
engine::TextAnchor ToTextAnchor(int alignment) {
    // 0x402 means bottom centre: column 1, row 2, and so anchor 2 * 3 + 1 = 7. With 0x201 neither
    // vertical bit matches, which gives row 1, column 0 and anchor 3, the middle left.
    const int column = alignment & 2   ? 1
                       : alignment & 4 ? 2
                                       : 0,
              row = alignment & 0x100   ? 0
                    : alignment & 0x400 ? 2
                                        : 1;
    // Relies on TextAnchor being numbered row by row from the upper left, three to a row.
    return engine::TextAnchor(row * 3 + column);
}

}

// Finds the element a position type stands for, or null when it is not there at the moment. The
// result can change with the active view and its snippets, so ShowPointers asks again after a view
// change.
Ref<engine::Sceneling> TutorialView::FindSnapTarget(TutorialArrowPosition positionType) const {
    using Position = TutorialArrowPosition;
    const auto shared = m_App->FindInChildren<SharedGui>(true);
    // Buttons of the vehicle screen are told apart by the name of their input axis, so renaming an
    // axis there breaks the match here.
    const auto vehicleScreenButton = [&](std::string_view action) {
        const auto screen = m_App->ViewsManager()->GetView(PanelType::Vehicle);
        return FindElement<EasyButton>(screen ? screen->GetTransform() : nullptr,
                                       [&](const auto& button) { return button->GetAxisRaw() == action; });
    };
    switch (positionType) {
    case Position::SnapToVehicleShopButton:
        return FindElement<EnterVehicleShopButton>(shared->scoreSnippet.uiTransform, [](const auto&) { return true; });
    case Position::SnapToFillTrailerButton: return vehicleScreenButton("CombineRelease");
    case Position::SnapToTrailerShop: return vehicleScreenButton("TrailerShop");
    case Position::SnapToEnterVehicleButton: {
        const auto button = shared->vehicleButton.GetSnippet<RectTransform>();
        return button ? button->Sceneling() : nullptr;
    }
    case Position::SnapToInteractionButton: {
        const auto menu = shared->interactiveMenuControl.GetSnippet<InteractiveMenuControl>();
        // The menu may be missing or have no buttons yet; otherwise its first button stands for
        // the interaction.
        return menu && !menu->Buttons().IsEmpty() ? menu->Buttons()[0]->Sceneling() : nullptr;
    }
    case Position::ITutorialTargets: {
        // Null unless the active view implements the interface. The index comes from the settings
        // and is checked against the list of this screen, so a screen with fewer targets gives
        // null.
        const auto screen = ActiveView().As<App::ITutorialTargets>();
        const int index = currentSettings->TargetsID();
        return screen && index >= 0 && index < screen->TutorialTargets().Count()
                   ? screen->TutorialTargets()[index]->Sceneling()
                   : nullptr;
    }
    default:
        // The remaining types are looked up by their mark in the whole app. The fixed types end up
        // here as well, but ShowArrow does not use the result for them.
        return FindElement<TutorialSnapTarget>(m_App->Sceneling(),
                                               [&](const auto& mark) { return mark->m_Position == positionType; });
    }
}

Ref<engine::Sceneling> TutorialView::FindPulseTarget() const {
    switch (currentSettings->ScaleAnimationTarget()) {
    case ScaleAnimationTarget::VehicleButton: return FindSnapTarget(TutorialArrowPosition::SnapToEnterVehicleButton);
    case ScaleAnimationTarget::Minimap:
        return FindElement<UIScaleEffect>(m_App->FindInChildren<SharedGui>(true)->miniMap.uiTransform,
                                          [](const auto&) { return true; });
    // Set from outside this class and possibly null, in which case Pulse just ends the old effect.
    case ScaleAnimationTarget::CustomTransform: return CustomTransformToSnap;
    default: return {};
    }
}

/// A snapped control lands at its offset from the target, and stays a child of its own parent.
void TutorialView::SetControlPosition(const Rect& control, const RectTransformSettings& settings,
                                      TutorialArrowPosition positionType, const Anchoring& anchoring) const {
    const Object object = control->Sceneling();
    const Vector2 offset{settings.Position().x, settings.Position().y};
    // Anchors and pivot come first, because the anchored position set below is measured from them.
    control->SetAnchors(anchoring.min, anchoring.max);
    control->SetPivot(anchoring.pivot);
    if (positionType == TutorialArrowPosition::LocalPosition) {
        object->SetLocalPosition(settings.Position());
    } else if (positionType == TutorialArrowPosition::AnchoredPosition) {
        control->SetAnchoredPosition(offset);
    } else if (const auto target = FindSnapTarget(positionType)) {
        // The target's own rectangle, in its local space, so that its scale and rotation are
        // applied by PointToWorld afterwards.
        const engine::Rect area = RectTransform::Of(target)->LocalRect();
        // The pivot picks a point between the two anchors, and that point is taken as a share of
        // the target. For a target of 100 by 40 that starts at (-50, -20), anchors of (0.5, 1)
        // give (-50 + 50, -20 + 40) = (0, 20), and the offset is added to that.
        const Vector2 point = Vector2{area.x, area.y} +
                              area.Size() * (anchoring.min + (anchoring.max - anchoring.min) * anchoring.pivot) +
                              offset;
        object->SetPosition(target->PointToWorld({point.x, point.y, 0}));
    } else if (positionType == TutorialArrowPosition::ITutorialTargets) {
        // Without its target such a control keeps its rotation and size too. Other snapped types
        // without a target stay where they are but still get both below.
        return;
    }
    object->SetLocalEulerAngles(settings.Rotation());
    control->SetSizeDelta({settings.Width(), settings.Height()});
}

/// Only while there is a button at its point.
void TutorialView::ShowArrow() const {
    using Position = TutorialArrowPosition;
    const TutorialViewItemSettings& settings = *currentSettings;
    const Position type = settings.ArrowPositionType();
    // The vehicle button is looked up anew on each call, as its snippet may come and go. The other
    // types use the target that ShowPointers stored.
    const auto button = type == Position::SnapToEnterVehicleButton ? FindSnapTarget(type)
                        : type == Position::ITutorialTargets       ? m_ArrowTarget
                        : m_ArrowTarget ? m_ArrowTarget->Parent() // keys have a label in place of the button
                                        : nullptr;
    const bool isFixed = type == Position::LocalPosition || type == Position::AnchoredPosition;
    // Without a button the arrow hides for ITutorialTargets but stays for the other snapped types.
    // SnapToCustomTransform depends on that no further, because FollowCustomTransform decides
    // again each frame.
    const bool isTargetThere = isFixed  ? HasFixedTargets()
                               : button ? button->IsActive()
                                        : type != Position::ITutorialTargets;
    arrow->Sceneling()->SetActive(settings.ArrowVisible() && isTargetThere &&
                                  !(settings.HideArrowOnPC_Switch() && InputModeProvider::IsSwitchOrPC()));
}

bool TutorialView::PointsAt(const engine::Rect& area) const {
    if (!currentSettings || !Sceneling()->IsActive()) return false;
    const auto marks = [&](const Rect& sign, float down) {
        // The offset is in the sign's own space, so for a turned arrow the tested point turns with
        // it. For a ring it is the origin.
        const Vector3 end = sign->Sceneling()->PointToWorld({0, -down, 0});
        // An inactive sign marks nothing, though it keeps its last position.
        return sign->Sceneling()->IsActive() && area.Contains({end.x, end.y});
    };
    return marks(arrow, arrow->Height()) || // a little beyond its tip
           randomHandCircles.Find([&](const Rect& ring) { return marks(ring, 0); });
}

/// A gamepad has no button for what only its quick menu opens.
static bool HasKey(const IInputAction& action) {
    if (!InputHelperManager::IsGamepad()) return true;
    const std::string& gamepad = ServiceLocator::Get<InputHelperManager>()->CurrentGamepadName();
    // Mappings are kept by gamepad name; an unknown gamepad counts as having no key, just like an
    // empty list of buttons.
    const auto* buttons = action.GetInfo()->gamepadMappings.Find(gamepad);
    return buttons && !buttons->IsEmpty();
}

void TutorialView::ShowPointers() {
    const TutorialViewItemSettings& settings = *currentSettings;
    // Stored before ShowArrow, which reads it here and again on each frame.
    m_ArrowTarget = settings.ArrowVisible() ? FindSnapTarget(settings.ArrowPositionType()) : nullptr;
    ShowArrow();
    SetControlPosition(arrow, settings.ArrowTransformSettings(), settings.ArrowPositionType(),
                       {settings.ArrowAnchorMin(), settings.ArrowAnchorMax(), settings.ArrowAnchorPivot()});

    // Touch platforms have no key to name, so the helper stays hidden there whatever the settings
    // say.
    const bool isKeyNamed = settings.InputHelperVisible() && !InputModeProvider::IsMobilePlatform();
    const auto action = isKeyNamed ? m_Input->GetActionByName(settings.InputAction(), true) : nullptr;
    const bool showsKey = action && HasKey(*action);
    inputHelper->Sceneling()->SetActive(showsKey);
    // The helper is hidden by now, so its old place and caption do not matter; going on could use
    // a null action.
    if (!showsKey) return;
    SetControlPosition(inputHelper->FindComponent<RectTransform>(), settings.InputHelperPosition(),
                       settings.InputHelperPositionTye(),
                       {settings.HelperAnchorMin(), settings.HelperAnchorMax(), settings.HelperAnchorPivot()});
    const int caption = InputHelperManager::IsGamepad() ? settings.InputHelperCustomText_Gamepad()
                                                        : settings.InputHelperCustomText_Keyboard();
    // A custom caption of 0 means none is set, and the action's own name is used instead.
    inputHelper->BindAction(action, caption ? caption : action->GetInfo()->localizedNameID);
}

void TutorialView::ShowText() {
    const TutorialViewItemSettings& settings = *currentSettings;
    // A hidden dialog still shows its words, but in the persistent text, as its box is scaled to
    // nothing. An image counts when its reference is set, before it is loaded.
    const bool isPersistent = settings.HiddenDialog() || !settings.IsDialog(), hasImage = settings.ImageRef().IsSet();
    SetControlPosition(persistentContent, settings.PersistentTextTranformsettings(),
                       TutorialArrowPosition::AnchoredPosition,
                       {settings.TextAnchorMin(), settings.TextAnchorMax(), settings.TextAnchorPivot()});
    persistentContent->Sceneling()->SetActive(isPersistent);
    const engine::TextAnchor alignment = ToTextAnchor(settings.TextAlignment());
    persistentTextText->SetAlignment(alignment);
    // The layout group gets the same alignment as the text, or the two would part when the text is
    // smaller than its area.
    persistentContent->FindComponent<engine::VerticalLayoutGroup>()->SetAlignment(alignment); // of the plate

    const float inset = settings.SmallDialog() ? SmallDialogInset : DialogInset;
    dialogContent->Sceneling()->SetActive(settings.IsDialog());
    // Sets the left and right insets and keeps the vertical offsets as they are. The right one is
    // negative because it is measured inwards from the right anchor.
    dialogContent->SetOffsets({inset, dialogContent->OffsetMin().y}, {-inset, dialogContent->OffsetMax().y});
    // One of the two dialog texts is active, depending on the image, and the same test picks the
    // one that is filled below.
    dialogTextFull->Sceneling()->SetActive(!hasImage);
    dialogTextImage->Sceneling()->SetActive(hasImage);
    tutorialImage->Sceneling()->SetActive(hasImage);
    if (hasImage) tutorialImage->SetSprite(settings.ImageRef().Load());

    // Mobile comes first, so a gamepad there does not change the text. Platforms that are neither
    // mobile nor PC take the gamepad text; a PC goes by the device in use, which is why OnFrame
    // calls this again after a switch.
    const int textID = InputModeProvider::IsMobilePlatform() ? settings.TextLocalizeID()
                       : !InputModeProvider::IsPCPlatform() || InputHelperManager::IsGamepad()
                           ? settings.TextLocalizeID_Gamepad()
                           : settings.TextLocalizeID_PC();
    (isPersistent ? persistentTextText
     : hasImage   ? dialogTextImage
                  : dialogTextFull)
        ->SetText(LocalizationManager::Instance().GetTextWithReplacedNewLine(textID));
    // Comes last, because SetControlPosition has just written the unscaled size of the persistent
    // text.
    RefreshSize();
}

void TutorialView::RefreshSize() {
    // A canvas can be rescaled while no tutorial shows.
    if (!currentSettings) return;
    float scale = 1;
    // The screens of the game shrink with the saved match value: 1 keeps the full size, 0.5 gives
    // 1 - 0.2 * 0.5 = 0.9 and 0 gives 0.8. Values outside 0 to 1 are clamped, and other views stay
    // at 1.
    if (ActiveView() && ActiveView()->IsGameplayView() && m_App->Scene())
        scale -= LargestShrink * (1 - engine::Clamp01(m_App->Scene()->Saves()->settingsSave.canvasScalerGameViewMatch));
    persistentContent->SetSizeDelta({scale * currentSettings->PersistentTextTranformsettings().Width(),
                                     currentSettings->ArrowTransformSettings().Height()});
    // A hidden dialog is scaled to zero and not switched off, so IsDialogActive still reports it.
    dialogContent->Sceneling()->SetLocalScale(isHiddenDialog() ? Vector3::Zero : Vector3{scale, scale, 1});
}

void TutorialView::ShowHole() const {
    const TutorialViewItemSettings& settings = *currentSettings;
    // Done before the early return, so the parts left over from an earlier hidden dialog are
    // switched off.
    for (const Rect& part : {bg_hiddenDialog, bg_hole, bg_holeButton}) part->Sceneling()->SetActive(isHiddenDialog());
    if (!isHiddenDialog()) return;
    // When the screen has no such target, the hole falls back to its anchored position;
    // SetControlPosition would otherwise return without placing it.
    const bool usesTargets = settings.BgHolePositionType() == TutorialBGHolePosition::ITutorialTargets &&
                             FindSnapTarget(TutorialArrowPosition::ITutorialTargets);
    // The hole and the button over it take the same place and size, so that the visible gap and
    // the area that reacts agree.
    for (const Rect& part : {bg_hole, bg_holeButton})
        SetControlPosition(
            part, settings.FloatingImagePosition(),
            usesTargets ? TutorialArrowPosition::ITutorialTargets : TutorialArrowPosition::AnchoredPosition,
            {settings.FloatinImageAnchorMin(), settings.FloatinImageAnchorMax(), settings.FloatinImagePivot()});
    // The hole and the dark area around it may trigger different actions, both taken from the
    // settings on each show.
    bg_holeButton->FindComponent<EasyButton>()->ChangeAxis(settings.BG_HoleAction());
    bg_hiddenDialog->FindComponent<EasyButton>()->ChangeAxis(settings.BG_HiddenDialogAction());
}

void TutorialView::ShowPictures() {
    const TutorialViewItemSettings& settings = *currentSettings;
    floatingImage->Sceneling()->SetActive(settings.FloatingImageVisible());
    if (settings.FloatingImageVisible()) {
        floatingImage->SetSprite(settings.FloatingImageRef().Load());
        // The same position and anchors also serve the hole in ShowHole, so a change in the
        // settings moves both.
        SetControlPosition(
            floatingImage->FindComponent<RectTransform>(), settings.FloatingImagePosition(),
            TutorialArrowPosition::AnchoredPosition,
            {settings.FloatinImageAnchorMin(), settings.FloatinImageAnchorMax(), settings.FloatinImagePivot()});
    }

    const auto& circles = settings.HandCircleSettings();
    // The pool is filled the first time a tutorial wants rings and is kept for later ones.
    // Tutorials without rings create nothing.
    while (!circles.IsEmpty() && randomHandCircles.Count() < MaxHandCircles) {
        const auto circle = randomHandCircleBlueprint->Instantiate(Sceneling());
        // The count before adding is the index of the new ring, so the pool runs from 0 to 14.
        circle->FindComponent<RandomHandCircleImage>()->Initialize(randomHandCircles.Count());
        randomHandCircles.Add(RectTransform::Of(circle));
    }
    // Shuffled before placing, so that the same spot can get another sprite next time. OnFrame
    // relies on the rings in use being the first ones in the list, so the order must not change
    // after this.
    Shuffle(randomHandCircles);
    for (int i = 0; i < randomHandCircles.Count(); ++i) {
        // Also switches off rings that an earlier tutorial with more of them left on.
        randomHandCircles[i]->Sceneling()->SetActive(i < circles.Count());
        if (i < circles.Count())
            SetControlPosition(randomHandCircles[i], circles[i].position, TutorialArrowPosition::AnchoredPosition,
                               {circles[i].anchorMin, circles[i].anchorMax, circles[i].anchorPivot});
    }
}

/// Low on a wall, the camera looks up at him.
bool TutorialView::CoversHero() const {
    // There may be no director, hero, animator or head bone, for instance outside the game; any
    // gap leaves the head null and the answer false.
    const auto hero = m_App->GameplayDirector() ? m_App->GameplayDirector()->Player() : nullptr;
    const auto head = hero && hero->Animator() ? hero->Animator()->Bone(engine::HumanBone::Head) : nullptr;
    const auto camera = ServiceLocator::GetCamera();
    if (!head || !camera || currentSettings->IsDialog() || !persistentContent->Sceneling()->IsActive()) return false;
    const Vector3 point = camera->WorldToScreen(head->Position());
    // A point behind the camera can still project into the rectangle, so its depth has to be
    // positive as well.
    return point.z > 0 && persistentContent->WorldRect().Contains({point.x, point.y});
}

static bool IsScrolledAway(const Ref<engine::Sceneling>& element) {
    // The test uses the position of the element and not its area, so one that is partly cut off
    // counts as seen while that point lies inside.
    const Vector3 place = element->Position();
    // Checks each mask up to the root, since scroll areas can be nested and leaving one of them is
    // enough to hide the element.
    for (auto above = element->Parent(); above; above = above->Parent())
        if (above->FindComponent<engine::RectMask>() &&
            !RectTransform::Of(above)->WorldRect().Contains({place.x, place.y}))
            return true;
    return false;
}

void TutorialView::FollowCustomTransform() const {
    const TutorialViewItemSettings& settings = *currentSettings;
    if (!settings.ArrowVisible() || settings.ArrowPositionType() != TutorialArrowPosition::SnapToCustomTransform ||
        !CustomTransformToSnap)
        return;
    // Repeated each frame, because the target may move, for instance when its list is scrolled.
    arrow->Sceneling()->SetPosition(CustomTransformToSnap->Position());
    // Replaces the choice made by ShowArrow just before: here the arrow follows the target itself
    // and hides when a mask cuts it off.
    arrow->Sceneling()->SetActive(CustomTransformToSnap->IsActive() && !IsScrolledAway(CustomTransformToSnap));
    if (settings.BgHolePositionType() != TutorialBGHolePosition::SnapToCustomTransform) return;
    const Vector3 offset = settings.FloatingImagePosition().Position();
    for (const Rect& part : {bg_hole, bg_holeButton}) {
        // Back onto the target first, so the offset added next starts from there and does not add
        // up from frame to frame. An offset of (10, 0) stays 10 units.
        part->Sceneling()->SetPosition(CustomTransformToSnap->Position());
        part->SetAnchoredPosition(part->AnchoredPosition() + Vector2{offset.x, offset.y});
    }
}

}

// Nothing in the class sets the position, so a mark that is not given one keeps the zero value of
// the enum.
ENGINE_DESCRIBE(App::TutorialSnapTarget) { ENGINE_FIELD(m_Position); }
// An empty list is allowed; Initialize then leaves the sprite alone.
ENGINE_DESCRIBE(App::RandomHandCircleImage) { ENGINE_FIELD(handCircleSprites); }
