#pragma once
#include "engine/core/Log.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Sprite.h"

// Records with which shop screens load the model or the picture of one settings record in the background.
namespace App {

/// Loads one asset and holds it until `Clear`. `Self` is what the callback is given.
template <class Self, class Asset>
class KeyloadRecord : public engine::Object {
public:
    using Callback = std::function<void(const engine::Ref<Self>&)>;

    /// The callback is not called when the asset is loaded already, or when there is none to load.
    void LoadBlueprint(Callback callback) { LoadBlueprint_Internal(std::move(callback)); }
    /// Lets go of everything; a load that is still running no longer reaches the record.
    void Clear() { Clear_Internal(); }
    bool IsLoaded() const { return bool(Blueprint); }

    engine::Held<Asset> Blueprint;
    bool IsLoading = false;

protected:
    virtual void LoadBlueprint_Internal(Callback callback) = 0;
    virtual void Clear_Internal() = 0;

    void Load(const engine::AssetLink<Asset>& reference, std::string_view settingsID, Callback callback) {
        blueprintLoadedCallback = std::move(callback);
        if (!engine::Assets::Exists(reference.address))
            return engine::Log::Error("Invalid Keyloads Key! Settings ID {0}", settingsID);
        IsLoading = true;
        reference.LoadAsync().Then(this, [this, request = ++m_Request](engine::Held<Asset> asset) {
            if (request == m_Request) Handle_Completed(std::move(asset));
        });
    }
    void Forget() {
        ++m_Request;
        Blueprint = {};
        IsLoading = false;
        blueprintLoadedCallback = {};
    }

private:
    void Handle_Completed(engine::Held<Asset> asset) {
        Blueprint = std::move(asset);
        IsLoading = false;
        if (const Callback callback = blueprintLoadedCallback) callback(static_cast<Self*>(this));
    }

    Callback blueprintLoadedCallback;
    int m_Request = 0; ///< tells the current load from abandoned ones
};

class KeyloadsSpawnDataBase : public KeyloadRecord<KeyloadsSpawnDataBase, engine::Blueprint> {
public:
    bool IsSpawned() const { return bool(InstantiateItem); }

    engine::Ref<engine::Sceneling> InstantiateItem; ///< made by the feature, destroyed by `Clear`
};

class KeyloadsSpriteSpawnDataBase : public KeyloadRecord<KeyloadsSpriteSpawnDataBase, engine::Sprite> {
public:
    bool IsSpawned() const { return bool(InstantiateItem); }

    engine::Held<engine::Sprite> InstantiateItem;
};

/// T is a settings record that is an `IKeyloadSettingsItem`.
template <class T>
class KeyloadsSpawnData : public KeyloadsSpawnDataBase {
public:
    engine::Ref<T> Settings;

protected:
    void LoadBlueprint_Internal(Callback callback) override {
        if (!Blueprint && Settings && Settings->BlueprintReference().IsSet())
            Load(Settings->BlueprintReference(), Settings->ID(), std::move(callback));
    }
    void Clear_Internal() override {
        Settings = {};
        Forget();
        if (const auto instance = std::exchange(InstantiateItem, {})) instance->Destroy();
    }
};

template <class T>
class KeyloadsSpriteSpawnData : public KeyloadsSpriteSpawnDataBase {
public:
    engine::Ref<T> Settings;

protected:
    void LoadBlueprint_Internal(Callback callback) override {
        if (!Blueprint && Settings) Load(Settings->SpriteReference(), Settings->ID(), std::move(callback));
    }
    void Clear_Internal() override {
        Settings = {};
        Forget();
        InstantiateItem = {};
    }
};

}
