/*
 * Keeps a hidden tree of objects and puts copies of it into scenes, at once or in a later frame.
 * Each way to instantiate ends in `Put`. A request shares its `State` between the caller's handle
 * and the list `s_Coming`, from which `Tick` makes the instance once the template is loaded and
 * then tells the listeners. `Now` may make it earlier, but the telling is still left to `Tick`.
 */
#include "engine/scene/Blueprint.h"
#include "engine/assets/Authored.h"
#include "engine/assets/LoadingPriority.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/scene/Profiled.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TreeReader.h"

ENGINE_DESCRIBE(engine::Blueprint) {}

namespace engine {
namespace {

// With a parent no scene is named, as the parent's place decides.
Ref<Scene> SceneFor(const Ref<Sceneling>& parent) { return parent ? Ref<Scene>() : Scenes::Active(); }

}

Blueprint* Blueprint::Make(std::string name, const std::function<void(const Ref<Sceneling>& root)>& build) {
    // Owned here until the end, so that an exception from `build` deletes the half-made tree.
    std::unique_ptr<Blueprint> made(new Blueprint);
    made->SetName(name);
    made->m_Root = Sceneling::New(std::move(name));
    build(made->m_Root);
    // The count includes the root, the ids do not, and of children with equal names the first
    // keeps the id. A root with two children "lamp" gives a count of 3 and one id.
    const auto note = [&](auto& self, Sceneling& object) -> void {
        ++made->m_ObjectCount;
        for (Sceneling* child : object.m_Children) {
            made->m_Ids.emplace(child->m_Name, child);
            self(self, *child);
        }
    };
    note(note, *made->m_Root);
    return made.release();
}

Blueprint* Blueprint::Read(const Json& root, const std::string& name) {
    std::unique_ptr<Blueprint> made(new Blueprint);
    TreeReader reader;
    reader.ReadBlueprint(root, name, *made);
    ReportFaults(reader);
    return made.release();
}

Blueprint::~Blueprint() {
    if (m_Root) m_Root->Delete();
}

// The copy holds a count on this blueprint, which keeps it loaded. `CopyTree` has already given
// the copy a count on whatever the root itself was made from; that one is replaced and released.
Sceneling* Blueprint::Copy(bool isForDisplay) const {
    Sceneling* const copy = m_Root->CopyTree(isForDisplay);
    auto* const self = const_cast<Blueprint*>(this);
    self->Take();
    if (Blueprint* const base = std::exchange(copy->m_Blueprint, self)) base->Release();
    return copy;
}

void Blueprint::Forget(Sceneling& object) {
    // The pointer is cleared before the release, so the object does not point to a blueprint that
    // may go with it.
    if (Blueprint* const blueprint = std::exchange(object.m_Blueprint, nullptr)) blueprint->Release();
    for (Sceneling* child : object.m_Children) Forget(*child);
}

// The order matters: the copy is linked first, then posed, and activated last, so that what
// activation sets off finds it in place. Without `place` it keeps the authored pose.
Ref<Sceneling> Blueprint::Put(const Ref<Sceneling>& parent, const Ref<Scene>& scene, const Place* place,
                              bool isForDisplay) const {
    Sceneling* const copy = Copy(isForDisplay);
    copy->Enter(parent.Answering(), scene.Get());
    if (place) copy->SetPose(place->position, place->rotation);
    copy->RefreshActive();
    return copy;
}

Ref<Sceneling> Blueprint::Instantiate(const Ref<Sceneling>& parent) const { return Put(parent, SceneFor(parent)); }

Ref<Sceneling> Blueprint::Instantiate(Vector3 position, Quaternion rotation, const Ref<Sceneling>& parent) const {
    const Place place{position, rotation};
    return Put(parent, SceneFor(parent), &place);
}

Ref<Sceneling> Blueprint::InstantiateForDisplay(const Ref<Sceneling>& parent) const {
    return Put(parent, SceneFor(parent), nullptr, true);
}

// --- Later

struct InstanceLoad::State {
    AssetLoad<Blueprint> blueprint;
    Ref<Component> requester;
    Ref<Sceneling> parent;
    Ref<Scene> scene; ///< the active one, where neither requester nor parent says which
    // `hasRequester` and `hasParent` tell one that was never given from one that is gone by now;
    // the references alone would look alike.
    bool hasRequester = false, hasParent = false, isAwaited = false, isDone = false, isReleased = false;
    std::optional<Blueprint::Place> place;
    int64_t frame = 0; ///< when it was asked for
    Ref<Sceneling> result;
    std::vector<std::function<void()>> waiting;
};

struct Instances {
    static inline std::vector<std::shared_ptr<InstanceLoad::State>> s_Coming;

    // `holders` is how many pointers to the state the caller itself accounts for. In `Tick` these
    // are 2, so a count of 3 means that a handle or a waiting coroutine still has it. This matters
    // only once the load has been awaited: dropping the handle of any other load does not cancel
    // it.
    static bool IsWanted(const std::shared_ptr<InstanceLoad::State>& state, int holders) {
        return !state->isReleased &&
               (state->hasRequester ? bool(state->requester) : state->hasParent || state->scene) &&
               (!state->hasParent || state->parent) &&
               (!state->isAwaited || !state->waiting.empty() || state.use_count() > holders);
    }

