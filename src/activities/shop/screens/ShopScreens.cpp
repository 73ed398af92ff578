/*
 * Connects the player's input on three shop screens to their shop managers, and opens and closes
 * those managers with the screens. A view binds its inputs through Call, which sends a press
 * straight to the ShopManagerBase on the view's object. Leaving goes the other way round: the view
 * calls its Exit callback, which the controller has set in OnShow, and the controller tells the
 * manager to hide before it changes the view. The bindings read Exit at the moment of the press,
 * so they can be registered before it is set.
 */
#include "activities/shop/screens/ShopScreens.h"

#include "activities/shop/managers/FarmingShopManager.h"
#include "activities/shop/managers/ShopManagers.h"
#include "activities/shop/screens/ArrowKeys.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelTypeHelper.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/CanvasCamera.h"

ENGINE_DESCRIBE(App::ShopViewBase) { ENGINE_FIELD(m_ButtonExit); }
ENGINE_DESCRIBE(App::ShopView) {}
ENGINE_DESCRIBE(App::CityShopView) {}
ENGINE_DESCRIBE(App::TrailerShopView) {}
ENGINE_DESCRIBE(App::ShopViewController) {}
ENGINE_DESCRIBE(App::CityShopViewController) {}
ENGINE_DESCRIBE(App::TrailerShopViewController) {}

