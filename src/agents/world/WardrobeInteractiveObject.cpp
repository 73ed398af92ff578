/*
 * Registers the wardrobe once its furniture base is initialized. Any action on it sends
 * ClothesShopClicked with the wardrobe itself, whichever action was chosen.
 */
#include "agents/world/WardrobeInteractiveObject.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"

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
