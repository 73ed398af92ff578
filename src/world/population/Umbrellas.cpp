#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/HandPropsManager.h"
#include "world/population/HumanSpawner.h"
#include "world/weather/WeatherManager.h"

namespace App {

using engine::Ref, engine::Vector3;
using Key = EnemyBlackboardKey;

/// Beside a `HandProp`: whoever has it holds it upright before him.
class Umbrella final : public engine::Component {
    ENGINE_TYPE(Umbrella)
public:
    const Ref<EnemyAgent>& Owner() const { return m_Owner; }
    void Open(const Ref<EnemyAgent>& owner) {
        m_Owner = owner;
        FindComponent<HandProp>()->Spawn(*owner->Animator());
        KeepHold();
    }
    /// A controller that has started anew has forgotten it.
    void KeepHold() { m_Owner->AICharacterController()->RegisterAnimatorIKListener({this, &Umbrella::OnAnimatorIK}); }
    void Close() {
        if (m_Owner) m_Owner->AICharacterController()->UnregisterAnimatorIKListener({this, &Umbrella::OnAnimatorIK});
        m_Owner = {};
        FindComponent<HandProp>()->Deactivate();
    }

private:
    void OnAnimatorIK(int) {
        constexpr Vector3 Fist{0.15f, 1.2f, 0.27f}; // metres from his feet
        if (!m_Owner) return;
        const auto body = m_Owner->Sceneling();
        m_Owner->Animator()->SetLimbPosition(engine::Limb::RightHand, body->PointToWorld(Fist));
        m_Owner->Animator()->SetLimbRotation(engine::Limb::RightHand,
                                             engine::Quaternion::Look(Vector3::Up, body->Right())); // thumb up
    }

    Ref<EnemyAgent> m_Owner;
};

/// In the rain most people around the hero put up an umbrella, one after another.
class Umbrellas final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(Umbrellas)
public:
    bool CanUpdate() const override { return m_Spawner && !m_Kinds.IsEmpty(); }
    void Update(float) override {
        if (!m_Timer.Done()) return;
        m_Timer.Run(Interval);
        if (!m_Weather) m_Weather = engine::Scenes::Find<Weathers::WeatherManager>();
        const bool isRaining = m_Weather && m_Weather->IsRaining();
        m_Wetness = engine::Clamp(m_Wetness + (isRaining ? Interval : -Interval), 0, Longest);
        m_Open.RemoveAll([&](const Ref<Umbrella>& one) {
            if (!one) return true;
            const bool isKept = one->Owner() && Wants(*one->Owner());
            isKept ? one->KeepHold() : one->Close();
            return !isKept;
        });
        if (m_Wetness <= 0) return;
        const auto props = m_GameplayDirector->HandPropsManager();
        for (const auto& person : m_Spawner->SpawnedEnemies()) {
            const auto isHis = [&](const Ref<Umbrella>& one) { return one->Owner() == person; };
            if (!props || !person || !Wants(*person) || m_Open.Find(isHis)) continue;
            const auto prop = props->GetInstance(m_Kinds[NumberOf(*person) % m_Kinds.Count()]);
            const auto umbrella = prop ? prop->FindComponent<Umbrella>() : nullptr;
            if (!umbrella) continue;
            umbrella->Open(person);
            m_Open.Add(umbrella);
        }
    }

private:
    static constexpr float Interval = 0.3f, Longest = 9; ///< seconds

    void OnInitialized() override { m_Spawner = m_GameplayDirector->GetManager<HumanSpawner>(); }
    void OnRun() override { m_Timer.Run(Interval); }
    void OnDeinitialize() override {
        m_Open.Clear();
        m_Numbers.clear();
    }

    /// Counts people as they come: the ids of their objects depend on what was loaded before.
    int NumberOf(const EnemyAgent& one) {
        return m_Numbers.try_emplace(one.Sceneling()->Id(), int(m_Numbers.size())).first->second;
    }

    /// Both hands are free for it.
    static bool IsCalm(StreetAct act) {
        constexpr std::array Acts{StreetAct::Await, StreetAct::Browse, StreetAct::Listen, StreetAct::Explain};
        return std::ranges::find(Acts, act) != Acts.end();
    }

    /// He walks or stands about with a free hand, and has felt the rain for long enough.
    bool Wants(EnemyAgent& one) {
        constexpr int Hardy = 7;    // one of so many does not mind the rain
        constexpr float Reach = 50; // metres
        const int number = NumberOf(one);
        const auto hero = m_GameplayDirector->Player();
        if (number % Hardy == 0 || m_Wetness <= float(number % 8) || !hero ||
            Distance(one.Position(), hero->Position()) > Reach)
            return false;
        EnemyBlackboard& notes = *one.Blackboard();
        const auto point = notes.GetValue<Ref<AIActivityPoint>>(Key::ActivityPoint);
        const auto sight = point.As<StreetActivityPoint>();
        const bool isBusy = point && (!sight || sight->Prop().IsSet() || !std::ranges::all_of(sight->Acts(), IsCalm));
        const EnemyType type = one.Settings()->Type();
        return one.IsSpawned() && one.IsAlive() && (type == EnemyType::Civil || type == EnemyType::Beach) &&
               !one.IsQuestOnly && !one.GetVehicle() && !one.IsScared() && !one.HasTarget() && !isBusy &&
               one.AICharacterController()->HasTree() && one.AICharacterController()->IsRecoveredFromRagdoll &&
               notes.GetValue<int>(Key::DialogID) < 0;
    }

    engine::List<engine::AssetLink<engine::Blueprint>> m_Kinds; ///< templates with an `Umbrella`
    engine::List<Ref<Umbrella>> m_Open;
    std::unordered_map<uint64_t, int> m_Numbers; ///< of people, by their objects' ids
    Ref<HumanSpawner> m_Spawner;
    Ref<Weathers::WeatherManager> m_Weather; ///< scenes without weather have none
    float m_Wetness = 0;                     ///< seconds of rain, at most `Longest`
    DurationTimer m_Timer;
};

}

ENGINE_DESCRIBE(App::Umbrella) {}
ENGINE_DESCRIBE(App::Umbrellas) { ENGINE_FIELD(m_Kinds); }
