/*
 * Passes the current platform group to managers, which hide, move or restyle the elements
 * registered with them. A control sends the group through SetGroup; an element that registers
 * earlier makes its manager ask for the group itself, so either order works. Apply then learns
 * whether the element's groups name the current one.
 */
#include "foundation/input/hints/PlatformManagers.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/PlatformChangeMaterialElement.h"
#include "foundation/input/hints/PlatformElement.h"
#include "foundation/input/hints/RepositionElements.h"

ENGINE_DESCRIBE(App::PlatformVisibilityManager) {}
ENGINE_DESCRIBE(App::PlatformRepositionManager) {}
ENGINE_DESCRIBE(App::PlatformChangeMaterialManager) {}
ENGINE_DESCRIBE(App::AbstractPlatformVisibilityControl) {}
ENGINE_DESCRIBE(App::PlatformVisibilityControl) {}
ENGINE_DESCRIBE(App::PlatformRepositionControl) {}
ENGINE_DESCRIBE(App::PlatformMaterialChangeControl) {}

namespace App {

std::string CurrentPlatformGroup() {
    const auto provider = ServiceLocator::Get<InputModeProvider>(false);
    return provider ? provider->GetCurrentModeName() : InputModeProvider::DeviceMode;
}

void PlatformVisibilityManager::RegisterElement(const engine::Ref<PlatformElement>& element) {
    // An element marked for destruction stays out of the list: its fate is settled here, and a
    // later change of group neither removes nor restores it.
    if (!element->DestroyOnInit)
        Add(element);
    else if (!element->Groups().IsEmpty() && !IsMeant(*element))
        element->Sceneling()->Destroy();
}

void PlatformRepositionManager::RegisterElement(const engine::Ref<PlatformRepositionElement>& element) { Add(element); }
void PlatformChangeMaterialManager::RegisterElement(const engine::Ref<PlatformChangeMaterialElement>& element) {
    Add(element);
}

void PlatformVisibilityManager::Apply(PlatformElement& element, bool isMeant) {
    // Empty groups match no name, so isMeant is false for them, yet they stand for all platforms.
    // On "Switch", groups {"PC"} give true and hide the element, while an empty list gives false.
    element.SetDeprecated(!isMeant && !element.Groups().IsEmpty());
}
void PlatformRepositionManager::Apply(PlatformRepositionElement& element, bool isMeant) {
    // Changing to a group that is not named leaves the element where it was last moved.
    if (isMeant) element.Reposition();
}
void PlatformChangeMaterialManager::Apply(PlatformChangeMaterialElement& element, bool isMeant) {
    if (isMeant) element.ChangeMaterial();
}

void PlatformVisibilityControl::OnInit(const std::string& group) {
    if (const auto manager = ServiceLocator::Get<PlatformVisibilityManager>()) manager->SetGroup(group);
}
void PlatformRepositionControl::OnInit(const std::string& group) {
    FindComponent<PlatformRepositionManager>()->SetGroup(group);
}
void PlatformMaterialChangeControl::OnInit(const std::string& group) {
    FindComponent<PlatformChangeMaterialManager>()->SetGroup(group);
}

}
