/*
 * Describes the shop zones to the engine, of which only the house room has a field, and records
 * which screen a shop was opened from.
 */
#include "shop/screens/ShopContexts.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "gui/ViewsManager.h"

ENGINE_DESCRIBE(App::AirplaneShoppingZone) {}
ENGINE_DESCRIBE(App::HouseShoppingZone) {}
ENGINE_DESCRIBE(App::FurnitureShoppingZone) {}
ENGINE_DESCRIBE(App::HouseRoomShoppingZone) { ENGINE_FIELD(Room); }
ENGINE_DESCRIBE(App::DogInteractiveShoppingZone) {}
ENGINE_DESCRIBE(App::SelectableClothesKindButton) {}

namespace App {

// Without a views manager or an active view, FromView becomes Unknown, overwriting an earlier
// value.
void ShopViewContext::SetFromView(const engine::Ref<ViewsManager>& views) {
    FromView = views && views->GetActiveView() ? views->GetActiveView()->GetViewType() : PanelType::Unknown;
}
engine::Ref<engine::Object> HouseShoppingZone::Context() const { return engine::NotBuiltYet(); }

}
