#pragma once
#include "engine/core/List.h"
#include "engine/ui/RectTransform.h"
#include "foundation/input/hints/ControllerType.h"

namespace App {

/// Has another place on some devices: that of an empty rectangle which content puts there.
class BaseRepositionElement : public engine::Component {
    ENGINE_TYPE(BaseRepositionElement)
public:
    virtual void ResetPosition() {}
    virtual void Reposition() {}
    /// Before the object was ever active, too.
    void Init() {
        if (!std::exchange(m_initialized, true)) Register();
    }

protected:
    virtual void Register() {}
    void MoveTo(const engine::Ref<engine::RectTransform>& target);

private:
    void OnObjectCreated() override { Init(); }

    bool reparent = false;             ///< it goes below the target, into its middle
    bool reparentAsFirstChild = false; ///< behind all that is there
    bool m_initialized = false;
};

class PlatformRepositionElement final : public BaseRepositionElement {
    ENGINE_TYPE(PlatformRepositionElement)
public:
    const engine::List<std::string>& Groups() const { return groups; }
    void Reposition() override;

private:
    void Register() override;

    engine::List<std::string> groups;
    engine::Ref<engine::RectTransform> targetTransform;
};

/// Follows the controller in use, there and back.
class ControllerRepositionElement final : public BaseRepositionElement {
    ENGINE_TYPE(ControllerRepositionElement)
public:
    const engine::List<ControllerType>& Controllers() const { return controllers; }
    void ResetPosition() override { MoveTo(defaultTransform); }
    void Reposition() override;

private:
    void Register() override;

    engine::List<ControllerType> controllers;
    engine::Ref<engine::RectTransform> defaultTransform; ///< may be missing: then it stays
    engine::Ref<engine::RectTransform> targetTransform;
};

}
