#pragma once
#include "engine/core/List.h"
#include "engine/core/Name.h"
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace engine {

class Blueprint;
class Scene;
class Placer;
template <class T>
const ValueType& ValueTypeOf();

/// A scene object: a name, a transform, children and components.
class Sceneling final : public Object {
    ENGINE_TYPE(Sceneling)
public:
    /// A new active object in the active scene, or at the origin of `parent`. Here and below, a child given to a parent
    /// destroyed in this frame is destroyed with it.
    static Ref<Sceneling> Create(std::string name, const Ref<Sceneling>& parent = {});
    ~Sceneling() override;

    const std::string& Name() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    engine::Name Tag() const { return m_Tag; }
    void SetTag(engine::Name tag);
    int Layer() const { return m_Layer; } ///< 0..31, see Layers
    void SetLayer(int layer, bool withChildren = false);
    bool IsStatic() const { return m_IsStatic; } ///< promised never to move
    void SetStatic(bool isStatic) { m_IsStatic = isStatic; }
    uint64_t Id() const { return m_Id; } ///< never used twice
    Ref<engine::Scene> Scene() const;
    std::string Path() const;

    // Life
    bool IsActiveSelf() const { return m_IsActiveSelf; }
    bool IsActive() const { return m_IsActive; } ///< with all its parents
    /// Runs the hooks of everything it switches, synchronously.
    void SetActive(bool isActive);
    /// Gone immediately for look-ups, child lists and tests; hooks and memory follow at the end of the frame.
    void Destroy();
    void Destroy(float afterSeconds);
    /// Runs the hooks synchronously.
    void DestroyNow();
    /// A deep copy; references inside the tree point into the copy. It is idle while its parent is inactive.
    Ref<Sceneling> Clone(const Ref<Sceneling>& parent = {}) const;
    Ref<Sceneling> Clone(Vector3 position, Quaternion rotation, const Ref<Sceneling>& parent = {}) const;
    /// Only renderers and animation run in the copy: for shops, previews and prizes.
    Ref<Sceneling> CloneForDisplay(const Ref<Sceneling>& parent = {}) const;

    // Family
    Ref<Sceneling> Parent() const { return m_Parent; }
    void SetParent(const Ref<Sceneling>& parent, bool keepWorldPose = true);
    Ref<Sceneling> Root() const;
    bool IsChildOf(const Ref<Sceneling>& other) const; ///< true for itself
    int ChildCount() const { return int(m_Children.size()); }
    Ref<Sceneling> Child(int index) const;
    /// A copy of the list: each child is visited once, whatever happens meanwhile.
    List<Ref<Sceneling>> Children() const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    Ref<Sceneling> FindChild(std::string_view path) const; ///< "Hand/Lantern", from here
    Ref<Sceneling> FindDeep(std::string_view name) const;  ///< by name at any depth, itself left out

    // Components; look-ups take a class or an interface, in the order of components and children
    template <class T>
    Ref<T> AddComponent() {
        return Ref<Component>(&Add(T::StaticType())).template Cast<T>();
    }
    Component& Add(const Type& type);
    template <class T>
    Ref<T> FindComponent() const;
    template <class T>
    Ref<T> FindInChildren(bool alsoInactive = false) const; ///< itself first, then depth first
    template <class T>
    Ref<T> FindInParents(bool alsoInactive = false) const; ///< itself first
    template <class T>
    void FindAll(List<Ref<T>>& into) const;
    template <class T>
    void FindAllInChildren(List<Ref<T>>& into, bool alsoInactive = false) const;
    template <class T>
    void FindAllInParents(List<Ref<T>>& into, bool alsoInactive = false) const;
    template <class T>
    Ref<T> FindOrAdd() {
        const Ref<T> found = FindComponent<T>();
        return found ? found : AddComponent<T>();
    }
    /// Calls the described operation on every component of the object that has it. Those that take no argument are
    /// called without; an argument of another type throws. Needs engine/core/Describe.h.
    void Send(std::string_view operation) { Send(operation, nullptr, nullptr); }
    template <class T>
    void Send(std::string_view operation, T argument) {
        Send(operation, &ValueTypeOf<T>(), &argument);
    }

    // Place
    Vector3 Position() const { return World().position; }
    Quaternion Rotation() const { return World().rotation; }
    Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
    Vector3 Scale() const; ///< accumulated
    const Matrix4& ToWorld() const { return World().matrix; }
    Matrix4 FromWorld() const { return World().matrix.Inverse(); }
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    void SetPose(Vector3 position, Quaternion rotation);
    void SetEulerAngles(Vector3 degrees) { SetRotation(Quaternion::Euler(degrees)); }

    Vector3 LocalPosition() const {
        if (m_Placer) World();
        return m_LocalPosition;
    }
    Quaternion LocalRotation() const { return m_LocalRotation; }
    Vector3 LocalEulerAngles() const { return m_LocalRotation.EulerAngles(); }
    Vector3 LocalScale() const { return m_LocalScale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
    void SetLocalScale(Vector3 scale);
    void SetLocalPose(Vector3 position, Quaternion rotation, Vector3 scale);

    Vector3 Forward() const { return Rotation() * Vector3::Forward; }
    Vector3 Up() const { return Rotation() * Vector3::Up; }
    Vector3 Right() const { return Rotation() * Vector3::Right; }
    void SetForward(Vector3 direction) { SetRotation(Quaternion::Look(direction)); }
    void SetUp(Vector3 direction) { SetRotation(Quaternion::FromTo(Vector3::Up, direction)); }
    void SetRight(Vector3 direction) { SetRotation(Quaternion::FromTo(Vector3::Right, direction)); }

    Vector3 PointToWorld(Vector3 p) const { return ToWorld().Point(p); }
    Vector3 PointToLocal(Vector3 p) const;
    Vector3 DirectionToWorld(Vector3 d) const { return Rotation() * d; } ///< turned only
    Vector3 DirectionToLocal(Vector3 d) const { return Rotation().Inverse() * d; }
    void Translate(Vector3 by, bool inOwnAxes = true) { SetPosition(Position() + (inOwnAxes ? Rotation() * by : by)); }
    void Rotate(Vector3 degrees, bool inOwnAxes = true);
    void RotateAround(Vector3 point, Vector3 axis, float degrees);
    void LookAt(Vector3 point, Vector3 up = Vector3::Up) { SetRotation(Quaternion::Look(point - Position(), up)); }

    /// Incremented when the world pose changes after having been read; compare it to detect movement.
    uint32_t PoseVersion() const { return m_PoseVersion; }

    // For physics, which passes thousands of objects in a frame: plain pointers, good until the game's code runs
    /// An object with a tracker is reported once by `TakeMoved` after it moves.
    void SetTracker(void* tracker);
    void* Tracker() const { return m_Tracker; }
    static void TakeMoved(std::vector<Sceneling*>& into);
    const Sceneling* Above() const { return m_Parent; }

private:
    friend class Scene;
    friend class Scenes;
    friend class Component;
    friend class Hooks;
    friend class Blueprint;
    friend class TreeReader;
    friend struct CanvasTree;

    struct Pose {
        Vector3 position;
        Quaternion rotation;
        Matrix4 matrix;
    };

    Sceneling() = default;
    static Sceneling* New(std::string name);
    const Pose& World() const {
        if (m_IsMoved) UpdateWorld();
        return m_World;
    }
    void UpdateWorld() const;
    void Moved();
    void WriteLocalPosition(Vector3 position) {
        if (m_Placer) World();
        m_LocalPosition = position;
    } ///< the placer sees what changed
    void Attach(Component& component, const Type& type);
    void Detach(Component& component);
    void Send(std::string_view operation, const ValueType* type, void* argument);
    /// Puts it below `parent`, or among the roots of `scene`; runs nothing.
    void Link(Sceneling* parent, engine::Scene* scene, int index = -1);
    void SetScene(engine::Scene* scene);
    std::vector<Sceneling*>& Siblings();
    /// Brings the active flags of the tree up to date and runs the hooks of what changed.
    void RefreshActive();
    void MarkGone();
    /// Frees the whole tree, without hooks.
    void Delete();
    /// A copy of the whole tree that belongs nowhere yet and runs nothing.
    Sceneling* CopyTree(bool isForDisplay = false) const;
    void CopyShape(bool isForDisplay) const;
    void CopyInside() const;
    void EndCopy() const;
    /// Links a new tree and its events; the active flags come later.
    void Enter(Sceneling* parent, engine::Scene* scene);
    void ConnectBindings();

    /// Physics looks again at this object, if it tracks it.
    void Report();

    // What is read whenever something moves comes first: it shares two cache lines.
    mutable bool m_IsMoved = true; ///< world pose is stale, and those of all below it
    bool m_IsActive = false;
    bool m_IsActiveSelf = true;
    bool m_IsStatic = false;
    bool m_IsDisplayOnly = false;
    mutable uint32_t m_PoseVersion = 0;
    int m_MovedAt = -1; ///< index among the moved ones that were not taken yet
    std::vector<Sceneling*> m_Children;
    void* m_Tracker = nullptr;

    Sceneling* m_Parent = nullptr;
    Placer* m_Placer = nullptr; ///< the component that computes its local position, if any
    Quaternion m_LocalRotation;
    mutable Vector3 m_LocalPosition;
    Vector3 m_LocalScale = Vector3::One;
    HookSet m_Hooks = 0; ///< of all its components
    int m_Layer = 0;

    mutable Pose m_World;
    engine::Name m_Tag;
    std::vector<Component*> m_Components;
    std::string m_Name;
    uint64_t m_Id = 0;
    Blueprint* m_Blueprint = nullptr;    ///< what it was made from; counted as its user
    mutable Sceneling* m_Copy = nullptr; ///< only while its tree is being copied
    engine::Scene* m_Scene = nullptr;    ///< null for templates: they run nothing and are found by nothing
};

namespace detail {
/// Described classes are told apart by their types, interfaces by a cast.
template <class T>
T* CastComponent(Component* component, const Type& type) {
    if constexpr (requires { requires std::is_same_v<typename T::EngineSelf, T> && std::is_base_of_v<Component, T>; })
        return type.IsA(T::StaticType()) ? static_cast<T*>(component) : nullptr;
    else
        return dynamic_cast<T*>(component);
}
}

template <class T>
void Sceneling::FindAll(List<Ref<T>>& into) const {
    for (Component* component : m_Components)
        if (T* found = detail::CastComponent<T>(component, *component->m_Type)) into.Add(found);
}

template <class T>
Ref<T> Sceneling::FindComponent() const {
    for (Component* component : m_Components)
        if (T* found = detail::CastComponent<T>(component, *component->m_Type)) return found;
    return {};
}

template <class T>
Ref<T> Sceneling::FindInChildren(bool alsoInactive) const {
    if (!alsoInactive && !m_IsActive) return {};
    if (const Ref<T> found = FindComponent<T>()) return found;
    for (const Sceneling* child : m_Children)
        if (const Ref<T> found = child->FindInChildren<T>(alsoInactive)) return found;
    return {};
}

template <class T>
Ref<T> Sceneling::FindInParents(bool alsoInactive) const {
    for (const Sceneling* at = this; at; at = at->m_Parent)
        if (alsoInactive || at->m_IsActive)
            if (const Ref<T> found = at->FindComponent<T>()) return found;
    return {};
}

template <class T>
void Sceneling::FindAllInChildren(List<Ref<T>>& into, bool alsoInactive) const {
    if (!alsoInactive && !m_IsActive) return;
    FindAll(into);
    for (const Sceneling* child : m_Children) child->FindAllInChildren(into, alsoInactive);
}

template <class T>
void Sceneling::FindAllInParents(List<Ref<T>>& into, bool alsoInactive) const {
    for (const Sceneling* at = this; at; at = at->m_Parent)
        if (alsoInactive || at->m_IsActive) at->FindAll(into);
}

inline Ref<Sceneling> Component::Sceneling() const { return m_Sceneling; }

template <class T>
Ref<T> Component::FindComponent() const {
    return m_Sceneling->FindComponent<T>();
}
template <class T>
Ref<T> Component::FindInChildren(bool alsoInactive) const {
    return m_Sceneling->FindInChildren<T>(alsoInactive);
}
template <class T>
Ref<T> Component::FindInParents(bool alsoInactive) const {
    return m_Sceneling->FindInParents<T>(alsoInactive);
}

}
