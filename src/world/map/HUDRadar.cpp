/*
 * Turns register and unregister messages into markers on the HUD and keeps them over their owners.
 * The sender of a message is the owner; it gets a pooled marker of the same template, or else a
 * new instance. The late frame first returns markers whose owner is gone, then either hides the
 * rest, while a view other than gameplay is active, or projects them onto the screen. Showing
 * takes a marker from cachedItems into activeItems and returning moves it back, so the two lists
 * must be changed together.
 */
#include "world/map/HUDRadar.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"

ENGINE_DESCRIBE(App::HUDRadar) {}

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

void HUDRadar::Initialize() {
    ServiceLocator::SubscribeMessage(MessageID::GUI::RadarItemRegistered, this, &HUDRadar::OnRadarItemRegistered);
    ServiceLocator::SubscribeMessage(MessageID::GUI::RadarItemUnregistered, this, &HUDRadar::OnRadarItemUnregistered);
}

/// Markers do not cover the interface.
void HUDRadar::OnFirstFrame() { Sceneling()->SetSiblingIndex(0); }

void HUDRadar::OnRadarItemRegistered(const Payload& sender, const Payload&) {
    ShowRadarItem(sender.As<IHUDRadarItem>());
}

void HUDRadar::OnRadarItemUnregistered(const Payload& sender, const Payload&) {
    HideRadarItem(sender.As<IHUDRadarItem>());
}

void HUDRadar::ShowRadarItem(const Ref<IHUDRadarItem>& owner) {
    // A repeated registration ends here, so an owner does not get a second marker.
    if (!owner || GetActiveItem(owner)) return;
    const Ref<HUDRadarItem> item = GetOrCreateRadarItem(owner);
    if (!item) return;
    item->Owner = owner;
    // Set on each showing, because a pooled marker still has the scale of its last owner.
    item->Sceneling()->SetLocalScale(Vector3::One * owner->Scale());
    activeItems.Add(item);
    item->Show();
}

void HUDRadar::HideRadarItem(const Ref<IHUDRadarItem>& owner) {
    if (const Ref<HUDRadarItem> item = GetActiveItem(owner)) ReturnToCache(item);
}

Ref<HUDRadarItem> HUDRadar::GetActiveItem(const Ref<IHUDRadarItem>& owner) const {
    for (const auto& item : activeItems)
        if (item && item->Owner == owner) return item;
    return {};
}

Ref<HUDRadarItem> HUDRadar::GetOrCreateRadarItem(const Ref<IHUDRadarItem>& owner) {
    const auto blueprint = owner->Blueprint();
    if (!blueprint) return {};
    const int index = GetIndexOfCachedItem(blueprint);
    if (index < 0) return CreateRadarItem(blueprint);
    const Ref<HUDRadarItem> item = cachedItems[index];
    // Without the removal the same marker could be handed to a second owner.
    cachedItems.RemoveAt(index);
    return item;
}

Ref<HUDRadarItem> HUDRadar::CreateRadarItem(const engine::Held<engine::Blueprint>& blueprint) {
    const auto item = blueprint->Instantiate(Sceneling())->FindComponent<HUDRadarItem>();
    item->Initialize(blueprint);
    item->Sceneling()->SetActive(false);
    return item;
}

int HUDRadar::GetIndexOfCachedItem(const engine::Held<engine::Blueprint>& blueprint) const {
    for (int i = 0; i < cachedItems.Count(); ++i)
        if (cachedItems[i]->Blueprint == blueprint) return i;
    return -1;
}

// The marker is taken by value: OnLateFrame passes an element of activeItems, and a reference to
// it would not outlast the removal below.
void HUDRadar::ReturnToCache(Ref<HUDRadarItem> item) {
    item->Hide();
    item->Owner = {};
    activeItems.Remove(item);
    cachedItems.Add(item);
}

void HUDRadar::OnLateFrame(float deltaTime) {
    if (activeItems.IsEmpty()) return;
    if (!m_Camera) m_Camera = ServiceLocator::GetCamera();
    if (!m_Camera) return;
    // Runs backwards because ReturnToCache removes the element; those that move down into its
    // place have been checked already.
    for (int i = activeItems.Count(); i-- > 0;)
        if (!activeItems[i]->Owner) ReturnToCache(activeItems[i]); // destroyed without withdrawing
    const auto views = ServiceLocator::Get<ViewsManager>(false);
    if (const auto view = views ? views->GetActiveView() : nullptr; view && !view->IsGameplayView()) {
        for (const Ref<HUDRadarItem>& item : activeItems) item->SetAlpha(0); // in a shop they would lie on the goods
        return;
    }
    // Both directions are flattened, so a difference in height does not add to the angle.
    const Vector3 eye = m_Camera->Sceneling()->Position(), forward = m_Camera->Sceneling()->Forward().Flat();
    for (const Ref<HUDRadarItem>& item : activeItems)
        UpdateItem(*item, deltaTime, engine::Angle(forward, (item->Owner->Target()->Position() - eye).Flat()));
}

void HUDRadar::UpdateItem(HUDRadarItem& item, float deltaTime, float angle) const {
    const Vector3 point = CalculateScreenPosition(item);
    item.Sceneling()->SetPosition({point.x, point.y, 0});
    // The marker's own update may set its alpha, so the test for points behind the camera has to
    // follow it.
    item.UpdateControl(deltaTime, angle);
    if (point.z <= 0) item.SetAlpha(0); // behind the camera the projection is mirrored
}

Vector3 HUDRadar::CalculateScreenPosition(const HUDRadarItem& item) const {
    return m_Camera->WorldToScreen(item.Owner->HUDPosition());
}

Vector3 HUDRadar::GetCenterPosition(Vector3 point, engine::Vector2 size, engine::Vector2 pivot) {
    // A size of {100, 40} with pivot {0, 0} shifts the point by {50, 20}; a centred pivot shifts
    // it by nothing.
    const engine::Vector2 shift = (PIVOT_CENTER - pivot) * size;
    return point + Vector3{shift.x, shift.y, 0};
}

}
