/*
 * Copies a tree of objects in three passes over the original: `CopyShape` makes the objects and
 * components, `CopyInside` fills in their fields and turns references to the copies, and `EndCopy`
 * clears up. Between the passes `m_Copy` leads from each original to its copy, so a tree must not
 * be copied again while its copy is being made. The cloning methods then enter the result into a
 * scene or below a parent, and activate it last.
 */
#include "engine/core/Copy.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"

namespace engine {

// First everything exists, then fields are copied, so that references find their copies wherever these stand.

void Sceneling::CopyShape(bool isForDisplay) const {
    Sceneling* const copy = m_Copy = New(m_Name);
    copy->SetTag(m_Tag);
    copy->m_Layer = m_Layer;
    copy->m_IsActiveSelf = m_IsActiveSelf;
    copy->m_IsStatic = m_IsStatic;
    copy->m_IsDisplayOnly = isForDisplay || m_IsDisplayOnly;
    copy->m_LocalPosition = LocalPosition();
    copy->m_LocalRotation = m_LocalRotation;
    copy->m_LocalScale = m_LocalScale;
    // Each copied object takes a count of its own, which `Blueprint::Forget` gives back.
    if ((copy->m_Blueprint = m_Blueprint)) m_Blueprint->Take();
    copy->m_Components.reserve(m_Components.size());
    // Components are attached in the order of the original; `CopyInside` pairs them by index.
    for (const Component* component : m_Components) {
        const Type& type = *component->m_Type;
        auto* made = static_cast<Component*>(type.Create());
        made->m_IsDisplayOnly = isForDisplay || component->m_IsDisplayOnly;
        copy->Attach(*made, type);
    }
    copy->m_Children.reserve(m_Children.size());
    for (const Sceneling* child : m_Children) {
        child->CopyShape(isForDisplay);
        child->m_Copy->m_Parent = copy;
        copy->m_Children.push_back(child->m_Copy);
    }
}

void Sceneling::CopyInside() const {
    // Finds the copy of what a reference points to, or null if that lies outside the copied tree.
    // A component is found by its position: the third of its owner becomes the third of the
    // owner's copy.
    static const CopyOf copyOf = [](Object& target) -> Object* {
        const Type& type = target.DescribedType();
        if (&type == &Sceneling::StaticType()) return static_cast<Sceneling&>(target).m_Copy;
        if (!type.IsA(Component::StaticType())) return nullptr;
        const auto& component = static_cast<Component&>(target);
        const Sceneling* const owner = component.m_Sceneling;
        if (!owner || !owner->m_Copy) return nullptr;
        return owner->m_Copy
            ->m_Components[std::ranges::find(owner->m_Components, &component) - owner->m_Components.begin()];
    };
    for (size_t i = 0; i < m_Components.size(); ++i) {
        const Type& type = *m_Components[i]->m_Type;
        void* const to = type.Start(*m_Copy->m_Components[i]);
        // The plain copy still refers to the original's objects; the redirection after it needs
        // those references to look up their copies.
        CopyMembers(type, to, type.Start(*m_Components[i]), false);
        RedirectMembers(type, to, copyOf);
    }
    for (const Sceneling* child : m_Children) child->CopyInside();
}

void Sceneling::EndCopy() const {
    m_Copy = nullptr;
    for (const Sceneling* child : m_Children) child->EndCopy();
}

void Sceneling::ConnectBindings() {
    for (Component* component : m_Components)
        if (component->m_Type == &Bindings::StaticType()) static_cast<Bindings*>(component)->Connect();
    for (Sceneling* child : m_Children) child->ConnectBindings();
}

void Sceneling::Enter(Sceneling* parent, engine::Scene* scene) {
    // Bindings are connected before linking, so that their listeners are there for events raised
    // on entering or activation.
    ConnectBindings();
    Link(parent, scene);
}

Sceneling* Sceneling::CopyTree(bool isForDisplay) const {
    CopyShape(isForDisplay);
    // Has to be read before `EndCopy` clears it.
    Sceneling* const copy = m_Copy;
    CopyInside();
    EndCopy();
    return copy;
}

Ref<Sceneling> Sceneling::Clone(const Ref<Sceneling>& parent) const {
    Sceneling* const copy = CopyTree();
    // With a new parent the local pose is kept as it is. Without one, an object at local x 1 below
    // an unturned, unscaled parent at x 5 has its clone at x 6.
    if (!parent && m_Parent) { // it keeps its world pose without its parents
        copy->m_LocalPosition = Position();
        copy->m_LocalRotation = Rotation();
        copy->m_LocalScale = Scale();
    }
    copy->Enter(parent.Answering(), parent ? nullptr : Scenes::Active().Get());
    copy->RefreshActive();
    return copy;
}

Ref<Sceneling> Sceneling::Clone(Vector3 position, Quaternion rotation, const Ref<Sceneling>& parent) const {
    Sceneling* const copy = CopyTree();
    copy->Enter(parent.Answering(), parent ? nullptr : Scenes::Active().Get());
    // Posed only after entering, so that the parent is known, and before activation.
    copy->SetPose(position, rotation);
    copy->RefreshActive();
    return copy;
}

Ref<Sceneling> Sceneling::CloneForDisplay(const Ref<Sceneling>& parent) const {
    Sceneling* const copy = CopyTree(true);
    copy->Enter(parent.Answering(), parent ? nullptr : Scenes::Active().Get());
    copy->RefreshActive();
    return copy;
}

}
