#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/TopCentreItem.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/player/OwnedItemsSaveEntity.h"
#include "frontend/hud/snippets/BaseSnippet.h"
#include "world/crime/CrimePolicePursuitManager.h"

namespace App {

using engine::Ref;

class PlayerStatsSnippet final : public BaseSnippet {
    ENGINE_TYPE(PlayerStatsSnippet)
private:
    void OnRefresh(bool) override {
        const PlayerVars& player = vars->player;
        if (VarIsDirty(player.health)) healthBar->SetProgress(player.health.Value());
        if (VarIsDirty(player.energy)) energyBar->SetProgress(player.energy.Value());
        UpdateEnergyWarning(player.energy.Value());
        if (!VarIsDirty(player.armor)) return;
        armorBar->SetProgress(player.armor.Value());
        if (hideArmorIfZero) armorBar->Sceneling()->SetActive(player.armor.Value() != 0);
    }

    /// Pulses before it is empty, as that ends a flight.
    void UpdateEnergyWarning(float energy) {
        constexpr float Low = 0.2f, Pace = 12; // share; radians per second
        constexpr engine::Color Warning{1, 0.25f, 0.2f, 1};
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
        oxygenChild = Sceneling()->Child(0);
    }
    void OnRefresh(bool) override {
        const PlayerVars& player = vars->player;
        if (VarIsDirty(player.oxygen)) {
            oxygenParent->SetActive(player.oxygen.Value() < 1);
            oxygenBar->SetProgress(player.oxygen.Value());
        }
        if (VarIsDirty(player.inWater)) oxygenChild->SetActive(player.inWater.Value());
    }

    Ref<ProgressBar> oxygenBar;
    Ref<engine::Sceneling> oxygenParent, oxygenChild;
};

/// One star for each that the police look for the player with. They are steady while he is seen, and pale and pulse
/// while he hides. The last one blinks when it is about to go out.
class CrimeMeterSnippet final : public BaseSnippet {
    ENGINE_TYPE(CrimeMeterSnippet)
private:
    void OnInitialize() override {
        BaseSnippet::OnInitialize();
        const auto director = frontend.As<MvcApp>()->GameplayDirector();
        m_Pursuit = director ? director->GetManager<CrimePolicePursuitManager>() : nullptr;
    }
    void OnRefresh(bool) override {
        const int count = vars->crimeStarCount.Value();
        if (VarIsDirty(vars->crimeStarCount)) Arrange(count);
        const float progress = vars->crimeStarProgress.Value();
        m_SinceFall = progress < std::exchange(m_Progress, progress) ? 0 : m_SinceFall + engine::Time::Delta();
        UpdateBlink(count, progress);
        UpdateTint();
        Explain(count);
    }

    /// Why the stars stay, or that they will go: for a moment, and not again for a while.
    void Explain(int count) {
        const bool isSeenFromAir = m_Pursuit && m_Pursuit->PlayerIsSeenFromAir();
        const bool isHidden = !isSeenFromAir && m_Pursuit && m_Pursuit->PlayerIsHidden();
        const bool tellsOfAir = IsTold(m_SeenFromAir, count > 0 && isSeenFromAir),
                   tellsOfHiding = IsTold(m_OutOfSight, count > 0 && isHidden);
        const int text = tellsOfAir ? m_SeenFromAir.textID : tellsOfHiding ? m_OutOfSight.textID : 0;
        if (std::exchange(m_Text, text) != text)
            m_Caption->SetText(text == 0 ? "" : LocalizationManager::GetLocalizedText(text));
    }
    struct Reason {
        int textID;
        float age = 1000; ///< seconds since it was first read
    };
    bool IsTold(Reason& reason, bool applies) const {
        constexpr float Told = 6, Again = 40; // seconds
        const auto banner = m_Caption->Sceneling()->Parent()->FindComponent<TopCentreItem>();
        if (m_Text != reason.textID || !banner->IsOutranked()) reason.age += engine::Time::Delta();
        if (applies && reason.age > Again) reason.age = 0;
        return applies && reason.age < Told;
    }

    void Arrange(int count) {
        for (int i = 0; i < stars.Count(); ++i) {
            const auto rect = engine::RectTransform::Of(stars[i]);
            stars[i]->SetActive(i < count);
            stars[i]->FindComponent<engine::Image>()->SetEnabled(true);
            rect->SetAnchoredPosition({(float(i) - 0.5f * float(count - 1)) * rect->Width(), 0});
        }
    }

