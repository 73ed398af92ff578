#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/DeathEnemiesMonitor.h"
#include "world/ai/FiresMonitor.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/ai/ambient/AIDialogManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/DayNightProvider.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"
#include "world/population/Veil.h"
#include "world/props/DormantProp.h"
#include "world/weather/WeatherManager.h"

namespace App {

using engine::Ref;

/// A share that differs from place to place.
static float PhaseAt(engine::Vector3 place) {
    const float sum = std::abs(place.x) + std::abs(place.z);
    return sum - std::floor(sum);
}

/// One of the people of a `StreetScene`: a real person, or a still shape that stands in for him from some way off.
class ScenePlace final : public StreetActivityPoint {
    ENGINE_TYPE(ScenePlace)
public:
    bool IsForNewcomers() const override { return false; }
    const Ref<EnemyAgent>& Person() const { return m_Person; }
    bool IsShape() const { return m_Shape->IsActiveSelf(); }
    /// He has run away, was knocked down, or is gone.
    bool HasLeft() { return m_Person && !(m_Person->IsSpawned() && IsAssigned()); }
    void Forget() { m_Person = {}; }

    void Show(bool isShown) {
        m_Hiding.Cancel();
        m_Shape->SetActive(isShown);
    }

    /// In the same clothes and pose. With `canMake` he is made when all who look like him are elsewhere; returns
    /// whether he was, which takes two milliseconds.
    bool Wake(const Ref<GameplayDirector>& director, bool canMake) {
        static const engine::Name StreetAct("StreetAct");
        const auto spawner = director->GetManager<HumanSpawner>();
        const auto activities = director->GetManager<AIActivityManager>();
        if (!spawner || !activities) return false;
        const auto rotation = Sceneling()->Rotation();
        auto person = spawner->SpawnFree(m_PersonID, Position(), rotation);
        const bool isMade = !person && canMake;
        if (isMade) {
            const auto settings = SettingsManager::EnemySettings()->Find(m_PersonID, true);
            person = spawner->SpawnHuman(spawner->CreateEnemy(settings), Position(), rotation, false);
        }
        if (!person) return isMade;
        if (!activities->AssignActivityPoint(this, person)) {
            spawner->Despawn(person, false);
            return isMade;
        }
        const auto act = Acts()[0];
        person->Animator()->SetInteger(StreetAct, int(act));
        person->Animator()->Play(engine::EnumText(act), 0, PhaseAt(Position())); // not all in step
        m_Person = person;
        const float distance = Distance(director->Camera()->Sceneling()->Position(), Position());
        m_Hiding = CallLater(Veil::ArrivalTime(distance), [this] { Show(false); });
        return isMade;
    }

    /// He gets up and goes.
    void Leave() {
        if (m_Person) m_Person->AICharacterController()->ResetToDefaultBehaviour();
    }

    /// Back to the pool, unless he has left.
    void Dismiss(const Ref<GameplayDirector>& director) {
        if (m_Person && !HasLeft()) director->GetManager<HumanSpawner>()->Despawn(m_Person, false);
        m_Person = {};
    }

private:
    std::string m_PersonID; ///< in `EnemySettings`
    Ref<engine::Sceneling> m_Shape;
    Ref<EnemyAgent> m_Person;
    engine::CallHandle m_Hiding;
};

/// People who are always there, and what they do. From some way off they are still shapes, which cost hardly anything;
/// when the hero comes, real people take their places. Whoever is frightened off is back a minute later, once nobody
/// looks and the street is quiet again.
class StreetScene final : public BaseBehaviour {
    ENGINE_TYPE(StreetScene)
private:
    static constexpr float Interval = 0.3f;                 ///< seconds
    static constexpr float Near = 26, Far = 31, Seen = 110; ///< metres

    void OnFirstFrame() override {
        m_Director = ServiceLocator::Get<GameplayDirector>(false);
        Sceneling()->FindAllInChildren(m_Places);
        Sceneling()->FindAllInChildren(m_Things);
        for (const auto& load : m_Loads) m_LoadPoses.emplace_back(load->Position(), load->Rotation());
        m_Timer.Run(0.01f); // as soon as time runs, while the loading screen is still there
    }

    void OnFrame(float) override {
        const auto hero = m_Director ? m_Director->Player() : nullptr;
        if (!hero || !m_Timer.Done()) return;
        const float distance = Distance(hero->Position(), Position());
        if (distance > Far) GoToSleep(); // first: others have taken them back to the pool if the hero was brought away
        for (const auto& place : m_Places)
            if (place->HasLeft()) Lose(*place);
        const bool isFirstLook = !std::exchange(m_HasLooked, true), isTheirWeather = IsTheirWeather();
        m_Timer.Run(isFirstLook ? Interval * PhaseAt(Position()) : Interval); // not all in the same frame
        if (isTheirWeather && !m_IsWhole && engine::Time::Now() > m_ReturnAt && IsQuiet() && IsUnseen(Seen)) Return();
        const bool isKnockedOver = m_Things.Find([](const auto& thing) { return !thing->Sceneling()->IsActiveSelf(); });
        if (isKnockedOver && m_IsWhole) Leave();
        if (isKnockedOver || !isTheirWeather) return SendHome(distance, isFirstLook);
        if (distance < Near) WakeUp(isFirstLook);
    }

