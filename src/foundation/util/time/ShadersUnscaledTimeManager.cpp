#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/Component.h"

namespace App {

/// What moves in shaders goes on while the game is paused.
class ShadersUnscaledTimeManager final : public engine::Component {
    ENGINE_TYPE(ShadersUnscaledTimeManager)
private:
    void OnFrame(float) override {
        static const engine::Name s_Name = "_UnscaledTime";
        engine::ShaderValues::Global().SetFloat(s_Name, float(engine::Time::SinceStart()));
    }
};

/// Scenes may carry these two; they do nothing.
class TestDateTimeService final : public engine::Component {
    ENGINE_TYPE(TestDateTimeService)
};
class DebugTimeManager final : public engine::Component {
    ENGINE_TYPE(DebugTimeManager)
};

}

ENGINE_DESCRIBE(App::ShadersUnscaledTimeManager) {}
ENGINE_DESCRIBE(App::TestDateTimeService) {}
ENGINE_DESCRIBE(App::DebugTimeManager) {}
