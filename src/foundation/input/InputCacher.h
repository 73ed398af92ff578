#pragma once
#include "engine/core/List.h"
#include "engine/core/Map.h"
#include "engine/core/Name.h"
#include "engine/input/KeyCode.h"
#include "engine/scene/Component.h"

namespace engine {
class Payload;
}

namespace App {

class InputsUpdater;

/// The keys and axes that actions use, sampled once a frame, with the previous sample to detect presses. Each key and
/// axis has one index in the lists, shared by all actions.
class InputCacher final : public engine::Component {
    ENGINE_TYPE(InputCacher)
public:
    using Buttons = engine::List<bool>;
    using Axes = engine::List<float>;

    static inline engine::Ref<InputCacher> Instance; ///< of the current scene

    /// Its index; appends it on first use.
    int GetButtonIndex(engine::KeyCode key);
    int GetAxisIndex(engine::Name axis);

    const Buttons& GetButtonStates() const { return m_aIsCurrent ? m_buttonStatesA : m_buttonStatesB; }
    const Axes& GetAxisStates() const { return m_aIsCurrent ? m_axisStatesA : m_axisStatesB; }
    float AxisNow(int index) const;
    /// In a physics step: the state of the previous step, however old.
    const Buttons& GetPreviousButtonStates(bool inPhysicsStep) const;
    const Axes& GetPreviousAxisStates(bool inPhysicsStep) const;

    /// If the key is held down, it counts as released until it is pressed again.
    void FinishPress(int buttonIndex);
    /// The same for whatever else chooses in menus: the buttons of gamepads and the mouse's left one.
    void FinishPointing();
    void ResetAllButtonStates();
    void ResetAllAxisStates();
    void ResetInputStates() {
        ResetAllButtonStates();
        ResetAllAxisStates();
    }
    void ResetAxisStateAtIndex(int index);
    void Clear();

private:
    void OnObjectCreated() override;
    void OnHybridUpdate();
    void OnSkipFixedUpdate();
    void OnFreshFixedUpdate();
    void OnViewChanged(const engine::Payload&, const engine::Payload&) { ResetAllAxisStates(); }

    bool m_aIsCurrent = false;         ///< else B
    bool m_fixedUpdateSkipped = false; ///< no physics step since then
    bool m_useStatesC = false;
    engine::Map<engine::KeyCode, int> m_buttonIndexes;
    engine::List<engine::KeyCode> m_buttonKeys;
    Buttons m_isFinished; ///< held since before a change of screen that it brought about
    Buttons m_buttonStatesA, m_buttonStatesB,
        m_buttonStatesC; ///< A and B take turns; C is what the last physics step saw
    engine::Map<engine::Name, int> m_axisIndexes;
    engine::List<engine::Name> m_axes;
    Axes m_axisStatesA, m_axisStatesB, m_axisStatesC;
};

}
