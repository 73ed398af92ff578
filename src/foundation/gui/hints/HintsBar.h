#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Map.h"
#include "engine/scene/Component.h"
#include "foundation/gui/hints/HintDefinition.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Blueprint;
}

namespace App {

class HintInstance;
class InputActions;
class InputHelperManager;
class InputLockerManager;
class IRunningQuest;

/// Counts how often limited hints were shown in this run of the game. It survives scene changes and is not saved.
class HintCountingService final : public engine::Component {
    ENGINE_TYPE(HintCountingService)
public:
    static const engine::Ref<HintCountingService>& Instance() { return _instance; }
    bool CanShowHint(const HintDefinition& hint) const;
    void IncrementHintCount(const HintDefinition& hint);

private:
    void OnObjectCreated() override;

    static inline engine::Ref<HintCountingService> _instance;
    engine::Map<std::string, int> m_HintCounter;
};

/// One row of up to 24 input hints. Use it through `HintsBarManager`.
class HintsBar final : public engine::Component {
    ENGINE_TYPE(HintsBar)
public:
    HintsBar();
    ~HintsBar() override;

    void Initialize();
    void AddHint(const HintDefinition& hint, bool sortAfterAdding);
    void AddHints(const engine::List<HintDefinition>& hints, float autoDisappearTime);
    void RemoveHint(const HintDefinition& hint);
    void RemoveHints(const engine::List<HintDefinition>& hints);
    void ClearHints(bool forceAll);
    void SetHintsAside(bool isAside);
    void RefreshHint(const HintDefinition& hint, bool refreshAll);
    /// An equal one counts.
    bool HasHint(const HintDefinition& hint) const;
    int GetActiveHintsCount() const;

private:
    friend class HintInstance;
    static constexpr int SlotCount = 24;
    static constexpr float AutoCheckInterval = 0.1f; ///< seconds of game time

    void OnFrame(float) override;
    bool IsDouble(const HintDefinition& hint) const;
    void Remove(HintInstance& slot);
    void Sort();
    void RefreshPanelLine();
    void RefreshSlots();

    engine::Ref<engine::Sceneling> contentTransform;      ///< parent of the slots
    engine::Held<engine::Blueprint> inputHelperBlueprint; ///< one slot, with an `InputHelper`
    engine::Ref<engine::Sceneling> panelLine;             ///< shown while there are hints; may be missing

    std::vector<std::unique_ptr<HintInstance>> m_hints_cache;
    engine::Ref<InputActions> m_input;
    // Each may be missing
    engine::Ref<InputHelperManager> m_inputHelperManager;
    engine::Ref<InputLockerManager> m_inputLockerManager;
    engine::Ref<IRunningQuest> m_questManager;
    DurationTimer m_dissapearTimer, m_autoCheckTimer;
    bool m_WasGamepad = false;
};

}
