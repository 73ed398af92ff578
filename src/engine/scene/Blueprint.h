#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Sceneling.h"

namespace engine {

class Json;

/// A pending asynchronous instantiation. It completes in a later frame, even when the template is already loaded, and
/// is cancelled when its scene, requester, parent or awaiting coroutine is gone by then.
class InstanceLoad {
public:
    bool IsDone() const;
    bool HasFailed() const;
    Ref<Sceneling> Result() const;
    /// Called with null on failure; not called once `owner` is destroyed.
    void Then(Object* owner, std::function<void(const Ref<Sceneling>&)> call) const;
    /// Completes it synchronously.
    Ref<Sceneling> Now() const;
    /// Destroys the instance, or cancels it. Safe to call twice.
    void Release();
    Wait operator co_await() const;

    struct State;

private:
    friend class Blueprint;
    std::shared_ptr<State> m_State;
};

/// A template: a hidden, inert tree of objects that is copied into scenes.
class Blueprint final : public Asset {
    ENGINE_TYPE(Blueprint)
public:
    /// Made by code, such as by an importer: `build` gives the hidden root what every instance shall have, with the
    /// same calls as for any object. Its objects are known by their names.
    static Blueprint* Make(std::string name, const std::function<void(const Ref<Sceneling>& root)>& build);
    /// From the syntax of template files; faults are logged.
    static Blueprint* Read(const Json& root, const std::string& name);
    ~Blueprint() override;

    /// At its authored pose in the active scene, or below a parent.
    Ref<Sceneling> Instantiate(const Ref<Sceneling>& parent = {}) const;
    Ref<Sceneling> Instantiate(Vector3 position, Quaternion rotation, const Ref<Sceneling>& parent = {}) const;
    /// Only renderers and animation run in the instance.
    Ref<Sceneling> InstantiateForDisplay(const Ref<Sceneling>& parent = {}) const;
    /// The instance belongs to the scene of `requester`, or to the active one when there is none.
    static InstanceLoad InstantiateAsync(std::string_view address, const Ref<Component>& requester,
                                         const Ref<Sceneling>& parent = {});
    static InstanceLoad InstantiateAsync(std::string_view address, const Ref<Component>& requester, Vector3 position,
                                         Quaternion rotation, const Ref<Sceneling>& parent = {});

    /// The hidden original, to look at what instances will have.
    Ref<Sceneling> Root() const { return m_Root; }

private:
    friend class TreeReader;
    friend class InstanceLoad;
    friend struct InstanceLoad::State;
    friend struct Instances;

    using Ids = std::map<std::string, Sceneling*, std::less<>>;

    Blueprint() = default;
    static InstanceLoad Request(std::string_view address, const Ref<Component>& requester,
                                const Ref<Sceneling>& parent);
    struct Place {
        Vector3 position;
        Quaternion rotation;
    };
    Sceneling* Copy(bool isForDisplay = false) const;
    /// An object and those below it no longer keep loaded what they were made from.
    static void Forget(Sceneling& object);
    Ref<Sceneling> Put(const Ref<Sceneling>& parent, const Ref<Scene>& scene, const Place* place = nullptr,
                       bool isForDisplay = false) const;

    Sceneling* m_Root = nullptr;
    Ids m_Ids; ///< "lamp" or, inside a template that is nested, "lamp#bulb"
    int m_ObjectCount = 0;
};

}
