#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/crime/Cover.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/HumanSpawner.h"

namespace App {

using engine::Payload, engine::Ref;

/// The hero gets his first star for a grave crime that somebody sees: from an officer at once; somebody else first has
/// to phone, and can be stopped. What nobody sees has not happened, but an officer who has died is soon missed.
/// Whoever kills several people at once gets his second star some seconds after the first.
/// Once he has shaken off the police or dived, they no longer give him a star for what he did before.
class Witnesses final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(Witnesses)
public:
    bool CanUpdate() const override { return m_Crimes && m_Pursuit && m_People; }
    void Update(float) override {
        constexpr float Interval = 0.3f, Call = 3.5f; // seconds
        constexpr double Shock = 1.5;                 // seconds
        if (m_Look.InProgress()) return;
        m_Look.Run(Interval);
        const double now = engine::Time::Now();
        const auto player = m_GameplayDirector->Player();
        if (!player || m_Crimes->Busted()) return Forget();
        const bool hasShakenThemOff = !std::exchange(m_IsHidden, m_Pursuit->PlayerIsHidden()) && m_IsHidden;
        if ((hasShakenThemOff && !m_Caller) || (m_Crimes->StarCount() > 0 && IsSubmerged(*player))) return Forget();
        if (m_Caller) {
            if (!IsFree(*m_Caller)) return m_Caller = {}, void(); // somebody else may try
            if (m_Call.Done()) Report();
            return;
        }
        if (now > m_LastCrime + Memory() || !MayReport()) return;
        if (now > m_KnownFrom || IsSeenByOfficer()) return Report();
        if (now < m_FirstCrime + Shock) return;
        m_Caller = FindCaller();
        if (!m_Caller) return;
        m_Call.Run(Call);
        m_Caller->AICharacterController()->SwitchBehaviour(m_CallBehaviourID);
        constexpr int First = 71350, Count = 8, Elsewhere = 71358;
        const auto speaker = m_Caller->Component::Sceneling();
        if (Speech::HasListener(speaker))
            Speech::SayNext(speaker, First, Count, 0);
        else
            ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                        LocalizationManager::GetLocalizedText(Elsewhere));
    }

