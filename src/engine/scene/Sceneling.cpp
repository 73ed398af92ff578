/*
 * Implements the objects of the scene tree: their life, family, tags, components and place.
 * Changes of family go through `Link`, changes of pose through `Moved` and changes of activity
 * through `RefreshActive`. `Moved` only marks a branch, and `UpdateWorld` makes the world pose
 * from the parent's when it is needed. `Destroy` marks a branch and unlinks its top at once, then
 * leaves the rest to `Hooks`. The look-ups by tag stand here because they read this file's tag
 * table.
 */
#include "engine/scene/Sceneling.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Placer.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(engine::Sceneling) {
    type.Operation("SetActive", &Sceneling::SetActive);
    type.Operation("SetPosition", &Sceneling::SetPosition);
    // The cast picks the overload without a delay.
    type.Operation("Destroy", static_cast<void (Sceneling::*)()>(&Sceneling::Destroy));
}

namespace engine {
namespace {

uint64_t s_LastId = 0;
Map<Name, List<Sceneling*>> s_Tagged; ///< all with a tag, active or not
std::vector<Sceneling*> s_Moved;      ///< tracked ones; destroyed ones leave a null

// Divides axis by axis: (4, 6, 5) by (2, 3, 0) gives (2, 2, 0).
Vector3 Divide(Vector3 a, Vector3 b) { // a flattened axis stays flat
    return {b.x != 0 ? a.x / b.x : 0, b.y != 0 ? a.y / b.y : 0, b.z != 0 ? a.z / b.z : 0};
}

}

// --- Life

Sceneling* Sceneling::New(std::string name) {
    // The object belongs to no list yet; the caller has to link it. The first id given out is 1.
    auto* object = new Sceneling;
    object->m_Name = std::move(name);
    object->m_Id = ++s_LastId;
    return object;
}

Ref<Sceneling> Sceneling::Create(std::string name, const Ref<Sceneling>& parent) {
    Sceneling* object = New(std::move(name));
    // Without a living parent it becomes a root of the active scene, or of the scene being built.
    object->Link(parent.Answering(), parent ? nullptr : Scenes::Active().Get());
    object->RefreshActive();
    return object;
}

Sceneling::~Sceneling() {
    // Leaves a null instead of erasing, because the other entries' `m_MovedAt` are indices into
    // this list.
    if (m_MovedAt >= 0) s_Moved[size_t(m_MovedAt)] = nullptr;
    if (m_Blueprint) m_Blueprint->Release();
}

// Frees the branch without running hooks here. The tag is cleared first, since the tag table holds
// plain pointers. The object is not taken out of `Siblings`, so it must be unlinked already or its
// list must be going away too, as with the children here.
void Sceneling::Delete() {
    SetTag({});
    for (Component* component : m_Components) delete component;
    for (Sceneling* child : m_Children) child->Delete();
    delete this;
}

void Sceneling::RefreshActive() {
    Sceneling* const self = this;
    Hooks::Refresh({&self, 1});
}

void Sceneling::SetActive(bool isActive) {
    if (m_IsActiveSelf == isActive) return;
    m_IsActiveSelf = isActive;
    RefreshActive();
}

// Marks the whole branch, so references to anything in it stop answering at once, while the links
// inside it stay as they are.
void Sceneling::MarkGone() {
    MarkDestroyed();
    for (Component* component : m_Components) {
        component->MarkDestroyed();
        Hooks::Leave(*component);
    }
    for (Sceneling* child : m_Children) child->MarkGone();
}

// Only the top of the branch leaves its list. The early return keeps a second call from finishing
// the same destruction twice.
void Sceneling::Destroy() {
    if (IsMarkedDestroyed()) return;
    MarkGone();
    std::erase(Siblings(), this);
    Hooks::FinishDestruction(this);
}

void Sceneling::Destroy(float afterSeconds) {
    if (afterSeconds <= 0) return Destroy();
    Runlets::Later(*this, afterSeconds, [this] { Destroy(); });
}

// Runs the last hooks before it returns; `Scenes::Remove` relies on that to empty a scene within
// one call.
void Sceneling::DestroyNow() {
    if (IsMarkedDestroyed()) return;
    Destroy();
    Hooks::RunLast(*this);
}

// --- Family

std::vector<Sceneling*>& Sceneling::Siblings() {
    // Chosen by the current parent and scene: ask before changing them to leave a list, and
    // afterwards to join one. The static list stands in for an object that has neither.
    static std::vector<Sceneling*> none;
    return m_Parent ? m_Parent->m_Children : m_Scene ? m_Scene->m_Roots : none;
}

// The object must already be out of its old list. A parent's scene takes precedence over the one
// given, and an index below 0 or past the end appends.
void Sceneling::Link(Sceneling* parent, engine::Scene* scene, int index) {
    m_Parent = parent;
    if (scene && scene->IsMarkedDestroyed()) scene = Scenes::Active().Get(); // its scene was unloaded
    SetScene(parent ? parent->m_Scene : scene);
    auto& siblings = Siblings();
    siblings.insert(index < 0 || size_t(index) > siblings.size() ? siblings.end() : siblings.begin() + index, this);
    m_IsMoved = false; // whatever the new parent is, the pose must be made anew
    Moved();
}

void Sceneling::SetScene(engine::Scene* scene) {
    // Relies on a branch lying in one scene throughout: if the top is there already, so are its
    // children.
    if (m_Scene == scene) return;
    m_Scene = scene;
    for (Sceneling* child : m_Children) child->SetScene(scene);
}

void Sceneling::SetParent(const Ref<Sceneling>& parent, bool keepWorldPose) {
    Sceneling* to = parent.Answering();
    if (to == m_Parent || IsMarkedDestroyed()) return; // destroyed ones are not moved
    // `IsChildOf` counts the object itself, so making it its own parent raises too.
    if (to && to->IsChildOf(this)) Raise("'" + Path() + "' cannot move below itself");
    // Both are read before unlinking, as they depend on the old parent.
    const Pose pose = World();
    const Vector3 scale = Scale();
    std::erase(Siblings(), this);
    Link(to, m_Scene);
    if (keepWorldPose) {
        if (m_Placer) m_Placer->KeepPlace();
        SetPose(pose.position, pose.rotation);
        // World scale 6 below a parent of scale 2 becomes local scale 3. This must follow
        // `SetPose`, which writes the old local scale again.
        SetLocalScale(to ? Divide(scale, to->Scale()) : scale);
    }
    // The new parent may differ from the old one in being active.
    RefreshActive();
}

Ref<Sceneling> Sceneling::Root() const {
    const Sceneling* at = this;
    while (at->m_Parent) at = at->m_Parent;
    return const_cast<Sceneling*>(at);
}

bool Sceneling::IsChildOf(const Ref<Sceneling>& other) const {
    for (const Sceneling* at = this; at; at = at->m_Parent)
        if (other == at) return true;
    return false;
}

Ref<Sceneling> Sceneling::Child(int index) const {
    // A negative index becomes a huge unsigned number and so fails the same test.
    if (size_t(index) >= m_Children.size()) RaiseIndex(index, m_Children.size());
    return m_Children[index];
}

List<Ref<Sceneling>> Sceneling::Children() const { return {m_Children.begin(), m_Children.end()}; }

int Sceneling::SiblingIndex() const {
    const auto& siblings = const_cast<Sceneling*>(this)->Siblings();
    return int(std::ranges::find(siblings, this) - siblings.begin());
}

void Sceneling::SetSiblingIndex(int index) {
    if (IsMarkedDestroyed()) return;
    auto& siblings = Siblings();
    std::erase(siblings, this);
    // The index counts places after the removal: in A, B, C, moving A to 1 gives B, A, C, and
    // moving it to 9 is clamped to 2, the end.
    siblings.insert(siblings.begin() + std::clamp<ptrdiff_t>(index, 0, siblings.size()), this);
}

// Goes down one name per slash through direct children, inactive ones included. It follows the
// first child with a matching name and does not go back to try another of that name. An empty path
// gives the object itself.
Ref<Sceneling> Sceneling::FindChild(std::string_view path) const {
    const Sceneling* at = this;
    while (!path.empty()) {
        const size_t slash = path.find('/');
        const std::string_view name = path.substr(0, slash);
        const auto child = std::ranges::find_if(at->m_Children, [&](const Sceneling* c) { return c->m_Name == name; });
        if (child == at->m_Children.end()) return {};
        at = *child;
        path = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
    }
    return const_cast<Sceneling*>(at);
}

// Searches each child's branch before the next child, so a deep match under the first child wins
// over a direct second child. The object's own name is not tested.
Ref<Sceneling> Sceneling::FindDeep(std::string_view name) const {
    for (Sceneling* child : m_Children) {
        if (child->m_Name == name) return child;
        if (const Ref<Sceneling> found = child->FindDeep(name)) return found;
    }
    return {};
}

Ref<Scene> Sceneling::Scene() const { return m_Scene; }

std::string Sceneling::Path() const { return m_Parent ? m_Parent->Path() + "/" + m_Name : m_Name; }

// Keeps the table in step with `m_Tag`: an object is listed under its current tag, or nowhere when
// that is empty.
void Sceneling::SetTag(engine::Name tag) {
    if (m_Tag == tag) return;
    if (!m_Tag.IsEmpty()) s_Tagged[m_Tag].Remove(this);
    m_Tag = tag;
    if (!tag.IsEmpty()) s_Tagged[tag].Add(this);
}

Ref<Sceneling> Scenes::FindByTag(Name tag) {
    if (const auto* objects = s_Tagged.Find(tag))
        for (Sceneling* object : *objects)
            if (object->m_IsActive && !object->IsMarkedDestroyed()) return object;
    return {};
}

void Scenes::FindAllByTag(Name tag, List<Ref<Sceneling>>& into) {
    if (const auto* objects = s_Tagged.Find(tag))
        for (Sceneling* object : *objects)
            if (object->m_IsActive && !object->IsMarkedDestroyed()) into.Add(object);
}

void Sceneling::SetLayer(int layer, bool withChildren) {
    // Keeps the layer within 0 to 31; 33 becomes 1.
    m_Layer = layer & 31;
    Report(); // bodies look at the layer too
    if (withChildren)
        for (Sceneling* child : m_Children) child->SetLayer(layer, true);
}

// --- Components

Component& Sceneling::Add(const Type& type) {
    if (!type.IsA(Component::StaticType())) Raise("A " + type.Name() + " is no component");
    auto& component = static_cast<Component&>(*type.Create());
    // Must come before `Refresh`, so that the component knows its object when its first hook runs.
    Attach(component, type);
    Hooks::Refresh(component);
    return component;
}

void Sceneling::Attach(Component& component, const Type& type) {
    component.m_Sceneling = this;
    component.m_Type = &type;
    m_Components.push_back(&component);
    // The object carries the union of its components' hooks.
    m_Hooks |= type.Hooks();
    if (!type.IsA(Placer::StaticType())) return;
    m_Placer = static_cast<Placer*>(&component);
    Moved();
}

void Sceneling::Detach(Component& component) {
    std::erase(m_Components, &component);
    // Built anew from those that remain, since another component may share a hook with the one
    // leaving.
    m_Hooks = 0;
    for (const Component* other : m_Components) m_Hooks |= other->m_Type->Hooks();
    if (m_Placer == &component) m_Placer = nullptr;
}

void Sceneling::Send(std::string_view operation, const ValueType* type, void* argument) {
    // Operations may add or destroy components, so this walks a copy. One destroyed on the way
    // tests false and is skipped; one added on the way is not called.
    const List<Ref<Component>> components(m_Components.begin(), m_Components.end());
    for (const Ref<Component>& component : components) {
        const Operation* const found = component ? component->DescribedType().FindOperation(operation) : nullptr;
        if (!found) continue;
        // An operation without an argument is called whatever was sent.
        if (found->argument && found->argument != type)
            Raise(component->Path() + ": " + found->name + " needs another argument: " + found->argument->name);
        found->call(*component, argument);
    }
}

// --- Place

void Sceneling::Moved() {
    // If this object is marked, its descendants are too: reading a child's pose first updates its
    // parents. So nothing below needs another visit, and many writes between two reads raise the
    // version once.
    if (m_IsMoved) return;
    m_IsMoved = true;
    ++m_PoseVersion;
    Report();
    for (Sceneling* child : m_Children) child->Moved();
}

void Sceneling::Report() {
    // An object is listed at most once; -1 in `m_MovedAt` means that it is not listed.
    if (!m_Tracker || m_MovedAt >= 0) return;
    m_MovedAt = int(s_Moved.size());
    s_Moved.push_back(this);
}

void Sceneling::SetTracker(void* tracker) {
    m_Tracker = tracker;
    // A new tracker is told of the object even if it has not moved since.
    Report();
}

void Sceneling::TakeMoved(std::vector<Sceneling*>& into) {
    for (Sceneling* object : s_Moved) {
        if (!object) continue;
        object->m_MovedAt = -1;
        object->World(); // movement is only detected after a read
        into.push_back(object);
    }
    s_Moved.clear();
}

void Sceneling::UpdateWorld() const {
    // The placer has to write the local position before the matrix is made from it.
    if (m_Placer) m_Placer->Place(m_LocalPosition);
    const Matrix4 local = Matrix4::Pose(m_LocalPosition, m_LocalRotation, m_LocalScale);
    if (m_Parent) {
        const Pose& parent = m_Parent->World();
        m_World.matrix = parent.matrix * local;
        // Normalised because rounding errors would build up along a chain of parents.
        m_World.rotation = (parent.rotation * m_LocalRotation).Normalized();
    } else {
        m_World.matrix = local;
        m_World.rotation = m_LocalRotation;
    }
    m_World.position = m_World.matrix.Translation();
    m_IsMoved = false;
}

Vector3 Sceneling::Scale() const {
    if (!m_Parent) return m_LocalScale;
    const Matrix4& m = ToWorld();
    const Quaternion turn = Rotation();
    // Measures each matrix column along the turned axis: parent scale 2 and local scale 3 without
    // rotation give 6 for x. Unlike a column's length, this keeps the sign of a mirrored axis.
    return {Dot(turn * Vector3::Right, m.columns[0].XYZ()), Dot(turn * Vector3::Up, m.columns[1].XYZ()),
            Dot(turn * Vector3::Forward, m.columns[2].XYZ())};
}

Vector3 Sceneling::PointToLocal(Vector3 p) const { return ToWorld().Inverse().Point(p); }

void Sceneling::SetPosition(Vector3 position) {
    SetLocalPosition(m_Parent ? m_Parent->PointToLocal(position) : position);
}
void Sceneling::SetRotation(Quaternion rotation) {
    SetLocalRotation(m_Parent ? m_Parent->Rotation().Inverse() * rotation : rotation);
}

// Writes position and rotation together, so the branch is marked once.
void Sceneling::SetPose(Vector3 position, Quaternion rotation) {
    if (m_Parent)
        SetLocalPose(m_Parent->PointToLocal(position), m_Parent->Rotation().Inverse() * rotation, m_LocalScale);
    else
        SetLocalPose(position, rotation, m_LocalScale);
}

void Sceneling::SetLocalPosition(Vector3 position) {
    WriteLocalPosition(position);
    Moved();
}

void Sceneling::SetLocalRotation(Quaternion rotation) {
    m_LocalRotation = rotation.Normalized(); // callers write single components
    Moved();
}

void Sceneling::SetLocalScale(Vector3 scale) {
    m_LocalScale = scale;
    Moved();
}

void Sceneling::SetLocalPose(Vector3 position, Quaternion rotation, Vector3 scale) {
    WriteLocalPosition(position);
    m_LocalRotation = rotation.Normalized();
    m_LocalScale = scale;
    Moved();
}

void Sceneling::Rotate(Vector3 degrees, bool inOwnAxes) {
    const Quaternion turn = Quaternion::Euler(degrees);
    // On the right the turn acts in the object's own axes, on the left in those of the world.
    SetRotation(inOwnAxes ? Rotation() * turn : turn * Rotation());
}

void Sceneling::RotateAround(Vector3 point, Vector3 axis, float degrees) {
    const Quaternion turn = Quaternion::AngleAxis(degrees, axis);
    // Turns the offset from the point as well as the object. Half a turn about the up axis through
    // (1, 0, 0) takes (3, 0, 0) to (-1, 0, 0).
    SetPose(point + turn * (Position() - point), turn * Rotation());
}

}
