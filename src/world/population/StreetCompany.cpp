#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"

namespace App {

using engine::Ref, engine::Vector3;
using Key = EnemyBlackboardKey;

/// Places on the pavement before the doors of houses.
class StreetDoors final : public engine::Component {
    ENGINE_TYPE(StreetDoors)
public:
    const engine::List<Vector3>& Places() const { return m_Places; }

private:
    engine::List<Vector3> m_Places;
};

/// Keeps the pavement before the hero lively: far ahead of him, or round the next corner, people already do something
/// when he comes. Where he still sees hardly anybody, it sends somebody who walks near by to do something there, or
/// lets somebody step out of a house. So the few people of a low quality are where he is.
class StreetCompany final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(StreetCompany)
public:
    bool CanUpdate() const override { return m_Spawner && m_Activities && m_Spawner->CanSpawn(); }
    void Update(float seconds) override {
        m_Newcomers.RemoveAll([&](Newcomer& one) { return !one.Show(seconds); });
        const auto hero = m_GameplayDirector->Player();
        if (m_StageTimer.Done() && hero && m_GameplayDirector->Camera()) {
            m_StageTimer.Run(StageInterval);
            const Vector3 below = m_Spawner->Below();
            const auto shown = FindShownPlace();
            m_IsElsewhere = bool(shown);
            const float pace =
                Distance(hero->Position(), std::exchange(m_StagePlace, hero->Position())) / StageInterval;
            const bool isDriving = hero->GetVehicle() && pace > Stroll, isInTheAir = hero->Position().y - below.y > 1;
            if (shown)
                SetStage(*shown, FindTarget(*shown, below.y), OnFoot);
            else if (!hero->GetVehicle() || !isInTheAir)
                SetStage(*m_GameplayDirector->Camera()->Sceneling(), below, isDriving ? AtTheWheel : OnFoot);
        }
        if (!m_Timer.Done() || !hero) return;
        m_Timer.Run(Interval);
        constexpr int Enough = 3, EnoughOnHisWay = 6;
        constexpr float Step = 0.7f; // metres in that time: he will be gone before anybody comes after him
        const Vector3 place = hero->Position();
        const bool isOnHisWay = Distance(place, std::exchange(m_LastPlace, place)) > Step;
        if (hero->GetVehicle() || !hero->IsGrounded() ||
            CountCompany(place, isOnHisWay) >= (isOnHisWay ? EnoughOnHisWay : Enough))
            return;
        const auto stage = isOnHisWay ? nullptr : FindStage(place);
        const auto guest = stage ? FindGuest(stage->Position()) : nullptr;
        if (!guest) return LeaveHouse(place);
        m_Activities->Reserve(stage, guest);
        guest->AICharacterController()->SwitchBehaviour(m_VisitBehaviourID);
    }

private:
    enum class Who { Walks, Performs, Anybody };

    static constexpr float Interval = 0.7f;            ///< seconds
    static constexpr float StageInterval = 0.35f;      ///< seconds
    static constexpr float Reach = 22;                 ///< metres from the hero
    static constexpr float AtADoor = 0.8f, Slowly = 3; ///< seconds in which somebody comes into view
    static constexpr float Stroll = 4;                 ///< metres a second, of a car

    /// Where people begin to do something, in metres from the hero.
    struct Distances {
        float nearest, farthest;
        float farOff;   ///< also before his eyes
        float ahead;    ///< the middle of what he sees
        float nearness; ///< metres of emptiness that a metre must bring
        float half;     ///< angle of his view, degrees
    };
    static constexpr Distances OnFoot{8, 64, 48, 18, 0.35f, 40};
    /// What lies before him now is behind him in a moment.
    static constexpr Distances AtTheWheel{24, 92, 62, 45, 0.1f, 32};

    /// The doors of the houses do not open, so who steps out comes into view little by little.
    struct Newcomer {
        MaterialOverride look;
        engine::Held<engine::Material> veil;
        float duration = 0.8f; ///< seconds
        float age = 0;         ///< seconds

