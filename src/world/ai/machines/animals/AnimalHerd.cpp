#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/PlayerAgent.h"

namespace App {

/// Animals outside a farm: puts a few around itself when the hero first comes near.
class AnimalHerd final : public GameplayObject {
    ENGINE_TYPE(AnimalHerd)
private:
    void OnFrame(float) override {
        const auto hero = gameplayDirector ? gameplayDirector->Player() : nullptr;
        if (!hero || Distance(hero->Position(), Position()) > m_WakeDistance) return;
        SetEnabled(false);
        const auto spawner = gameplayDirector->GetManager<FarmingAnimalsSpawner>();
        for (const std::string& breed : m_Breeds) {
            const engine::Vector3 position = Position() + engine::Random::InsideUnitSphere().Flat() * m_Radius;
            const auto rotation = engine::Quaternion::Euler(0, engine::Random::Range(0.0f, 360.0f), 0);
            StartRunlet(
                spawner->SpawnAnimal(breed, 0, position, rotation, [=, this](const engine::Ref<Animal>& animal) {
                    animal->Spawn(position, rotation, true);
                    m_Animals.Add(animal);
                }));
        }
        StartRunlet(Wander());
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
};

}

ENGINE_DESCRIBE(App::AnimalHerd) {
    ENGINE_FIELD(m_Breeds);
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_WakeDistance);
}
