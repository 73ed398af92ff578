#pragma once
#include "engine/assets/Assets.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/records/EnemyType.h"
#include "foundation/util/data/Ranges.h"
#include "world/ai/NavMeshUtils.h"

namespace engine {
class Blueprint;
}

namespace App {

class AIDialogManager;
class EnemyAgent;
class IAIEntityBT;

/// One place that an NPC can take.
struct AIActivityMember {
    engine::Ref<engine::Sceneling> Position;
    engine::Ref<IAIEntityBT> Owner; ///< empty while free
};

/// A seat or corner where the spawner puts a new NPC and switches it to the point's behaviour.
class AIActivityPoint : public BaseBehaviour {
    ENGINE_TYPE(AIActivityPoint)
public:
    const std::string& BehaviorID() const { return m_BehaviorID; }
    /// False where somebody comes by himself.
    virtual bool IsForNewcomers() const { return true; }
    const AIActivityMember& Member() const { return m_Member; }

    /// Frees the point when its NPC has died, despawned or moved on.
    virtual bool IsAssigned() { return KeepIfValid(m_Member); }
    virtual void Assign(const engine::Ref<IAIEntityBT>& entity) { m_Member = {Sceneling(), entity}; }
    virtual void Unassign() { m_Member.Owner = {}; }
    /// The place of that NPC.
    virtual engine::Ref<engine::Sceneling> PlaceOf(const engine::Ref<IAIEntityBT>&) { return Sceneling(); }

protected:
    bool KeepIfValid(AIActivityMember& member);

private:
    std::string m_BehaviorID; ///< in `AIBehaviourSettings`
    AIActivityMember m_Member;
};

/// What is done on a `StreetActivityPoint`, as the animator's "StreetAct".
enum class StreetAct : int32_t {
    None,
    Guitar,
    Sweep,
    Film,
    Paint,
    Scatter,
    Browse,
    Await,
    Quarrel,
    Clap,
    Wipe,
    Angle,
    Jog,
    Yoga,
    Statue,
    Dance,
    Cheer,
    Notes,
    Seek,
    Toprock,
    Kicks,
    Listen,
    Explain,
    Sunbathe,
    Carry,
    Nod,
    Refuse,
    Sit,
    Yawn,
    Eat,
    DrySwim,
    Sleep,
    Pump,
    Conduct,
    Hail,
    Climb,
    Sway,
    Revive,
    Panic,
};

/// A spot on the pavement where somebody does something worth a look.
class StreetActivityPoint : public AIActivityPoint {
    ENGINE_TYPE(StreetActivityPoint)
public:
    const engine::List<StreetAct>& Acts() const { return m_Acts; }
    const engine::AssetLink<engine::Blueprint>& Prop() const { return m_Prop; }
    /// Seconds; endless without an authored range.
    float GetStay() const { return m_Stay.IsEmpty() ? std::numeric_limits<float>::max() : m_Stay.GetRandomValue(); }
    /// What is said here, in texts that follow each other. Of two who talk to each other, the first begins.
    int FirstTextID() const { return m_FirstTextID; }
    int Lines() const { return m_Lines; }
    int Voice() const { return m_Voice; }
    /// Whether somebody is there to answer.
    bool HasPartner() const;
    void ShowThings(bool areShown);
    /// Whether he sits, lies or stands on something, and falls when it breaks or he is pushed off.
    virtual bool IsSeat() const { return m_IsSeat; }

private:
    /// Once nobody looks.
    void ClearAway();

    engine::List<StreetAct> m_Acts;              ///< in random order, each for some seconds
    engine::AssetLink<engine::Blueprint> m_Prop; ///< a `HandProp`
    FloatRange m_Stay;
    int m_FirstTextID = 0, m_Lines = 0; ///< texts that follow each other
    int m_Voice = 0;                    ///< 1 or 2 of a quarrel, who take turns; 0 talks to himself
    bool m_IsSeat = false;
    engine::Ref<engine::Sceneling> m_Things; ///< there only while somebody is; may be missing
    engine::CallHandle m_Clearing;
};

/// A point with several places. It counts as assigned once all are taken.
class GroupAIActivityPoint final : public AIActivityPoint {
    ENGINE_TYPE(GroupAIActivityPoint)
public:
    engine::List<AIActivityMember>& GetMembers();

    bool IsAssigned() override;
    /// The first free place.
    void Assign(const engine::Ref<IAIEntityBT>& entity) override;
    /// Frees the places of those whose blackboard no longer names this point.
    void Unassign() override { IsAssigned(); }
    engine::Ref<engine::Sceneling> PlaceOf(const engine::Ref<IAIEntityBT>& entity) override;

private:
    engine::List<engine::Ref<engine::Sceneling>> m_Positions;
    engine::List<AIActivityMember> m_Members;
};

/// On a bench: a vehicle that rams it knocks off those who sit on its activity points.
class AIActivityContainer final : public BaseBehaviour {
    ENGINE_TYPE(AIActivityContainer)
    static constexpr float MIN_SPEED = 5; ///< km/h

    void OnObjectCreated() override { Sceneling()->FindAllInChildren(m_ActivityPoints); }
    void OnContactEnter(const engine::Contact& contact) override;

    engine::List<engine::Ref<AIActivityPoint>> m_ActivityPoints;
};

/// Finds activities for the citizens that the spawner creates.
class AIActivityManager final : public GameplayManager {
    ENGINE_TYPE(AIActivityManager)
public:
    using SpawnFunction = std::function<engine::Ref<EnemyAgent>(EnemyType, engine::Vector3)>;
    using Test = std::function<bool(const AIActivityPoint&)>;

    /// Those below the director when the scene started.
    const engine::List<engine::Ref<AIActivityPoint>>& ActivityPoints() const { return m_ActivityPoints; }
    /// The free point nearest to `position` among those within `maxDistance` of the player that suit.
    engine::Ref<AIActivityPoint> GetBestActivityPoint(engine::Vector3 position, float maxDistance,
                                                      const Test& suits = {}) const;
    /// Moves the NPC onto the point. False when that is taken.
    bool AssignActivityPoint(const engine::Ref<AIActivityPoint>& point, const engine::Ref<IAIEntityBT>& entity);
    /// A citizen and a partner of `type`, face to face. If it returns false, a spawned one may remain.
    bool SpawnChattingCouple(EnemyType type, engine::Vector3 position, const SpawnFunction& spawn);

private:
    void OnInitialize() override;
    bool ValidateScanResult(engine::Vector3 position) const;
    static bool IsAtKerb(engine::Vector3 position);

    engine::List<engine::Ref<AIActivityPoint>> m_ActivityPoints;
    NavMeshUtils::ScanInput m_ScanInput;
    engine::Ref<AIDialogManager> m_DialogManager;
};

}
