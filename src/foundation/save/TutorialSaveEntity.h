/*
 * Stores the tutorial's state as one record under the key "Tutorial". The entity hands the same
 * data object to loading and saving, and `SetState` is the one way for callers to change what it
 * holds.
 */
#pragma once
#include "foundation/save/SaveEntity.h"

namespace App {

// Starts at 1, so a zero names no state.
enum class TutorialStateType : int32_t { None = 1, Done = 2, Skip = 3, Ready = 4 };

class TutorialSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(TutorialSaveData)
public:
    TutorialStateType State() const { return m_State; }
    void SetState(TutorialStateType state) {
        // There is no comparison with the old state: setting the same one again also notifies.
        m_State = state;
        OnNotifyPropertyChanged();
    }
    void Initialize() {}

private:
    TutorialStateType m_State = TutorialStateType::None;
};

/// How far the first-run tutorial is.
class TutorialSaveEntity final : public AbstractSaveEntity {
public:
    static constexpr const char* Key = "Tutorial";
    explicit TutorialSaveEntity(std::string_view parentKey) : AbstractSaveEntity(parentKey, Key) {}
    TutorialSaveData& Data() { return m_Data; }
    void Dump() override {}

private:
    void LoadData() override { GetRecord(Key, m_Data); }
    void SaveData() override { SaveRecord(Key, m_Data); }
    void DeleteData() override { DeleteParam(Key); }

    TutorialSaveData m_Data;
};

}
