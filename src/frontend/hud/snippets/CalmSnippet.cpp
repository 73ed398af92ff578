#include "activities/quests/tutorials/TutorialView.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/gui/IView.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputModeProvider.h"
#include "frontend/hud/snippets/BaseSnippet.h"
#include "frontend/hud/snippets/TouchAbove.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/player/PlayerController.h"

namespace App {

using engine::Ref;

/// Its object fades after some calm seconds, and is back with news or the first touch: one after a rest, or above the
/// thumbs that steer and look around all the time. It can be pressed while it is faded.
class CalmSnippet final : public BaseSnippet {
    ENGINE_TYPE(CalmSnippet)
private:
    void OnInitialize() override {
        const auto app = frontend.As<MvcApp>();
        m_Tutorial = app->FindInChildren<TutorialView>(true);
        m_IsAtGames = app->GetSceneType() != SceneType::Game;
    }
    void OnShow() override { SetCalm(0); }
    void OnRefresh(bool) override {
        const PlayerVars& player = vars->player;
        const bool hasNews = VarIsDirty(player.score, player.level, player.armor, vars->crimeStarCount) ||
                             (m_IsGauge && (player.health.Value() < Full || player.energy.Value() < Low)) ||
                             (m_IsWeapon && HasWeaponNews(player.weapon)) || player.health.Value() < m_NeededBelow;
        const bool isExplained = IsExplained() || vars->farming.playerIsInFarmlands.Value();
        const auto view = frontend.As<MvcApp>()->ViewsManager()->GetActiveView();
        const bool isPaused = view && !view->IsGameplayView(); // at a shop, say, he needs to see his money
        const auto& touches = engine::Input::Touches();
        const bool isTouched = IsTouchedAboveThumbs() || (m_Rest > LongRest && !touches.IsEmpty());
        m_Rest = touches.IsEmpty() ? m_Rest + engine::Time::Delta() : 0;
        const bool isBack = !m_IsOnce && (hasNews || isExplained || isPaused || isTouched || m_IsAtGames);
        SetCalm(isBack ? 0 : m_Calm + engine::Time::Delta());
        if ((m_YieldsToAim && !isPaused && IsAiming()) || IsNoChoice()) SetCalm(m_Seconds + Fade);
    }
    bool HasWeaponNews(const WeaponVars& weapon) const {
        const GrenadeVars& grenade = vars->player.grenade;
        return VarIsDirty(weapon.hasWeapon, weapon.name, weapon.ammo, weapon.ammoReserve, grenade.ammo, grenade.type) ||
               IsAiming();
    }
    Ref<PlayerAgent> Hero() const {
        const auto director = frontend.As<MvcApp>()->GameplayDirector();
        return director ? director->Player() : nullptr;
    }
    bool IsNoChoice() const {
        if (!m_IsChoice || !InputModeProvider::IsMobilePlatform()) return false;
        const auto hero = Hero();
        return hero && hero->WeaponInventory() && !hero->WeaponInventory()->CanSwitchGrenades();
    }
    bool IsAiming() const {
        const auto hero = Hero();
        return hero && hero->PlayerController() && hero->PlayerController()->IsAimingShooting();
    }
    bool IsExplained() const {
        return m_Tutorial && m_Tutorial->IsActiveAndEnabled() &&
               (m_Tutorial->IsDialogActive() ||
                m_Tutorial->PointsAt(engine::RectTransform::Of(Sceneling())->WorldRect()));
    }
    void SetCalm(float seconds) {
        m_Calm = seconds;
        m_Group->SetAlpha(1 - (m_Calm - m_Seconds) / Fade);
    }

    static constexpr float Full = 0.99f, Low = 0.6f;  // a sprint down the street is nothing to worry about
    static constexpr float LongRest = 5, Fade = 0.8f; // seconds
    Ref<engine::CanvasGroup> m_Group;
    Ref<TutorialView> m_Tutorial; ///< may be missing
    float m_Seconds = 6;
    bool m_IsGauge = false;       ///< shows health and energy, and stays while they need attention
    bool m_IsWeapon = false;      ///< shows what he holds, and is there while he shoots or changes it
    float m_NeededBelow = 0;      ///< the share of his health below which it is there to help
    bool m_YieldsToAim = false;   ///< the hero aims from its side of the picture
    bool m_IsChoice = false;      ///< of grenades: the button that throws them names the only kind
    bool m_IsOnce = false;        ///< a name that is read once: it is only back when its screen or button is
    bool m_IsAtGames = false;     ///< where money is what it is about
    float m_Calm = 0, m_Rest = 0; ///< seconds without news, and without a finger
};

}

ENGINE_DESCRIBE(App::CalmSnippet) {
    ENGINE_FIELD(m_Group);
    ENGINE_FIELD(m_Seconds);
    ENGINE_FIELD(m_IsGauge);
    ENGINE_FIELD(m_IsWeapon);
    ENGINE_FIELD(m_NeededBelow);
    ENGINE_FIELD(m_YieldsToAim);
    ENGINE_FIELD(m_IsChoice);
    ENGINE_FIELD(m_IsOnce);
}
