/*
 * Keeps three parts of the HUD in step with the shared variables: the player's bars, the oxygen
 * bar and the police stars. The snippets read the variables in OnRefresh and touch a widget when
 * VarIsDirty reports its value as changed. Their widgets are authored references, except for the
 * oxygen child, which is looked up on initialization.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "gui/AbstractSnippet.h"
#include "gui/GlobalVars.h"
#include "gui/hud/ProgressBar.h"

namespace App {

using engine::Ref;

class PlayerStatsSnippet final : public AbstractSnippet {
    ENGINE_TYPE(PlayerStatsSnippet)
private:
    void OnRefresh(bool) override {
        const PlayerVars& player = vars->player;
        if (VarIsDirty(player.health)) healthBar->SetProgress(player.health.Value());
        if (VarIsDirty(player.energy)) energyBar->SetProgress(player.energy.Value());
        // Armor stands last because of this return; a bar updated below it would follow armor
        // changes alone.
        if (!VarIsDirty(player.armor)) return;
        armorBar->SetProgress(player.armor.Value());
        if (hideArmorIfZero) armorBar->Sceneling()->SetActive(player.armor.Value() != 0);
    }

    Ref<ProgressBar> healthBar, armorBar, energyBar;
    bool hideArmorIfZero = false;
};

/// Of the air that a swimmer has left.
class OxygenSnippet final : public AbstractSnippet {
    ENGINE_TYPE(OxygenSnippet)
private:
    void OnInitialize() override {
        AbstractSnippet::OnInitialize();
        // Taken by position, so the part shown in water must remain the first child.
        oxygenChild = Sceneling()->Child(0);
    }
    void OnRefresh(bool) override {
        const PlayerVars& player = vars->player;
        if (VarIsDirty(player.oxygen)) {
            // Oxygen is a fraction, and a full supply of 1 hides the bar.
            oxygenParent->SetActive(player.oxygen.Value() < 1);
            oxygenBar->SetProgress(player.oxygen.Value());
        }
        if (VarIsDirty(player.inWater)) oxygenChild->SetActive(player.inWater.Value());
    }

    Ref<ProgressBar> oxygenBar;
    Ref<engine::Sceneling> oxygenParent, oxygenChild;
};

/// One star for each that the police look for the player with. The last one blinks when it is about to go out.
class CrimeMeterSnippet final : public AbstractSnippet {
    ENGINE_TYPE(CrimeMeterSnippet)
private:
    void OnRefresh(bool) override {
        const int count = vars->crimeStarCount.Value();
        if (VarIsDirty(vars->crimeStarCount))
            for (int i = 0; i < stars.Count(); ++i) stars[i]->SetActive(i < count);
        if (VarIsDirty(vars->crimeStarProgress)) UpdateBlink(count, vars->crimeStarProgress.Value());
    }

    // Blinks faster as progress falls: at 0.33 the star changes every 0.6 seconds, at 0.165 every
    // 0.5, and near 0 every 0.1.
    void UpdateBlink(int count, float progress) {
        constexpr float Low = 0.33f;
        // Null when there are no stars, or more than the list has widgets for.
        const auto last = count > 0 && count <= stars.Count() ? stars[count - 1] : nullptr;
        if (!last || progress > Low) {
            // A zero timer makes the next blink start at once. The star is lit again because the
            // blinking may have stopped while it was off.
            blinkTimer = 0;
            if (last) last->SetActive(true);
            return;
        }
        blinkTimer -= engine::Time::Delta();
        if (blinkTimer > 0) return;
        blinkTimer = std::clamp(progress / Low, 0.1f, 0.6f);
        last->SetActive(!last->IsActiveSelf());
    }

    engine::List<Ref<engine::Sceneling>> stars;
    float blinkTimer = 0; ///< seconds until it changes
};

}

ENGINE_DESCRIBE(App::PlayerStatsSnippet) {
    ENGINE_FIELD(healthBar);
    ENGINE_FIELD(armorBar);
    ENGINE_FIELD(energyBar);
    ENGINE_FIELD(hideArmorIfZero);
}
ENGINE_DESCRIBE(App::OxygenSnippet) {
    ENGINE_FIELD(oxygenBar);
    ENGINE_FIELD(oxygenParent);
}
ENGINE_DESCRIBE(App::CrimeMeterSnippet) { ENGINE_FIELD(stars); }
