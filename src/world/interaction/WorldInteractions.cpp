/*
 * Describes the ship shop's water and defines an object whose use is only a message. The message's
 * name is stored as text and made into an engine name at each use, with the object as sender.
 */
#include "world/interaction/WorldInteractions.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"

namespace App {

/// Sends a message when the player uses it.
class MessageInteractiveObject final : public InteractiveObject {
    ENGINE_TYPE(MessageInteractiveObject)
    void OnInitialized() override { Register(); }
    void OnExecuteAction(const InteractiveAction&) override {
        ServiceLocator::SendMessage(engine::Name(messageID), this);
    }

    std::string messageID;
};

}

ENGINE_DESCRIBE(App::WaterShopTrigger) { ENGINE_FIELD(AssignedWater); }
ENGINE_DESCRIBE(App::MessageInteractiveObject) { ENGINE_FIELD(messageID); }
