#pragma once
#include "foundation/input/hints/PlatformElement.h"

namespace App {

/// A button of a screen that not every platform has: the screen shows and hides it without asking.
struct PlatformField {
    ENGINE_RECORD(PlatformField)
    engine::Ref<PlatformElement> m_element; ///< may be missing

    const engine::Ref<PlatformElement>& GetElement() const { return m_element; }
    engine::Ref<engine::Sceneling> GetSceneling() const { return m_element ? m_element->Sceneling() : nullptr; }
    void SetActive(bool isActive) const {
        if (m_element) m_element->SetActive(isActive);
    }
};

/// With a component of the button, such as its text. Content names either of the two. Describe it where it is used,
/// with engine/core/Describe.h.
template <class T>
struct PlatformComponentField {
    ENGINE_RECORD(PlatformComponentField)
    engine::Ref<PlatformElement> m_element;
    engine::Ref<T> m_component;

    engine::Ref<PlatformElement> GetElement() const {
        return m_element ? m_element : m_component ? m_component->template FindComponent<PlatformElement>() : nullptr;
    }
    engine::Ref<T> GetComponent() const {
        return m_component ? m_component : m_element ? m_element->template FindComponent<T>() : nullptr;
    }
    engine::Ref<engine::Sceneling> GetSceneling() const {
        return m_element ? m_element->Sceneling() : m_component ? m_component->Sceneling() : nullptr;
    }
    void SetActive(bool isActive) const {
        if (const auto element = GetElement()) element->SetActive(isActive);
    }
};

template <class T>
const engine::Type& PlatformComponentField<T>::StaticType() {
    static const engine::Type& type = engine::TypeAccess::Make<PlatformComponentField>("App::PlatformComponentField");
    return type;
}

template <class T>
void PlatformComponentField<T>::EngineDescribe(engine::TypeBuilder<PlatformComponentField>& type) {
    type.Field("m_element", &PlatformComponentField::m_element);
    type.Field("m_component", &PlatformComponentField::m_component);
}

}
