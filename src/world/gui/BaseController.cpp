/*
 * Does the work behind the controller templates, which pass in their director, input or context
 * and so need no full types in their headers. The functions keep no state: they drive the hero's
 * aiming, look up the boss, refresh the interaction menu and choose the screen that follows a
 * dialog.
 */
#include "world/gui/BaseController.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "world/ai/BossManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/AimingController.h"
#include "world/gui/DialogBaseController.h"
#include "world/gui/InteractiveMenuControl.h"
#include "world/interaction/InteractiveObjectSensor.h"
#include "world/player/PlayerController.h"

namespace App::detail {

using engine::Ref;

Ref<GameplayDirector> DirectorOf(const Ref<MvcApp>& app) { return app->GameplayDirector().As<GameplayDirector>(); }
Ref<InputActions> SharedInput() { return ServiceLocator::GetInput(); }

void TryActivateAim(const Ref<GameplayDirector>& director, const Ref<InputActions>& input) {
    const Ref<PlayerAgent> player = director->Player();
    const Ref<PlayerController> controller = player->FindComponent<PlayerController>();
    const Ref<AimingController> aiming = player->FindComponent<AimingController>();
    // A fallen hero, or one whose AimingController is already aiming, drops this mode at once, and
    // the button is not looked at.
    if (AgentExtensions::IsRagdolled(player) || (aiming && aiming->IsAiming())) {
        if (controller->IsAimingShooting()) controller->DeactiveAimingShooting();
    } else if (input->Aim.GetButton()) {
        // Needs the press itself, not just a held button: if a fall ends the mode, he must release
        // and press again to get it back.
        if (!controller->IsAimingShooting() && input->Aim.GetButtonDown())
            controller->TryActivateAimingShooting(controller->CanActivateAimingShooting());
    } else if (controller->IsAimingShooting()) {
        controller->TryDeactivateAimingShooting();
    }
}

Ref<BossManager> BossManagerOf(const Ref<GameplayDirector>& director) {
    // A null director gives a null manager, which HasBoss reads as no boss.
    return director ? director->GetManager<BossManager>() : Ref<BossManager>();
}
bool HasBoss(const Ref<BossManager>& manager) { return manager && manager->boss; }

std::optional<bool> CheckInteraction(const Ref<GameplayDirector>& director,
                                     const Ref<InteractiveMenuControl>& control) {
    const Ref<PlayerAgent> player = director ? director->Player() : Ref<PlayerAgent>();
    if (!player) return {};
    const auto sensor = player->InteractiveObjectSensor();
    // Without a sensor or menu the answer is false, unlike the empty result for a missing player.
    // The call also updates the menu's buttons, so it is more than a query.
    return sensor && control && control->CheckInteractiveObjects(sensor->AvailableInteractions());
}

void CheckIsClose(DialogContextBase& context) {
    // Controllers may call this after any answer; with the flag off the dialog stays open.
    if (!context.IsCloseOnAnyButtonClick) return;
    const auto views = ServiceLocator::Get<ViewsManager>();
    if (views->BackNestedView()) return;
    // If the named view cannot be shown, ShowView's false leads on to the last gameplay view.
    if (context.ShowViewTypeAfterClosing &&
        views->ShowView(*context.ShowViewTypeAfterClosing, context.ShowViewAfterClosingContext))
        return;
    views->ShowLastGameplayView();
}

}
