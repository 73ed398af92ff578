#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// A trigger that throws up whatever enters it.
class DemoPad final : public Component {
    ENGINE_TYPE(DemoPad)
private:
    void OnTriggerEnter(const Ref<Collider>& other) override;
    float m_Speed = 6; ///< metres per second
};

}
