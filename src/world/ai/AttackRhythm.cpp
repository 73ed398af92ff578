#include "world/ai/AttackRhythm.h"
#include "engine/loop/OfRun.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/records/FightDifficulty.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

namespace App {

AttackRhythm::Durations AttackRhythm::OfPrisonFighter(FightDifficulty difficulty) {
    Durations durations = Slow;
    switch (difficulty) {
    case FightDifficulty::Moderate: durations = {Steady.pause, Steady.attack, 1.2f, false, 2}; break;
    case FightDifficulty::Hard: durations = {{0.2f, 0.4f}, {1, 2.5f}, 1.1f, true, 3}; break;
    case FightDifficulty::Pro: durations = Fast; break;
    case FightDifficulty::Legendary: durations = {Slow.pause, Slow.attack, Fast.respite, true, 3}; break;
    default: durations.patience = 2; // he teaches to step back
    }
    durations.weight = 20;
    durations.most = 0.3f;
    return durations;
}

AttackRhythm::Durations AttackRhythm::OfQuestTarget(Durations durations) {
    const bool isHarmless = durations.patience == 0; // he teaches to step back
    durations.patience = isHarmless ? 3 : 2;
    durations.weight = isHarmless ? 0 : 45;
    durations.most = 0.08f;
    return durations;
}

namespace {

/// Of game time, which starts anew with each scene.
struct Span {
    double from = 0, until = 0;
    bool IsOn() const { return engine::Time::Now() >= from && engine::Time::Now() < until; }
};

/// While one covers up before the hero and answers, the others look on: he has to see it, and to have room to step
/// back.
engine::OfRun<Span> s_Duel;

/// Of his opponents only one begins a blow at a time.
struct OwnTurn {
    const AdvancedFightController* fighter = nullptr;
    Span span;
    double strikesFrom = 0; ///< game time: the hero first sees whose turn it is
};
engine::OfRun<OwnTurn> s_Turn;

}

bool AttackRhythm::CanHit(const HumanAgent& target, const AdvancedFightController& attacker) {
    constexpr float Turn = 1.1f, Engaged = 2, Notice = 0.45f; // seconds
    constexpr FloatRange Wait{1.4f, 2.6f};
    const auto& hits = target.HitHandler();
    const double now = engine::Time::Now();
    if (!attacker.GetMovementHandler().Definition() && hits && target.Sceneling()->Tag() == Tags::Player) {
        if (s_Turn->span.IsOn() && s_Turn->fighter != &attacker) {
            if (now > m_LastHit + Engaged) m_WaitTimer.Run(Wait.GetRandomValue());
            return false;
        }
        const auto own = attacker.FindComponent<HitHandler>();
        if (s_Duel->IsOn() || hits->IsSafe() || now < hits->LastHit() + durations.respite ||
            (own && own->Running() && !own->MustExit()))
            return false;
        if (s_Turn->fighter != &attacker) {
            *s_Turn = {&attacker, {now, now + Notice + Turn}, now + Notice};
            Attack({Notice + Turn, Notice + Turn}); // or his pause might come first
        }
        if (now < s_Turn->strikesFrom) return false;
        s_Turn->span = {now, now + Turn};
    }
    return !(target.RagdollHelper() && target.RagdollHelper()->Ragdolled()) && !(hits && hits->WillRagdoll()) &&
           !(target.AdvancedFightController() && target.AdvancedFightController()->RunningCustomMovement());
}

bool AttackRhythm::IsAboutToStrike(const AdvancedFightController& fighter) {
    return fighter.IsStriking() ||
           (s_Turn->fighter == &fighter && s_Turn->span.IsOn() && engine::Time::Now() < s_Turn->strikesFrom);
}

void AttackRhythm::Attack(FloatRange seconds) {
    // Either bound may be the larger.
    m_NonPauseTimer.Run(engine::Lerp(seconds.Min, seconds.Max, engine::Random::Value()));
    m_PauseTimer.Stop();
}

void AttackRhythm::Update() {
    if (m_NonPauseTimer.Done()) {
        m_NonPauseTimer.Stop();
        m_PauseTimer.Run(durations.pause.GetRandomValue());
    } else if (m_PauseTimer.Done()) {
        Start();
    }
}

static bool IsBeforeHero(const HumanAgent& fighter) {
    constexpr float Near = 3; // metres
    const auto hero = fighter.GameplayDirector() ? fighter.GameplayDirector()->Player() : nullptr;
    return hero && Distance(hero->Position(), fighter.Position()) < Near;
}

/// A guard stops fists only.
static bool IsArmed(const engine::Ref<Health>& opponent) {
    const auto hero = opponent ? opponent->FindComponent<PlayerAgent>() : nullptr;
    const auto weapon = hero && hero->WeaponsComponent ? hero->WeaponsComponent->CurrentWeapon() : nullptr;
    return weapon && weapon->Settings()->GunType() != GunType::Unknown;
}

/// How often the hero heard what to do about a guard, and how often he stood there all the same.
static engine::OfRun<int> s_Explained, s_Unheeded;
constexpr int Explanations = 3;

/// To whoever meets the first ones with his fists.
static void ExplainGuard(const HumanAgent& fighter) {
    constexpr int Text = 70894;
    constexpr double Memory = 600; // seconds; another scene begins at 0
    static engine::OfRun<double> s_LastGuard;
    const double since = engine::Time::Now() - std::exchange(*s_LastGuard, engine::Time::Now());
    if (since < 0 || since > Memory) *s_Explained = std::min(*s_Explained, Explanations - 1);
    const auto& powers = fighter.GameplayDirector()->Player()->AbilityManager();
    const auto isRunning = [](const engine::Ref<Ability>& power) { return power && power->IsRunning(); };
    if ((powers && powers->ActiveAbilities().Find(isRunning)) || *s_Explained >= Explanations) return;
    ++*s_Explained;
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, fighter.Sceneling(),
                                LocalizationManager::GetLocalizedText(Text));
}

