#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/scene/Runlet.h"

namespace engine {

/// Loads one kind of file. `read` runs on a worker thread and must touch no shared state; `finish` then creates the
/// asset on the main thread and may load others. Both may throw; the engine adds the address to the message.
struct AssetLoader {
    using Read = std::function<std::shared_ptr<void>(const std::string& path)>;
    /// `wanted` is the class asked for: one file may give several, such as a mesh and a template.
    using Finish = std::function<Asset*(const std::string& address, std::shared_ptr<void> data, const Type& wanted)>;

    /// For files with these extensions, such as {".png", ".jpg"}. `finish` may leave out its last argument.
    template <class F>
    AssetLoader(std::initializer_list<std::string_view> endings, Read read, F finish) : read(std::move(read)) {
        if constexpr (std::is_invocable_v<F&, const std::string&, std::shared_ptr<void>, const Type&>)
            this->finish = std::move(finish);
        else
            this->finish = [finish = std::move(finish)](const std::string& address, std::shared_ptr<void> data,
                                                        const Type&) { return finish(address, std::move(data)); };
        Register(endings);
    }

    /// Called by `read` to declare a dependency of `finish`, which is then read first, also in the background.
    static void Need(std::string_view address, const Type& type);

    Read read;
    Finish finish;

private:
    void Register(std::initializer_list<std::string_view> endings) const;
};

/// One pending load, shared by everyone who requests the same asset.
struct AssetLoadState {
    std::string address;
    const Type* type = nullptr;
    Held<Asset> asset;
    bool isDone = false;
    std::vector<std::function<void()>> waiting; ///< called in the frame after completion

    void FinishNow();
    float Progress() const;
};

template <class T>
class AssetLoad {
public:
    AssetLoad() = default;
    explicit AssetLoad(std::shared_ptr<AssetLoadState> state) : m_State(std::move(state)) {}

    bool IsDone() const { return !m_State || m_State->isDone; }
    bool HasFailed() const { return m_State && m_State->isDone && !m_State->asset; }
    float Progress() const { return m_State ? m_State->Progress() : 1; } ///< 0..1
    /// Completes the load synchronously.
    Held<T> Now() const {
        if (m_State) m_State->FinishNow();
        return Result();
    }
    /// Empty until it is done, and when it failed.
    Held<T> Result() const { return m_State ? dynamic_cast<T*>(m_State->asset.Get()) : nullptr; }
    /// Called on the main thread, immediately if the load is done, and with null if it failed. Not called once `owner`
    /// is destroyed.
    void Then(Object* owner, std::function<void(Held<T>)> call) const {
        auto tell = [owner = Ref<Object>(owner), hasOwner = owner != nullptr, load = *this, call = std::move(call)] {
            if (owner || !hasOwner) call(load.Result());
        };
        if (IsDone())
            tell();
        else
            m_State->waiting.push_back(std::move(tell));
    }
    Wait operator co_await() const {
        return Until([state = m_State] { return !state || state->isDone; });
    }

private:
    std::shared_ptr<AssetLoadState> m_State;
};

/// Content by address: "Assets/Settings/GameSettings.asset" is a file, "Assets/Meshes/props.glb#Bench" a sub-asset.
/// Without "Assets/" it is a built-in resource: "Settings/Sounds" lies below content/Resources, with any extension.
/// Addresses are case-insensitive. Main thread only.
class Assets {
public:
    /// The folder "Assets/" stands for; found beside the program or above it unless set.
    static void SetRoot(std::filesystem::path folder);
    static const std::filesystem::path& Root();
    static bool Exists(std::string_view address);
    /// Whether some loader reads files with this extension.
    static bool IsReadable(std::string_view address);
    /// Makes every load complete in the following frame, however long it takes, so that headless runs are
    /// deterministic.
    /// Without `takesFilesOver` only the reading threads read them, as in play, and the main thread waits for those.
    static void SetWaiting(bool isWaiting, bool takesFilesOver = true);
    static bool IsWaiting();
    /// The addresses of all files below a folder, in order; of the built-in resources when it has no "Assets/".
    static std::vector<std::string> Files(std::string_view folder);
    /// Throws when there is none.
    static std::filesystem::path PathOf(std::string_view address);

    /// Synchronous; null and logged on failure.
    template <class T>
    static Held<T> Load(std::string_view address) {
        return dynamic_cast<T*>(Load(address, T::StaticType()).Get());
    }
    /// With `isOptional`, an asset of another class is not an error.
    static Held<Asset> Load(std::string_view address, const Type& type, bool isOptional = false);
    template <class T>
    static AssetLoad<T> LoadAsync(std::string_view address) {
        return AssetLoad<T>(LoadAsync(address, T::StaticType()));
    }
    static std::shared_ptr<AssetLoadState> LoadAsync(std::string_view address, const Type& type);

    /// Frees unreferenced assets; awaitable.
    static Wait FreeUnused();
    /// Built-in resources below a folder, in a fixed order.
    template <class T>
    static List<Held<T>> LoadFolder(std::string_view folder) {
        List<Held<T>> found;
        for (const std::string& address : Files(folder))
            if (const Held<Asset> asset = Load(address, T::StaticType(), true))
                found.Add(dynamic_cast<T*>(asset.Get()));
        return found;
    }
    /// Shaders, materials and other assets are also found by name among those loaded.
    template <class T>
    static Held<T> FindByName(std::string_view name) {
        return dynamic_cast<T*>(FindByName(name, T::StaticType()));
    }

private:
    friend class Loop;
    friend struct AssetLoadState;
    static Asset* FindByName(std::string_view name, const Type& type);
    static Asset* Finish(struct AssetLoading& load);
    static void Complete(struct AssetLoading& load);
    static void Tick();
    /// Clears the cache, so that the next run starts with fresh settings. Assets that are still held live until
    /// released.
    static void Clear();
};

/// A reference in content: names an asset without loading it.
template <class T>
struct AssetLink {
    using EngineLink = T;
    std::string address; ///< empty when it names none

    bool IsSet() const { return !address.empty(); }
    Held<T> Load() const { return IsSet() ? Assets::Load<T>(address) : Held<T>(); }
    AssetLoad<T> LoadAsync() const { return Assets::LoadAsync<T>(address); }
    friend bool operator==(const AssetLink&, const AssetLink&) = default;
};

}
