#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Marks an authoring placeholder; players never see it.
class Maquette final : public engine::Component {
    ENGINE_TYPE(Maquette)
private:
    void OnObjectCreated() override { Sceneling()->SetActive(false); }
};

}
