#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "player/PlayerController.h"

namespace App {

/// Stands in for something while a scene is being made; players never see it.
class Maquette final : public engine::Component {
    ENGINE_TYPE(Maquette)
private:
    void OnObjectCreated() override { Sceneling()->SetActive(false); }
};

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
