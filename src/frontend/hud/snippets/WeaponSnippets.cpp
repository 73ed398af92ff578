/*
 * Fills the parts of the HUD that show the hero's armament: weapon text, weapon picture, grenades
 * and sticky rockets. Weapon and grenade state arrives through the shared player variables, while
 * the rocket count is read from the player agent and passed through a variable of the snippet's
 * own. Refreshes mostly compare by dirty variables, so texts and sprites are rewritten when their
 * source changes. The weapon text is built by virtual getters, which lets a derived snippet change
 * the wording and keep the refresh logic.
 */
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/buttons/MessageButtons.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "frontend/hud/snippets/BaseSnippet.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/StickyRocketController.h"
#include "world/combat/guns/AimingController.h"

namespace App {

using engine::Color, engine::Ref;

/// The name and ammunition of what the hero fights with.
class WeaponSnippet : public BaseSnippet {
    ENGINE_TYPE(WeaponSnippet)
protected:
    // Used for weapons that are not melee. With 12 rounds loaded, 90 in reserve and the name
    // "Rifle" it gives "Rifle 12/90"; an override replaces the whole line, name included.
    virtual std::string GetWeaponAmmoText() const { return engine::Format("{0} {1}", GetWeaponText(), GetAmmoText()); }
    virtual std::string GetAmmoText() const {
        return engine::Format("{0}/{1}", vars->player.weapon.ammo.Value(), vars->player.weapon.ammoReserve.Value());
    }
    virtual std::string GetWeaponText() const { return vars->player.weapon.name.Value(); }

private:
    static constexpr int FistsTextID = 4007;

    void OnInitialize() override {
        const auto selection = FindInChildren<WeaponSelectionButton>(true);
        if (!selection) return;
        // Without the active weapon menu the whole selection goes; with it only the button for the
        // next weapon does. Destroying is final, so a later change of the setting does not bring
        // either back on this snippet.
        if (!frontend->Scene()->GameData()->GameConfig()->IsActiveWeaponMenu())
            selection->Destroy();
        else if (const auto next = selection->FindComponent<NextWeaponButton>())
            next->Destroy();
    }

    // The three checks run in order and write the same text. If the weapon and the exoskeleton
    // check both fire in one refresh, the exoskeleton's text stays, because it is written last.
    void OnRefresh(bool) override {
        const WeaponVars& weapon = vars->player.weapon;
        const ExoskeletonVars& exoskeleton = vars->player.exoskeleton;
        const bool hasWeapon = weapon.hasWeapon.Value(), hasExoskeleton = exoskeleton.HasExoskeleton.Value();
        // Names of melee weapons and exoskeletons appear on mobile platforms only; elsewhere the
        // text is emptied for them.
        const bool showsNames = InputModeProvider::IsMobilePlatform();
        if (hasWeapon && VarIsDirty(weapon.hasWeapon, weapon.name, weapon.ammo, weapon.ammoReserve))
            text->SetText(!weapon.isMeleeWeapon.Value() ? GetWeaponAmmoText() : showsNames ? GetWeaponText() : "");
        if (hasExoskeleton && VarIsDirty(exoskeleton.HasExoskeleton, exoskeleton.Name))
            text->SetText(showsNames ? exoskeleton.Name.Value() : "");
        // Bare hands: both flags must be false, and one of them must have just changed, so the
        // localized text is not looked up again on every refresh.
        if (!hasWeapon && !hasExoskeleton && VarIsDirty(weapon.hasWeapon, exoskeleton.HasExoskeleton))
            text->SetText(showFistText ? LocalizationManager::GetLocalizedText(FistsTextID) : "");
    }

    Ref<engine::Text> text;
    bool showFistText = true;
};

/// The reserve alone, beside a row of bullets that shows the clip.
class AmmoSnippet final : public WeaponSnippet {
    ENGINE_TYPE(AmmoSnippet)
private:
    std::string GetWeaponAmmoText() const override {
        const int reserve = vars->player.weapon.ammoReserve.Value();
        // With the clamp on, a reserve of 1200 shows as 999 and -1 as 0; with it off, the number
        // is shown as it is.
        return std::to_string(clampTo999 ? std::clamp(reserve, 0, 999) : reserve);
    }

