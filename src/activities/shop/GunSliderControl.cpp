/*
 * Runs a shop's shelf. The carousel gathers the items below it once at creation, remembers one of
 * them, and announces each change of focus with a message. Its only link to the sliding motion is
 * the item's Focused flag, which a component beside the item reads every frame. Run sets the flag,
 * Move passes it on and Stop clears it, but the remembered item stays, so the camera getters still
 * have a target.
 */
#include "activities/shop/GunSliderControl.h"

#include "activities/shop/world/WeaponShopItems.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/sound/ShopSounds.h"
#include "world/rendering/HighlightMaterials.h"

namespace App {

/// Slides the item beside it out of its rack while it has the focus.
class FocusedGunShopItem final : public engine::Component {
    ENGINE_TYPE(FocusedGunShopItem)
private:
    void OnObjectCreated() override {
        item = FindComponent<AbstractShopItem>();
        initialPosition = Sceneling()->Position();
    }

    void OnFrame(float) override {
        // With an unrotated parent and a focusOffset of (0, 0, 0.2), the focused item heads for a
        // place 0.2 lower on z than where it started.
        const engine::Vector3 target =
            item->Focused ? initialPosition - Sceneling()->Parent()->DirectionToWorld(focusOffset) : initialPosition;
        const engine::Vector3 place = Sceneling()->Position();
        if (Distance(place, target) < 1e-4f) return; // mostly: there are as many as guns in the city's shops
        // Real time: the game stands still behind the shop's screen.
        Sceneling()->SetPosition(engine::MoveTowards(place, target, speed * engine::Time::UnscaledDelta()));
    }

    engine::Vector3 focusOffset; ///< subtracted, in the parent's axes
    float speed = 1;             ///< m/s
    engine::Ref<AbstractShopItem> item;
    // Taken once at creation. An item that something else moves later slides back to this place.
    engine::Vector3 initialPosition;
};

void GunSliderControl::OnObjectCreated() {
    Sceneling()->FindAllInChildren(items);
    // Remembered but not flagged as focused; that waits for Run or Move. An empty shelf leaves
    // this null, which Run, Stop and Move check before they go on.
    if (!items.IsEmpty()) m_FocusedItem = items.First();
}

// Needs a remembered item and an index within the list. The old flag is cleared before the new one
// is set, because both may be the same item, which would otherwise end up without focus.
void GunSliderControl::Focus(int index) {
    m_FocusedItem->Focused = false;
    m_FocusedItem = items[index];
    m_FocusedItem->Focused = true;
    ServiceLocator::SendMessage(MessageID::Shop::ItemFocused, this);
}

void GunSliderControl::Run() {
    // An item that already has the focus is focused again, so that ItemFocused is sent on every
    // opening. After Stop no flag is set, and the shelf starts over at index 0.
    if (m_FocusedItem) Focus(m_FocusedItem->Focused ? items.IndexOf(m_FocusedItem) : 0);
}

void GunSliderControl::Stop() {
    if (m_FocusedItem) m_FocusedItem->Focused = false;
}

void GunSliderControl::Move(int direction) {
    if (!m_FocusedItem) return;
    if (const auto sounds = ServiceLocator::Get<ShopSounds>()) sounds->PlayClickSound();
    // Without a focus, a step right must land on the first item and a step left on the last. With
    // 5 items, right gives (-1 + 1 + 5) % 5 = 0 and left gives (0 - 1 + 5) % 5 = 4. Adding count
    // keeps the left operand from going negative, as % would keep the sign.
    const int count = items.Count(), unfocused = direction > 0 ? -1 : 0;
    Focus(((m_FocusedItem->Focused ? items.IndexOf(m_FocusedItem) : unfocused) + direction + count) % count);
}

engine::Vector3 GunSliderControl::GetTargetCameraPosition() const {
    // Measured from the item's parent, which stays put while the item slides out, so the camera
    // does not drift along with it.
    return (m_FocusedItem ? m_FocusedItem->Sceneling()->Parent() : Sceneling())->Position() -
           Sceneling()->DirectionToWorld(cameraOffset);
}

engine::Quaternion GunSliderControl::GetTargetCameraRotation() const {
    return engine::Quaternion::Look(Sceneling()->DirectionToWorld(cameraOffset));
}

void GunSliderControl::ActivateHighlight(bool isActive, std::string_view id) {
    for (const auto& item : items) {
        // Null for goods that are not guns. They take the other branch, as does every item when
        // isActive is false, and lose any highlight they have.
        const auto gun = item.As<GunShopItem>();
        if (isActive && gun && gun->ItemID() == id) {
            item->Sceneling()->FindOrAdd<HighlightMaterials>()->SetEnabled(true);
        } else if (const auto highlight = item->FindComponent<HighlightMaterials>()) {
            highlight->SetEnabled(false);
            highlight->Destroy();
        }
    }
}

}

ENGINE_DESCRIBE(App::GunSliderControl) { ENGINE_FIELD(cameraOffset); }
ENGINE_DESCRIBE(App::SkateSliderControl) {}
ENGINE_DESCRIBE(App::FocusedGunShopItem) {
    ENGINE_FIELD(focusOffset);
    ENGINE_FIELD(speed);
}
