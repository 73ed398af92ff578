/*
 * Chooses which calendar events run in the current scene and loads their content. When the manager
 * runs, it drops events that are disabled or have no templates here, then lets a validator weigh
 * dates, saved record and repeat limit, which may also end the event. For each event that passes
 * it creates a GameEvent, hands over the settings and the objects to replace, and registers it.
 * The GameEvent removes those objects, loads its templates asynchronously and gives them up again
 * when it is deinitialized.
 */
#include "activities/loot/events/GameEvents.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "world/interaction/ScenelingActivators.h"

// Only the destroyer has a described field; a GameEvent gets its data through InitializeEvent.
ENGINE_DESCRIBE(App::GameEventDestroyer) { ENGINE_FIELD(m_EventIDs); }
ENGINE_DESCRIBE(App::GameEvent) {}
ENGINE_DESCRIBE(App::GameEventsManager) {}

namespace App {

using engine::Ref;

GameEventsSaveEntityManager::Record GameEventsSaveEntityManager::FindGameEventsSettingsData(std::string_view id) const {
    return m_PlayerSave.GameEventsSaveEntityManager.Entity().GameEventsSaveData().FindItem(
        [&](const GameEventSettingsDataBase& record) { return record.GameEventID() == id; });
}

// Callers follow this with Save(), as Record() in the round generators does.
void GameEventsSaveEntityManager::Add(const Record& record) {
    m_PlayerSave.GameEventsSaveEntityManager.Entity().GameEventsSaveData().AddUnique(record);
}

void GameEventsSaveEntityManager::Save() { m_PlayerSave.GameEventsSaveEntityManager.Save(); }

namespace {

/// Says whether one event may run, and what happens when it ends.
class GameEventValidatorBase {
public:
    // m_Saves must stay declared before m_Record, which is looked up through it.
    GameEventValidatorBase(const GameEventSettingsItem& settings, PlayerSaveEntity& player)
        : Settings(settings), m_Saves(player), m_Record(m_Saves.FindGameEventsSettingsData(settings.ID())) {}
    virtual ~GameEventValidatorBase() = default;

    // An event without a record passes the last two tests, so a new one needs only the right date.
    bool CanActivate() const {
        return Settings.IsBetween() && !(m_Record && m_Record->IsTerminated()) && !IsRepeatedEnough();
    }
    // True once the time is over, or within it when the limit is reached and the settings end the
    // event for that. For an event from day 10 to 20, day 5 gives false, day 25 true, and day 15
    // depends on the limit. A reached limit without that setting blocks activation but doesn't
    // terminate.
    bool CanTerminate() const {
        return !Settings.IsBefore() &&
               (!Settings.IsBetween() || (Settings.IsTerminateOnCompletedRepeat() && IsRepeatedEnough()));
    }
    // An event that is over comes here at each load, so ending it repeatedly must do no harm.
    // Without a record there is nothing to mark.
    virtual void Terminate() {
        if (m_Record) m_Record->SetIsTerminated(true);
        m_Saves.Save();
    }

protected:
    bool IsRepeatedEnough() const { return m_Record && Settings.IsMaxRepeatLimitExceeded(m_Record->RepeatedCount()); }