    bool clampTo999 = false;
};

// Shows the icon of the held weapon, or the fist image when there is none. Some icons need their
// own place and scale, which the correction list supplies by sprite.
class EquipedWeaponSnippet final : public BaseSnippet {
    ENGINE_TYPE(EquipedWeaponSnippet)
public:
    struct SpritePositionCorrection {
        ENGINE_RECORD(SpritePositionCorrection)
        engine::Held<engine::Sprite> WeaponSprite;
        // Replaces the default anchored position; it is not added to it.
        engine::Vector2 PositionCorrection;
        engine::Vector3 ScaleCorrection{1, 1, 1};
    };

private:
    void OnInitialize() override {
        image = FindComponent<engine::Image>();
        // Hidden until a refresh sees a change of hasWeapon and decides between the weapon and the
        // fist image.
        image->SetEnabled(false);
        // The defaults have to be taken before the first correction is applied, or a corrected
        // layout would be kept as the default.
        defaultPosition = image->Frame()->AnchoredPosition();
        defaultScale = Sceneling()->LocalScale();
    }

    void OnRefresh(bool) override {
        const WeaponVars& weapon = vars->player.weapon;
        if (VarIsDirty(weapon.hasWeapon)) {
            image->SetEnabled(weapon.hasWeapon.Value());
            if (fistImage) fistImage->SetEnabled(!weapon.hasWeapon.Value());
        }
        // The change of name is the signal for a new picture, but the settings are then found by
        // id.
        if (!weapon.hasWeapon.Value() || !VarIsDirty(weapon.name)) return;
        const auto settings = SettingsManager::WeaponSettings()->Find(weapon.id.Value());
        // A weapon without settings leaves the previous sprite and layout in place.
        if (!settings) return;
        image->SetSprite(settings->Icon());
        if (!usePositionCorrection) return;
        // Compares the icon with the WeaponSprite of each entry; if a sprite is listed twice, the
        // first entry wins.
        const auto correction =
            std::ranges::find(spritePositionCorrections, settings->Icon(), &SpritePositionCorrection::WeaponSprite);
        const bool isCorrected = correction != spritePositionCorrections.end();
        // The defaults are written back when no entry matches; otherwise the next weapon would
        // inherit the shift and scale of the last corrected one.
        image->Frame()->SetAnchoredPosition(isCorrected ? correction->PositionCorrection : defaultPosition);
        Sceneling()->SetLocalScale(isCorrected ? correction->ScaleCorrection : defaultScale);
    }

    Ref<engine::Image> image;
    Ref<engine::Image> fistImage; ///< may be missing
    bool usePositionCorrection = false;
    engine::List<SpritePositionCorrection> spritePositionCorrections;
    engine::Vector2 defaultPosition;
    engine::Vector3 defaultScale;
};

// Shows the grenade count and icon, and either dims or hides them when the hero has no grenades.
class GrenadeBarSnippet final : public BaseSnippet {
    ENGINE_TYPE(GrenadeBarSnippet)
private:
    void OnRefresh(bool) override {
        const GrenadeVars& grenade = vars->player.grenade;
        const bool hasGrenade = grenade.hasGrenade.Value();
        if (VarIsDirty(grenade.ammo)) label->SetText(std::to_string(grenade.ammo.Value()));
        // The two modes exclude each other: dimming leaves the buttons' activity alone, and hiding
        // needs both buttons to be assigned.
        if (fadeOutIcon) {
            image->SetColor(hasGrenade ? Color::White : fadedOutColor);
            label->SetColor(hasGrenade ? Color::White : fadedOutColor);
        } else if (button && throwGrenadeButton) {
            button->SetActive(hasGrenade);
            throwGrenadeButton->SetActive(hasGrenade);
        }
        // Hidden in one case only: a gamepad is in use and the hero is aiming. With a keyboard it
        // stays while he aims.
        if (throwKey) throwKey->SetActive(!InputHelperManager::IsGamepad() || !IsScoped()); // its button zooms there
        if (!VarIsDirty(grenade.type) || !throwGrenadeImage) return;
        // The bar and the throw button share one icon; if the type has none, both keep their
        // former picture.
        if (const auto icon = SettingsManager::GameSettings()->GetGunIcon(grenade.type.Value())) {
            image->SetSprite(icon);
            throwGrenadeImage->SetSprite(icon);
        }
    }

