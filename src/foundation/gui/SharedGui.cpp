/*
 * Switches the elements that screens share on and off without flicker. An item that is switched on
 * reports itself to the SharedGuiManager as dirty; when screens change, the manager switches the
 * dirty ones off, but while deactivation is suspended they just join a queue. An item that the
 * next screen switches on leaves the queue, and DispatchDeactivation hides the rest.
 */
#include "foundation/gui/SharedGui.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/PlatformElement.h"

ENGINE_DESCRIBE(App::AbstractGuiItem) {}
ENGINE_DESCRIBE(App::AnyGuiItem) { ENGINE_FIELD(uiTransform); }
ENGINE_DESCRIBE(App::PlatformGuiItem) { ENGINE_FIELD(m_platformElement); }
ENGINE_DESCRIBE(App::TextGuiItem) { ENGINE_FIELD(textUI); }
ENGINE_DESCRIBE(App::AbstractSharedGui) {}
ENGINE_DESCRIBE(App::SharedGuiManager) {}
ENGINE_DESCRIBE(App::SharedGui) {
// The text of the name becomes the field's name, so renaming an item in the list renames its
// described field too.
#define APP_ITEM(name) type.Field(#name, &SharedGui::name);
    APP_SHARED_ITEMS(APP_ITEM, APP_ITEM)
#undef APP_ITEM
}

namespace App {

AbstractGuiItem::~AbstractGuiItem() {
    // The manager holds plain pointers to items, which would dangle. An item that was never
    // switched has no manager yet and is in no list.
    if (sharedGuiManager) sharedGuiManager->Forget(this);
}

void AbstractGuiItem::SetActive(bool isActive) {
    // The first call reads the real state from the element, so that the comparison below starts
    // from what is visible. GetActiveSelf is virtual and could not be asked in the base
    // constructor.
    if (!initialized) {
        initialized = true;
        active = GetActiveSelf();
        sharedGuiManager = ServiceLocator::Get<SharedGuiManager>();
    }
    // A waiting item is already inactive but still visible, so a repeated false must get through:
    // once the suspension is over, it hides the item at once.
    if (isActive == active && !addedToDeactiveStack) return;
    if (IsEmpty()) {
        active = isActive;
        return;
    }
    if (isActive && !dirty) {
        sharedGuiManager->AddDirtyItem(this);
        dirty = true;
    }
    // Suppose the old screen shows the map: its SetActive(false) queues the map and leaves it
    // visible. If the next screen calls SetActive(true), the map leaves the queue without having
    // been hidden.
    const bool isPostponed = !isActive && sharedGuiManager->DeactivationSuspended();
    if (isPostponed && !addedToDeactiveStack) sharedGuiManager->AddToDeactive(this);
    if (!isPostponed && addedToDeactiveStack) sharedGuiManager->RemoveFromDeactive(this);
    addedToDeactiveStack = isPostponed;
    active = isActive;
    if (!isPostponed) OnSetActive(isActive);
}

void AbstractGuiItem::DispatchDeactivation() {
    addedToDeactiveStack = false;
    OnSetActive(false);
}

void AnyGuiItem::OnSetActive(bool isActive) {
    if (uiTransform) uiTransform->SetActive(isActive);
}
bool AnyGuiItem::GetActiveSelf() const { return uiTransform && uiTransform->IsActiveSelf(); }

void PlatformGuiItem::OnSetActive(bool isActive) {
    if (m_platformElement) m_platformElement->SetActive(isActive);
}
bool PlatformGuiItem::GetActiveSelf() const { return m_platformElement && m_platformElement->IsActive(); }
bool PlatformGuiItem::IsEmpty() const { return !m_platformElement; }
engine::Ref<engine::Sceneling> PlatformGuiItem::Element() const { return m_platformElement->Sceneling(); }

void TextGuiItem::OnSetActive(bool isActive) {
    if (textUI) textUI->Sceneling()->SetActive(isActive);
}
bool TextGuiItem::GetActiveSelf() const { return textUI && textUI->Sceneling()->IsActiveSelf(); }
bool TextGuiItem::IsEmpty() const { return !textUI; }

// Compares with the last text set here, not with what the element shows. The text is kept even
// without an element.
void TextGuiItem::SetText(std::string newText) {
    if (text == newText) return;
    text = std::move(newText);
    if (textUI) textUI->SetText(text);
}

void SharedGuiManager::Initialize(const engine::Ref<AbstractSharedGui>& sharedGui) {
    for (AbstractGuiItem* item : sharedGui->GetAllItems()) item->SetActive(false);
}

void SharedGuiManager::DeativateDirtyItems() {
    // The list is taken out first, so an item switched on during the loop goes into a fresh list
    // and does not disturb this one.
    const engine::List<AbstractGuiItem*> items = std::exchange(dirtyItems, {});
    for (AbstractGuiItem* item : items) {
        // The flag has to fall together with the list entry, or the next SetActive(true) would not
        // report the item again.
        item->ReleaseDirty();
        item->SetActive(false);
    }
}

void SharedGuiManager::DispatchDeactivation() {
    const engine::List<AbstractGuiItem*> items = std::exchange(itemsToDeactivate, {});
    for (AbstractGuiItem* item : items) item->DispatchDeactivation();
}

void SharedGuiManager::Forget(AbstractGuiItem* item) {
    itemsToDeactivate.Remove(item);
    dirtyItems.Remove(item);
}

engine::List<AbstractGuiItem*> SharedGui::GetAllItems() {
#define APP_ITEM(name) &name,
    engine::List<AbstractGuiItem*> items{APP_SHARED_ITEMS(APP_ITEM, APP_ITEM)};
#undef APP_ITEM
    // These two are not hidden at the start and stay as the scene has them.
    items.RemoveAll([&](AbstractGuiItem* item) { return item == &dogsReviveOverView || item == &hintsBarManager; });
    return items;
}

AnyGuiItem& SharedGui::PlayerStatsSnippet() {
    return InputModeProvider::IsMobilePlatform() ? playerStatsSnippet_mobile : playerStatsSnippet_pc;
}
AnyGuiItem& SharedGui::WeaponSnippet() {
    return InputModeProvider::IsMobilePlatform() ? weaponSnippet_mobile : weaponSnippet_pc;
}

}
