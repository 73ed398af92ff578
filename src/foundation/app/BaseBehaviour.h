#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The thinnest base of managers, gameplay objects, agents and their parts.
class BaseBehaviour : public engine::Component {
    ENGINE_TYPE(BaseBehaviour)
public:
    engine::Vector3 Position() const { return Sceneling()->Position(); }
    void SetPosition(engine::Vector3 position) { Sceneling()->SetPosition(position); }
    void SetActive(bool isActive) { Sceneling()->SetActive(isActive); }
};

}
