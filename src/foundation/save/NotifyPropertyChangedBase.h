#pragma once
#include "engine/core/Describe.h"

namespace App {

/// The root of everything that is saved: knows whether it changed since it was saved last.
class NotifyPropertyChangedBase : public engine::Object {
    ENGINE_TYPE(NotifyPropertyChangedBase)
public:
    /// With what changed and the name of its property, which the save classes leave empty.
    engine::Event<NotifyPropertyChangedBase&, std::string_view> PropertyChanged;

    virtual bool IsChanged() const { return m_IsChanged; }
    virtual void SetIsChanged(bool value) { m_IsChanged = value; }
    /// Marks a change silently.
    void NotifyChanged() { SetIsChanged(true); }
    void DiscardNotifyChanged() { DiscardNotifyChanged_Internal(); }
    void ResetData() { OnResetData(); }

protected:
    virtual void OnNotifyPropertyChanged(std::string_view propertyName = {}) {
        SetIsChanged(true);
        PropertyChanged.Raise(*this, propertyName);
    }
    virtual void DiscardNotifyChanged_Internal() { SetIsChanged(false); }
    virtual void OnResetData() {}

    mutable bool m_IsChanged = false; ///< lists cache their items' answer here
};

}
