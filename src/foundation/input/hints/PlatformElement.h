#pragma once
#include "engine/core/List.h"
#include "engine/scene/Scene.h"
#include "foundation/app/messaging/ServiceLocator.h"

namespace App {

/// The manager that tells an element of changes. What is kept across scenes outlives them all, and may ask before its
/// scene has an interface: that would count as a miss for every element to come.
template <class Manager>
engine::Ref<Manager> ManagerFor(const engine::Component& element) {
    if (element.Sceneling()->Scene() == engine::Scenes::Kept()) return {};
    return ServiceLocator::Get<Manager>();
}

/// A screen element that is visible only while a screen asks for it and the device supports it.
class DeviceElement : public engine::Component {
    ENGINE_TYPE(DeviceElement)
public:
    /// What screens asked for, whether it is seen or not.
    bool IsActive();
    void SetActive(bool isActive);
    /// Hides it whatever screens ask for.
    void SetDeprecated(bool isDeprecated);
    /// Before the object was ever active, too.
    void Init();

protected:
    virtual void Register() = 0;

private:
    void OnObjectCreated() override { Init(); }
    void Refresh() { Sceneling()->SetActive(m_active && !m_deprecated); }

    bool m_deprecated = false, m_active = false, m_initialized = false;
};

/// Exists only on some platforms.
class PlatformElement final : public DeviceElement {
    ENGINE_TYPE(PlatformElement)
public:
    const engine::List<std::string>& Groups() const { return groups; }

    bool DestroyOnInit = false; ///< destroyed on other platforms instead of hidden

private:
    void Register() override;

    engine::List<std::string> groups; ///< "Mobile", "PC", "Switch"; none for all
};

}