/// His heavy blow has landed: it weighs more than others, and he is proud of it. Not before the hero knows how to
/// escape it.
static void BearDown(const HumanAgent& fighter, const engine::Ref<Health>& opponent,
                     const AttackRhythm::Durations& durations) {
    constexpr std::array Remarks{70889, 70898, 70899, 70915, 70916, 70917};
    constexpr float Ordinary = 550, Share = 1.3f; // hit points of a hero without skills; of what his fists have gained
    constexpr float OfStrength = 8.3f;            // it grows faster than a strong fighter's other blows
    const auto hero = opponent->FindComponent<PlayerAgent>();
    float weight = durations.weight * (1 + OfStrength * (fighter.AdvancedFightController()->damageMultiplier - 1));
    if (weight <= 0 || *s_Explained == 0 || !hero) return;
    // The stronger he is, the fewer of them he gives the time to land.
    weight *= std::max(1.0f, opponent->MaxHealth() / Ordinary) *
              (1 + Share * AgentExtensions::GetAttributeValuePercentual(hero, AttributeType::MeleeDamage));
    weight = std::min(weight, durations.most * opponent->MaxHealth());
    opponent->ApplyDamage(weight, DamageTypes::Punch, fighter.Sceneling(), {}, 1);
    Speech::SayNext(fighter.Sceneling(), Remarks, 0);
    if (++*s_Unheeded % Explanations == 0) *s_Explained = Explanations - 1; // he hears it once more
}

void AttackRhythm::Guard(const HumanAgent& fighter, const engine::Ref<Health>& opponent) {
    constexpr float InARow = 2.5f, Answer = 2.55f, Breath = 1.6f; // seconds; the answer with the guard before it
    constexpr std::array Remarks{70890, 70891, 70892, 70893, 70875, 70876, 70877, 70878};
    constexpr std::array Gasps{70895, 70896, 70897, 70905, 70906, 70907, 70908};
    constexpr double Silence = 90; // seconds until he repeats himself
    if (durations.patience == 0) return;
    if (IsAnswering() && !m_HasAnswered && fighter.AdvancedFightController()->HasAnswered(opponent)) {
        m_HasAnswered = true;
        BearDown(fighter, opponent, durations);
    }
    if (m_AnswerTimer.Done()) {
        m_AnswerTimer.Stop();
        if (!m_HasAnswered) {
            m_BreathTimer.Run(Breath);
            fighter.HitHandler()->Expose(Breath);
            Speech::SayNext(fighter.Sceneling(), Gasps, Silence);
        }
    }
    const double now = engine::Time::Now();
    const float health = fighter.Health()->GetCurrentHealthNumeric();
    if (now > m_LastHit + InARow) m_HitsTaken = 0;
    if (std::exchange(m_Health, health) > health) {
        ++m_HitsTaken;
        m_LastHit = now;
        m_WaitTimer.Stop();
    }
    if (IsArmed(opponent)) m_HitsTaken = 0;
    const auto& hits = fighter.HitHandler();
    if (m_HitsTaken < durations.patience || s_Duel->IsOn() || fighter.RagdollHelper()->Ragdolled() ||
        hits->WillRagdoll() || hits->RunningKinematic())
        return;
    m_HitsTaken = 0;
    hits->RunCustomMovement(HitHandler::GuardTid);
    fighter.AdvancedFightController()->ShowGuard();
    if (IsBeforeHero(fighter)) {
        *s_Duel = {now, now + Answer};
        ExplainGuard(fighter);
    }
    m_AnswerTimer.Run(Answer);
    m_HasAnswered = false;
    Speech::SayNext(fighter.Sceneling(), Remarks, Silence);
}

void AttackRhythm::Stop() {
    m_PauseTimer.Stop();
    m_NonPauseTimer.Stop();
    m_WaitTimer.Stop();
}

}
