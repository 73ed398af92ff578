#include "agents/world/Maquette.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "player/PlayerController.h"

namespace App {

/// A boss's beam comes from here.
class AbilityBossBeam final : public engine::Component {
    ENGINE_TYPE(AbilityBossBeam)
};

namespace World {

/// In scenes where the hero only stands by.
class PlayerControlDeactivator final : public engine::Component {
    ENGINE_TYPE(PlayerControlDeactivator)
private:
    void OnObjectCreated() override {
        if (const auto controller = ServiceLocator::Get<PlayerController>()) controller->controlled = false;
    }
};

}

}

ENGINE_DESCRIBE(App::Maquette) {}
ENGINE_DESCRIBE(App::AbilityBossBeam) {}
ENGINE_DESCRIBE(App::World::PlayerControlDeactivator) {}
