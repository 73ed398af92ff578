#include "activities/quests/LoweredGun.h"
#include "engine/loop/Time.h"
#include "engine/scene/Component.h"
#include "foundation/records/GunType.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerController.h"

namespace App {

/// Drawn anew it would point at whoever he has talked to. Some frames pass until his hands are at the weapon.
static void KeepLow(const engine::Ref<PlayerController>& control, const engine::Ref<ShotController>& gun, int times) {
    constexpr float Step = 0.05f; // seconds
    if (!control || !gun || !gun->Running() || engine::Time::Now() < gun->LastShootingTime + 5 * Step) return;
    if (control->IsAimingShooting()) return;
    gun->SetAimState(AimState::LowGun);
    if (times > 0) control->CallLater(Step, [=] { KeepLow(control, gun, times - 1); });
}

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
    control->CallLater(Seconds, [control, caller, hero, gun, pause, then = std::move(then)] {
        control->controlled = true;
        control->CallLater(AfterTalk, [control, hero, gun, pause] {
            pause(false);
            const auto modes = hero ? hero->CharacterModesHandler() : nullptr;
            if (!gun || gun->Running() || gun->GunType() == GunType::Unknown || !modes->CanRunShotController()) return;
            gun->Run();
            KeepLow(control, gun, 4);
        });
        if (caller) then();
    });
}

}