        bool Show(float seconds) {
            age += seconds;
            veil->SetMainColor({1, 1, 1, age / duration});
            return age < duration;
        }
    };

    void OnRun() override {
        m_Timer.Run(Interval);
        m_StageTimer.Run(StageInterval);
    }
    void OnInitialized() override {
        m_Spawner = m_GameplayDirector->GetManager<HumanSpawner>();
        m_Activities = m_GameplayDirector->GetManager<AIActivityManager>();
        m_Doors = m_GameplayDirector->FindInChildren<StreetDoors>();
    }

    /// Where he looks, the free point whose neighbourhood is emptiest gets its people. In plain view that happens only
    /// where they are small, and they come into sight little by little.
    void SetStage(const engine::Sceneling& camera, Vector3 hero, const Distances& distances) {
        constexpr float Emptiness = 9, Most = 20; // metres to the next one who does something
        constexpr float SameLevel = 8;            // metres
        constexpr float OwnSide = 0.6f;           // metres of emptiness that a metre aside must bring
        struct Stage {
            Ref<AIActivityPoint> point;
            float value;
        };
        const Vector3 eye = camera.Position(), view = camera.Forward().Flat().Unit();
        const float height = std::max(eye.y - hero.y - SameLevel, 0.0f);
        engine::List<Vector3> actors;
        for (const auto& one : m_Spawner->SpawnedEnemies())
            if (one && one->Blackboard()->GetValue<Ref<AIActivityPoint>>(Key::ActivityPoint))
                actors.Add(one->Position());
        engine::List<Stage> stages;
        for (const auto& point : m_Activities->ActivityPoints()) {
            if (!point || Distance(point->Position(), hero) > distances.farthest + height) continue;
            const Vector3 place = point->Position(), way = (place - hero).Flat();
            const float distance = way.Length(), along = Dot(way, view);
            if ((distance < distances.nearest && !m_IsElsewhere) || std::abs(place.y - hero.y) > SameLevel ||
                !point->IsForNewcomers() || Angle((place - eye).Flat(), view) > distances.half || point->IsAssigned() ||
                IsInTheWay(place))
                continue;
            float gap = Most;
            for (const Vector3 actor : actors) gap = std::min(gap, Distance(actor, place));
            if (gap < Emptiness) continue;
            stages.Add({point, gap - distances.nearness * distance - OwnSide * (way - view * along).Length()});
        }
        std::ranges::sort(stages, std::greater(), &Stage::value);
        for (const Stage& stage : stages) {
            const Vector3 place = stage.point->Position();
            const bool isSeen = IsInPlainView(m_GameplayDirector, place, 0.7f);
            if ((isSeen && Distance(place, eye) < distances.farOff) || !m_Spawner->IsQuietAt(place)) continue;
            return Perform(stage.point, hero + view * distances.ahead, isSeen);
        }
    }

    /// Somebody who passes there would run into him.
    bool IsInTheWay(Vector3 place) const {
        constexpr float Elbows = 1.5f; // metres
        return std::ranges::any_of(m_Spawner->SpawnedEnemies(), [&](const Ref<EnemyAgent>& one) {
            return one && !one->Blackboard()->GetValue<Ref<AIActivityPoint>>(Key::ActivityPoint) &&
                   Distance(one->Position(), place) < Elbows;
        });
    }

    /// With those who belong there: nobody quarrels alone, or plays for nobody.
    void Perform(const Ref<AIActivityPoint>& first, Vector3 view, bool isSeen) {
        constexpr float Scene = 3.2f; // metres
        constexpr int Most = 4;       // people
        const Vector3 middle = first->Position();
        Ref<AIActivityPoint> point = first;
        for (int i = 0; point && i < Most; ++i) {
            // Or hardly anybody would walk in the end.
            const bool isEnough = !m_IsElsewhere && !m_Spawner->IsPerformerMissing();
            if ((isEnough || m_Spawner->GetHumanCount() >= m_Spawner->MaxHumanCount()) &&
                !MakeRoom(view, middle, isEnough ? Who::Performs : Who::Anybody))
                return;
            const auto person = m_Spawner->SpawnPerformer(EnemyType::Civil, point->Position());
            if (!person) return;
            if (!m_Activities->AssignActivityPoint(point, person)) return m_Spawner->Despawn(person, false);
            Veil(person, isSeen ? Slowly : AtADoor); // he may be in view a moment later
            point = m_Activities->GetBestActivityPoint(middle, 1e3f, [&](const AIActivityPoint& other) {
                return other.IsForNewcomers() && Distance(other.Position(), middle) < Scene &&
                       !IsInTheWay(other.Position());
            });
        }
    }

