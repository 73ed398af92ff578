#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace App {

/// An element of the screen that is seen only while somebody wants it and the device is the right one for it.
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

    bool DestroyOnInit = false; ///< it goes for good where it does not belong, instead of hiding

private:
    void Register() override;

    engine::List<std::string> groups; ///< "Mobile", "PC", "Switch"; none for all
};

}
