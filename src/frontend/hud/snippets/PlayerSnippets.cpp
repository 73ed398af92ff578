/*
 * Small HUD pieces that copy the shared player variables into bars, texts and pictures,
 * independently of one another. Mostly they write to the UI only when VarIsDirty reports a change.
 * The energy warning and the blinking star also depend on time, so they do work on refreshes
 * without a change. The fight rank instead waits for a message that sets a flag, which the next
 * refresh consumes. The two currencies share the code of CurrencySnippet and differ just in the
 * variable they hand to it.
 */
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "frontend/hud/snippets/BaseSnippet.h"

namespace App {

using engine::Ref;

class PlayerStatsSnippet final : public BaseSnippet {
    ENGINE_TYPE(PlayerStatsSnippet)
private:
    void OnRefresh(bool) override {
        const PlayerVars& player = vars->player;
        if (VarIsDirty(player.health)) healthBar->SetProgress(player.health.Value());
        if (VarIsDirty(player.energy)) energyBar->SetProgress(player.energy.Value());
        // Stands outside the dirty tests, as the pulse has to move on while the energy stands
        // still.
        UpdateEnergyWarning(player.energy.Value());
        // Whatever is added below this line runs only when the armor changes.
        if (!VarIsDirty(player.armor)) return;
        armorBar->SetProgress(player.armor.Value());
        if (hideArmorIfZero) armorBar->Sceneling()->SetActive(player.armor.Value() != 0);
    }

    /// Pulses before it is empty, as that ends a flight.
    void UpdateEnergyWarning(float energy) {
        constexpr float Low = 0.2f, Pace = 12; // share; radians per second
        constexpr engine::Color Warning{1, 0.25f, 0.2f, 1};
        // Swings between 0 and 1 about twice a second, as 2 pi / 12 is 0.52 s. From 20 percent up
        // the share is 0, which puts the tint back to white.
        const double share = energy < Low ? 0.5 - 0.5 * std::cos(engine::Time::Now() * Pace) : 0;
        if (energyFill) energyFill->SetTint(Lerp(engine::Color::White, Warning, float(share)));
    }

    Ref<ProgressBar> healthBar, armorBar, energyBar;
    Ref<engine::Image> energyFill; ///< may be missing
    bool hideArmorIfZero = false;
};

/// Of the air that a swimmer has left.
class OxygenSnippet final : public BaseSnippet {
    ENGINE_TYPE(OxygenSnippet)
private:
    void OnInitialize() override {
        BaseSnippet::OnInitialize();
        // Taken by position, so the first child in the layout has to stay the one that follows
        // inWater.
        oxygenChild = Sceneling()->Child(0);
    }
    void OnRefresh(bool) override {
        const PlayerVars& player = vars->player;
        if (VarIsDirty(player.oxygen)) {
            // The two switches are separate: the parent shows while oxygen is below full, the
            // child while the player is in water.
            oxygenParent->SetActive(player.oxygen.Value() < 1);
            oxygenBar->SetProgress(player.oxygen.Value());
        }
        if (VarIsDirty(player.inWater)) oxygenChild->SetActive(player.inWater.Value());
    }

    Ref<ProgressBar> oxygenBar;
    Ref<engine::Sceneling> oxygenParent, oxygenChild;
};

/// One star for each that the police look for the player with. The last one blinks when it is about to go out.
class CrimeMeterSnippet final : public BaseSnippet {
    ENGINE_TYPE(CrimeMeterSnippet)
private:
    void OnRefresh(bool) override {
        const int count = vars->crimeStarCount.Value();
        if (VarIsDirty(vars->crimeStarCount))
            for (int i = 0; i < stars.Count(); ++i) {
                stars[i]->SetActive(i < count);
                // Blinking may have left a picture off; without this, its star would come back
                // unseen when the count rises again.
                Picture(i).SetEnabled(true);
            }
        // Null without stars, and also when the count is higher than the number of stars in the
        // layout.
        const auto last = count > 0 && count <= stars.Count() ? &Picture(count - 1) : nullptr;
        // Zero marks a refresh in which the progress moved. The blink timer runs down in such
        // refreshes, not while the progress stands still.
        m_SinceChange = VarIsDirty(vars->crimeStarProgress) ? 0 : m_SinceChange + engine::Time::Delta();
        if (m_SinceChange == 0)
            UpdateBlink(last, vars->crimeStarProgress.Value());
        else if (last && m_SinceChange > LongestBlink) // a progress that stands still would leave it dark
            last->SetEnabled(true);
    }

    /// Only its picture: the others would move into the place of a star that is switched off.
    engine::Image& Picture(int star) const { return *stars[star]->FindComponent<engine::Image>(); }

    void UpdateBlink(engine::Image* last, float progress) {
        constexpr float Low = 0.33f;
        if (!last || progress > Low) {
            // With no time left, the first refresh at or below Low switches the star at once.
            blinkTimer = 0;
            if (last) last->SetEnabled(true);
            return;
        }
        blinkTimer -= engine::Time::Delta();
        if (blinkTimer > 0) return;
        // The blinking quickens towards the end: a progress of 0.33 waits 0.6 s, 0.165 waits 0.5
        // s, and close to 0 it waits 0.1 s.
        blinkTimer = std::clamp(progress / Low, 0.1f, LongestBlink);
        last->SetEnabled(!last->IsEnabled());
    }

