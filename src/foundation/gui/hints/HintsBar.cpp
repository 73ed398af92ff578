/*
 * Keeps a fixed pool of slots and shows hints in them, with a service that counts the limited
 * ones. AddHint filters a hint and copies it into a free slot; a slot is taken as long as it has a
 * definition, even while its element is hidden. Removing frees the slot at once, though the
 * element may still fade out. OnFrame ends what has run out of time and reacts to a change of
 * device. Initialize fills the pool once, and AddHint calls it before it touches a slot.
 */
#include "foundation/gui/hints/HintsBar.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/controls/TransformFadeAnimation.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputActionInfo.h"
#include "foundation/input/hints/InputHelper.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::HintCountingService) {}
ENGINE_DESCRIBE(App::HintsBar) {
    ENGINE_FIELD(contentTransform);
    ENGINE_FIELD(inputHelperBlueprint);
    ENGINE_FIELD(panelLine);
}

namespace App {

using engine::Ref;

void HintCountingService::OnObjectCreated() {
    // A second instance destroys itself, so the counts of the first one stay.
    if (_instance) return Sceneling()->Destroy();
    _instance = this;
    Sceneling()->SetParent({});
    engine::Scenes::Keep(Sceneling());
}

bool HintCountingService::CanShowHint(const HintDefinition& hint) const {
    if (hint.MaxHintCount == 0) return true;
    // With a MaxHintCount of 2, the counts 0 and 1 pass and 2 does not. An object that was shown
    // before is refused too, unless IgnoreInstanceShown is set.
    return (!hint.InstanceShown || hint.IgnoreInstanceShown) &&
           m_HintCounter.GetOr(hint.ToString(), 0) < hint.MaxHintCount;
}

void HintCountingService::IncrementHintCount(const HintDefinition& hint) {
    if (hint.MaxHintCount != 0) ++m_HintCounter[hint.ToString()];
}

static bool SuitsDevice(const HintDefinition& hint) {
    return InputHelperManager::IsGamepad() ? hint.VisibleWithGamepad : hint.VisibleWithKeyboard;
}

/// One slot of a bar. It keeps a copy of its definition, whose owner may go first. One for another device waits hidden.
class HintInstance final : public engine::Object {
public:
    HintInstance(HintsBar& bar, const Ref<engine::Sceneling>& element)
        : m_bar(bar),
          m_helper(element->FindComponent<InputHelper>()),
          m_fadeAnimation(element->FindComponent<TransformFadeAnimation>()) {}

    // Tells of the element, not of the slot: a freed slot is active while it fades, and a taken
    // one for the other device is not.
    bool IsActive() const { return m_helper->Sceneling()->IsActiveSelf(); }
    bool Shows(const HintDefinition& hint) const { return m_source == &hint; }
    /// On this device, and not set aside.
    bool IsShown() const { return m_definition && !IsSetAside && SuitsDevice(*m_definition); }

    void Show(const HintDefinition& hint, const Ref<IInputAction>& action, bool isSeen) {
        m_definition = hint;
        m_definition->AssignedAction = action;
        m_source = &hint;
        IsSetAside = false;
        if (HasCustomText()) {
            m_helper->BindAction(action, hint.CustomText);
        } else {
            const auto info = action->GetInfo();
            LocalizedNameTextID = hint.UseCustomLocalizationID ? hint.CustomLocalizationID
                                  : info                       ? info->localizedNameID
                                                               : 0;
            m_helper->BindAction(action, LocalizedNameTextID);
        }
        ResetAutoDisappear();
        m_helper->Sceneling()->SetActive(isSeen);
        if (const auto button = action.As<IButtonAction>(); button && hint.DissapearWhenUsed)
            button->AddOnClickListener(this, &HintInstance::ActionUsed);
    }

    void Hide() {
        // Must come before the reset, since the action is reached through the definition. A free
        // slot has none and skips this.
        if (const auto button = m_definition ? m_definition->AssignedAction.As<IButtonAction>() : nullptr)
            button->RemoveOnClickListener(this, &HintInstance::ActionUsed);
        m_definition.reset();
        m_source = nullptr;
        TimeToAutoDissapear = 0;
        // An inactive element, or one without an animation, is switched off directly.
        if (m_fadeAnimation && m_helper->Sceneling()->IsActive())
            m_fadeAnimation->FadeOut();
        else
            m_helper->Sceneling()->SetActive(false);
    }

    void Refresh() {
        if (HasCustomText()) m_helper->ChangeHintText(m_definition->CustomText);
        ResetAutoDisappear();
    }
    void MoveToEnd() { m_helper->Sceneling()->SetSiblingIndex(m_bar.contentTransform->ChildCount() - 1); }