    /// Somebody whom he does not see goes home, if he is farther from what the hero looks at than `stage` is.
    bool MakeRoom(Vector3 view, Vector3 stage, Who who) {
        constexpr float Gain = 8; // metres
        return SendHome(view, Distance(stage, view) + Gain, who);
    }

    /// The camera that shows him a place far away, as before a quest; else nothing.
    Ref<engine::Sceneling> FindShownPlace() const {
        constexpr float Far = 70; // metres
        const auto own = m_GameplayDirector->Camera(), drawn = own->IsEnabled() ? own : engine::Camera::Main();
        const bool isFar =
            drawn && Distance(drawn->Sceneling()->Position(), m_GameplayDirector->Player()->Position()) > Far;
        return isFar ? drawn->Sceneling() : nullptr;
    }

    /// Where its view meets the street.
    static Vector3 FindTarget(const engine::Sceneling& camera, float street) {
        constexpr float Farthest = 80; // metres
        const Vector3 eye = camera.Position(), ahead = camera.Forward();
        const float away = ahead.y < 0 ? std::min((street - eye.y) / ahead.y, Farthest) : Farthest;
        const Vector3 target = eye + ahead * away;
        return {target.x, street, target.z};
    }

    void Veil(const Ref<EnemyAgent>& person, float duration) {
        Newcomer newcomer{.veil = m_Veil->Copy(), .duration = duration};
        newcomer.Show(0);
        newcomer.look.Apply(person->Sceneling(), newcomer.veil);
        m_Newcomers.Add(std::move(newcomer));
    }

    /// And not at its very edge.
    bool IsInPicture(Vector3 place) const {
        constexpr float HalfAngle = 38; // degrees
        const auto camera = m_GameplayDirector->Camera() ? m_GameplayDirector->Camera()->Sceneling() : nullptr;
        return camera && Angle((place - camera->Position()).Flat(), camera->Forward().Flat()) < HalfAngle &&
               IsInPlainView(m_GameplayDirector, place, 0);
    }

    /// Those before him; while he stands, also those who are on their way there.
    int CountCompany(Vector3 hero, bool isOnHisWay) const {
        const float reach = isOnHisWay ? 1.6f * Reach : Reach;
        return int(std::ranges::count_if(m_Spawner->SpawnedEnemies(), [&](const Ref<EnemyAgent>& one) {
            if (!one || !one->IsAlive()) return false;
            const auto point =
                isOnHisWay ? nullptr : one->Blackboard()->GetValue<Ref<AIActivityPoint>>(Key::ActivityPoint);
            const Vector3 place = point ? point->Position() : one->Position();
            return Distance(place, hero) < reach && IsInPicture(place);
        }));
    }

    Ref<AIActivityPoint> FindStage(Vector3 hero) const {
        constexpr float Ahead = 11, Elbows = 4; // metres
        const auto camera = m_GameplayDirector->Camera();
        if (!camera) return {};
        const Vector3 middle = hero + camera->Sceneling()->Forward().Flat().Unit() * Ahead;
        return m_Activities->GetBestActivityPoint(middle, Reach, [&](const AIActivityPoint& point) {
            return point.IsForPassersBy() && point.IsForNewcomers() && Distance(point.Position(), hero) > Elbows &&
                   Distance(point.Position(), middle) < Reach && IsInPicture(point.Position());
        });
    }

