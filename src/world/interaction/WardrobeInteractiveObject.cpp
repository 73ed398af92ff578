#include "world/interaction/WardrobeInteractiveObject.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::WardrobeInteractiveObject) {}

namespace App {

void WardrobeInteractiveObject::OnInitialized() {
    FurnitureInteractiveObject::OnInitialized();
    Register();
}

void WardrobeInteractiveObject::OnExecuteAction(const InteractiveAction&) {
    ServiceLocator::SendMessage(MessageID::InputSignal::ClothesShopClicked, this);
}

}
