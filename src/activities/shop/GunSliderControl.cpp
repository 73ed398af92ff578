#include "activities/shop/GunSliderControl.h"

#include "activities/shop/world/WeaponShopItems.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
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
        const engine::Vector3 target =
            item->Focused ? initialPosition - Sceneling()->Parent()->DirectionToWorld(focusOffset) : initialPosition;
        // Real time: the game stands still behind the shop's screen.
        Sceneling()->SetPosition(
            engine::MoveTowards(Sceneling()->Position(), target, speed * engine::Time::UnscaledDelta()));
    }

    engine::Vector3 focusOffset; ///< subtracted, in the parent's axes
    float speed = 1;             ///< m/s
    engine::Ref<AbstractShopItem> item;
    engine::Vector3 initialPosition;
};

void GunSliderControl::OnObjectCreated() {
    Sceneling()->FindAllInChildren(items);
    if (!items.IsEmpty()) m_FocusedItem = items.First();
}

void GunSliderControl::Focus(int index) {
    m_FocusedItem->Focused = false;
    m_FocusedItem = items[index];
    m_FocusedItem->Focused = true;
    ServiceLocator::SendMessage(MessageID::Shop::ItemFocused, this);
}

void GunSliderControl::Run() {
    if (m_FocusedItem) Focus(m_FocusedItem->Focused ? items.IndexOf(m_FocusedItem) : 0);
}

void GunSliderControl::Stop() {
    if (m_FocusedItem) m_FocusedItem->Focused = false;
}

void GunSliderControl::Move(int direction) {
    if (!m_FocusedItem) return;
    if (const auto sounds = ServiceLocator::Get<ShopSounds>()) sounds->PlayClickSound();
    const int count = items.Count(), unfocused = direction > 0 ? -1 : 0;
    Focus(((m_FocusedItem->Focused ? items.IndexOf(m_FocusedItem) : unfocused) + direction + count) % count);
}

void GunSliderControl::ChangeRow(float up) {
    constexpr float SameRow = 0.06f; // metres
    if (!m_FocusedItem) return;
    const auto placeOf = [](const auto& item) { return item->Sceneling()->Parent()->Position(); };
    const engine::Vector3 from = placeOf(m_FocusedItem);
    int next = -1;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < items.Count(); ++i) {
        const engine::Vector3 way = placeOf(items[i]) - from;
        const float distance = 4 * way.y * up + way.Flat().Length();
        if (way.y * up < SameRow || distance >= least) continue;
        least = distance;
        next = i;
    }
    if (next < 0) return;
    if (const auto sounds = ServiceLocator::Get<ShopSounds>()) sounds->PlayClickSound();
    Focus(next);
}

void GunSliderControl::ChangeKind(int direction) {
    const auto kindOf = [&](int index) {
        const auto gun = items[index].As<GunShopItem>();
        return gun && gun->Settings() ? gun->Settings()->m_WeaponCategory : WeaponCategory::Unknown;
    };
    const int count = items.Count();
    if (!m_FocusedItem) return;
    const int from = items.IndexOf(m_FocusedItem);
    int next = from;
    for (int i = 0; i < count && kindOf(next) == kindOf(from); ++i) next = (next + direction + count) % count;
    while (next > 0 && kindOf(next - 1) == kindOf(next)) --next; // backwards it has come to the end of that kind
    if (const auto sounds = ServiceLocator::Get<ShopSounds>()) sounds->PlayClickSound();
    Focus(next);
}

void GunSliderControl::FocusAffordable(const PlayerSaveEntity& player) {
    int best = -1;
    for (int i = 0; i < items.Count(); ++i) {
        const AbstractShopItem& item = *items[i];
        if (item.IsQuestItem()) return Focus(i);
        if (item.IsBought() || item.IsLocked() || item.Currency() != CurrencyType::GameMoney ||
            item.Price() > player.Score.Value())
            continue;
        if (best < 0 || item.Price() > items[best]->Price()) best = i;
    }
    if (best >= 0) Focus(best);
}

void GunSliderControl::FocusAt(engine::Vector2 screenPoint) {
    const auto camera = ServiceLocator::GetCamera();
    if (!camera || !m_FocusedItem) return;
    int next = -1;
    float least = 0.2f * engine::Canvas::ScreenSize().y; // pixels; beside an item there is only the wall
    for (int i = 0; i < items.Count(); ++i) {
        const engine::Vector3 seen = camera->WorldToScreen(items[i]->Sceneling()->Position());
        const float distance = (engine::Vector2{seen.x, seen.y} - screenPoint).Length();
        if (seen.z <= 0 || distance >= least) continue;
        least = distance;
        next = i;
    }
    if (next < 0) return;
    if (const auto sounds = ServiceLocator::Get<ShopSounds>()) sounds->PlayClickSound();
    Focus(next);
}

engine::Vector3 GunSliderControl::GetTargetCameraPosition() const {
    return (m_FocusedItem ? m_FocusedItem->Sceneling()->Parent() : Sceneling())->Position() -
           Sceneling()->DirectionToWorld(cameraOffset);
}

engine::Quaternion GunSliderControl::GetTargetCameraRotation() const {
    return engine::Quaternion::Look(Sceneling()->DirectionToWorld(cameraOffset));
}

void GunSliderControl::ActivateHighlight(bool isActive, std::string_view id) {
    for (const auto& item : items) {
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