    const GameEventSettingsItem& Settings;
    GameEventsSaveEntityManager m_Saves;
    GameEventsSaveEntityManager::Record m_Record; ///< nothing until the player has met the event
};

class GameEventDefaultValidator final : public GameEventValidatorBase {
    using GameEventValidatorBase::GameEventValidatorBase;
};

/// Takes the event's snow gun away again, unless the player has bought one or another such event runs: those of earlier
/// winters end anew with each load.
class GameEventShowGunValidator final : public GameEventValidatorBase {
    using GameEventValidatorBase::GameEventValidatorBase;
    void Terminate() override {
        GameEventValidatorBase::Terminate();
        // Events that share the validator name share the gun. The address comparison leaves out
        // the event that is ending.
        for (const GameEventSettingsItem& other : SettingsManager::GameEventItemsSetting()->Items())
            if (&other != &Settings && other.ValidatorName() == Settings.ValidatorName() && other.IsBetween()) return;
        const Ref<GunSaveEntity> gun = m_Saves.PlayerSave().GetGunSave(GunType::SnowGun);
        if (!gun || !gun->IsFromGameEvent.Value() || gun->Buyed.Value()) return;
        // Clearing the flag makes the next end return at the test above, so ammunition gained
        // later isn't wiped.
        gun->IsFromGameEvent.SetValue(false);
        gun->Ammo.SetValue(0);
        gun->AmmoReserve.SetValue(0);
        gun->Save();
    }
};

/// Nothing for a name that no validator has.
std::unique_ptr<GameEventValidatorBase> GetValidator(const GameEventSettingsItem& settings, PlayerSaveEntity& player) {
    const std::string& name = settings.ValidatorName();
    if (name.empty() || name == GameEventSettingsItem::DefaultValidatorName)
        return std::make_unique<GameEventDefaultValidator>(settings, player);
    if (name == "GameEventShowGunValidator") return std::make_unique<GameEventShowGunValidator>(settings, player);
    return {};
}

}

// Returns null when the event has nothing for the current scene.
const SceneBlueprintSettings* GameEventsManager::FindSceneBlueprintsSettings(const App::GameplayDirector& director,
                                                                             const GameEventSettingsItem& settings) {
    const std::string& sceneID = director.Scene()->GameData()->CurrentScene();
    return settings.SceneBlueprintSettings().Find(
        [&](const SceneBlueprintSettings& each) { return each.SceneID() == sceneID; });
}

bool GameEventsManager::IsAllowed(const GameEventSettingsItem& settings) const {
    const SceneBlueprintSettings* content = FindSceneBlueprintsSettings(*m_GameplayDirector, settings);
    return !settings.IsDisabled() && content && !content->AssetReferences().IsEmpty();
}

bool GameEventsManager::Validate(const GameEventSettingsItem& settings) {
    const auto validator = GetValidator(settings, m_GameplayDirector->Saves()->playerSave);
    // With an unknown validator name the dates alone decide; the saved record isn't consulted.
    if (!validator) return settings.IsBetween();
    // Termination is tested first, so an event whose time is over gets its cleanup instead of
    // merely being refused.
    if (!validator->CanTerminate()) return validator->CanActivate();
    validator->Terminate();
    return false;
}

void GameEventsManager::TryInitializeEvents() {
    for (GameEventSettingsItem& settings : SettingsManager::GameEventItemsSetting()->Items()) {
        // IsAllowed goes first because Validate can change the save: an event without content in
        // this scene is not ended here.
        if (!IsAllowed(settings) || !Validate(settings)) continue;
        engine::List<Ref<GameEventDestroyer>> destroyers;
        m_GameplayDirector->GetGameplayObjects(destroyers);
        engine::List<Ref<engine::Sceneling>> replaced;
        for (const auto& destroyer : destroyers)
            if (destroyer->EventIDs().Contains(settings.ID())) replaced.Add(destroyer->Sceneling());
        const auto object = engine::Sceneling::Create("GameEvent_" + settings.ID());
        object->SetParent(Sceneling(), false);
        const auto event = object->AddComponent<GameEvent>();
        // The settings must be in place before OnInitialize, which does nothing without them.
        event->InitializeEvent(&settings, replaced);
        m_GameplayDirector->Register(Ref<IGameplayObject>(event));
    }
}

void GameEvent::InitializeEvent(const Ref<GameEventSettingsItem>& settings,
                                engine::List<Ref<engine::Sceneling>> destroyObjects) {
    Settings = settings;
    DestroyObjects = std::move(destroyObjects);
}

void GameEvent::OnInitialize() {
    if (!Settings) return;
    // The replaced objects go before the loads start, so old and new content don't stand in the
    // same place.
    DirectorRegistration::DestroyAll(*gameplayDirector, DestroyObjects);
    // The result is used without a null test, which relies on IsAllowed having found templates for
    // this scene.
    for (const auto& link :
         GameEventsManager::FindSceneBlueprintsSettings(*gameplayDirector, *Settings)->AssetReferences()) {
        if (!link.IsSet()) continue;
        // The instances are placed below this object, where the generators find their GameEvent
        // among the parents. The load is kept so that OnDeinitialize can release it.
        m_InstancedItems.Add(engine::Blueprint::InstantiateAsync(link.address, this, Sceneling()))
            .Then(this, [this](const Ref<engine::Sceneling>& instance) {
                if (instance) DirectorRegistration::Register(*gameplayDirector, instance);
            });
    }
}

void GameEvent::OnDeinitialize() {
    // The list is emptied first. A load without an instance has nothing to unregister but is still
    // released.
    for (engine::InstanceLoad& load : std::exchange(m_InstancedItems, {})) {
        if (const auto instance = load.Result()) DirectorRegistration::Unregister(*gameplayDirector, instance);
        load.Release();
    }
}

}
