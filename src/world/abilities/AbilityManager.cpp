/*
 * Creates the hero's powers from their settings, keeps them in slots and passives, and each frame
 * turns buttons into starts and stops before ticking what runs. A press goes from ReadButton
 * through TryActivateAbility to ActivateAbility, which calls Start; paying is a separate step,
 * done by ReadButton or Tick. Passives follow their own conditions on a timer. The slots are the
 * source for allAbilities, which must be rebuilt after they change, and m_Lent marks the slot
 * powers that saving and reloading the selection treat apart.
 */
#include "world/abilities/AbilityManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityHolder.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/progression/Skill.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::AbilityManager) {
    ENGINE_FIELD(builtInAbilities);
    type.Operation("OnStormAnimationReady", &AbilityManager::OnStormAnimationReady);
    type.Operation("TurnOffMagicShield", &AbilityManager::TurnOffMagicShield);
    type.Operation("OnOwnerDied", &AbilityManager::OnOwnerDied);
    type.Operation("TryProcessCombatMoveReaction", &AbilityManager::TryProcessCombatMoveReaction);
}

namespace App {

using engine::List;
using engine::Ref;
using engine::Vector3;

namespace {

// An empty slot gives an empty string, which equals an empty saved entry, so LoadSelectedAbilities
// leaves such a slot alone.
std::string IdOf(const Ref<Ability>& ability) { return ability ? ability->Settings()->ID() : std::string(); }

/// With force: a power that refused would be destroyed with its victims still held.
void Release(const Ref<Ability>& ability) {
    if (!ability) return;
    ability->Deactivate(true);
    ability->Disable();
    ability->Sceneling()->Destroy();
}

// Ties slot numbers to buttons. A larger SlotCount needs a case here too, or a power in the new
// slot gets no button and logs an error each frame.
const ButtonAction* GetButton(const InputActions& input, int index) {
    switch (index) {
    case 0: return &input.PrimaryAbility;
    case 1: return &input.SecondaryAbility;
    case 2: return &input.TertiaryAbility;
    }
    engine::Log::Error("Unknown Ability index [{0}]", index);
    return nullptr;
}

bool IsGameHudActive() {
    const auto app = ServiceLocator::Get<MvcApp>(false);
    return app && app->ViewsManager() && app->ViewsManager()->CompareActiveViewType(PanelType::Game);
}

/// On any screen that does not pause the game.
bool IsPlaying() {
    const auto app = ServiceLocator::Get<MvcApp>(false);
    const auto view = app && app->ViewsManager() ? app->ViewsManager()->GetActiveView() : nullptr;
    return view && view->IsGameplayView();
}

}

// With a limit of 10, a point 30 away becomes the one 10 away in the same direction. The distance
// has reached a positive limit by then, so Unit() gets no zero vector.
Vector3 ClampToRange(Vector3 origin, Vector3 point, float maxRange) {
    return maxRange > 0 && Distance(origin, point) >= maxRange ? origin + (point - origin).Unit() * maxRange : point;
}

// --- Life cycle and slots

bool AbilityManager::IsSupported(const Ref<Agent>& agent) {
    return agent->GameplayDirector() && agent->GameplayDirector()->EnableAbilities();
}

// The order matters: the holders must be found before CreateAbility looks for a mount point, and
// both loads must be done before the rebuild. AddUnique keeps a repeated initialization from
// subscribing twice.
void AbilityManager::OnInitialize(const Ref<Agent>& agent) {
    input = ServiceLocator::GetInput();
    playerOwner = agent.As<PlayerAgent>();
    cameraSounds = ServiceLocator::Get<CameraSounds>(false);
    energy = FindComponent<EnergyScript>();
    agent->Health()->OnDie().AddUnique(this, &AbilityManager::OnOwnerDied);
    holders.Clear();
    Sceneling()->FindAllInChildren(holders);
    actives = List<Ref<Ability>>(SlotCount);
    LoadBuiltInAbilities();
    LoadSelectedAbilities();
    RebuildAllAbilities();
    passiveChecker.Run(PASSIVE_CHECK_INTERVAL);
}

// m_IdleBuiltIns needs its own loop because its powers are not in allAbilities, from which
// ClearAllAbilities releases.
void AbilityManager::OnDeinitialize() {
    if (owner && owner->Health()) owner->Health()->OnDie().Remove(this, &AbilityManager::OnOwnerDied);
    ClearAllAbilities();
    while (!m_IdleBuiltIns.IsEmpty()) Release(m_IdleBuiltIns.TakeLast());
}

// Returns nothing when the settings, the blueprint or its Ability component is missing, so callers
// must test the result.
Ref<Ability> AbilityManager::CreateAbility(const std::string& abilityID) {
    const auto settings = SettingsManager::AbilitySettings()->Find(abilityID);
    const auto blueprint = settings ? settings->BlueprintRef().Load() : nullptr;
    if (!blueprint) return {};
    const auto original = blueprint->Root()->FindComponent<Ability>();
    if (!original) {
        engine::Log::Error("Component '{0}' not found on game object with name '{1}'.", "Ability",
                           blueprint->Root()->Name());
        return {};
    }
    // Made below a hidden object: its effects must not play before the first cast.
    const auto nursery = engine::Sceneling::Create("new ability");
    nursery->SetActive(false);
    const auto object = blueprint->Instantiate(nursery);
    // The object needs its own inactive flag, since leaving the hidden nursery would otherwise
    // wake it.
    object->SetActive(false);
    const auto ability = object->FindComponent<Ability>();
    const auto holder = TryGetAbilityHolder(*ability, abilityID);
    // A mount point wins, then the hero if the settings ask for a parent, else the object stands
    // free. This must come before the nursery is destroyed, which would take its child along.
    object->SetParent(holder ? holder->Sceneling() : settings->UseParent() ? owner->Sceneling() : nullptr, false);
    nursery->Destroy();
    ability->Initialize(gameplayDirector, owner->Sceneling(), owner, settings, holder);
    return ability;
}

Ref<AbilityHolder> AbilityManager::TryGetAbilityHolder(const Ability& ability, const std::string& abilityID) const {
    const auto* found =
        holders.Find([&](const Ref<AbilityHolder>& holder) { return holder && holder->Contains(abilityID); });
    if (!found && ability.IsBeam())
        found = holders.Find([](const Ref<AbilityHolder>& holder) { return holder.Is<BeamAbilityHolder>(); });
    return found ? *found : nullptr;
}

// Ids that yield no power are skipped. Built-ins that are not passive stay out of allAbilities, so
// they are not ticked.
void AbilityManager::LoadBuiltInAbilities() {
    passives.Clear();
    for (const std::string& id : builtInAbilities)
        if (const auto ability = CreateAbility(id))
            (ability->Settings()->IsPassive() ? passives : m_IdleBuiltIns).Add(ability);
}

void AbilityManager::LoadSelectedAbilities() {
    if (!playerOwner || !playerOwner->Saves()) return;
    const List<std::string>& selected = playerOwner->Saves()->SelectedAbilities.Array;
    // Replaces only the slots whose power differs from the saved id, so one that is still selected
    // keeps its object and state. A lent power keeps its slot whatever is saved there.
    for (int i = 0; i < std::min(SlotCount, selected.Count()); ++i) {
        if (IdOf(actives[i]) == selected[i] || m_Lent.Contains(actives[i])) continue;
        CleanAbility(i);
        if (!selected[i].empty()) actives[i] = CreateAbility(selected[i]);
    }
}

void AbilityManager::CleanAbility(int index) {
    // The slot is emptied before the release, so code that runs during Deactivate no longer finds
    // the dying power in it.
    const Ref<Ability> ability = std::exchange(actives[index], {});
    m_Lent.Remove(ability);
    Release(ability);
}

// Call it after each change to a slot. Otherwise a new power would not be ticked, and
// ClearAllAbilities would not destroy it.
void AbilityManager::RebuildAllAbilities() {
    allAbilities.Clear();
    for (const auto* list : {&actives, &passives})
        for (const auto& ability : *list)
            if (ability) allAbilities.Add(ability);
}

// With A, B, C in the slots, placing C at 0 gives C, B, A and keeps both objects; placing D at 0
// destroys A and creates D. If D cannot be created, the slot stays empty and the message carries
// an empty reference.
bool AbilityManager::SetAbility(const std::string& abilityID, int toIndex, bool isRequiredSave) {
    if (toIndex < 0 || toIndex >= SlotCount) return false;
    int fromIndex = -1;
    for (int i = 0; i < SlotCount && fromIndex < 0; ++i)
        if (IdOf(actives[i]) == abilityID) fromIndex = i;
    if (fromIndex == toIndex) return false;
    if (fromIndex < 0) {
        CleanAbility(toIndex);
        actives[toIndex] = CreateAbility(abilityID);
        if (!isRequiredSave && actives[toIndex]) m_Lent.Add(actives[toIndex]);
    } else {
        std::swap(actives[fromIndex], actives[toIndex]);
    }
    if (isRequiredSave) SaveSelection();
    RebuildAllAbilities();
    ServiceLocator::SendMessage(MessageID::Player::AbilityChanged, this, actives[toIndex]);
    return true;
}

/// Under a lent power the saved entry stays, unless that power has moved to another slot.
void AbilityManager::SaveSelection() {
    StringSaveArrayProperty& selected = playerOwner->Saves()->SelectedAbilities;
    List<std::string> slots;
    StoreAbility(slots);
    // Saved A, B, C stays so while X is lent in slot 0. If A is then set in slot 1, the slots hold
    // X, A, C: entry 0 still says A, which is found among the slots and cleared, so A is not
    // stored twice.
    for (int i = 0; i < std::min(SlotCount, selected.Array.Count()); ++i) {
        if (!m_Lent.Contains(actives[i]))
            selected.Array[i] = slots[i];
        else if (slots.Contains(selected.Array[i]))
            selected.Array[i].clear();
    }
    selected.RiseOnNotifyPropertyChanged();
    selected.Save();
}

void AbilityManager::StoreAbility(List<std::string>& storeAbilities) const {
    for (const auto& ability : actives) storeAbilities.Add(IdOf(ability));
}

// Empty entries clear their slot directly, because SetAbility would match an empty id with an
// empty slot and swap the two. Slots beyond the end of the list stay as they are.
void AbilityManager::RestoreAbility(const List<std::string>& storeAbilities) {
    for (int i = 0; i < std::min(SlotCount, storeAbilities.Count()); ++i) {
        if (!storeAbilities[i].empty()) {
            SetAbility(storeAbilities[i], i, true);
            continue;
        }
        CleanAbility(i);
        RebuildAllAbilities();
    }
}

void AbilityManager::ClearUnlearnedAbilities(const List<std::shared_ptr<Skill>>& learnedSkills) {
    bool isChanged = false;
    StringSaveArrayProperty& selected = playerOwner->Saves()->SelectedAbilities;
    for (int i = 0; i < selected.Array.Count(); ++i) {
        const std::string& id = selected.Array[i];
        if (id.empty() || learnedSkills.Find([&](const auto& skill) { return skill->Settings->AbilityID() == id; }))
            continue;
        selected.SetItemAtIndex({}, i);
        isChanged = true;
    }
    // Without any skill everything goes, passives and lent powers included. Otherwise the reload
    // below changes just the slots that differ from the saved ids.
    if (learnedSkills.IsEmpty()) return ClearAllAbilities();
    if (!isChanged) return;
    LoadSelectedAbilities();
    RebuildAllAbilities();
}

void AbilityManager::ClearAllAbilities() {
    // The entries are emptied in place, so actives keeps its three elements and can still be
    // indexed. This comes before the releases, so code reached from Deactivate finds no power in a
    // slot.
    for (auto* list : {&actives, &passives})
        for (auto& ability : *list) ability = {};
    m_Lent.Clear();
    while (!allAbilities.IsEmpty()) Release(allAbilities.TakeLast());
}

// --- Each frame

void AbilityManager::OnUpdate(float deltaTime) {
    // Comes before the death test, so passives still start and stop by their conditions on a dead
    // owner, while buttons and ticks rest.
    CheckPassives();
    if (owner->Health()->Dead()) return;
    if (IsGameHudActive()) {
        for (int i = SlotCount; i-- > 0;) ReadButton(i);
    } else if (IsPlaying()) { // flying, swimming, driving: no buttons, so no release event
        for (const Ref<Ability> ability : actives)
            if (ability && ability->Settings()->IsButtonPress()) ability->Deactivate(false);
    }
    // An index checked against a fresh Count() stays usable if a tick changes allAbilities, where
    // an iterator might not.
    for (int i = 0; i < allAbilities.Count(); ++i)
        if (const Ref<Ability> ability = allAbilities[i]) Tick(ability, deltaTime);
}

// Calls Activate directly, without the energy and readiness tests of TryActivateAbility. A passive
// that is valid and already running is left alone.
void AbilityManager::CheckPassives() {
    if (!passiveChecker.Done()) return;
    for (const auto& passive : passives) {
        if (!passive) continue;
        const bool isValid = passive->HasValidConditions();
        if (isValid && !passive->IsRunning())
            passive->Activate({});
        else if (!isValid)
            passive->Deactivate(false);
    }
    passiveChecker.Run(PASSIVE_CHECK_INTERVAL);
}

void AbilityManager::ReadButton(int index) {
    const Ref<Ability> ability = actives[index];
    const ButtonAction* button = ability ? GetButton(*input, index) : nullptr;
    if (!button) return;
    // A held power follows the state of the button and is not paid for here; Tick takes its cost
    // frame by frame if its settings say so.
    if (ability->Settings()->IsButtonPress()) {
        if (!button->GetButton())
            ability->Deactivate(false);
        else if (!ability->IsRunning())
            TryActivateAbility(ability, true);
    } else if (button->GetButtonDown()) {
        // A single press pays the whole cost once, and only after the start has succeeded.
        // Pressing again ends the power if its settings allow that, else it counts as a failed
        // start.
        if (!ability->IsRunning()) {
            if (TryActivateAbility(ability, true)) ConsumeEnergy(ability, false);
        } else if (ability->Settings()->IsManualDeactivation()) {
            ability->Deactivate(false);
        } else {
            ReportFailure(ability);
        }
    }
}

void AbilityManager::Tick(const Ref<Ability>& ability, float deltaTime) {
    if (!ability->AlwaysUpdate() && !ability->IsRunning()) return;
    ability->UpdateAbility(deltaTime);
    // The update may have ended the power or destroyed its object, so both are tested again before
    // anything is charged.
    if (!ability || !ability->IsRunning() || !ability->Settings()->ConsumeEnergyWhenActive()) return;
    if (HasEnergyToConsume(ability))
        ConsumeEnergy(ability, true);
    else
        ability->Deactivate(false);
}

bool AbilityManager::TryActivateAbility(const Ref<Ability>& ability, bool reportFailedState) {
    if (!ability) return false;
    // ActivateAbility stands last because it is the step that starts the power; the tests before
    // it must all have passed. A power that already runs counts as a failure.
    if (!ability->IsRunning() && HasMinEnergyForActivation(ability) && ability->HasValidConditions() &&
        ability->IsActivationReady() && ActivateAbility(ability))
        return true;
    if (reportFailedState) ReportFailure(ability);
    return false;
}

bool AbilityManager::ActivateAbility(const Ref<Ability>& ability) {
    if (!HasEnergyToConsume(ability)) return false;
    ability->Start(GetActivationPoint(*ability));
    if (cameraSounds) cameraSounds->PlayOneShot(ability->ActivationSound, 1);
    return true;
}

Vector3 AbilityManager::GetActivationPoint(const Ability& ability) const {
    if (!ability.Settings()->UseTargetPosition()) return {};
    return ClampToRange(Position(), gameplayDirector->VirtualTarget()->Sceneling()->Position(),
                        ability.Settings()->MaxRange());
}

void AbilityManager::ReportFailure(const Ref<Ability>& ability) {
    if (AbilityActivationFailed) AbilityActivationFailed(ability);
}

bool AbilityManager::TryProcessAttackButton() {
    bool isTaken = false;
    for (const Ref<Ability> ability : actives) {
        if (!ability || !ability->IsRunning() || !ability->Settings()->UseAttackButton()) continue;
        // Set before the tests, so a power that cannot fire right now still claims the button.
        // Energy is taken only after ProcessAttackButton reports success.
        isTaken = true;
        const bool isPaid = ability->Settings()->ConsumeEnergyOnAttackButton();
        if ((isPaid && !HasMinEnergyForActivation(ability)) || !ability->HasValidConditions() || ability->IsCooldown())
            continue;
        if (ability->ProcessAttackButton() && isPaid) ConsumeEnergy(ability, false);
    }
    return isTaken;
}

// --- Energy

bool AbilityManager::HasMinEnergyForActivation(const Ref<Ability>& ability) const {
    // The comparison is strict: a reading equal to the threshold refuses, so even a minimum of 0
    // needs some energy left.
    return !energy || ability->Settings()->MinEnergyRequired() / 100 < energy->GetCurrentEnergy();
}

bool AbilityManager::HasEnergyToConsume(const Ref<Ability>& ability) const {
    // For a held power the cost counts per second: a cost of 20 and a frame of 0.05 s need 1 in
    // store. Other powers need the whole 20. Having exactly enough will do.
    return !energy ||
           ability->GetEnergyConsumation() * (ability->Settings()->IsButtonPress() ? engine::Time::Delta() : 1) <=
               energy->CurrentEnergy();
}

void AbilityManager::ConsumeEnergy(const Ref<Ability>& ability, bool continuous) {
    if (energy && ability)
        energy->ConsumeEnergy(ability->GetEnergyConsumation() * (continuous ? engine::Time::Delta() : 1));
}

// --- Queries

bool AbilityManager::IsMovementBlocked() const {
    return allAbilities.Find([](const Ref<Ability>& ability) {
        return ability && ability->IsRunning() && ability->Settings()->IsMovementBlocked();
    });
}

bool AbilityManager::IsRunningAbilityWithRestriction(CharacterMode restriction) const {
    // Asks the slots alone, while IsMovementBlocked covers passives too. The modes are bit flags,
    // so one shared bit is enough.
    return actives.Find([&](const Ref<Ability>& ability) {
        return ability && ability->IsRunning() &&
               (int32_t(ability->Settings()->RestrictedRunningModes()) & int32_t(restriction));
    });
}

bool AbilityManager::IsAbilityCooldownEffectReady(const Ref<Ability>& ability) const {
    if (!ability) return false;
    // While the power runs, its button is lit only if pressing it could end the power.
    if (ability->IsRunning()) return ability->Settings()->IsManualDeactivation() && ability->CanDeactivate();
    return ability->CooldownEffectReady() && HasMinEnergyForActivation(ability) && HasEnergyToConsume(ability);
}

bool AbilityManager::IsDamageBlocked(float damage) {
    // The search stops at the first running blocker that accepts, so later slots are not asked
    // about the same damage.
    return actives.Find([&](const Ref<Ability>& ability) {
        const auto blocker = ability.As<IDamageBlocker>();
        return blocker && ability->IsRunning() && blocker->IsDamageBlocked(damage);
    });
}

// --- Events

bool AbilityManager::TryProcessCombatMoveReaction(const std::string& movementID) {
    // Each passive that can react gets its try, not just the first. Refusals are not reported, as
    // no button was pressed.
    bool hasReacted = false;
    for (const auto& passive : passives)
        if (const auto listener = passive.As<ICombatMovementListener>();
            listener && listener->CanReactOnCombatMove(movementID))
            hasReacted |= TryActivateAbility(passive, false);
    return hasReacted;
}

void AbilityManager::OnEffectStart(const std::string& data) {
    for (const auto& passive : passives)
        if (const auto listener = passive.As<IEffectStartListener>()) listener->OnEffectStart(data);
}

void AbilityManager::OnStormAnimationReady() {
    for (const auto& passive : passives)
        if (const auto listener = passive.As<IStormAnimationListener>()) listener->AnimationReady();
}

void AbilityManager::TurnOffMagicShield() {
    if (humanOwner) humanOwner->PlayerAnimatorHandler()->SetMagicShield(0);
}

// Powers that are not running are told as well, so OwnerDied must cope with being called on an
// idle one.
void AbilityManager::OnOwnerDied() {
    for (const auto* list : {&passives, &actives})
        for (const Ref<Ability> ability : *list)
            if (ability) ability->OwnerDied();
}

}