namespace App {

// The manager is looked up once, when the input is bound, and kept in the callback. It must
// therefore be on the view's object before OnRegisterInputs runs.
std::function<void()> ShopViewBase::Call(void (ShopManagerBase::*operation)()) const {
    return [manager = FindComponent<ShopManagerBase>(), operation] { ((*manager).*operation)(); };
}

void ShopViewBase::OnRegisterInputs() {
    using enum Axes2UsedDirection;
    BaseView::OnRegisterInputs();
    inputs.OnClick(m_ButtonExit, [this] { Exit(); });
    inputs.OnClick(m_input->Yes, Call(&ShopManagerBase::ClickOnItem));
    for (const auto& [direction, operation] :
         {std::pair{Down, &ShopManagerBase::SelectNextCategory}, {Up, &ShopManagerBase::SelectPrevCategory}}) {
        inputs.OnStick(m_input->DPadJoystick, direction, Call(operation));
        // The list is asked at each press and not at binding, so one binding follows the manager
        // when it changes between a vertical list and another layout.
        inputs.OnStick(m_input->Joystick, direction, [this, call = Call(operation)] {
            // The arrow keys move through a vertical list while one is shown.
            FindComponent<ShopManagerBase>()->VerticalItemsList()->IsActive() ? UnlessArrowKey(call)() : call();
        });
    }
    for (const auto& [direction, operation] : {std::pair{Right, &ShopManagerBase::SelectNextItemHorizontal},
                                               {Left, &ShopManagerBase::SelectPrevItemHorizontal}}) {
        // The left stick skips arrow keys here in every layout, while the right stick below passes
        // each move on.
        inputs.OnStick(m_input->Joystick, direction, UnlessArrowKey(Call(operation)));
        inputs.OnStick(m_input->RightJoystick, direction, Call(operation));
    }
    inputs.OnStick(m_input->RightJoystick, Down, Call(&ShopManagerBase::SelectNextItemVertical));
    inputs.OnStick(m_input->RightJoystick, Up, Call(&ShopManagerBase::SelectPrevItemVertical));
}

// AltGUI_RB and AltGUI_LB do the same as right and left on the D-pad. TrailerShopView does not
// call this, so it has neither subcategory steps nor favourites.
void ShopViewBase::BindSubCategoriesAndFavourites() {
    inputs.OnStick(m_input->DPadJoystick, Axes2UsedDirection::Right, Call(&ShopManagerBase::SelectNextSubCategory));
    inputs.OnStick(m_input->DPadJoystick, Axes2UsedDirection::Left, Call(&ShopManagerBase::SelectPrevSubCategory));
    inputs.OnClick(m_input->AltGUI_RB, Call(&ShopManagerBase::SelectNextSubCategory));
    inputs.OnClick(m_input->AltGUI_LB, Call(&ShopManagerBase::SelectPrevSubCategory));
    inputs.OnClick(m_input->AltGUI, Call(&ShopManagerBase::FavoritesAction));
}

// ShopView does not use this, because its No input has to wait a moment before it may close the
// screen.
void ShopViewBase::BindExitKeys() {
    inputs.OnClick(m_input->Pause, [this] { Exit(); });
    inputs.OnClick(m_input->No, [this] { Exit(); });
}

void ShopView::OnRegisterInputs() {
    ShopViewBase::OnRegisterInputs();
    BindSubCategoriesAndFavourites();
    inputs.OnStick(m_input->RightJoystick, Axes2UsedDirection::Down, Call(&ShopManagerBase::SelectNextPage));
    inputs.OnStick(m_input->RightJoystick, Axes2UsedDirection::Up, Call(&ShopManagerBase::SelectPrevPage));
    // The press that opened the shop must not close it.
    inputs.OnClick(m_input->No, [this, since = engine::Time::UnscaledNow() + 0.15] {
        // The limit is fixed when the inputs are registered: registered at 10.00, a press at 10.10
        // is ignored and one at 10.20 closes the shop. Unscaled time is used so that the wait also
        // ends while game time stands still.
        if (engine::Time::UnscaledNow() > since) Exit();
    });
}

void CityShopView::OnRegisterInputs() {
    ShopViewBase::OnRegisterInputs();
    BindSubCategoriesAndFavourites();
    BindExitKeys();
}

void TrailerShopView::OnRegisterInputs() {
    ShopViewBase::OnRegisterInputs();
    BindExitKeys();
}

void ShopViewController::OnShow(bool resume) {
    view->Exit = [this] { Exit(false); };
    FindComponent<ShopManager>()->OnShow(context, resume);
}

// The view's own exit passes false and so goes back one step; true leads straight to the game
// panel. The manager is hidden first, while this screen is still the current one.
void ShopViewController::Exit(bool isExitToGameScene) {
    FindComponent<ShopManager>()->OnHide();
    if (isExitToGameScene)
        viewsManager->ShowView(PanelType::Game);
    else
        GoBack();
    // Without a camera manager the shop closes silently.
    if (const auto& camera = gameplayDirector->CameraManager()) camera->PlaySlideSound();
}

// Tries the ways back in order: the nested view below, then a fresh show of that panel, then the
// last gameplay view, and at last the default view of the scene. The panel below is read first,
// because going back may change what lies there.
void ShopViewController::GoBack() {
    const PanelType below = viewsManager->GetFirstNestedView();
    // A shop opened over the pause menu returns to play and not to the menu.
    if (below == PanelType::Pause) return void(viewsManager->ShowLastGameplayView());
    if (viewsManager->BackNestedView()) return;
    if (below != PanelType::Unknown)
        viewsManager->ShowView(below);
    else if (!viewsManager->ShowLastGameplayView())
        viewsManager->ShowView(PanelTypeHelper::GetDefaultView(app->GetSceneType()));
}

void CityShopViewController::OnShow(bool) {
    view->Exit = [this] { Exit(false); };
    CanvasCamera::Use(this, true);
    FindComponent<CityShopManager>()->OnShow(context);
}

// The camera is given back here and not in Exit, so it is also released when the view is hidden in
// some other way.
void CityShopViewController::OnHide(bool) { CanvasCamera::Use(this, false); }

// The flag makes no difference here: both values go back to the view below.
void CityShopViewController::Exit(bool) {
    FindComponent<CityShopManager>()->OnHide();
    viewsManager->BackNestedView();
}

void TrailerShopViewController::OnShow(bool) {
    view->Exit = [this] { OnExit(); };
    CanvasCamera::Use(this, true);
    FindComponent<FarmingShopManager>()->OnShow();
    // Subscribed on each show, so OnHide has to unsubscribe with the same message and method. A
    // purchase then closes the shop through OnItemBought and OnExit.
    ServiceLocator::SubscribeMessage(MessageID::Farming::ShopItemBought, this,
                                     &TrailerShopViewController::OnItemBought);
}

void TrailerShopViewController::OnHide(bool) {
    CanvasCamera::Use(this, false);
    ServiceLocator::UnsubscribeMessage(MessageID::Farming::ShopItemBought, this,
                                       &TrailerShopViewController::OnItemBought);
}

void TrailerShopViewController::OnExit() {
    FindComponent<FarmingShopManager>()->OnHide();
    viewsManager->ShowLastGameplayView();
}

}