    HintsBar& m_bar;
    const Ref<InputHelper> m_helper;
    const Ref<TransformFadeAnimation> m_fadeAnimation; ///< may be missing
    std::optional<HintDefinition> m_definition;
    int LocalizedNameTextID = 0;
    double TimeToAutoDissapear = 0; ///< real time; 0 is never
    bool IsSetAside = false;

private:
    bool HasCustomText() const { return m_definition->CustomText.find_first_not_of(" \t\n") != std::string::npos; }
    void ResetAutoDisappear() {
        // Shown at second 100 with AutoDissapearIn 5, a hint is due at 105.
        TimeToAutoDissapear =
            m_definition->AutoDissapearIn > 0 ? engine::Time::UnscaledNow() + m_definition->AutoDissapearIn : 0;
    }
    void ActionUsed() { m_bar.Remove(*this); }

    const HintDefinition* m_source = nullptr; ///< only compared, never read
};

// Defined here, where HintInstance is complete: the vector of unique_ptr needs that to destroy its
// slots.
HintsBar::HintsBar() = default;
HintsBar::~HintsBar() = default;

void HintsBar::Initialize() {
    // The filled pool marks the work as done, so a service that turns up later is not picked up.
    if (!m_hints_cache.empty()) return;
    m_input = ServiceLocator::GetInput();
    m_inputHelperManager = ServiceLocator::Get<InputHelperManager>(false);
    m_inputLockerManager = ServiceLocator::Get<InputLockerManager>(false);
    m_questManager = ServiceLocator::Get<IRunningQuest>(false);
    for (int i = 0; i < SlotCount; ++i) {
        const auto element = inputHelperBlueprint->Instantiate(contentTransform);
        element->SetActive(false);
        m_hints_cache.push_back(std::make_unique<HintInstance>(*this, element));
    }
    m_autoCheckTimer.Run(AutoCheckInterval);
}

bool HintsBar::HasHint(const HintDefinition& hint) const {
    return std::ranges::any_of(m_hints_cache,
                               [&](const auto& slot) { return slot->IsShown() && slot->m_definition->IsEqual(hint); });
}

/// An equal one for the other device is no double.
bool HintsBar::IsDouble(const HintDefinition& hint) const {
    // Hidden slots and those set aside count here as well, unlike in HasHint.
    return std::ranges::any_of(m_hints_cache, [&](const auto& slot) {
        const auto& other = slot->m_definition;
        return other && other->IsEqual(hint) &&
               ((other->VisibleWithGamepad && hint.VisibleWithGamepad) ||
                (other->VisibleWithKeyboard && hint.VisibleWithKeyboard));
    });
}

int HintsBar::GetActiveHintsCount() const {
    return int(std::ranges::count_if(m_hints_cache, [](const auto& slot) { return slot->IsShown(); }));
}

/// A ring knows neither ropes nor flights.
static bool BelongsToScene(const IInputAction& action) {
    // One scene condition that leaves out the active scene is enough to refuse; an action without
    // such conditions belongs everywhere.
    return !action.GetActionConditions().Find([](const auto& condition) {
        const auto byScene = condition.template As<BySceneTypeCondition>();
        return byScene && !byScene->SceneTypes.Contains(SceneHelper::GetActiveSceneType());
    });
}

void HintsBar::AddHint(const HintDefinition& hint, bool sortAfterAdding) {
    if (InputModeProvider::IsMobilePlatform()) return;
    Initialize();
    const auto& counting = HintCountingService::Instance();
    // Without a counting service no limits apply.
    if (IsDouble(hint) || (counting && !counting->CanShowHint(hint))) return;
    if (!hint.ShowDuringQuests && m_questManager && m_questManager->HasQuest()) return;
    const auto action = m_input->GetActionByName(hint.InputActionName, true);
    if (action && !BelongsToScene(*action)) return;
    if (m_inputLockerManager && m_inputLockerManager->IsActionLocked(action.Get())) return;
    // A hint for the other device takes a slot too, but hidden, so that RefreshSlots can bring it
    // up when the device changes.
    const bool isSeen = SuitsDevice(hint);

    // Takes the first free slot that is no longer active. Free ones passed on the way that still
    // fade are cut short, but are not used for this hint. If no slot is both free and inactive,
    // the hint is dropped.
    for (const auto& slot : m_hints_cache) {
        if (slot->m_definition) continue;
        if (slot->IsActive()) {
            if (slot->m_fadeAnimation) slot->m_fadeAnimation->ForceFadeOut();
        } else {
            slot->Show(hint, action, isSeen);
            slot->MoveToEnd(); // a slot may have stood anywhere before
            if (!isSeen) break;
            // Only what is seen uses up the limit; the mark goes on the caller's object, after the
            // slot has taken its copy.
            if (counting) counting->IncrementHintCount(hint);
            hint.InstanceShown = true;
            break;
        }
    }
    if (sortAfterAdding) Sort();
    engine::RectTransform::Of(contentTransform)->ForceLayout(); // a slot that slid out has left its place
    RefreshPanelLine();
}

void HintsBar::AddHints(const engine::List<HintDefinition>& hints, float autoDisappearTime) {
    if (InputModeProvider::IsMobilePlatform()) return;
    for (const HintDefinition& hint : hints) AddHint(hint, false);
    if (m_inputHelperManager) m_inputHelperManager->RefreshElements();
    // The bar has one timer, so a new list replaces the old deadline, and 0 takes it away. When it
    // runs out, earlier hints without DontClear go too.
    m_dissapearTimer.Stop();
    if (autoDisappearTime > 0) m_dissapearTimer.Run(autoDisappearTime);
    Sort();
}

void HintsBar::Remove(HintInstance& slot) {
    if (!slot.m_helper) return; // the scene is being torn down
    slot.Hide();                // it slides out where it stands
    Sort();
    RefreshPanelLine();
}

void HintsBar::RemoveHint(const HintDefinition& hint) {
    for (const auto& slot : m_hints_cache)
        if (slot->Shows(hint)) Remove(*slot);
}

void HintsBar::RemoveHints(const engine::List<HintDefinition>& hints) {
    for (const HintDefinition& hint : hints) RemoveHint(hint);
}

void HintsBar::ClearHints(bool forceAll) {
    for (const auto& slot : m_hints_cache)
        if (slot->m_helper && (forceAll || !slot->m_definition || !slot->m_definition->DontClear)) slot->Hide();
    RefreshPanelLine();
}

void HintsBar::SetHintsAside(bool isAside) {
    // The slot stays taken. A hint added meanwhile is seen, because Show resets the flag of its
    // own slot.
    for (const auto& slot : m_hints_cache)
        if (slot->m_definition && !slot->m_definition->DontClear) slot->IsSetAside = isAside;
    RefreshSlots();
    RefreshPanelLine();
}

void HintsBar::RefreshHint(const HintDefinition& hint, bool refreshAll) {
    for (const auto& slot : m_hints_cache) {
        // The slot's copy takes over the text alone; other changes to the caller's object do not
        // reach it.
        if (slot->Shows(hint)) slot->m_definition->CustomText = hint.CustomText;
        if (slot->Shows(hint) || (refreshAll && slot->m_definition)) slot->Refresh();
    }
}

/// Back or cancel comes last.
void HintsBar::Sort() {
    for (const auto& slot : m_hints_cache)
        if (slot->m_definition && m_input && slot->m_definition->AssignedAction == &m_input->No) slot->MoveToEnd();
}

void HintsBar::RefreshPanelLine() {
    if (panelLine) panelLine->SetActive(GetActiveHintsCount() > 0);
}

void HintsBar::OnFrame(float) {
    if (m_dissapearTimer.Done()) {
        ClearHints(false);
        m_dissapearTimer.Stop();
    }
    // The exchange stores the new state and compares the old one, so the slots are refreshed just
    // in the frame of the change.
    if (const bool isGamepad = InputHelperManager::IsGamepad(); std::exchange(m_WasGamepad, isGamepad) != isGamepad)
        RefreshSlots();
    // Nothing may follow that has to run every frame, since this returns early. Deadlines are in
    // real time but looked at in steps of game time.
    if (!m_autoCheckTimer.Done()) return;
    m_autoCheckTimer.Run(AutoCheckInterval);
    // Remove empties the slot but keeps it in the vector, so the loop stays valid.
    for (const auto& slot : m_hints_cache)
        if (slot->TimeToAutoDissapear > 0 && slot->TimeToAutoDissapear < engine::Time::UnscaledNow()) Remove(*slot);
}

void HintsBar::RefreshSlots() {
    // Free slots are left alone so that a running fade can finish. A hint that comes up here is
    // not counted by the service.
    for (const auto& slot : m_hints_cache)
        if (slot->m_definition) slot->m_helper->Sceneling()->SetActive(slot->IsShown());
    engine::RectTransform::Of(contentTransform)->ForceLayout();
}

}
