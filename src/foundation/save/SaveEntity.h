#pragma once
#include "engine/core/Records.h"
#include "engine/math/Vector.h"
#include "foundation/save/IDataManager.h"
#include "foundation/save/NotifyPropertyChangedBase.h"

namespace engine {
class Preferences;
}

namespace App {

/// A saved value or a group of them. Setting only changes memory: the store is written when somebody calls `Save`.
class SavePropertyBase : public NotifyPropertyChangedBase, public IDataManager {
public:
    SavePropertyBase() = default;
    SavePropertyBase(const SavePropertyBase&) = delete;

    std::string EntityKey;                     ///< of an entity its full key, of a single value its name
    std::function<void()> PropertySavedAction; ///< notifies the owner, before the event's listeners
    engine::Event<SavePropertyBase&> PropertySavedEvent;

    bool IsLoadOnDemand() const override { return m_IsLoadOnDemand; }
    void SetIsLoadOnDemand(bool value) { m_IsLoadOnDemand = value; }
    bool IsAllowed() const override { return m_IsAllowed; }
    void SetIsAllowed(bool value) { m_IsAllowed = value; }
    bool IsLoaded() const override { return m_IsLoaded; }
    void SetIsLoaded(bool value) { m_IsLoaded = value; }

    /// Reads the store, also again.
    void Load() override;
    /// Once, when it is allowed.
    void CheckLoad() {
        if (m_IsAllowed && !m_IsLoaded) Load();
    }
    void Save() override;
    /// From the store and from memory, where the defaults take its place.
    void Delete() override;
    virtual bool CanLoad() const { return true; }
    virtual bool CanSave() const { return true; }

    /// Sample values, for developers.
    void CreateMockData() { OnCreateMockData(); }
    virtual std::string GetLoadLogText() const { return "Load Key = " + EntityKey; }
    virtual std::string GetSaveLogText() const { return "Save Key = " + EntityKey + "."; }
    virtual std::string GetChangedLogText() const { return "Changed Key = " + EntityKey + "."; }
    virtual std::string GetDeleteLogText() const { return "Delete Key = " + EntityKey + "."; }

protected:
    virtual void LoadData() = 0;
    virtual void SaveData() = 0;
    virtual void DeleteData() = 0;
    virtual void OnNotifyPropertySaved() { RisePropertySavedEvent(); }
    virtual void OnCreateMockData() {}
    void RisePropertySavedEvent();

    bool m_IsLoadingProccess = false; ///< what is set meanwhile is no change

private:
    bool m_IsLoadOnDemand = false, m_IsAllowed = true, m_IsLoaded = false;
};

/// The preference store by full keys.
struct PrefStoreExt {
    static bool HasKey(std::string_view key);
    static void Delete(std::string_view key);
    static int GetInt(std::string_view key, int defaultValue);
    /// Whole numbers only.
    template <class T>
    static T Get(std::string_view key, const T& defaultValue) {
        if constexpr (std::is_same_v<T, int>)
            return GetInt(key, defaultValue);
        else
            return LogUndefined(typeid(T)), defaultValue;
    }
    template <class T>
    static void Set(std::string_view key, const T& value) {
        if constexpr (std::is_same_v<T, int>)
            SetInt(key, value);
        else
            LogUndefined(typeid(T));
    }

    /// Entities created while it exists use a store of their own: this is how copies of saved data are made.
    class Scope {
    public:
        explicit Scope(engine::Preferences& store);
        ~Scope();

    private:
        engine::Preferences* m_Outer;
    };

private:
    static void SetInt(std::string_view key, int value);
    static void LogUndefined(const std::type_info& type);
};

class SaveEntityBase : public SavePropertyBase {
public:
    void GenerateEntityKey(std::string_view parentKey, std::string_view key) {
        EntityKey = std::string(parentKey) + ">" + std::string(key);
    }
};

/// A named group of saved values, each an entry of its own below the entity's key. What was never loaded is never
/// written: it would put defaults over the player's progress.
class AbstractSaveEntity : public SaveEntityBase {
public:
    AbstractSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction = {});

    std::string GetFullParamKey(std::string_view key) const;
    std::string GetString(std::string_view key) const;
    int GetInt(std::string_view key, int defaultValue = 0) const;
    int64_t GetLong(std::string_view key, int64_t defaultValue = 0) const; ///< kept as text
    float GetFloat(std::string_view key, float defaultValue = 0) const;
    bool GetBool(std::string_view key, bool defaultValue = false) const { return GetInt(key, defaultValue) > 0; }
    /// When there is none, `defaultSize` times the default.
    engine::List<std::string> GetStringArray(std::string_view key, const std::string& defaultValue = {},
                                             int defaultSize = 0) const;
    engine::List<std::string> GetStringHashSet(std::string_view key) const; ///< each text once
    engine::List<int> GetIntArray(std::string_view key) const;
    /// By the type of the default.
    template <class T>
    T Get(std::string_view key, const T& defaultValue) const;

    void SaveParam(std::string_view key, std::string_view value);
    void SaveParam(std::string_view key, const char* value) { SaveParam(key, std::string_view(value)); }
    void SaveParam(std::string_view key, int value);
    void SaveParam(std::string_view key, int64_t value);
    void SaveParam(std::string_view key, float value);
    void SaveParam(std::string_view key, bool value) { SaveParam(key, int(value)); }
    /// Texts of at most 255 UTF-16 units; with a longer one the old array stays.
    void SaveParam(std::string_view key, const engine::List<std::string>& value);
    void SaveParam(std::string_view key, const engine::List<int>& value);
    void DeleteParam(std::string_view key);
    bool HasKey(std::string_view fullKey) const;
    /// Any of its values was ever written.
    bool IsStored() const;

    /// A record as JSON. What the text lacks or garbles gets its default, and a garbled text is kept beside the entry.
    template <class T>
    void GetRecord(std::string_view key, T& record) const {
        engine::Records::Copy(record, T());
        if (const std::string text = GetString(key); !text.empty() && !engine::Records::Restore(record, text))
            KeepDamaged(key, text);
    }
    template <class T>
    void SaveRecord(std::string_view key, const T& record) {
        SaveParam(key, engine::Records::Store(record));
    }

    static std::string VectorToString(engine::Vector3 vector);
    static engine::Vector3 StringToVector(std::string_view text);

    bool CanSave() const override { return IsLoaded(); }
    /// The current values to the log.
    virtual void Dump() = 0;
    /// Made to hold a copy of what is saved, as the cloud brings it.
    bool IsCopy() const;
    engine::Preferences& Store() const { return *m_Store; }

private:
    void KeepDamaged(std::string_view key, const std::string& text,
                     std::string_view message = "Corrupt preference file for {0}") const;

    engine::Preferences* m_Store;
};

template <class T>
T AbstractSaveEntity::Get(std::string_view key, const T& defaultValue) const {
    if constexpr (std::is_same_v<T, bool>)
        return GetBool(key, defaultValue);
    else if constexpr (std::is_same_v<T, int>)
        return GetInt(key, defaultValue);
    else if constexpr (std::is_same_v<T, int64_t>)
        return GetLong(key, defaultValue);
    else if constexpr (std::is_same_v<T, float>)
        return GetFloat(key, defaultValue);
    else if constexpr (std::is_same_v<T, std::string>)
        return HasKey(GetFullParamKey(key)) ? GetString(key) : defaultValue;
    else if constexpr (std::is_same_v<T, engine::List<int>>)
        return GetIntArray(key);
    else
        return GetStringArray(key);
}

}
