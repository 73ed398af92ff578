/*
 * Turns useless key presses into short hints on the screen. Each update first needs a hero, an
 * input and game time that runs, then compares fresh presses with the hero's running controllers.
 * A match goes to Tell, which looks up the localized text and sends it as a GUI message. No state
 * is kept between updates, so a held key gives one hint, at its press.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/player/FlyController.h"
#include "world/player/SwimController.h"
#include "world/weapons/FirearmWeapon.h"

namespace App {

/// Tells a player who presses a key why it does nothing now.
class VainKeys final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(VainKeys)
public:
    bool CanUpdate() const override { return true; }
    void Update(float) override {
        constexpr int NotInWater = 210, NotInFlight = 92570, ReloadsByItself = 92571, NotWithFists = 92572;
        const auto hero = m_GameplayDirector->Player();
        const auto input = ServiceLocator::GetInput();
        if (!hero || !input || engine::Time::Scale() < 0.01f) return; // clicks in a menu are none in the game
        const auto isIn = [](const auto& mode) { return mode && mode->Running(); };
        // Flight is asked first, so a press brings at most one of these two texts, even while both
        // controllers run.
        if (IsAttackPressed(*input)) {
            if (isIn(hero->FlyController()))
                Tell(NotInFlight);
            else if (isIn(hero->SwimController()))
                Tell(NotInWater);
        }
        if (IsEscapePressed(*input) && isIn(hero->AdvancedFightController())) Tell(NotWithFists);
        if (input->ReloadWeapon.GetButtonDown() && HoldsHalfEmptyGun(*hero)) Tell(ReloadsByItself);
    }

private:
    static bool IsAttackPressed(const InputActions& input) {
        return input.PrimaryAbility.GetButtonDown() || input.SecondaryAbility.GetButtonDown() ||
               input.TertiaryAbility.GetButtonDown() || input.Attack.GetButtonDown();
    }
    static bool IsEscapePressed(const InputActions& input) {
        return input.Rope.GetButtonDown() || input.Fly.GetButtonDown() || input.FlyButton.GetButtonDown();
    }
    // With a clip of 30, 12 rounds loaded and 60 in reserve this is true; with 30 loaded, an empty
    // reserve or a reload under way it is false.
    static bool HoldsHalfEmptyGun(const PlayerAgent& hero) {
        const auto& guns = hero.ShotController();
        // The weapon is asked for only while the controller runs, and one that is no firearm
        // counts as no gun.
        const auto gun = guns && guns->Running() ? guns->GetWeapon().As<FirearmWeapon>() : nullptr;
        return gun && !gun->IsReloading() && gun->GetAmmoReserve() > 0 &&
               gun->GetAmmo() < gun->Settings()->m_AmmoSettings.m_ClipSize;
    }
    void Tell(int text) {
        ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, LocalizationManager::GetLocalizedText(text));
    }
};

}

ENGINE_DESCRIBE(App::VainKeys) {}
