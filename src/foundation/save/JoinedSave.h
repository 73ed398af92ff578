#pragma once
#include "engine/core/Ref.h"
#include "foundation/save/IDataManager.h"

namespace App {

class IGameConfig;
struct CloudInfoData;
class AbstractSaveEntity;

/// Where an entity of another folder hangs.
struct SavePlace {
    std::string parentKey, name;
    AbstractSaveEntity* parent;        ///< the player's entity; nothing below the root
    INotifyPropertyListener* listener; ///< the same
    engine::Ref<IGameConfig> gameConfig;
    std::function<void()> onSaved;
};

/// A saved entity, or a manager of some, whose class belongs to another folder. That folder says once how it is made:
///     static const App::JoinedSave<App::DogSaveEntitiesManager>::Maker s_Dogs([](const App::SavePlace& place) {
///         return std::make_unique<App::DogSaveEntitiesManager>(place.parentKey, ...); });
/// Until it does, this is nothing.
template <class T>
class JoinedSave {
public:
    struct Maker {
        explicit Maker(std::unique_ptr<T> (*make)(const SavePlace&)) {
            s_Make = make;
            s_Open = [](const SavePlace& place) -> std::unique_ptr<IDataManager> { return s_Make(place); };
            s_Cast = [](IDataManager& manager) { return static_cast<T*>(&manager); };
            s_Dump = [](T& own) { own.Dump(); };
            s_Merge = [](T& own, T& cloud, const CloudInfoData* info) {
                if constexpr (requires { own.MergeFrom(cloud, info); })
                    own.MergeFrom(cloud, info);
                else
                    own.MergeCloudData(&cloud, info);
            };
        }
    };

    /// The manager, when there is one.
    IDataManager* Create(const SavePlace& place) {
        if (s_Open) m_Manager = s_Open(place);
        return m_Manager.get();
    }
    IDataManager* Manager() const { return m_Manager.get(); }
    T* Get() const { return m_Manager ? s_Cast(*m_Manager) : nullptr; }
    explicit operator bool() const { return bool(m_Manager); }
    T* operator->() const {
        if (!m_Manager) engine::RaiseDeadReference(true, typeid(JoinedSave));
        return Get();
    }
    T& operator*() const { return *operator->(); }

    void Dump() const {
        if (m_Manager) s_Dump(*Get());
    }
    void MergeFrom(const JoinedSave& cloud, const CloudInfoData* info) {
        if (m_Manager && cloud) s_Merge(*Get(), *cloud, info);
    }

private:
    static inline std::unique_ptr<T> (*s_Make)(const SavePlace&) = nullptr;
    static inline std::unique_ptr<IDataManager> (*s_Open)(const SavePlace&) = nullptr;
    static inline T* (*s_Cast)(IDataManager&) = nullptr;
    static inline void (*s_Dump)(T&) = nullptr;
    static inline void (*s_Merge)(T&, T&, const CloudInfoData*) = nullptr;

    std::unique_ptr<IDataManager> m_Manager;
};

}
