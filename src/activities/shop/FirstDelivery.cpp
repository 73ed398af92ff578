/*
 * Tells whether the delivery of an owned vehicle is still free, and records its use as an id among
 * the one-time donation items.
 */
#include "activities/shop/FirstDelivery.h"
#include "activities/shop/OwnedItemsManager.h"
#include "foundation/app/gameplay/GameplayDirector.h"

namespace App {

// The prefix keeps deliveries apart from the gifts in the same list: "van" is stored as
// "Delivery.van".
static std::string KeyOf(const std::string& vehicleID) { return "Delivery." + vehicleID; }

bool FirstDelivery::IsFree(const engine::Ref<GameplayDirector>& director, const std::string& vehicleID) {
    const auto owned = director ? director->GetManager<OwnedItemsManager>() : nullptr;
    return owned && owned->OwnsVehicle(vehicleID) && !owned->OneTimeDonationItemsManager.Contains(KeyOf(vehicleID));
}

void FirstDelivery::Use(const engine::Ref<GameplayDirector>& director, const std::string& vehicleID) {
    // IsFree is true only with a director and a manager, so the next line needs no checks of its
    // own, and a second use adds nothing.
    if (IsFree(director, vehicleID))
        director->GetManager<OwnedItemsManager>()->OneTimeDonationItemsManager.Add(KeyOf(vehicleID));
}

}