    void UpdateTint() {
        constexpr float Period = 1.3f, Palest = 0.25f, Fullest = 0.85f; // seconds, opacity
        const bool isHidden = m_Pursuit && !m_Pursuit->PlayerIsInSight();
        m_Hidden = isHidden ? m_Hidden + engine::Time::Delta() : 0;
        const float wave = 0.5f + 0.5f * std::cos(m_Hidden / Period * 2 * std::numbers::pi_v<float>);
        for (const auto& star : stars)
            star->FindComponent<engine::Image>()->SetTint(
                {1, 1, 1, isHidden ? engine::Lerp(Palest, Fullest, wave) : 1});
    }

    void UpdateBlink(int count, float progress) {
        constexpr float Low = 0.33f, Settled = 0.2f;
        // Only its picture: the texts below would move into the place of a star that is switched off.
        const auto last =
            count > 0 && count <= stars.Count() ? stars[count - 1]->FindComponent<engine::Image>() : nullptr;
        if (!last || progress > Low || m_SinceFall > Settled) { // in a policeman's sight it does not fall
            blinkTimer = 0;
            if (last) last->SetEnabled(true);
            return;
        }
        blinkTimer -= engine::Time::Delta();
        if (blinkTimer > 0) return;
        blinkTimer = std::clamp(progress / Low, 0.1f, 0.6f);
        last->SetEnabled(!last->IsEnabled());
    }

    engine::List<Ref<engine::Sceneling>> stars;
    Ref<engine::Text> m_Caption;
    int m_Text = 0; ///< of the caption
    Reason m_OutOfSight{4245}, m_SeenFromAir{4250};
    Ref<CrimePolicePursuitManager> m_Pursuit; ///< only cities have one
    float blinkTimer = 0;                     ///< seconds until it changes
    float m_Progress = 0;                     ///< of the last frame
    float m_SinceFall = 0, m_Hidden = 0;      ///< seconds
};

class PlayerLevelSnippet final : public BaseSnippet {
    ENGINE_TYPE(PlayerLevelSnippet)
private:
    void OnInitialize() override {
        button->Clicked().Add(this, [this] { ServiceLocator::SendMessage(MessageID::GUI::ShowSkills, this); });
    }
    void OnRefresh(bool) override {
        if (VarIsDirty(vars->player.level)) textLevel->SetText(std::to_string(vars->player.level.Value()));
    }

    Ref<engine::Text> textLevel;
    Ref<engine::Button> button;
};

/// Beginners have enough to look at: its object appears with that level.
class FromLevelSnippet final : public BaseSnippet {
    ENGINE_TYPE(FromLevelSnippet)
private:
    void OnRefresh(bool) override {
        const bool isUseful =
            vars->player.level.Value() >= m_Level && (!m_NeedsVehicle || !Vehicles().SharedVehicleIDs().IsEmpty());
        if (std::exchange(m_IsShown, isUseful) != isUseful)
            Sceneling()->SetLocalScale(engine::Vector3::One * (isUseful ? 1.0f : 0.0f));
    }
    const VehiclesSaveData& Vehicles() const {
        const auto saves = frontend.As<MvcApp>()->Scene()->Saves();
        return saves->playerSave.OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData().VehiclesSaveData();
    }

    int m_Level = 1;
    bool m_NeedsVehicle = false; ///< only for who owns one
    bool m_IsShown = true;
};

/// The amount of one currency.
class CurrencySnippet : public BaseSnippet {
    ENGINE_TYPE(CurrencySnippet)
private:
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
        needsRefresh = true;
        ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::RefreshRank, this,
                                         &FightingRankSnippet::OnRefreshRank);
    }
    void OnRefreshRank(const engine::Payload&, const engine::Payload&) { needsRefresh = true; }
    void OnRefresh(bool) override {
        if (!std::exchange(needsRefresh, false)) return;
        const int won = vars->player.prisonFightWins.Value(), highest = rankSprites.Count() - 1;
        const int rank = std::min(int(std::sqrt(std::max(won, 0))), highest);
        const std::string& winsLabel = LocalizationManager::GetLocalizedText(WinsTextId);
        rankText->SetText(engine::Format("{0}: {1}/{2}", LocalizationManager::GetLocalizedText(RankTextID), rank + 1,
                                         rankSprites.Count()));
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
ENGINE_DESCRIBE(App::FromLevelSnippet) {
    ENGINE_FIELD(m_Level);
    ENGINE_FIELD(m_NeedsVehicle);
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
ENGINE_DESCRIBE(App::OxygenSnippet) {
    ENGINE_FIELD(oxygenBar);
    ENGINE_FIELD(oxygenParent);
}
ENGINE_DESCRIBE(App::CrimeMeterSnippet) {
    ENGINE_FIELD(stars);
    ENGINE_FIELD(m_Caption);
}