    // Every link may be absent, from the director to the aiming controller, and a missing one
    // counts as not aiming.
    static bool IsScoped() {
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto player = director ? director->Player() : nullptr;
        return player && player->AimingController() && player->AimingController()->IsAiming();
    }

    Ref<engine::Text> label;
    Ref<engine::Image> image;
    Ref<engine::Image> throwGrenadeImage;                        ///< may be missing
    Ref<engine::Sceneling> button, throwGrenadeButton, throwKey; ///< may be missing
    bool fadeOutIcon = false;                                    ///< without grenades it dims instead of hiding
    Color fadedOutColor{1, 1, 1, 0.4f};
};

// The count comes from the player's rocket controller, not from the shared variables, so the
// snippet polls it.
class StickyRocketBarSnippet final : public BaseSnippet {
    ENGINE_TYPE(StickyRocketBarSnippet)
private:
    void OnRefresh(bool) override {
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const Ref<PlayerAgent> player = director ? director->Player() : Ref<PlayerAgent>();
        // Without a player the last count stays on display.
        if (!player) return;
        const auto& rockets = player->StickyRocketController();
        // Storing the polled number in a variable lets the dirty check below skip the refreshes in
        // which it did not change. A player without the controller counts as having 0 rockets.
        rocketCount.SetValue(rockets ? rockets->AvailableRocketCount() : 0);
        if (!VarIsDirty(rocketCount)) return;
        const bool hasRockets = rocketCount.Value() > 0;
        label->SetText(std::to_string(rocketCount.Value()));
        // Hiding ends here; the colours below belong to the dimming mode, which leaves the button
        // as it is.
        if (!fadeOutIcon) return button->SetActive(hasRockets);
        icon->SetColor(hasRockets ? Color::White : fadedOutColor);
        label->SetColor(hasRockets ? Color::White : fadedOutColor);
    }

    Ref<engine::Text> label;
    Ref<engine::Image> icon;
    Ref<engine::Sceneling> button;
    bool fadeOutIcon = false; ///< without rockets it dims instead of hiding
    Color fadedOutColor{1, 1, 1, 0.4f};
    IntVar rocketCount{0};
};

}

ENGINE_DESCRIBE(App::WeaponSnippet) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(showFistText);
}
ENGINE_DESCRIBE(App::AmmoSnippet) { ENGINE_FIELD(clampTo999); }
ENGINE_DESCRIBE(App::EquipedWeaponSnippet::SpritePositionCorrection) {
    ENGINE_FIELD(WeaponSprite);
    ENGINE_FIELD(PositionCorrection);
    ENGINE_FIELD(ScaleCorrection);
}
ENGINE_DESCRIBE(App::EquipedWeaponSnippet) {
    // The image and the two defaults are not listed, since OnInitialize obtains them from the
    // scene.
    ENGINE_FIELD(fistImage);
    ENGINE_FIELD(usePositionCorrection);
    ENGINE_FIELD(spritePositionCorrections);
}
ENGINE_DESCRIBE(App::GrenadeBarSnippet) {
    ENGINE_FIELD(label);
    ENGINE_FIELD(image);
    ENGINE_FIELD(throwGrenadeImage);
    ENGINE_FIELD(button);
    ENGINE_FIELD(throwGrenadeButton);
    ENGINE_FIELD(throwKey);
    ENGINE_FIELD(fadeOutIcon);
    ENGINE_FIELD(fadedOutColor);
}
ENGINE_DESCRIBE(App::StickyRocketBarSnippet) {
    ENGINE_FIELD(label);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(button);
    ENGINE_FIELD(fadeOutIcon);
    ENGINE_FIELD(fadedOutColor);
}
