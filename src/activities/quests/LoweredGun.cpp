#include "activities/quests/LoweredGun.h"
#include "engine/scene/Component.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/player/PlayerController.h"

namespace App {

void LowerGunFirst(const engine::Ref<PlayerAgent>& hero, const engine::Ref<engine::Component>& caller,
                   std::function<void()> then) {
    constexpr float Seconds = 0.4f, AfterTalk = 0.5f; // of the game's time, which a dialogue stops
    const auto control = hero ? hero->PlayerController() : nullptr;
    const auto gun = hero ? hero->ShotController() : nullptr;
    const bool isAiming = control && control->IsAimingShooting();
    if (!control || !control->controlled || !(isAiming || (gun && gun->Running()))) return then();
    const auto pause = [hero](bool isPaused) {
        if (!hero) return;
        for (const auto& controller : hero->WeaponControllers())
            if (controller) controller->Pause(isPaused);
    };
    if (isAiming) control->DeactiveAimingShooting();
    pause(true);
    if (gun) gun->Stop();
    control->controlled = false;
    control->CallLater(Seconds, [control, caller, pause, then = std::move(then)] {
        control->controlled = true;
        control->CallLater(AfterTalk, [pause] { pause(false); });
        if (caller) then();
    });
}

}
