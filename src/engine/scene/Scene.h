#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Sceneling.h"

namespace engine {

/// A set of objects that are loaded and unloaded together.
class Scene final : public Object {
    ENGINE_TYPE(Scene)
public:
    const std::string& Name() const { return m_Name; }
    const std::string& Address() const { return m_Address; }
    bool IsLoaded() const { return m_IsLoaded; }
    /// In order; a copy of the list.
    List<Ref<Sceneling>> Roots() const;

private:
    friend class Scenes;
    friend class Sceneling;
    friend class TreeReader;
    std::string m_Name, m_Address;
    bool m_IsLoaded = false; ///< until then its objects run nothing and are found by nothing
    std::vector<Sceneling*> m_Roots;
};

/// A pending scene load. Awaiting it lasts at least until the next frame, and also ends on failure.
class SceneLoad {
public:
    float Progress() const; ///< 0..1; 0.9 when everything is read and only activation is left
    bool IsDone() const;
    bool HasFailed() const;
    Ref<Scene> Scene() const;
    /// With false the scene waits at 0.9 until it is allowed.
    void AllowActivation(bool isAllowed);
    Event<Ref<engine::Scene>>& Done();
    Wait operator co_await() const;

    struct State;

private:
    friend class Scenes;
    std::shared_ptr<State> m_State;
};

/// Reads one scene file over as many frames as it needs.
class SceneReader {
public:
    virtual ~SceneReader() = default;
    /// 0..1; asked once a frame until it is 1. Throws when the scene cannot be read.
    virtual float Advance() = 0;
    /// Makes the objects; none of their hooks runs before all of them exist.
    virtual void Build(const Ref<Scene>& into) = 0;
    /// The file's, when it was asked for by name or number.
    virtual std::string Address() const { return {}; }
};

/// All loaded scenes, and the objects kept across scene changes.
class Scenes {
public:
    /// By address, name or number in the list of scenes. A single load replaces all others: the swap waits until the
    /// running hook or coroutine step has returned; the old objects are gone before `Changed` is notified and before
    /// the first hook of the new scene runs.
    static SceneLoad Load(std::string_view scene, bool isAdditive = false);
    static SceneLoad Unload(const Ref<Scene>& scene);
    /// An empty scene made by code, for tests and tools.
    static Ref<Scene> Create(std::string name);
    /// How an address, name or number becomes a scene. Several may be registered: each returns null for what it
    /// does not know.
    static void AddSource(std::function<std::shared_ptr<SceneReader>(const std::string& scene)> source);
    /// A scene built by code, for tests and demonstrations.
    static void Define(std::string name, std::function<void()> build);

    static Ref<Scene> Active();
    static void SetActive(const Ref<Scene>& scene);
    static List<Ref<Scene>> All();
    /// Keeps the object's topmost parent across scene changes.
    static void Keep(const Ref<Sceneling>& object);
    static Ref<Scene> Kept();

    static Event<Ref<Scene>>& Loaded();
    static Event<Ref<Scene>>& Unloaded();
    static Event<Ref<Scene>, Ref<Scene>>& Changed(); ///< old and new active scene

    // Look-ups through all scenes and kept objects
    template <class T>
    static Ref<T> Find(bool alsoInactive = false);
    template <class T>
    static void FindAll(List<Ref<T>>& into, bool alsoInactive = false);
    static Ref<Sceneling> FindByName(std::string_view name); ///< exact, active only
    static Ref<Sceneling> FindByTag(Name tag);               ///< active only
    static void FindAllByTag(Name tag, List<Ref<Sceneling>>& into);

private:
    friend class Loop;
    friend class Sceneling;
    friend class Blueprint;
    static void Advance();
    static void Swap(SceneLoad::State& load);
    static void Remove(Scene& scene);
    static void Clear();
};

template <class T>
Ref<T> Scenes::Find(bool alsoInactive) {
    for (const Ref<Scene>& scene : All())
        for (const Ref<Sceneling>& root : scene->Roots())
            if (const Ref<T> found = root->FindInChildren<T>(alsoInactive)) return found;
    return {};
}

template <class T>
void Scenes::FindAll(List<Ref<T>>& into, bool alsoInactive) {
    for (const Ref<Scene>& scene : All())
        for (const Ref<Sceneling>& root : scene->Roots()) root->FindAllInChildren(into, alsoInactive);
}

}
