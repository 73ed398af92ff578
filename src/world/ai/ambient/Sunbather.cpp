#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/DayNightProvider.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"
#include "world/weather/WeatherManager.h"

namespace App {

using engine::Ref;

/// Somebody who lies on a lounger by day and in dry weather. From some way off he is a still shape, which costs hardly
/// anything; when the hero comes, a real person takes his place, in the same clothes and pose.
class Sunbather final : public StreetActivityPoint {
    ENGINE_TYPE(Sunbather)
public:
    bool IsForNewcomers() const override { return false; }
    bool IsSeat() const override { return true; }

private:
    static constexpr float Interval = 0.3f;                 ///< seconds
    static constexpr float Near = 22, Far = 29, Gone = 110; ///< metres from the hero

    void OnFirstFrame() override {
        m_Director = ServiceLocator::Get<GameplayDirector>(false);
        Show(false);
        m_Timer.Run(Interval * float(Sceneling()->Id() % 8) / 8);
    }
    void OnFrame(float) override {
        const auto hero = m_Director ? m_Director->Player() : nullptr;
        if (!hero || !m_Timer.Done()) return;
        m_Timer.Run(Interval);
        const float distance = Distance(hero->Position(), Position());
        if (m_Person) return Watch(distance);
        m_HasLeft &= distance < Gone;
        const bool isOut = !m_HasLeft && IsFineDay(), isFirst = !std::exchange(m_HasLooked, true);
        if (isOut != m_IsShown && (isFirst || !IsInPlainView(m_Director, Position(), 1, Gone))) Show(isOut);
        if (m_IsShown && distance < Near) WakeUp();
    }

    /// Until he goes, or the hero does.
    void Watch(float distance) {
        if (!m_Person->IsSpawned() || !IsAssigned()) {
            m_HasLeft = true;
            m_Person = {};
        } else if (distance > Far) {
            m_Director->GetManager<HumanSpawner>()->Despawn(std::exchange(m_Person, {}), false);
            Show(true);
        } else if (!IsFineDay()) {
            m_Person->AICharacterController()->ResetToDefaultBehaviour();
        }
    }

    void WakeUp() {
        static const engine::Name StreetAct("StreetAct"), Lying("Sunbathe");
        const auto spawner = m_Director->GetManager<HumanSpawner>();
        const auto activities = m_Director->GetManager<AIActivityManager>();
        if (!spawner || !activities || !spawner->CanSpawn()) return;
        const auto person = spawner->SpawnFree(m_PersonID, Position(), Sceneling()->Rotation());
        if (!person) return; // the others who look like him are awake
        if (!activities->AssignActivityPoint(this, person)) return spawner->Despawn(person, false);
        person->Animator()->SetInteger(StreetAct, int(StreetAct::Sunbathe));
        person->Animator()->Play(Lying, 0);
        m_Person = person;
        Show(false);
    }

    void Show(bool isShown) {
        m_IsShown = isShown;
        if (const auto shape = FindInChildren<engine::Renderer>()) shape->SetEnabled(isShown);
    }

    bool IsFineDay() {
        if (!m_Weather)
            m_Weather = ServiceLocator::Get<Weathers::WeatherManager>(false); // remembers that there is none
        const auto light = m_Director->GetManager<DayNightProvider>();
        return !(m_Weather && m_Weather->IsRaining()) && (!light || light->IsDay());
    }

    std::string m_PersonID; ///< in `EnemySettings`
    Ref<GameplayDirector> m_Director;
    Ref<Weathers::WeatherManager> m_Weather;
    Ref<EnemyAgent> m_Person;
    DurationTimer m_Timer;
    bool m_IsShown = false, m_HasLooked = false;
    bool m_HasLeft = false; ///< until the hero is far away
};

}

ENGINE_DESCRIBE(App::Sunbather) { ENGINE_FIELD(m_PersonID); }
