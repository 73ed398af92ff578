#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Text;
}

namespace App {

/// Counts reported events on the screen while they keep happening.
class DebugSensor final : public engine::Component {
    ENGINE_TYPE(DebugSensor)
public:
    /// One more, seen for so many seconds from now.
    static void Show(float duration);

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    static engine::Ref<DebugSensor> instance; ///< the last one made
    engine::Ref<engine::Text> text;
    DurationTimer markTimer;
    int count = 0;
};

/// Log lines that tools may want; the game itself writes none.
struct Dbg {
    static void LogActive(const engine::Ref<engine::Sceneling>&, std::string_view) {}
    static void LogActive(const engine::Ref<engine::Sceneling>&, const engine::Ref<engine::Sceneling>&,
                          std::string_view) {}
};

}