    Ref<EnemyAgent> FindGuest(Vector3 stage) const {
        constexpr float Farthest = 32; // metres
        Ref<EnemyAgent> guest;
        float nearest = Farthest;
        for (const auto& one : m_Spawner->SpawnedEnemies()) {
            const float distance = Distance(one->Position(), stage);
            if (distance >= nearest || !IsFree(*one)) continue;
            guest = one;
            nearest = distance;
        }
        return guest;
    }

    /// From the nearest door that he sees, but not from right beside him. Somebody whom he does not see goes home.
    void LeaveHouse(Vector3 hero) {
        constexpr float Nearest = 18, Farthest = 40, Apart = 3; // metres
        if (!m_Doors) return;
        const auto& people = m_Spawner->SpawnedEnemies();
        const Vector3* way = nullptr;
        float nearest = Farthest;
        for (const Vector3& door : m_Doors->Places()) {
            const float distance = Distance(door, hero);
            const auto isNear = [&](const Ref<EnemyAgent>& one) { return Distance(one->Position(), door) < Apart; };
            if (distance < Nearest || distance >= nearest || std::ranges::any_of(people, isNear) || !IsInPicture(door))
                continue;
            way = &door;
            nearest = distance;
        }
        if (!way || (m_Spawner->GetHumanCount() >= m_Spawner->MaxHumanCount() && !SendHome(hero, Reach, Who::Walks)))
            return;
        const auto heading = engine::Quaternion::Look((hero - *way).Flat());
        const auto person =
            m_Spawner->SpawnHuman(EnemyType::Civil, *way, heading, false, HumanSpawner::SpawnedSex::Random);
        if (person) Veil(person, AtADoor);
    }

    /// The farthest from `middle` of those whom the hero does not see.
    bool SendHome(Vector3 middle, float least, Who who) {
        const Vector3 hero = m_Spawner->Below();
        Ref<EnemyAgent> farthest;
        for (const auto& one : m_Spawner->SpawnedEnemies())
            if (const float distance = Distance(one->Position(), middle);
                distance > least && Distance(one->Position(), hero) > Reach && IsFree(*one, who) &&
                !IsInPlainView(m_GameplayDirector, one->Position(), 0.5f)) {
                farthest = one;
                least = distance;
            }
        if (farthest) m_Spawner->Despawn(farthest, false);
        return bool(farthest);
    }

    /// Nobody counts on him.
    static bool IsFree(EnemyAgent& one, Who who = Who::Walks) {
        EnemyBlackboard& notes = *one.Blackboard();
        const bool performs = bool(notes.GetValue<Ref<AIActivityPoint>>(Key::ActivityPoint));
        return one.IsAlive() && one.Settings()->Type() == EnemyType::Civil && !one.IsQuestOnly && !one.GetVehicle() &&
               !one.IsScared() && !one.HasTarget() && one.AICharacterController()->HasTree() &&
               (who == Who::Anybody || performs == (who == Who::Performs)) && notes.GetValue<int>(Key::DialogID) < 0 &&
               notes.GetValue<std::string>(Key::QuestID).empty() && !notes.GetValue<bool>(Key::IsWaitingForPickup) &&
               !notes.GetValue<bool>(Key::IgnoreDespawnDistance);
    }

    std::string m_VisitBehaviourID;
    engine::Held<engine::Material> m_Veil;
    engine::List<Newcomer> m_Newcomers;
    Ref<StreetDoors> m_Doors;
    bool m_IsElsewhere = false; ///< he is shown a place far away
    Vector3 m_LastPlace;        ///< the hero's, at the last look
    Vector3 m_StagePlace;       ///< the same, of the other timer
    Ref<HumanSpawner> m_Spawner;
    Ref<AIActivityManager> m_Activities;
    DurationTimer m_Timer, m_StageTimer;
};

}

ENGINE_DESCRIBE(App::StreetDoors) { ENGINE_FIELD(m_Places); }
ENGINE_DESCRIBE(App::StreetCompany) {
    ENGINE_FIELD(m_VisitBehaviourID);
    ENGINE_FIELD(m_Veil);
}