    /// Those who were at it with somebody who is hurt or knocked down behave as if they had chatted with him.
    void Lose(ScenePlace& left) {
        constexpr float Step = 4; // metres, more than he can run between two rounds
        const Ref<EnemyAgent> victim = left.Person();
        left.Forget();
        // Somewhere else a driver was needed: another one takes his place.
        if (!victim->IsSpawned() || Distance(victim->Position(), left.Position()) > Step) return left.Show(true);
        left.Show(false);
        Leave();
        if (!AgentExtensions::IsRagdolled(victim) && victim->Health()->GetCurrentHealth() == 1) return;
        for (const auto& place : m_Places)
            if (place->Person() && !place->HasLeft()) ReactToAttackOn(*place->Person(), *victim);
    }

    /// What they carried falls to the ground.
    void Leave() {
        m_IsWhole = false;
        m_ReturnAt = engine::Time::Now() + FearData::Duration;
        for (const auto& load : m_Loads) load->FindComponent<engine::Body>()->SetKinematic(false);
    }

    void Return() {
        m_IsWhole = true;
        for (int i = 0; i < m_Loads.Count(); ++i) {
            m_Loads[i]->FindComponent<engine::Body>()->SetKinematic(true);
            m_Loads[i]->SetPose(m_LoadPoses[size_t(i)].first, m_LoadPoses[size_t(i)].second);
        }
        for (const auto& thing : m_Things) thing->Sceneling()->SetActive(true);
        for (const auto& place : m_Places) {
            place->Dismiss(m_Director);
            place->Show(true);
        }
    }

    void GoToSleep() {
        for (const auto& place : m_Places) {
            if (!place->Person()) continue;
            place->Dismiss(m_Director);
            place->Show(m_IsWhole);
        }
    }

    void WakeUp(bool isFirstLook = false) {
        for (const auto& place : m_Places) {
            if (place->Person() || !place->IsShape()) continue;
            const bool isMade = place->Wake(m_Director, !m_IsForFineDays);
            if (isFirstLook) // nobody has seen the shape yet
                place->Show(!place->Person());
            else if (isMade)
                return; // the rest in the next round
        }
    }

    /// Those near by get up and go. Farther away nobody sees how they do it.
    void SendHome(float distance, bool isFirstLook) {
        constexpr float Reach = Far - 1;
        for (const auto& place : m_Places) place->Leave();
        if (distance < Reach && !isFirstLook) WakeUp(); // they get up in the next round
        const auto isShape = [](const Ref<ScenePlace>& place) { return !place->Person() && place->IsShape(); };
        if (!m_Places.Find(isShape) || !(isFirstLook || IsUnseen(Reach))) return;
        m_IsWhole = false;
        for (const auto& place : m_Places)
            if (isShape(place)) place->Show(false);
    }

    bool IsTheirWeather() {
        if (!m_IsForFineDays) return true;
        if (!m_Weather)
            m_Weather = ServiceLocator::Get<Weathers::WeatherManager>(false); // remembers that there is none
        const auto light = m_Director->GetManager<DayNightProvider>();
        return !(m_Weather && m_Weather->IsRaining()) && (!light || light->IsDay());
    }

    bool IsUnseen(float reach) const {
        constexpr float HalfWidth = 2; // metres
        return !IsInPlainView(m_Director, Position(), HalfWidth, reach);
    }

    /// Nobody lies dead there, and nothing burns.
    bool IsQuiet() const {
        constexpr float Reach = 20; // metres
        const auto dead = m_Director->GetManager<DeathEnemiesMonitor>();
        const auto fires = m_Director->GetManager<FiresMonitor>();
        return !(dead && dead->FindHealthTarget(Position(), Reach).IsValid()) &&
               !(fires && fires->FindFireWithinDistance(Position(), Reach));
    }

    bool m_IsForFineDays = false;                 ///< only by day and without rain
    engine::List<Ref<engine::Sceneling>> m_Loads; ///< kinematic bodies that they hold up
    std::vector<std::pair<engine::Vector3, engine::Quaternion>> m_LoadPoses;
    engine::List<Ref<ScenePlace>> m_Places;
    engine::List<Ref<DormantProp>> m_Things; ///< inactive once they were knocked over
    Ref<GameplayDirector> m_Director;
    Ref<Weathers::WeatherManager> m_Weather;
    DurationTimer m_Timer;
    double m_ReturnAt = 0; ///< game time
    bool m_IsWhole = true; ///< everybody is at his place
    bool m_HasLooked = false;
};

}

ENGINE_DESCRIBE(App::ScenePlace) {
    ENGINE_FIELD(m_PersonID);
    ENGINE_FIELD(m_Shape);
}
ENGINE_DESCRIBE(App::StreetScene) {
    ENGINE_FIELD(m_IsForFineDays);
    ENGINE_FIELD(m_Loads);
}
