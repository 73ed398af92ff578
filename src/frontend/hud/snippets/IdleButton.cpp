/*
 * Fades a thumb button out once it has been idle for a while and brings it back as soon as it is
 * of use. On refresh, IsOfUse either resets the idle time or lets it grow, and the alpha of the
 * canvas group follows from it. What counts as use depends on m_Use: a fight watches weapon,
 * grenade, police stars, touches, opponents and the tutorial, while rope and flight ask the hero's
 * controllers. The look at the world is made at intervals by LooksUseful, which keeps its last
 * answer in between.
 */
#include "activities/quests/tutorials/TutorialView.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/input/InputActions.h"
#include "frontend/hud/snippets/BaseSnippet.h"
#include "frontend/hud/snippets/TouchAbove.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/Opponents.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/player/FlyController.h"
#include "world/player/PlayerController.h"
#include "world/player/RopeController.h"

namespace App {

enum class IdleButtonUse : int32_t { Fight, Rope, Flight };

/// A button for the thumb that gives the view free while it is of no use. It stays in its place, and is back before he
/// needs it.
class IdleButton final : public BaseSnippet {
    ENGINE_TYPE(IdleButton)
private:
    void OnInitialize() override { m_Tutorial = frontend.As<MvcApp>()->FindInChildren<TutorialView>(true); }
    // Gives the button its full m_Seconds again after it was hidden.
    void OnShow() override { m_Idle = 0; }
    void OnRefresh(bool) override {
        m_Idle = IsOfUse() ? 0 : m_Idle + engine::Time::Delta();
        // The fade starts when m_Idle passes m_Seconds: with 6 seconds, 6.4 gives an alpha of 0.5,
        // and from 6.8 on m_Least is what remains.
        m_Group->SetAlpha(std::max(m_Least, 1 - (m_Idle - m_Seconds) / Fade));
    }
    bool IsOfUse() {
        if (m_Use != IdleButtonUse::Fight) return LooksUseful();
        const WeaponVars& weapon = vars->player.weapon;
        const GrenadeVars& grenade = vars->player.grenade;
        return VarIsDirty(weapon.name, weapon.ammo, grenade.ammo, grenade.type) || vars->crimeStarCount.Value() > 0 ||
               IsTouchedAboveThumbs() || IsFighting() || IsExplained();
    }
    bool IsFighting() {
        const auto hero = Hero();
        return hero && hero->PlayerController() &&
               (hero->PlayerController()->IsAimingShooting() || ServiceLocator::GetInput()->Attack.GetButton() ||
                LooksUseful());
    }
    /// Looks from time to time.
    bool LooksUseful() {
        // m_UntilLook starts at 0, so the first call looks at once. In a fight the time runs down
        // only in refreshes that get this far, as the tests before it cut the chain short.
        if ((m_UntilLook -= engine::Time::Delta()) > 0) return m_LooksUseful;
        m_UntilLook = 0.25f;
        const auto hero = Hero();
        return m_LooksUseful = hero && (m_Use == IdleButtonUse::Rope     ? ReachesWithRope(*hero)
                                        : m_Use == IdleButtonUse::Flight ? CanFlyOrLand(*hero)
                                                                         : bool(NearestOpponent(hero, Near)));
    }
    // The search for a target comes last, so it is skipped without a rope or during a fight. Its
    // hit is dropped, as just the yes or no counts here.
    static bool ReachesWithRope(const PlayerAgent& hero) {
        engine::RayHit hit;
        return hero.RopeController() && !HasFistsUp(hero) && hero.RopeController()->TryFindTargetPosition(hit);
    }
    static bool CanFlyOrLand(const PlayerAgent& hero) {
        // A flight under way is enough by itself, so that the button stays for the landing; fists
        // and ragdoll matter only for the start.
        const auto& flight = hero.FlyController();
        return flight &&
               (flight->Running() || (flight->Runnable() && !HasFistsUp(hero) && !hero.RagdollHelper()->Ragdolled()));
    }
    /// He has to run from his opponents first.
    static bool HasFistsUp(const PlayerAgent& hero) {
        return hero.FightController() && hero.FightController()->Running();
    }
    engine::Ref<PlayerAgent> Hero() const {
        const auto director = frontend.As<MvcApp>()->GameplayDirector();
        return director ? director->Player() : nullptr;
    }
    bool IsExplained() const {
        return m_Tutorial && m_Tutorial->IsActiveAndEnabled() &&
               m_Tutorial->PointsAt(engine::RectTransform::Of(Sceneling())->WorldRect());
    }

    static constexpr float Fade = 0.8f, Near = 40; // seconds, metres
    engine::Ref<engine::CanvasGroup> m_Group;
    engine::Ref<TutorialView> m_Tutorial; ///< may be missing
    IdleButtonUse m_Use = IdleButtonUse::Fight;
    float m_Least = 0;   ///< how much of it stays to be seen, and pressed
    float m_Seconds = 6; ///< it stays after its use
    float m_Idle = 0, m_UntilLook = 0;
    bool m_LooksUseful = false;
};

}

// The numbers repeat the implicit values of the enumerators, so a new use has to be added in both
// places.
ENGINE_DESCRIBE_ENUM(App::IdleButtonUse) { type.values = {{"Fight", 0}, {"Rope", 1}, {"Flight", 2}}; }
ENGINE_DESCRIBE(App::IdleButton) {
    ENGINE_FIELD(m_Group);
    ENGINE_FIELD(m_Use);
    ENGINE_FIELD(m_Least);
    ENGINE_FIELD(m_Seconds);
}
