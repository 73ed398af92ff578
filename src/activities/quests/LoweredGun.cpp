#include "activities/quests/LoweredGun.h"
#include "engine/scene/Component.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/player/PlayerController.h"

namespace App {

void LowerGunFirst(const engine::Ref<PlayerAgent>& hero, const engine::Ref<engine::Component>& caller,
                   std::function<void()> then) {
    constexpr float Seconds = 0.4f;
    const auto control = hero ? hero->PlayerController() : nullptr;
    const auto gun = hero ? hero->ShotController() : nullptr;
    const bool isAiming = control && control->IsAimingShooting();
    if (!control || !control->controlled || !(isAiming || (gun && gun->Running()))) return then();
    if (isAiming) control->DeactiveAimingShooting();
    if (gun) gun->Stop();
    control->controlled = false;
    control->CallLater(Seconds, [control, caller, then = std::move(then)] {
        control->controlled = true;
        if (caller) then();
    });
}

}
