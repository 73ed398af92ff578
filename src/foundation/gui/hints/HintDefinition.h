#pragma once
#include "engine/core/Ref.h"
#include "engine/core/Type.h"

namespace App {

class IInputAction;

/// A key or button that the hint bars explain. A bar removes a hint only for the very object that it was added with.
struct HintDefinition {
    ENGINE_RECORD(HintDefinition)
    /// Looks `AssignedAction` up by its name, once.
    void TryLoadAction() const;
    /// The same action under the same caption.
    bool IsEqual(const HintDefinition& other) const;
    /// The key under which its showings are counted.
    std::string ToString() const;
    /// Everything but `DissapearWhenUsed`.
    HintDefinition Clone() const;

    std::string CustomText; ///< in place of the action's name
    std::string InputActionName;
    bool UseCustomLocalizationID = false;
    int CustomLocalizationID = 0; ///< text
    bool DontClear = false;       ///< stays when the bar is cleared, unless forced
    bool VisibleWithGamepad = true;
    bool VisibleWithKeyboard = true;
    bool ShowDuringQuests = true;
    int MaxHintCount = 0;               ///< times in one run; 0 for always
    mutable bool InstanceShown = false; ///< set by the bar that shows it
    bool IgnoreInstanceShown = false;
    bool DissapearWhenUsed = false;
    float AutoDissapearIn = 0; ///< real seconds; 0 for never
    mutable engine::Ref<IInputAction> AssignedAction;
};

}
