/*
 * Registers the wardrobe after its furniture base is set up, and turns its use into a message. The
 * wardrobe sends itself, and as it is also the shopping context, it carries the shop's settings
 * along.
 */
#include "world/interaction/WardrobeInteractiveObject.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/clothes/DressStand.h"

ENGINE_DESCRIBE(App::WardrobeInteractiveObject) { ENGINE_FIELD(DressStand); }

namespace App {

void WardrobeInteractiveObject::OnInitialized() {
    FurnitureInteractiveObject::OnInitialized();
    Register();
}

void WardrobeInteractiveObject::OnExecuteAction(const InteractiveAction&) {
    ServiceLocator::SendMessage(MessageID::InputSignal::ClothesShopClicked, this);
}

}
