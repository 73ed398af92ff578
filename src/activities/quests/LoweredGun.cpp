#include "activities/quests/LoweredGun.h"
#include "engine/loop/Time.h"
#include "engine/scene/Component.h"
#include "foundation/records/GunType.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerController.h"

namespace App {

/// Drawn anew it would point at whoever he has talked to, also when a shot of the quest's place comes in between. It
/// stays low for a while, until he aims or fires.
static void KeepLow(const engine::Ref<PlayerController>& control, const engine::Ref<ShotController>& gun, int times) {
    constexpr float Step = 0.05f; // seconds
    if (!control || !gun || times == 0 || engine::Time::Now() < gun->LastShootingTime + 5 * Step) return;
    if (control->IsAimingShooting()) return;
    if (gun->Running() && gun->AimState() == AimState::UpGun) gun->SetAimState(AimState::LowGun);
    control->CallLater(Step, [=] { KeepLow(control, gun, times - 1); });
}

/// His arms are still up, and he draws the gun again a moment later.
static bool HasJustUsedPower(const PlayerAgent& hero) {
    const auto& powers = hero.AbilityManager();
    return powers && !(hero.ShotController() && hero.ShotController()->Running()) &&
           powers->ActiveAbilities().Find([](const auto& power) { return power && power->IsRunning(); });
}

static void Lower(const engine::Ref<PlayerAgent>& hero, const engine::Ref<engine::Component>& caller,
                  std::function<void()> then, int patience) {
    constexpr float Step = 0.15f; // seconds
    if (hero && hero->PlayerController() && patience > 0 && HasJustUsedPower(*hero)) {
        hero->PlayerController()->CallLater(Step, [=] {
            if (caller) Lower(hero, caller, then, patience - 1);
        });
        return;
    }
    constexpr float Seconds = 0.4f, AfterTalk = 0.5f; // of the game's time, which a dialogue stops
    const auto control = hero ? hero->PlayerController() : nullptr;
    const auto gun = hero ? hero->ShotController() : nullptr;
    const auto blade = hero ? hero->MeleeWeaponController() : nullptr;
    const bool isAiming = control && control->IsAimingShooting(), hasBlade = blade && blade->Running();
    if (!control || !control->controlled || !(isAiming || hasBlade || (gun && gun->Running()))) return then();
    const auto pause = [hero](bool isPaused) {
        if (!hero) return;
        for (const auto& controller : hero->WeaponControllers())
            if (controller) controller->Pause(isPaused);
    };
    if (isAiming) control->DeactiveAimingShooting();
    pause(true);
    if (gun) gun->Stop();
    if (hasBlade) blade->Stop(); // he would hold it through whoever talks to him
    control->controlled = false;
    control->CallLater(Seconds, [control, caller, hero, gun, pause, then = std::move(then)] {
        control->controlled = true;
        control->CallLater(AfterTalk, [control, hero, gun, pause] {
            pause(false);
            const auto modes = hero ? hero->CharacterModesHandler() : nullptr;
            if (!gun || gun->GunType() == GunType::Unknown || !modes) return;
            if (!gun->Running() && modes->CanRunShotController()) gun->Run();
            constexpr int ForSixSeconds = 120;
            KeepLow(control, gun, ForSixSeconds);
        });
        if (caller) then();
    });
}

void LowerGunFirst(const engine::Ref<PlayerAgent>& hero, const engine::Ref<engine::Component>& caller,
                   std::function<void()> then) {
    constexpr int ForTwoSeconds = 13;
    Lower(hero, caller, std::move(then), ForTwoSeconds);
}

}
