#pragma once
#include "engine/core/Describe.h"

namespace engine {

/// Base of textures, meshes, sounds, templates and settings. One created at run time is reference counted; one loaded
/// by address stays until `Assets::FreeUnused`.
class Asset : public Object {
    ENGINE_TYPE(Asset)
public:
    /// The file name without its extension, unless set.
    const std::string& Name() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    const std::string& Address() const { return m_Address; } ///< empty when made at run time
    int Users() const { return m_Users; }
    /// Extra validation for the content checker. Throws or reports faults.
    virtual void Check() const {}

private:
    template <class T>
    friend class Held;
    friend class Assets;
    friend class Sceneling;
    friend class Blueprint;
    void Take() { ++m_Users; }
    void Release();

    std::string m_Name, m_Address;
    int m_Users = 0;
};

/// A strong reference to an asset; a plain Ref is weak. Main thread only.
template <class T>
class Held {
public:
    using EngineHeld = T; // serialized as the address

    Held() = default;
    Held(std::nullptr_t) {}
    Held(T* asset) : m_Asset(asset) {
        if (asset) asset->Take();
    }
    Held(const Ref<T>& asset) : Held(asset.Get()) {}
    Held(const Held& other) : Held(other.m_Asset) {}
    Held(Held&& other) noexcept : m_Asset(std::exchange(other.m_Asset, nullptr)) {}
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Held(const Held<U>& other) : Held(static_cast<T*>(other.Get())) {}
    Held& operator=(Held other) noexcept {
        std::swap(m_Asset, other.m_Asset);
        return *this;
    }
    ~Held() {
        if (m_Asset) m_Asset->Asset::Release();
    } // classes may have a Release of their own

    explicit operator bool() const { return m_Asset; }
    operator Ref<T>() const { return m_Asset; }
    T* Get() const { return m_Asset; }
    T* operator->() const {
        if (!m_Asset) [[unlikely]]
            RaiseDeadReference(true, typeid(T));
        return m_Asset;
    }
    T& operator*() const { return *operator->(); }
    friend bool operator==(const Held& a, const Held& b) { return a.m_Asset == b.m_Asset; }

private:
    T* m_Asset = nullptr;
};

template <class T, class... A>
Held<T> NewAsset(std::string name, A&&... arguments) {
    Held<T> asset(new T(std::forward<A>(arguments)...));
    asset->SetName(std::move(name));
    return asset;
}

}
