/*
 * Passes the platform's low-memory signal on as a `LowMemoryWarning` message, with this component
 * as an argument; the handler is added when the object is created.
 */
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

namespace App {

/// Reports that the device runs out of memory.
class Services final : public engine::Component {
    ENGINE_TYPE(Services)
private:
    void OnObjectCreated() override {
        engine::Platform::LowMemory().Add(
            this, [this] { ServiceLocator::SendMessage(MessageID::Game::LowMemoryWarning, this); });
    }
};

}

ENGINE_DESCRIBE(App::Services) {}