private:
    static constexpr double Long = -1000; ///< ago, in game time
    static constexpr double Never = std::numeric_limits<double>::infinity();
    /// Seconds. A wanted hero's next star may have to wait until he has lived through the last one.
    double Memory() const { return m_Crimes->StarCount() > 0 ? 12 : 6; }

    void OnInitialize() override {
        m_Crimes = m_GameplayDirector->GetManager<CrimeManager>();
        m_Pursuit = m_GameplayDirector->GetManager<CrimePolicePursuitManager>();
        m_People = m_GameplayDirector->GetManager<HumanSpawner>();
        ServiceLocator::SubscribeMessage(MessageID::Crime::Commited, this, &Witnesses::OnCrime);
    }
    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Crime::Commited, this, &Witnesses::OnCrime);
        Forget();
    }

    /// Nobody calls the police over fists, or over a wing that is bent.
    static bool IsGrave(CrimeType crime) {
        switch (crime) {
        case CrimeType::KillPerson:
        case CrimeType::KillPoliceman:
        case CrimeType::ShotPerson:
        case CrimeType::ShotPoliceman:
        case CrimeType::AnimalAttack:
        case CrimeType::CrashPoliceVehicle:
        case CrimeType::Offense: return true;
        default: return false;
        }
    }

    bool IsMassacre() const { return m_Crimes->StarCount() < 2 && m_Dead >= 3; }
    bool MayReport() const { return m_Crimes->MayGetStar() || (IsMassacre() && m_Crimes->MayGetStar(5)); }

    void OnCrime(const Payload&, const Payload& data) {
        const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
        if (quest && quest->AsksForShots()) return;
        const double now = engine::Time::Now();
        const auto crime = data.ValueOr(CrimeType::Lockpicking);
        if (crime == CrimeType::KillPerson || crime == CrimeType::KillPoliceman) {
            constexpr double AtOnce = 6; // seconds from one to the next
            m_Dead = now > m_LastDeath + AtOnce ? 1 : m_Dead + 1;
            m_LastDeath = now;
        }
        const bool isEnough =
            m_Crimes->DeservesStar() || IsMassacre() || (m_Crimes->StarCount() == 0 && IsGrave(crime));
        if (!isEnough) return;
        constexpr double Radio = 3; // seconds until somebody calls him
        if (now > m_LastCrime + Memory()) {
            m_FirstCrime = now;
            m_KnownFrom = Never;
        }
        m_LastCrime = now;
        if (crime == CrimeType::KillPoliceman && m_Crimes->StarCount() == 0)
            m_KnownFrom = std::min(m_KnownFrom, now + Radio);
    }

    void Forget() {
        m_LastCrime = Long;
        m_Caller = {};
        m_Dead = 0;
        m_KnownFrom = Never;
    }

    void Report() {
        const int dead = m_Dead;
        const bool isFirst = m_Crimes->StarCount() == 0, isMassacre = IsMassacre();
        if (MayReport()) m_Crimes->GiveStar(); // the police may have come by meanwhile
        Forget();
        if (!isFirst) return;
        m_Dead = dead; // he may go on
        if (isMassacre) m_LastCrime = m_KnownFrom = engine::Time::Now();
    }

    bool IsSeenByOfficer() const {
        constexpr float Sight = 45; // metres
        if (m_Crimes->StarCount() > 0 && m_Pursuit->PlayerIsInSight()) return true;
        return std::ranges::any_of(m_People->SpawnedEnemies(), [this](const Ref<EnemyAgent>& one) {
            return one.Is<CopEnemyAgent>() && !one.Is<CopQuestGuardAgent>() && one->IsAlive() &&
                   !AgentExtensions::IsRagdolled(one) && m_Pursuit->IsPlayerInSightOf(one->Position(), Sight);
        });
    }

    static bool IsFree(EnemyAgent& one) {
        return one.IsSpawned() && one.IsAlive() && !AgentExtensions::IsRagdolled(&one) && !one.HasTarget();
    }

    /// Best of all somebody who has some distance, and whom the player sees.
    Ref<EnemyAgent> FindCaller() const {
        constexpr float Nearest = 5, Farthest = 35, Best = 11, Unseen = 20; // metres
        Ref<EnemyAgent> caller;
        float least = std::numeric_limits<float>::max();
        for (const auto& one : m_People->SpawnedEnemies()) {
            const float distance = Distance(one->Position(), m_GameplayDirector->Player()->Position());
            if (distance < Nearest || distance > Farthest || !one.Is<CivilianEnemyAgent>() || !IsFree(*one) ||
                one->IsQuestCharacter() || one->IsQuestOnly || one->IsSittingInAnyVehicle() ||
                !one->AICharacterController()->HasTree() ||
                one->Blackboard()->GetValue<int>(EnemyBlackboardKey::DialogID) >= 0 ||
                one->Blackboard()->GetValue<Ref<AIActivityPoint>>(EnemyBlackboardKey::ActivityPoint) ||
                !m_Pursuit->IsPlayerInSightOf(one->Position(), Farthest))
                continue;
            const float value =
                std::abs(distance - Best) + (Speech::HasListener(one->Component::Sceneling()) ? 0 : Unseen);
            if (value >= least) continue;
            least = value;
            caller = one;
        }
        return caller;
    }

    std::string m_CallBehaviourID;
    Ref<CrimeManager> m_Crimes;
    Ref<CrimePolicePursuitManager> m_Pursuit;
    Ref<HumanSpawner> m_People;
    Ref<EnemyAgent> m_Caller;
    DurationTimer m_Look, m_Call;
    double m_FirstCrime = Long, m_LastCrime = Long, m_LastDeath = Long; ///< game time
    double m_KnownFrom = Never;                                         ///< game time; the police need no other witness
    int m_Dead = 0;                                                     ///< killed shortly one after the other
    bool m_IsHidden = false;                                            ///< from the police
};

}

ENGINE_DESCRIBE(App::Witnesses) { ENGINE_FIELD(m_CallBehaviourID); }
