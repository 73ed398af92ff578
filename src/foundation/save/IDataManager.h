#pragma once
#include "engine/core/List.h"

namespace App {

class CloudSaveEntityBase;
class SavePropertyBase;

/// Whatever an owner loads, saves and deletes as one.
class IDataManager {
public:
    virtual ~IDataManager() = default;
    virtual bool IsLoadOnDemand() const = 0;
    virtual bool IsLoaded() const = 0;
    virtual bool IsAllowed() const = 0;
    virtual void Load() = 0;
    virtual void Save() = 0;
    virtual void Delete() = 0;
    /// The entity that it is or keeps; nothing when it is none, or keeps many.
    virtual CloudSaveEntityBase* CloudEntity() { return nullptr; }
};

/// One that keeps entities of its own.
class ISaveEntityDataManager : public IDataManager {};

/// An owner with one list of all it keeps. What is registered lives as long as the owner.
class INotifyPropertyListener {
public:
    virtual ~INotifyPropertyListener() = default;
    virtual engine::List<IDataManager*>& DataManagers() = 0;
    virtual void RegisterPropertyBase(SavePropertyBase& property) = 0;
    virtual void RegisterDataManagers(ISaveEntityDataManager& manager) = 0;
    template <class T>
    T& GetRegisteredProperty(T& instance) {
        RegisterPropertyBase(instance);
        return instance;
    }
    template <class T>
    T& GetRegisteredDataManager(T& instance) {
        RegisterDataManagers(instance);
        return instance;
    }
};

}
