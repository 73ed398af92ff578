#pragma once
#include "engine/core/Log.h"
#include "engine/core/ReadableName.h"
#include "engine/core/Value.h"

namespace App {

class IValue {
public:
    virtual ~IValue() = default;
    virtual void ResetToDefault() = 0;
};

template <class T>
class DataContainer;
/// Alone decides the value after a reset.
template <class T>
using ResetDataDelegate = std::function<void(DataContainer<T>&)>;

template <class T>
class DataContainer final : public IValue {
public:
    explicit DataContainer(T value, ResetDataDelegate<T> restData = {})
        : Value(value), m_DefaultValue(std::move(value)), m_RestData(std::move(restData)) {}
    void ResetToDefault() override {
        if (m_RestData)
            m_RestData(*this);
        else
            Value = m_DefaultValue;
    }

    T Value;

private:
    T m_DefaultValue;
    ResetDataDelegate<T> m_RestData;
};

/// One value of any type for each key, with the default it goes back to. A key keeps its type, and only that type reads
/// and writes it. Keys are a described enumeration.
template <class TKey>
class DataMap {
    /// Texts are kept as texts, objects by references.
    template <class T>
    struct Kept {
        using Type = T;
    };
    template <class T>
        requires std::is_convertible_v<T, std::string_view>
    struct Kept<T> {
        using Type = std::string;
    };
    template <class T>
        requires std::is_base_of_v<engine::Object, T>
    struct Kept<T*> {
        using Type = engine::Ref<T>;
    };
    template <class T>
    using KeptAs = typename Kept<std::decay_t<T>>::Type;

public:
    virtual ~DataMap() = default;

    /// Raises an error when the key is there already.
    template <class T>
    void RegisterState(TKey key, T value, std::type_identity_t<ResetDataDelegate<KeptAs<T>>> restAction = {}) {
        m_States.Add(key, std::make_unique<DataContainer<KeptAs<T>>>(std::move(value), std::move(restAction)));
    }

    /// Nothing, and an error in the log, when the key is missing or holds another type.
    template <class T>
    DataContainer<T>* GetValueData(TKey key) {
        if (!CanAccess()) return nullptr;
        const std::unique_ptr<IValue>* state = m_States.Find(key);
        if (!state) {
            engine::Log::Error("The key [{0}] doesn't exists", engine::EnumText(key));
            return nullptr;
        }
        auto* data = dynamic_cast<DataContainer<T>*>(state->get());
        if (!data)
            engine::Log::Error("The key [{0}] does not contain a value of a type [{1}]", engine::EnumText(key),
                               engine::ReadableName(typeid(T)));
        return data;
    }
    /// A copy: what shall grow in place, such as a list, is reached through `GetValueData`.
    template <class T>
    KeptAs<T> GetValue(TKey key, T fallbackValue = {}) {
        if (const auto* data = GetValueData<KeptAs<T>>(key)) return data->Value;
        return std::move(fallbackValue);
    }
    /// Registers a missing key, with this value as its default.
    template <class T>
        requires(!std::is_null_pointer_v<T>) // SetValue<Ref<Car>>(key, nullptr) names the type
    void SetValue(TKey key, T value) {
        if (!CanAccess()) return;
        if (auto* data = GetValueData<KeptAs<T>>(key))
            data->Value = std::move(value);
        else if (!m_States.Contains(key))
            RegisterState(key, std::move(value));
    }

    void ResetToDefault(TKey key) {
        if (auto* state = m_States.Find(key)) (*state)->ResetToDefault();
    }
    void ResetToDefault() {
        for (auto [key, state] : m_States) state->ResetToDefault();
    }
    void Clear() { m_States.Clear(); }

protected:
    /// While false every read gives the fallback and writes do nothing, without a word in the log.
    virtual bool CanAccess() const { return true; }

private:
    engine::Map<TKey, std::unique_ptr<IValue>> m_States;
};

}
