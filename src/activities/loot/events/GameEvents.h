#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/settings/catalogues/GameEventSettings.h"

namespace App {

class GameEventSettingsDataBase;
class PlayerSaveEntity;

/// The saved records of the events.
class GameEventsSaveEntityManager {
public:
    using Record = std::shared_ptr<GameEventSettingsDataBase>;
    explicit GameEventsSaveEntityManager(PlayerSaveEntity& playerSave) : m_PlayerSave(playerSave) {}

    Record FindGameEventsSettingsData(std::string_view id) const;
    void Add(const Record& record);
    void Save();
    PlayerSaveEntity& PlayerSave() const { return m_PlayerSave; }

private:
    PlayerSaveEntity& m_PlayerSave;
};

/// Marks a regular scene object that events remove.
class GameEventDestroyer final : public GameplayObject {
    ENGINE_TYPE(GameEventDestroyer)
public:
    const engine::List<std::string>& EventIDs() const { return m_EventIDs; }

private:
    engine::List<std::string> m_EventIDs;
};

/// A running event: it removes what it replaces and loads its templates below itself.
class GameEvent final : public GameplayObject {
    ENGINE_TYPE(GameEvent)
public:
    void InitializeEvent(const engine::Ref<GameEventSettingsItem>& settings,
                         engine::List<engine::Ref<engine::Sceneling>> destroyObjects);

    engine::Ref<GameEventSettingsItem> Settings;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;

    engine::List<engine::Ref<engine::Sceneling>> DestroyObjects;
    engine::List<engine::InstanceLoad> m_InstancedItems;
};

/// Decides once per scene which events of the calendar run.
class GameEventsManager final : public GameplayManager {
    ENGINE_TYPE(GameEventsManager)
public:
    void TryInitializeEvents();
    /// It is enabled and has templates for this scene.
    bool IsAllowed(const GameEventSettingsItem& settings) const;
    static const SceneBlueprintSettings* FindSceneBlueprintsSettings(const App::GameplayDirector& director,
                                                                     const GameEventSettingsItem& settings);

private:
    void OnRun() override { TryInitializeEvents(); }
    /// Also ends an event whose time is over.
    bool Validate(const GameEventSettingsItem& settings);
};

}
