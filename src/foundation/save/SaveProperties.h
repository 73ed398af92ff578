/*
 * Holds single typed values in memory between their entity's loads and saves. Setting a different
 * value stores it and announces the change; `Save` then hands it to the parent entity, which
 * builds the full key and picks the format by the type. Loading assigns the value directly, so it
 * announces nothing. The derived types add defaults, sample values and, for integers, a
 * correction.
 */
#pragma once
#include "engine/core/Text.h"
#include "foundation/save/SaveEntity.h"

namespace App {

/// One value of an entity, an entry of its own in the store. Written only when it was loaded and has changed.
template <class T>
class SaveProperty : public SavePropertyBase {
public:
    // The parent is kept by reference and must outlive the property. Until the first load, `Value`
    // gives the default.
    SaveProperty(AbstractSaveEntity& parent, std::string name, bool isLoadOnDemand, T defaultValue,
                 std::function<void()> savedAction)
        : m_Parent(parent), m_DefaultValue(defaultValue), m_Value(std::move(defaultValue)) {
        EntityKey = std::move(name);
        PropertySavedAction = std::move(savedAction);
        SetIsLoadOnDemand(isLoadOnDemand);
    }
    const T& Value() const { return m_Value; }
    void SetValue(const T& value) { OnSetValue(value); }
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    std::string GetSaveLogText() const override {
        return engine::FormatFixed("Save Key = {0}, Value = {1}.", EntityKey, m_Value);
    }
    std::string GetChangedLogText() const override { return {}; }

protected:
    // Setting an equal value is no change and causes no write. Overrides that adjust the value
    // pass the result to `Change`, which doesn't compare again.
    virtual void OnSetValue(const T& value) {
        if (value != m_Value) Change(value);
    }
    void Change(const T& value) {
        m_Value = value;
        if (!m_IsLoadingProccess) OnNotifyPropertyChanged();
    }
    void LoadData() override { m_Value = m_Parent.Get(EntityKey, m_DefaultValue); }
    void SaveData() override { m_Parent.SaveParam(EntityKey, m_Value); }
    void DeleteData() override { m_Parent.DeleteParam(EntityKey); }

    AbstractSaveEntity& m_Parent;
    // Kept apart from the value because `Delete` loads again and needs it once the entry is gone.
    const T m_DefaultValue;
    T m_Value;
};

/// A value far below zero can only be an overflow; where that is not allowed, it becomes the largest number.
class IntSaveProperty final : public SaveProperty<int> {
public:
    IntSaveProperty(AbstractSaveEntity& parent, std::string name, bool isLoadOnDemand = false, int defaultValue = 0,
                    std::function<void()> savedAction = {}, bool isAllowedNegativeValue = false)
        : SaveProperty(parent, std::move(name), isLoadOnDemand, defaultValue, std::move(savedAction)),
          m_IsAllowedNegativeValue(isAllowedNegativeValue) {}
    // -1000000 itself still passes; -1000001 becomes 2147483647. Small negative numbers are kept
    // even where negative ones are not allowed.
    int TryGetCorrectValue(int value) const {
        return !m_IsAllowedNegativeValue && value < -1'000'000 ? std::numeric_limits<int>::max() : value;
    }

private:
    void OnSetValue(const int& value) override {
        if (value != m_Value) Change(TryGetCorrectValue(value));
    }
    // Corrects numbers that were stored earlier. Only memory is changed and nothing is announced,
    // so the entry keeps its old number until a later save.
    void LoadData() override {
        SaveProperty::LoadData();
        m_Value = TryGetCorrectValue(m_Value);
    }
    // Goes through `SetValue`, so sample values count as changes and will be saved like real ones.
    void OnCreateMockData() override { SetValue(9999); }

    const bool m_IsAllowedNegativeValue;
};

class FloatSaveProperty final : public SaveProperty<float> {
public:
    FloatSaveProperty(AbstractSaveEntity& parent, std::string name, bool isLoadOnDemand = false,
                      std::function<void()> savedAction = {})
        : SaveProperty(parent, std::move(name), isLoadOnDemand, 0, std::move(savedAction)) {}

private:
    void OnCreateMockData() override { SetValue(999); }
};

class BoolSaveProperty final : public SaveProperty<bool> {
public:
    BoolSaveProperty(AbstractSaveEntity& parent, std::string name, bool isLoadOnDemand = false,
                     bool defaultValue = false)
        : SaveProperty(parent, std::move(name), isLoadOnDemand, defaultValue, {}) {}
};

class StringSaveProperty final : public SaveProperty<std::string> {
public:
    StringSaveProperty(AbstractSaveEntity& parent, std::string name, bool isLoadOnDemand = false)
        : SaveProperty(parent, std::move(name), isLoadOnDemand, {}, {}) {}

private:
    void OnCreateMockData() override { SetValue("StringValue Test"); }
};

}
