#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace App {

/// An element of the screen that exists only on some platforms.
class PlatformElement final : public engine::Component {
    ENGINE_TYPE(PlatformElement)
public:
    /// What screens asked for, whether the platform shows it or not.
    bool IsActive() const;
    void SetActive(bool isActive);

private:
    void OnObjectCreated() override { Init(); }
    void Init() const;

    engine::List<std::string> groups;      ///< "Mobile", "PC", "Switch"; none for all
    mutable bool m_active = false, m_initialized = false;
};

}
