#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/PlayerAgent.h"

namespace App {

/// Animals outside a farm: puts a few around itself when the hero comes near, and others once they are dead and he has
/// been away.
class AnimalHerd final : public GameplayObject {
    ENGINE_TYPE(AnimalHerd)
private:
    void OnInitialize() override {
        ServiceLocator::SubscribeMessage(MessageID::Animal::Died, this, &AnimalHerd::OnAnimalDied);
    }
    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Animal::Died, this, &AnimalHerd::OnAnimalDied);
    }

    void OnFrame(float) override {
        const auto hero = gameplayDirector ? gameplayDirector->Player() : nullptr;
        if (!hero) return;
        if (Distance(hero->Position(), Position()) > m_WakeDistance)
            m_IsWaiting |= m_LoadingCount == 0 && !m_Animals.Find(IsThere);
        else if (std::exchange(m_IsWaiting, false))
            SpawnAnimals();
    }

    void SpawnAnimals() {
        m_Animals.Clear();
        m_LoadingCount = m_Breeds.Count();
        const auto spawner = gameplayDirector->GetManager<FarmingAnimalsSpawner>();
        for (const std::string& breed : m_Breeds) {
            const engine::Vector3 position = Position() + engine::Random::InsideUnitSphere().Flat() * m_Radius;
            const auto rotation = engine::Quaternion::Euler(0, engine::Random::Range(0.0f, 360.0f), 0);
            StartRunlet(
                spawner->SpawnAnimal(breed, 0, position, rotation, [=, this](const engine::Ref<Animal>& animal) {
                    animal->Spawn(position, rotation, true);
                    m_Animals.Add(animal);
                    --m_LoadingCount;
                }));
        }
        m_Wandering.Stop();
        m_Wandering = StartRunlet(Wander());
    }

    /// Some weapons take it away alive.
    static bool IsThere(const engine::Ref<Animal>& animal) { return animal && animal->IsSpawned(); }

    void OnAnimalDied(const engine::Payload&, const engine::Payload& data) {
        const auto animal = data.As<Animal>();
        if (m_Animals.Remove(animal)) animal->Despawn(false);
    }

    /// An animal that has reached its spot stays there: now and then one of them gets another.
    engine::Runlet Wander() {
        while (true) {
            co_await engine::Seconds(engine::Random::Range(10.0f, 20.0f));
            const auto animal = GetRandomElement(m_Animals);
            if (animal && animal->IsAlive()) animal->GetNewRandomSpot();
        }
    }

    engine::List<std::string> m_Breeds;      ///< one animal for each entry
    float m_Radius = 5, m_WakeDistance = 18; ///< metres
    engine::List<engine::Ref<Animal>> m_Animals;
    int m_LoadingCount = 0;  ///< of its animals
    bool m_IsWaiting = true; ///< for the hero
    engine::RunletHandle m_Wandering;
};

}

ENGINE_DESCRIBE(App::AnimalHerd) {
    ENGINE_FIELD(m_Breeds);
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_WakeDistance);
}
