#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/physics/OBBCalc.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class GameplayDirector;

/// Shows its objects only while the player stands in the box beside it.
class OBBHideObjects final : public engine::Component {
    ENGINE_TYPE(OBBHideObjects)
public:
    static constexpr float TIMER_FREQUENCY = 0.25f; ///< seconds between two looks

    engine::List<engine::Ref<engine::Sceneling>> ObjectsToHide;

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    OBBCalc m_obb;
    DurationTimer m_timer;
    bool m_visible = true;
    engine::Ref<GameplayDirector> m_gameplayDirector;
};

}
