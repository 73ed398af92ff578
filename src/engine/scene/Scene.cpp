/*
 * Keeps the list of scenes and a queue of requested loads and unloads, all in one `World`. `Load`
 * and `Unload` only queue a state that they share with the returned handle; `Advance` works the
 * queue from the front. A load is given a reader, which is polled until it has read its scene, and
 * then `Swap` builds the new scene before `Remove` takes down the old ones. Removed scenes move to
 * `gone`, so references to them still lead to valid memory until `Advance` or `Clear` empties that
 * list.
 */
#include "engine/scene/Scene.h"
#include "engine/assets/LoadingPriority.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Profiled.h"

ENGINE_DESCRIBE(engine::Scene) {}

namespace engine {

// Owned jointly by the queue and the handles, so the result can still be read after `Advance` has
// dropped the entry.
struct SceneLoad::State : std::enable_shared_from_this<State> {
    std::string name;
    std::shared_ptr<SceneReader> reader;
    Ref<engine::Scene> scene; ///< loaded or unloading
    bool isAdditive = false, isUnload = false;
    bool isAllowed = true, isDone = false, hasFailed = false;
    float progress = 0;
    Event<Ref<engine::Scene>> done;
};

namespace {

using Source = std::function<std::shared_ptr<SceneReader>(const std::string&)>;

// Has nothing to read, so it reports 1 at the first call and can be built in the same `Advance`.
struct CodeScene final : SceneReader {
    std::function<void()> build;
    float Advance() override { return 1; }
    void Build(const Ref<Scene>&) override { build(); }
};

struct World {
    std::vector<std::unique_ptr<Scene>> scenes; ///< kept objects first
    std::vector<std::unique_ptr<Scene>> gone;   ///< usable until the frame ends
    Scene* active = nullptr;
    Scene* building = nullptr; ///< receives objects created before its hooks run
    std::vector<std::shared_ptr<SceneLoad::State>> loads;
    std::vector<Source> sources;
    std::map<std::string, std::function<void()>, std::less<>> defined;
    Event<Ref<Scene>> loaded, unloaded;
    Event<Ref<Scene>, Ref<Scene>> changed;
};

// Made at the first call, so static objects in other files can register sources in any order of
// initialisation. It is never deleted and therefore outlasts the static objects that are destroyed
// at exit.
World& TheWorld() {
    static World& world = *new World;
    return world;
}

}

List<Ref<Sceneling>> Scene::Roots() const { return {m_Roots.begin(), m_Roots.end()}; }

float SceneLoad::Progress() const { return m_State ? m_State->progress : 0; }
// An empty handle counts as done but not as failed, so waiting for one ends.
bool SceneLoad::IsDone() const { return !m_State || m_State->isDone; }
bool SceneLoad::HasFailed() const { return m_State && m_State->hasFailed; }
Ref<Scene> SceneLoad::Scene() const { return m_State ? m_State->scene : Ref<engine::Scene>(); }
void SceneLoad::AllowActivation(bool isAllowed) {
    if (m_State) m_State->isAllowed = isAllowed;
}
// Needs a handle that came from `Load` or `Unload`; an empty one has no event to return.
Event<Ref<Scene>>& SceneLoad::Done() { return m_State->done; }
// The condition holds the state itself, so the wait goes on when the handle is gone.
Wait SceneLoad::operator co_await() const {
    return Until([state = m_State] { return !state || state->isDone; });
}

Ref<Scene> Scenes::Create(std::string name) {
    auto scene = std::make_unique<Scene>();
    scene->m_Name = std::move(name);
    scene->m_IsLoaded = true;
    Scene* made = TheWorld().scenes.emplace_back(std::move(scene)).get();
    // The first scene becomes active by itself; later ones leave the active scene as it is.
    if (!TheWorld().active) TheWorld().active = made;
    return made;
}

Ref<Scene> Scenes::Kept() {
    static Ref<Scene> kept;
    if (!kept) {
        World& world = TheWorld();
        Scene* const active = world.active;
        kept = Create("Kept");
        // `Create` makes its scene active when there is none, and the kept scene should not become
        // active that way. The earlier value is put back, also when it was null.
        world.active = active;
        // Moves the new last entry to the front: A, B, Kept becomes Kept, A, B. `Clear` removes
        // from the back, so it reaches this one after those behind it.
        std::rotate(world.scenes.begin(), world.scenes.end() - 1, world.scenes.end());
    }
    return kept;
}

Ref<Scene> Scenes::Active() {
    const World& world = TheWorld();
    // While `Swap` builds, the old scene is still the active one, yet new objects must land in the
    // scene being built.
    if (world.building) return world.building;
    return world.active ? Ref<Scene>(world.active) : Create("Untitled");
}

void Scenes::SetActive(const Ref<Scene>& scene) {
    World& world = TheWorld();
    if (!scene || scene == world.active) return;
    const Ref<Scene> old = world.active;
    world.active = scene.Get();
    world.changed.Raise(old, scene);
}

List<Ref<Scene>> Scenes::All() {
    List<Ref<Scene>> scenes;
    for (const auto& scene : TheWorld().scenes)
        if (scene->m_IsLoaded) scenes.Add(scene.get());
    return scenes;
}

// The object is taken out of its old list before `Link`, because `Siblings` chooses the list by
// the current scene.
void Scenes::Keep(const Ref<Sceneling>& object) {
    Sceneling* root = object->Root().Get();
    Scene* kept = Kept().Get();
    if (!root || root->m_Scene == kept) return;
    std::erase(root->Siblings(), root);
    root->Link(nullptr, kept);
    root->RefreshActive(); // its scene may still have been loading
}

Event<Ref<Scene>>& Scenes::Loaded() { return TheWorld().loaded; }
Event<Ref<Scene>>& Scenes::Unloaded() { return TheWorld().unloaded; }
Event<Ref<Scene>, Ref<Scene>>& Scenes::Changed() { return TheWorld().changed; }

Ref<Sceneling> Scenes::FindByName(std::string_view name) {
    auto find = [&](auto& self, Sceneling& object) -> Sceneling* {
        // An inactive object hides its whole branch; otherwise an object is compared before its
        // children.
        if (!object.m_IsActive) return nullptr;
        if (object.m_Name == name) return &object;
        for (Sceneling* child : object.m_Children)
            if (Sceneling* found = self(self, *child)) return found;
        return nullptr;
    };
    for (const auto& scene : TheWorld().scenes)
        for (Sceneling* root : scene->m_Roots)
            if (Sceneling* found = find(find, *root)) return found;
    return {};
}

void Scenes::AddSource(Source source) { TheWorld().sources.push_back(std::move(source)); }

void Scenes::Define(std::string name, std::function<void()> build) {
    TheWorld().defined[std::move(name)] = std::move(build);
}

// The name is looked up in `Advance`, so an unknown one shows as a failed load and not as an
// exception here.
SceneLoad Scenes::Load(std::string_view scene, bool isAdditive) {
    SceneLoad load;
    load.m_State = std::make_shared<SceneLoad::State>();
    load.m_State->name = scene;
    load.m_State->isAdditive = isAdditive;
    TheWorld().loads.push_back(load.m_State);
    return load;
}

SceneLoad Scenes::Unload(const Ref<Scene>& scene) {
    SceneLoad load;
    load.m_State = std::make_shared<SceneLoad::State>();
    load.m_State->scene = scene;
    load.m_State->isUnload = true;
    TheWorld().loads.push_back(load.m_State);
    return load;
}

/// Last hooks of all its objects, then the scene itself; their memory stays until the end of the frame.
void Scenes::Remove(Scene& scene) {
    World& world = TheWorld();
    const bool wasLoaded = scene.m_IsLoaded;
    // Each pass takes out the last root. With three roots the passes see `left` at 3, 2 and 1; if
    // it gets to 0 with a root remaining, a last hook has made that one.
    for (size_t left = scene.m_Roots.size(); !scene.m_Roots.empty(); --left) {
        if (left == 0) scene.m_IsLoaded = false; // objects made by last hooks stay inactive, or it would never end
        scene.m_Roots.back()->DestroyNow();
    }
    scene.m_IsLoaded = false;
    if (world.active == &scene) {
        // Must come before the loop below: creating the kept scene changes the vector that the
        // loop walks.
        const Ref<Scene> kept = Kept(); // the call may create it
        world.active = nullptr;
        for (const auto& other : world.scenes)
            if (other->m_IsLoaded && kept != other.get()) world.active = other.get();
    }
    // A scene whose build failed was never announced as loaded, so its removal is not announced
    // either. Listeners are called before the scene is marked as destroyed.
    if (wasLoaded) Profiled(nullptr, "scene unloaded", [&] { world.unloaded.Raise(&scene); });
    scene.MarkDestroyed();
    // Looked up only now, since hooks and listeners may have added or removed scenes and shifted
    // its place.
    const auto place = std::ranges::find(world.scenes, &scene, &std::unique_ptr<Scene>::get);
    world.gone.push_back(std::move(*place));
    world.scenes.erase(place);
}

void Scenes::Swap(SceneLoad::State& load) {
    World& world = TheWorld();
    auto scene = std::make_unique<Scene>();
    Scene& made = *scene;
    made.m_Address = load.reader->Address();
    if (made.m_Address.empty()) made.m_Address = load.name;
    // One `stem` for each ending: "Assets/Cave.scene.json" gives "Cave.scene" and then "Cave".
    made.m_Name = std::filesystem::path(made.m_Address).stem().stem().string();
    world.scenes.push_back(std::move(scene));

    // The new objects exist before the old ones go, so that a scene which cannot be built leaves the old one running.
    Scene* const outer = std::exchange(world.building, &made);
    const bool isBuilt = Profiled(nullptr, "building a scene", [&] { load.reader->Build(&made); });
    // Put back after a failed build too, or objects created later would still go into this scene.
    world.building = outer;
    if (!isBuilt) {
        load.hasFailed = true;
        Remove(made);
        return;
    }

    const Ref<Scene> old = world.active;
    if (!load.isAdditive) {
        const Ref<Scene> kept = Kept(); // the call may create it
        // Collected first, because `Remove` erases from `world.scenes`. The new scene is not among
        // them, as it is not marked as loaded yet.
        std::vector<Scene*> others;
        for (const auto& other : world.scenes)
            if (other->m_IsLoaded && kept != other.get()) others.push_back(other.get());
        for (Scene* other : others) Remove(*other);
        world.active = &made;
        Time::s_SceneLoaded = Time::s_Now;
        Profiled(nullptr, "scene changed", [&] { world.changed.Raise(old, &made); });
    }
    // Must precede `Refresh`: objects of a scene that is not loaded run nothing.
    made.m_IsLoaded = true;
    if (!world.active) world.active = &made;
    load.scene = &made;
    // A copy, since the hooks that now run may add or destroy roots.
    const std::vector<Sceneling*> roots = made.m_Roots;
    Hooks::Refresh(roots);
    Profiled(nullptr, "scene loaded", [&] { world.loaded.Raise(&made); });
}

bool IsLoadingScene() { return !TheWorld().loads.empty(); }

void Scenes::Advance() {
    const Profiler::Scope scope(nullptr, "scene changes");
    World& world = TheWorld();
    if (!world.loads.empty()) RaiseLoadingPriority();
    // In order: a load that waits for its activation holds those behind it.
    for (size_t count = world.loads.size(); count-- && !world.loads.empty();) {
        const auto load = world.loads.front();
        if (load->isUnload) {
            if (load->scene) Remove(*load->scene);
        } else {
            const bool goesOn = Profiled(nullptr, "loading a scene", [&] {
                if (!load->reader) {
                    // Scenes defined in code come before the sources, and among the sources the
                    // first one that returns a reader wins.
                    if (const auto defined = world.defined.find(load->name); defined != world.defined.end()) {
                        auto reader = std::make_shared<CodeScene>();
                        reader->build = defined->second;
                        load->reader = reader;
                    }
                    for (size_t i = 0; i < world.sources.size() && !load->reader; ++i)
                        load->reader = world.sources[i](load->name);
                    if (!load->reader) Raise("There is no scene '" + load->name + "'");
                }
                load->progress = 0.9f * load->reader->Advance();
            });
            load->hasFailed = !goesOn;
            // Leaves the entry at the front with its reader, to be asked again at the next call. A
            // reader at 0.5 gives 0.45 and waits; at 1 it gives 0.9 and goes on if activation is
            // allowed. A failed load does not stop here but is finished below, so those waiting
            // for it are released.
            if (goesOn && (load->progress < 0.9f || !load->isAllowed)) break;
            if (goesOn) Swap(*load);
        }
        load->progress = 1;
        load->isDone = true;
        std::erase(world.loads, load);
        // Raised after the entry has left the queue. The scene is null when the load failed.
        Profiled(nullptr, "scene load done", [&] { load->done.Raise(load->scene); });
    }
    if (world.gone.empty()) return;
    // Comes before the scenes are freed, because objects refer to their scene.
    Hooks::FreeGone();
    world.gone.clear();
}

// Pending loads are dropped without raising their `Done`. The events are cleared last, so
// listeners still hear of the scenes unloaded here. Sources and defined scenes stay registered.
void Scenes::Clear() {
    World& world = TheWorld();
    world.loads.clear();
    do { // last hooks may make more
        while (!world.scenes.empty()) Remove(*world.scenes.back());
        Hooks::FreeGone();
        world.gone.clear();
    } while (!world.scenes.empty());
    world.active = nullptr;
    world.loaded.Clear();
    world.unloaded.Clear();
    world.changed.Clear();
}

}
