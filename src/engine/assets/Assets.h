#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Runlet.h"

namespace engine {

class Sceneling;
class Blueprint;

/// Reads one kind of file. `read` runs on a worker thread and must touch nothing else; `finish` then runs on the main
/// thread, makes the asset and may ask for others. Errors are raised: the engine adds the address.
struct AssetLoader {
    using Read = std::function<std::shared_ptr<void>(const std::string& path)>;
    using Finish = std::function<Asset*(const std::string& address, std::shared_ptr<void> data)>;
    AssetLoader(std::initializer_list<std::string_view> endings, Read read, Finish finish);   ///< {".png", ".jpg"}
};

/// A load that others may share.
template <class T>
class AssetLoad {
public:
    bool IsDone() const { return !m_State || m_State->isDone; }
    bool HasFailed() const { return m_State && m_State->isDone && !m_State->asset; }
    float Progress() const { return IsDone() ? 1.0f : 0.0f; }
    /// Empty until it is done, and when it failed.
    Held<T> Result() const { return m_State && m_State->asset ? Held<T>(dynamic_cast<T*>(m_State->asset.Get())) : Held<T>(); }
    /// Told on the main thread, also when it is added after the end.
    void Then(Object* owner, std::function<void(Held<T>)> call) const;
    Wait operator co_await() const { return Until([state = m_State] { return !state || state->isDone; }); }

    struct State {
        std::string address;
        Held<Asset> asset;
        bool isDone = false;
        std::vector<std::function<void()>> waiting;
    };

private:
    friend class Assets;
    std::shared_ptr<State> m_State;
};

/// Content by address: "Assets/Settings/GameSettings.asset". "file.glb#Bench" names one piece of a file.
class Assets {
public:
    /// The folder "Assets/" stands for; found beside the program unless set.
    static void SetRoot(std::filesystem::path folder);
    static const std::filesystem::path& Root();
    static bool Exists(std::string_view address);

    /// At once, inside the call; empty and logged when it fails.
    template <class T> static Held<T> Load(std::string_view address);
    template <class T> static AssetLoad<T> LoadAsync(std::string_view address);
    /// Frees what nobody uses; can be waited for.
    static Wait FreeUnused();
    /// Built-in resources below a folder, in a fixed order.
    template <class T> static List<Held<T>> LoadFolder(std::string_view folder);
    /// Shaders, materials and other assets are also found by name among those loaded.
    template <class T> static Held<T> FindByName(std::string_view name);

private:
    static Held<Asset> LoadAny(std::string_view address);
};

/// A reference in content: names an asset without loading it.
template <class T>
struct AssetLink {
    using EngineLink = T;
    std::string address;   ///< empty when it names none

    bool IsSet() const { return !address.empty(); }
    Held<T> Load() const { return IsSet() ? Assets::Load<T>(address) : Held<T>(); }
    AssetLoad<T> LoadAsync() const { return Assets::LoadAsync<T>(address); }
    friend bool operator==(const AssetLink&, const AssetLink&) = default;
};

template <class T>
Held<T> Assets::Load(std::string_view address) {
    const Held<Asset> asset = LoadAny(address);
    return dynamic_cast<T*>(asset.Get());
}

}
