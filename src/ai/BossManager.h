/*
 * Pairs the boss component with the manager that refers to it.
 */
#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class Health;

class BossAgent final : public engine::Component {
    ENGINE_TYPE(BossAgent)
public:
    // Inside the class this method hides the type of the same name, hence the namespace.
    engine::Ref<App::Health> Health() const;
    std::string Name() const;
};

class BossManager final : public GameplayManager {
    ENGINE_TYPE(BossManager)
public:
    engine::Ref<BossAgent> boss; ///< of the fight that runs
};

}