    // Both the slowest blink and the wait before a still star is lit, so the wait does not cut a
    // slow blink short.
    static constexpr float LongestBlink = 0.6f; ///< seconds
    engine::List<Ref<engine::Sceneling>> stars;
    float blinkTimer = 0;    ///< seconds until it changes
    float m_SinceChange = 0; ///< of the progress, seconds
};

class PlayerLevelSnippet final : public BaseSnippet {
    ENGINE_TYPE(PlayerLevelSnippet)
private:
    void OnInitialize() override {
        // The snippet opens nothing itself; it sends the request as a message, with itself as the
        // sender.
        button->Clicked().Add(this, [this] { ServiceLocator::SendMessage(MessageID::GUI::ShowSkills, this); });
    }
    void OnRefresh(bool) override {
        if (VarIsDirty(vars->player.level)) textLevel->SetText(std::to_string(vars->player.level.Value()));
    }

    Ref<engine::Text> textLevel;
    Ref<engine::Button> button;
};

/// The amount of one currency.
class CurrencySnippet : public BaseSnippet {
    ENGINE_TYPE(CurrencySnippet)
private:
    // Gives the variable and not its number, because OnRefresh needs it for VarIsDirty as well as
    // for the value.
    virtual const IntVar& Amount() const = 0;
    void OnInitialize() override { button->Sceneling()->SetActive(true); }
    void OnRefresh(bool) override {
        if (VarIsDirty(Amount())) text->SetText(engine::Format("{0:N0}", Amount().Value()));
    }

    Ref<engine::Text> text;
    Ref<engine::Button> button;
};

class ScoreSnippet final : public CurrencySnippet {
    ENGINE_TYPE(ScoreSnippet)
    const IntVar& Amount() const override { return vars->player.score; }
};

class JxCoinsSnippet final : public CurrencySnippet {
    ENGINE_TYPE(JxCoinsSnippet)
    const IntVar& Amount() const override { return vars->player.jxCoins; }
};

/// The rank in the prison's fight club: the square root of the wins.
class FightingRankSnippet final : public BaseSnippet {
    ENGINE_TYPE(FightingRankSnippet)
private:
    void OnInitialize() override {
        // The first refresh has to draw the rank without waiting for a message.
        needsRefresh = true;
        ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::RefreshRank, this,
                                         &FightingRankSnippet::OnRefreshRank);
    }
    // Only marks the rank as stale, so several messages between two refreshes lead to one redraw.
    void OnRefreshRank(const engine::Payload&, const engine::Payload&) { needsRefresh = true; }
    void OnRefresh(bool) override {
        // The wins are not watched with VarIsDirty: after they change, RefreshRank has to be sent
        // or the old rank stays.
        if (!std::exchange(needsRefresh, false)) return;
        const int won = vars->player.prisonFightWins.Value(), highest = rankSprites.Count() - 1;
        // 10 wins give 3, the whole part of 3.16. Negative wins count as 0, and the last sprite is
        // the highest rank. The list needs at least one sprite, as rank is an index into it.
        const int rank = std::min(int(std::sqrt(std::max(won, 0))), highest);
        const std::string& winsLabel = LocalizationManager::GetLocalizedText(WinsTextId);
        // Counted from 0 inside and from 1 on the screen.
        rankText->SetText(engine::Format("{0}: {1}/{2}", LocalizationManager::GetLocalizedText(RankTextID), rank + 1,
                                         rankSprites.Count()));
        // The goal is the square of the next rank: at rank 3, 10 wins read 10/16. The highest rank
        // has no goal, so it shows the wins alone.
        wins->SetText(rank < highest ? engine::Format("{0}: {1}/{2}", winsLabel, won, (rank + 1) * (rank + 1))
                                     : engine::Format("{0}: {1}", winsLabel, won));
        rankImage->SetSprite(rankSprites[rank]);
    }

    int RankTextID = 19238, WinsTextId = 19239;
    engine::List<engine::Held<engine::Sprite>> rankSprites; ///< lowest rank first
    Ref<engine::Text> rankText, wins;
    Ref<engine::Image> rankImage;
    bool needsRefresh = false;
};

}

ENGINE_DESCRIBE(App::BaseSnippet) {}
ENGINE_DESCRIBE(App::PlayerLevelSnippet) {
    ENGINE_FIELD(textLevel);
    ENGINE_FIELD(button);
}
ENGINE_DESCRIBE(App::CurrencySnippet) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(button);
}
ENGINE_DESCRIBE(App::ScoreSnippet) {}
ENGINE_DESCRIBE(App::JxCoinsSnippet) {}
ENGINE_DESCRIBE(App::FightingRankSnippet) {
    ENGINE_FIELD(RankTextID);
    ENGINE_FIELD(WinsTextId);
    ENGINE_FIELD(rankSprites);
    ENGINE_FIELD(rankText);
    ENGINE_FIELD(wins);
    ENGINE_FIELD(rankImage);
}
ENGINE_DESCRIBE(App::PlayerStatsSnippet) {
    ENGINE_FIELD(healthBar);
    ENGINE_FIELD(armorBar);
    ENGINE_FIELD(energyBar);
    ENGINE_FIELD(energyFill);
    ENGINE_FIELD(hideArmorIfZero);
}
// oxygenChild is left out because OnInitialize finds it.
ENGINE_DESCRIBE(App::OxygenSnippet) {
    ENGINE_FIELD(oxygenBar);
    ENGINE_FIELD(oxygenParent);
}
ENGINE_DESCRIBE(App::CrimeMeterSnippet) { ENGINE_FIELD(stars); }