    static void Make(InstanceLoad::State& state) {
        // Set first, so that a failed load counts as finished too, with an empty result.
        state.isDone = true;
        const Held<Blueprint> blueprint = std::exchange(state.blueprint, {}).Result();
        if (!blueprint) return;
        // The requester may have been kept across a scene change meanwhile.
        state.result =
            blueprint->Put(state.parent, state.requester ? state.requester->Sceneling()->Scene() : state.scene,
                           state.place ? &*state.place : nullptr);
    }

    static void Tick() {
        const auto start = std::chrono::steady_clock::now();
        // A copy, because making an instance or telling a listener may request more and so change
        // `s_Coming`.
        const auto coming = s_Coming;
        for (const auto& state : coming) {
            if (!state->isDone) {
                // A request of this very frame waits, even if its template is loaded already, so
                // that callers can rely on a later completion.
                if (!state->blueprint.IsDone() || state->frame == Time::Frame()) continue;
                if (!IsWanted(state, 2)) { // the two lists of this function
                    // Cancelled: the state counts as done with no result, and the calls in
                    // `waiting` are not made.
                    state->isDone = true;
                    std::erase(s_Coming, state);
                    continue;
                }
                Profiled(nullptr, "instance", [&] { Make(*state); });
            }
            std::erase(s_Coming, state);
            // Taken out before the calls, so a listener that uses `Then` on the same load does not
            // change the list being walked; it is called at once, since the load is done.
            for (const auto& tell : std::exchange(state->waiting, {})) Profiled(nullptr, "instance made", tell);
            // Checked after an instance is finished, so at least one that is ready gets through in
            // each frame, however small the budget. While `Assets::IsWaiting()` holds, the budget
            // does not count.
            if (!Assets::IsWaiting() && std::chrono::steady_clock::now() - start > LoadingBudget())
                break; // the rest comes in the next frame
        }
    }
};

namespace {

const AtPhase s_Instances(Phase::Input, "instances", [](float) { Instances::Tick(); }, 1000);
const struct AtQuit {
    AtQuit() {
        Loop::OnQuit("instances", [] { Instances::s_Coming.clear(); });
    }
} s_AtQuit;

}

InstanceLoad Blueprint::Request(std::string_view address, const Ref<Component>& requester,
                                const Ref<Sceneling>& parent) {
    InstanceLoad load;
    load.m_State = std::make_shared<InstanceLoad::State>();
    InstanceLoad::State& state = *load.m_State;
    state.blueprint = Assets::LoadAsync<Blueprint>(address);
    state.requester = requester;
    state.parent = parent;
    state.hasRequester = !requester.IsEmpty();
    state.hasParent = !parent.IsEmpty();
    // The active scene is fixed now: if it is gone when the template arrives, the request lapses
    // and does not land in the next scene.
    if (!requester && !parent) state.scene = Scenes::Active();
    state.frame = Time::Frame();
    Instances::s_Coming.push_back(load.m_State);
    return load;
}

InstanceLoad Blueprint::InstantiateAsync(std::string_view address, const Ref<Component>& requester,
                                         const Ref<Sceneling>& parent) {
    return Request(address, requester, parent);
}

InstanceLoad Blueprint::InstantiateAsync(std::string_view address, const Ref<Component>& requester, Vector3 position,
                                         Quaternion rotation, const Ref<Sceneling>& parent) {
    const InstanceLoad load = Request(address, requester, parent);
    // Setting this after the request is queued is early enough, as `Tick` makes nothing in the
    // frame of the request.
    load.m_State->place = {position, rotation};
    return load;
}

bool InstanceLoad::IsDone() const { return !m_State || m_State->isDone; }
bool InstanceLoad::HasFailed() const { return m_State && m_State->isDone && m_State->result.IsEmpty(); }
Ref<Sceneling> InstanceLoad::Result() const { return m_State ? m_State->result : Ref<Sceneling>(); }

void InstanceLoad::Then(Object* owner, std::function<void(const Ref<Sceneling>&)> call) const {
    if (!m_State) return;
    // The call is stored inside the state, so a strong pointer to it would form a cycle and never
    // let it go. The lock succeeds because whoever calls `tell` holds the state.
    auto tell = [owner = Ref<Object>(owner), hasOwner = owner != nullptr, state = std::weak_ptr(m_State),
                 call = std::move(call)] {
        if (owner || !hasOwner) call(state.lock()->result);
    };
    if (m_State->isDone)
        tell();
    else
        m_State->waiting.push_back(std::move(tell));
}

Ref<Sceneling> InstanceLoad::Now() const {
    if (!m_State) return {};
    if (!m_State->isDone) {
        m_State->blueprint.Now();
        // The handle itself holds the state, so with 0 holders the count cannot cancel it; a
        // release or a lost parent still does.
        if (Instances::IsWanted(m_State, 0)) Instances::Make(*m_State); // listeners are told in the next frame
        m_State->isDone = true;
    }
    return m_State->result;
}

void InstanceLoad::Release() {
    if (!m_State) return;
    // Keeps a pending load from being made; an instance that exists already is destroyed below.
    m_State->isReleased = true;
    if (m_State->result) m_State->result->Destroy();
}

Wait InstanceLoad::operator co_await() const {
    if (m_State) m_State->isAwaited = true;
    // The condition holds the state for as long as the coroutine waits, and that is the pointer
    // `IsWanted` counts. An empty handle is done at once.
    return Until([state = m_State] { return !state || state->isDone; });
}

}
