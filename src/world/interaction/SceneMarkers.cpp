#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/interaction/Maquette.h"
#include "world/player/PlayerController.h"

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
