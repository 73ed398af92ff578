/*
 * Shows, hides and moves scene elements to suit the device in use. An element registers with its
 * manager, which settles it at once and goes through its list again whenever InputHelperManager
 * reports another controller. Both managers decide through IsInUse, which reads the platform and
 * the gamepad state at the time of the call.
 */
#include "foundation/input/hints/ControllerElements.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/input/hints/RepositionElements.h"

ENGINE_DESCRIBE(App::ControllerElement) { ENGINE_FIELD(controllers); }
ENGINE_DESCRIBE(App::ControllerElementsManager) {}
ENGINE_DESCRIBE(App::ControllerVisibilityManager) {}
ENGINE_DESCRIBE(App::ControllerRepositionManager) {}

namespace App {

using engine::Ref;

bool ControllerElementsManager::IsInUse(const engine::List<ControllerType>& controllers) {
    // One match is enough, and an empty list matches nothing. None asks for the platform alone:
    // {None, Gamepad} holds on a mobile platform even while a gamepad is used, but elsewhere only
    // with the gamepad.
    return std::ranges::any_of(controllers, [](ControllerType type) {
        return type == ControllerType::None ? InputModeProvider::IsMobilePlatform()
                                            : (type == ControllerType::Gamepad) == InputHelperManager::IsGamepad();
    });
}

void ControllerElementsManager::OnObjectCreated() {
    // Without this service, elements are settled when they register but hear of no later change.
    if (const auto helper = ServiceLocator::Get<InputHelperManager>())
        helper->OnControllerChanged().AddUnique(this, &ControllerElementsManager::RefreshElements);
}

// --- Seen and unseen

void ControllerElement::Register() {
    if (const auto manager = ManagerFor<ControllerVisibilityManager>(*this)) manager->RegisterElement(this);
}

void ControllerVisibilityManager::RegisterElement(const Ref<ControllerElement>& element) {
    m_elements.Add(element);
    RefreshElement(element);
}

void ControllerVisibilityManager::RefreshElements() {
    // Empty references go first, because RefreshElement uses an element without a check.
    m_elements.RemoveAll([](const Ref<ControllerElement>& element) { return !element; });
    for (int i = 0; i < m_elements.Count(); ++i) RefreshElement(m_elements[i]);
}

// --- Here and there

void ControllerRepositionManager::RegisterElement(const Ref<ControllerRepositionElement>& element) {
    m_elements.Add(element);
    RefreshElement(element);
}

void ControllerRepositionManager::RefreshElement(const Ref<ControllerRepositionElement>& element) {
    // Changing to a controller that is not listed has to undo the move, hence the second branch.
    if (IsInUse(element->Controllers()))
        element->Reposition();
    else
        element->ResetPosition();
}

void ControllerRepositionManager::RefreshElements() {
    m_elements.RemoveAll([](const Ref<ControllerRepositionElement>& element) { return !element; });
    for (int i = 0; i < m_elements.Count(); ++i) RefreshElement(m_elements[i]);
}

}
