/*
 * Runs one hint: it binds an action, shows the key for the device in use and fades the hint in and
 * out. Register hands the hint to InputHelperManager, which calls Initialize and later Refresh
 * whenever the controller changes. The ways of binding end in Bind, which stores the action and
 * asks the manager for a Refresh, as the manager knows the controller and the gamepad's name.
 * Separately from that, OnFrame moves the current alpha towards the target.
 */
#include "foundation/input/hints/InputHelper.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputActionInfo.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::InputHelperIcon) {
    using App::InputHelperIcon;
    ENGINE_FIELD(m_ParentRect);
    ENGINE_FIELD(m_IconImage);
    ENGINE_FIELD(m_KeyImage);
    ENGINE_FIELD(m_KeyText);
}
ENGINE_DESCRIBE(App::InputHelper) {
    ENGINE_FIELD(inputActionName);
    ENGINE_FIELD(m_ShowAlternativeIcon);
    ENGINE_FIELD(m_PrimaryIcon);
    ENGINE_FIELD(m_SecondaryIcon);
    ENGINE_FIELD(m_ActionName);
    ENGINE_FIELD(m_PlusText);
    ENGINE_FIELD(m_DoubleText);
    ENGINE_FIELD(m_dontChangeHeight);
}

namespace App {

using engine::Ref;
using engine::Vector2;

static void Show(const Ref<engine::Graphic>& element, bool isShown) {
    if (element) element->Sceneling()->SetActive(isShown);
}

// --- Binding

void InputHelper::Initialize(const Ref<InputHelperManager>& manager) {
    m_isRegistered = true;
    m_input = ServiceLocator::GetInput();
    m_inputHelperManager = manager;
    m_uiElements.Clear();
    Sceneling()->FindAllInChildren(m_uiElements, true);
    // Read before the bind below, whose refresh may resize the place for a key cap; RefreshIcon
    // goes back to this size each time.
    if (m_PrimaryIcon.m_ParentRect) m_savedSizeDelta = m_PrimaryIcon.m_ParentRect->SizeDelta();
    ShowAlpha(currentAlpha);
    if (!inputActionName.empty()) BindActionFromName();
}

void InputHelper::Register() {
    if (m_isRegistered) return;
    if (const auto manager = ServiceLocator::Get<InputHelperManager>()) manager->RegisterElement(this);
}

void InputHelper::BindActionFromName() {
    const Ref<IInputAction> action = m_input ? m_input->GetActionByName(inputActionName) : nullptr;
    const auto info = action ? action->GetInfo() : nullptr;
    if (!info) engine::Raise(inputActionName + " doesn't exist in Input Action definitions!");
    // The empty custom text drops one given earlier, so the action's own localized name shows.
    Bind(action, info->localizedNameID, {});
}

void InputHelper::SetInputActionName(std::string name) {
    inputActionName = std::move(name);
    // A hint not yet registered needs no bind here, because Initialize binds a name that is not
    // empty.
    if (m_isRegistered)
        BindActionFromName();
    else
        Register();
}

void InputHelper::BindAction(const Ref<IInputAction>& action, int textID) {
    // Clearing the name keeps Initialize, which Register may lead to, from binding the old action
    // first; Bind then sets the name anew.
    inputActionName.clear();
    Register();
    Bind(action, textID, {});
}

void InputHelper::BindAction(const Ref<IInputAction>& action, const std::string& customText) {
    inputActionName.clear();
    Register();
    // The text id stays as it was, so ChangeHintText with an empty text can fall back to it.
    Bind(action, m_textLocalizedID, customText);
}

void InputHelper::Bind(const Ref<IInputAction>& action, int textID, const std::string& customText) {
    inputActionName = action->GetName();
    m_inputActionDefinition = action;
    m_textLocalizedID = textID;
    m_customText = customText;
    m_actionBinded = true;
    if (m_inputHelperManager) m_inputHelperManager->RefreshElement(this);
}

void InputHelper::ChangeHintText(const std::string& text) {
    m_customText = text;
    if (m_ActionName)
        m_ActionName->SetText(text.empty() ? LocalizationManager::GetLocalizedText(m_textLocalizedID) : text);
}

// --- What it shows

void InputHelper::Refresh(ControllerType controller, const std::string& gamepadName) {
    if (!m_actionBinded || !m_inputActionDefinition) return;
    const auto info = m_inputActionDefinition->GetInfo();
    if (m_SecondaryIcon.m_ParentRect) m_SecondaryIcon.m_ParentRect->Sceneling()->SetActive(false);
    Show(m_PlusText, false);
    Show(m_DoubleText, info && info->doublePressInfo);
    const bool isCombined = RefreshIcon(RenderButton::Primary, controller, gamepadName);
    // A combination already fills the secondary icon, so the alternative key gives way to it.
    if (m_ShowAlternativeIcon && !isCombined) RefreshIcon(RenderButton::Alternative, controller, gamepadName);
}

// Primary and Combination read the action's first mapping, Alternative the second; an index beyond
// the list yields no item and leaves the place without a picture. With ControllerType::None the
// place is only reset and nothing is looked up.
bool InputHelper::RefreshIcon(RenderButton button, ControllerType controller, const std::string& gamepadName) {
    const InputHelperIcon& icon = button == RenderButton::Primary ? m_PrimaryIcon : m_SecondaryIcon;
    if (!icon.m_KeyText || !icon.m_KeyImage || !icon.m_IconImage) return false;
    if (m_ActionName)
        m_ActionName->SetText(m_customText.empty() ? LocalizationManager::GetLocalizedText(m_textLocalizedID)
                                                   : m_customText);
    icon.m_IconImage->SetSprite({});
    icon.m_IconImage->SetKeepAspect(true);
    icon.m_KeyText->SetText({});
    Show(icon.m_KeyImage, false);
    Show(icon.m_IconImage, false);
    if (icon.m_ParentRect) {
        icon.m_ParentRect->Sceneling()->SetActive(true);
        icon.m_ParentRect->SetSizeDelta(m_savedSizeDelta);
    }

    const auto info = m_inputActionDefinition->GetInfo();
    const int index = button == RenderButton::Alternative ? 1 : 0;
    const auto itemOf = [&](const engine::List<InputItemInfo>* items) {
        return items && index < items->Count() ? &(*items)[index] : nullptr;
    };
    if (controller == ControllerType::KeyboardMouse)
        ShowKeyboard(icon, itemOf(info ? &info->keyboardMapping : nullptr));
    if (controller != ControllerType::Gamepad) return false;
    const InputItemInfo* item = itemOf(info ? info->gamepadMappings.Find(gamepadName) : nullptr);
    if (!item) return false;
    // For a trigger held together with a button, the primary pass calls itself once for the
    // secondary icon, which shows the first of combinationItems, and then goes on to show its own
    // item. The inner pass is not Primary, so the recursion ends there.
    const bool isCombined = button == RenderButton::Primary && !item->combinationItems.IsEmpty();
    if (button == RenderButton::Combination) item = &item->combinationItems.First();
    if (isCombined) {
        RefreshIcon(RenderButton::Combination, controller, gamepadName);
        Show(m_PlusText, true);
    }
    icon.m_IconImage->SetSprite(item->isInverted ? item->iconInvert : item->icon);
    Show(icon.m_IconImage, bool(icon.m_IconImage->GetSprite()));
    return isCombined;
}

void InputHelper::ShowKeyboard(const InputHelperIcon& icon, const InputItemInfo* item) const {
    // With m_dontChangeHeight only the width changes: a place of 40 by 50 becomes 30 by 50, and a
    // custom size of 80 by 30 makes it 80 by 50.
    const auto resize = [&](Vector2 size) {
        if (icon.m_ParentRect)
            icon.m_ParentRect->SetSizeDelta({size.x, m_dontChangeHeight ? icon.m_ParentRect->SizeDelta().y : size.y});
    };
    resize(DEFAULT_SIZE_DELTA);
    if (!item) return;
    // A customization with an axis is compared by axis, one without by key.
    const InputHelperPC_Customization* custom =
        m_inputHelperManager->Customizations().Find([&](const InputHelperPC_Customization& other) {
            return other.Axis.empty() ? other.CompareKey(item->key) : other.CompareAxis(item->axis);
        });
    if (custom && custom->UseCustomSize) resize({custom->CustomWidth, custom->CustomHeight});
    // The action's own picture comes first, then a custom one; with neither, the key cap appears
    // with the custom text or the key's name.
    engine::Held<engine::Sprite> sprite = item->icon;
    if (!sprite && custom && custom->UseCustomIcon) sprite = custom->CustomIcon;
    icon.m_IconImage->SetSprite(sprite);
    Show(icon.m_IconImage, bool(sprite));
    Show(icon.m_KeyImage, !sprite);
    if (!sprite)
        icon.m_KeyText->SetText(custom && !custom->CustomKeyText.empty() ? custom->CustomKeyText
                                                                         : engine::EnumText(item->key));
}

// --- Fading

void InputHelper::OnObjectEnabled() {
    Register();
    if (m_inputHelperManager) m_inputHelperManager->RefreshElement(this);
    ShowAlpha(0);
    targetAlpha = 1;
}

/// A hint that stands in its scene's file is created before that scene's input is in use.
void InputHelper::OnFirstFrame() {
    // If another input is in use by now, the registration is out of date; clearing the flag lets
    // Register go through again.
    if (m_isRegistered && m_input == ServiceLocator::GetInput()) return;
    m_isRegistered = false;
    OnObjectEnabled();
}

void InputHelper::OnFrame(float) {
    if (currentAlpha == targetAlpha) return;
    // At 2 per second a full fade takes half a second; a frame of 0.1 seconds moves alpha by 0.2.
    // Unscaled time keeps the fade independent of the game's time scale.
    ShowAlpha(engine::MoveTowards(currentAlpha, targetAlpha, 2 * engine::Time::UnscaledDelta()));
    // Once faded out, the object switches itself off and has to be activated again to return.
    if (currentAlpha <= 0) Sceneling()->SetActive(false);
}

void InputHelper::ShowAlpha(float alpha) {
    currentAlpha = alpha;
    for (const Ref<engine::Graphic>& element : m_uiElements)
        if (element) element->SetAlpha(alpha);
}

}
