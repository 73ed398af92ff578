#pragma once
#include "engine/scene/Sceneling.h"
#include "engine/ui/RectTransform.h"

namespace engine {

/// Fast traversal for canvases: raw pointers and no list copies, valid for one pass.
struct CanvasTree {
    static Sceneling* ObjectOf(const Component& component) { return component.m_Sceneling; }
    static Sceneling* ParentOf(const Sceneling& object) { return object.m_Parent; }
    /// Rectangles are the only components that place their objects.
    static RectTransform* RectOf(const Sceneling& object) { return static_cast<RectTransform*>(object.m_Placer); }
    static void Moved(Sceneling& object) { object.Moved(); }
    static bool IsOn(const Component& component) { return component.m_IsOn; }

    // By index: hooks may change the lists meanwhile.
    template <class F>
    static void EachChild(const Sceneling& object, F&& visit) {
        for (size_t i = 0; i < object.m_Children.size(); ++i)
            if (object.m_Children[i]->m_IsActive) visit(*object.m_Children[i]);
    }
    /// Those of this class that are activated.
    template <class T, class F>
    static void EachPart(const Sceneling& object, F&& visit) {
        for (size_t i = 0; i < object.m_Components.size(); ++i) {
            Component& component = *object.m_Components[i];
            if (component.m_IsOn && component.m_Type->IsA(T::StaticType())) visit(static_cast<T&>(component));
        }
    }
    /// Those whose class has this interface, engine's and game's; each class is asked only once.
    template <class Interface, class F>
    static void EachListener(const Sceneling& object, F&& visit) {
        static std::unordered_map<const Type*, bool> known;
        for (size_t i = 0; i < object.m_Components.size(); ++i) {
            Component& component = *object.m_Components[i];
            if (!component.m_IsOn) continue;
            const auto [place, isNew] = known.try_emplace(component.m_Type, false);
            if (isNew) place->second = dynamic_cast<Interface*>(&component) != nullptr;
            if (place->second) visit(component, *dynamic_cast<Interface*>(&component));
        }
    }
    template <class T>
    static T* PartOf(const Sceneling& object) {
        for (Component* component : object.m_Components)
            if (component->m_IsOn && component->m_Type->IsA(T::StaticType())) return static_cast<T*>(component);
        return nullptr;
    }
};

/// A visible panel lies over its middle. An element that its list has only scrolled away is not covered.
bool IsCovered(Sceneling& element, const RectTransform& frame);

}
