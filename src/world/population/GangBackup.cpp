#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/NavMeshUtils.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/Pursuit.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/crime/Restraint.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/population/HumanSpawner.h"

namespace App {

using engine::Ref, engine::Vector3;

/// Who comes to help a gang once the hero has that level.
struct GangBackupTier {
    ENGINE_RECORD(GangBackupTier)
    int Level = 0;
    std::string LeaderID;
    int LineID = 0; ///< text with which the leader introduces himself
    engine::List<std::string> MemberIDs;
};

/// The street keeps pace with the hero: a gang that he fights calls for help, and from level to level more come, better
/// armed, with their leader.
class GangBackup final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(GangBackup)
public:
    bool CanUpdate() const override { return !m_Tiers.IsEmpty(); }
    void Update(float) override {
        constexpr float Interval = 1, Call = 4, Peace = 40; // seconds
        Introduce();
        if (m_Timer.InProgress()) return;
        m_Timer.Run(Interval);
        if (!IsInGangFight(*m_GameplayDirector)) {
            if ((m_Quiet += Interval) > Peace) m_HasCome = false;
            m_Fought = 0;
            return;
        }
        m_Quiet = 0;
        const auto quest = m_GameplayDirector->GetManager<IRunningQuest>(); // its fights have a cast of their own
        if (m_HasCome || (m_Fought += Interval) < Call || (quest && quest->AsksForShots())) return;
        m_HasCome = true;
        const int level = m_GameplayDirector->Player()->ExperienceManager()->Level();
        const GangBackupTier* tier = nullptr;
        for (const GangBackupTier& each : m_Tiers)
            if (level >= each.Level) tier = &each;
        if (!tier) return;
        for (const std::string& member : tier->MemberIDs) Send(member, 0);
        Send(tier->LeaderID, tier->LineID);
    }

private:
    /// From round a corner, where the hero does not see him appear.
    void Send(const std::string& id, int line) {
        constexpr float Nearest = 18, Farthest = 45; // metres
        const auto hero = m_GameplayDirector->Player();
        const auto spawner = m_GameplayDirector->GetManager<HumanSpawner>();
        const Vector3 place = NavMeshUtils::FindValidNavMeshPosition(
            {.Pivot = hero->Position(),
             .StartDirection = engine::Quaternion::Euler(0, engine::Random::Range(0.0f, 360.0f), 0) * Vector3::Forward,
             .MinScanDistance = Nearest,
             .MaxScanDistance = Farthest,
             .ScanAngle = 30,
             .ScanStep = 6,
             .Validate = [&](Vector3 point) { return spawner->HasHiddenRoom(point); },
             .NavmeshFilter = Pursuit::HumanoidFilter()});
        if (place == Vector3::Zero) return;
        spawner->SpawnForce(id, place, engine::Quaternion::Look((hero->Position() - place).Flat()), false,
                            [self = Ref(this), line](const Ref<EnemyAgent>& one) {
                                constexpr float Anger = 60;
                                if (!one || !self) return;
                                one->TargetsManager()->SetAggression(self->m_GameplayDirector->Player(),
                                                                     AggressionType::MeleeAttack, Anger);
                                if (line == 0) return;
                                self->m_Leader = one;
                                self->m_LineID = line;
                            });
    }

    /// As soon as the hero can hear him.
    void Introduce() {
        constexpr float Near = 12; // metres
        const auto hero = m_GameplayDirector->Player();
        if (!m_Leader || !hero || Distance(m_Leader->Position(), hero->Position()) > Near) return;
        if (m_Leader->IsAlive()) Speech::Say(m_Leader->Component::Sceneling(), m_LineID);
        m_Leader = {};
    }

    engine::List<GangBackupTier> m_Tiers; ///< by level
    Ref<EnemyAgent> m_Leader;             ///< until he has introduced himself
    int m_LineID = 0;
    DurationTimer m_Timer;
    float m_Fought = 0, m_Quiet = 0; ///< seconds
    bool m_HasCome = false;          ///< to this fight
};

}

ENGINE_DESCRIBE(App::GangBackupTier) {
    ENGINE_FIELD(Level);
    ENGINE_FIELD(LeaderID);
    ENGINE_FIELD(LineID);
    ENGINE_FIELD(MemberIDs);
}
ENGINE_DESCRIBE(App::GangBackup) { ENGINE_FIELD(m_Tiers); }
