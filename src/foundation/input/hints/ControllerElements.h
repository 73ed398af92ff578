/*
 * Ties scene elements to the controllers listed in them. ControllerElementsManager listens for a
 * change of controller and calls RefreshElements, which its two subclasses carry out over lists of
 * their own: one switches elements on and off, the other moves them. Elements reach those lists
 * through RegisterElement.
 */
#pragma once
#include "foundation/input/hints/ControllerType.h"
#include "foundation/input/hints/PlatformElement.h"

namespace App {

class ControllerRepositionElement;
class InputHelperManager;

/// Is seen only while the player holds one of its controllers.
class ControllerElement final : public DeviceElement {
    ENGINE_TYPE(ControllerElement)
public:
    const engine::List<ControllerType>& Controllers() const { return controllers; }

private:
    void Register() override;

    // Left empty, it matches no controller, and the element is hidden once registered.
    engine::List<ControllerType> controllers;
};

/// Follows the controller in use and tells the scene's elements.
class ControllerElementsManager : public engine::Component {
    ENGINE_TYPE(ControllerElementsManager)
public:
    virtual void RefreshElements() = 0;

protected:
    /// Keyboard and mouse stand for every device that is no gamepad.
    static bool IsInUse(const engine::List<ControllerType>& controllers);

private:
    void OnObjectCreated() override;
};

class ControllerVisibilityManager final : public ControllerElementsManager {
    ENGINE_TYPE(ControllerVisibilityManager)
public:
    void RegisterElement(const engine::Ref<ControllerElement>& element);
    // Sets the state both ways, so an element hidden earlier comes back with one of its
    // controllers.
    void RefreshElement(const engine::Ref<ControllerElement>& element) {
        element->SetActive(IsInUse(element->Controllers()));
    }
    void RefreshElements() override;

private:
    // Hidden elements stay in here; otherwise no later change could show them.
    engine::List<engine::Ref<ControllerElement>> m_elements;
};

class ControllerRepositionManager final : public ControllerElementsManager {
    ENGINE_TYPE(ControllerRepositionManager)
public:
    void RegisterElement(const engine::Ref<ControllerRepositionElement>& element);
    void RefreshElement(const engine::Ref<ControllerRepositionElement>& element);
    void RefreshElements() override;

private:
    engine::List<engine::Ref<ControllerRepositionElement>> m_elements;
};

}
