#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace App {

class PlatformChangeMaterialElement;
class PlatformElement;
class PlatformRepositionElement;

/// The platform group of the input mode: "Mobile", "PC" or "Switch".
std::string CurrentPlatformGroup();

/// Elements that depend on the platform: each is told when it registers, and all when the group changes.
template <class Element>
class PlatformElements {
public:
    virtual ~PlatformElements() = default;

    void SetGroup(const std::string& group) {
        if (m_group == group) return;
        m_group = group;
        m_elements.RemoveAll([](const engine::Ref<Element>& element) { return !element; });
        for (int i = 0; i < m_elements.Count(); ++i) Apply(*m_elements[i], IsMeant(*m_elements[i]));
    }

protected:
    void Add(const engine::Ref<Element>& element) {
        m_elements.Add(element);
        Apply(*element, IsMeant(*element));
    }
    /// Asks for the group if the scene's control has not set it yet.
    bool IsMeant(const Element& element) {
        if (!m_group) m_group = CurrentPlatformGroup();
        return element.Groups().Contains(*m_group);
    }

private:
    /// Whether its groups name this one.
    virtual void Apply(Element& element, bool isMeant) = 0;

    engine::List<engine::Ref<Element>> m_elements;
    std::optional<std::string> m_group;
};

/// Hides what belongs to other platforms.
class PlatformVisibilityManager final : public engine::Component, public PlatformElements<PlatformElement> {
    ENGINE_TYPE(PlatformVisibilityManager)
public:
    void RegisterElement(const engine::Ref<PlatformElement>& element);

private:
    void Apply(PlatformElement& element, bool isMeant) override;
};

/// Moves elements to the places they have on this platform.
class PlatformRepositionManager final : public engine::Component, public PlatformElements<PlatformRepositionElement> {
    ENGINE_TYPE(PlatformRepositionManager)
public:
    void RegisterElement(const engine::Ref<PlatformRepositionElement>& element);

private:
    void Apply(PlatformRepositionElement& element, bool isMeant) override;
};

/// Gives images the materials they have on this platform.
class PlatformChangeMaterialManager final : public engine::Component,
                                            public PlatformElements<PlatformChangeMaterialElement> {
    ENGINE_TYPE(PlatformChangeMaterialManager)
public:
    void RegisterElement(const engine::Ref<PlatformChangeMaterialElement>& element);

private:
    void Apply(PlatformChangeMaterialElement& element, bool isMeant) override;
};

/// Tells a manager the group of the scene's input mode.
class AbstractPlatformVisibilityControl : public engine::Component {
    ENGINE_TYPE(AbstractPlatformVisibilityControl)
public:
    void Init() {
        if (!std::exchange(m_initialized, true)) OnInit(CurrentPlatformGroup());
    }
    /// After the mode changed.
    void Reinit() {
        m_initialized = false;
        Init();
    }

protected:
    virtual void OnInit(const std::string& group) = 0;

private:
    void OnObjectCreated() override { Init(); }

    bool m_initialized = false;
};

class PlatformVisibilityControl final : public AbstractPlatformVisibilityControl {
    ENGINE_TYPE(PlatformVisibilityControl)
private:
    void OnInit(const std::string& group) override;
};

/// Of the manager beside it, like the next.
class PlatformRepositionControl final : public AbstractPlatformVisibilityControl {
    ENGINE_TYPE(PlatformRepositionControl)
private:
    void OnInit(const std::string& group) override;
};

class PlatformMaterialChangeControl final : public AbstractPlatformVisibilityControl {
    ENGINE_TYPE(PlatformMaterialChangeControl)
private:
    void OnInit(const std::string& group) override;
};

}
