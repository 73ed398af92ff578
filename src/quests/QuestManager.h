#pragma once
#include "app/gameplay/GameplayManager.h"
#include "quests/GameplayObjective.h"

namespace App {

class VehicleComponents;

// What the quest screens are opened with.
class IQuestProvider {
public:
    virtual ~IQuestProvider() = default;
};
class IQuestManager {
public:
    virtual ~IQuestManager() = default;
};

class Quest final : public engine::Object {
public:
    engine::Ref<GameplayObjective> CurrentObjective() const;
    bool ContainsVehicleComponents(const engine::Ref<VehicleComponents>& vehicle) const; ///< one its objectives use
};

class QuestManager final : public GameplayManager, public IQuestManager {
    ENGINE_TYPE(QuestManager)
public:
    engine::Ref<Quest> CurrentQuest() const; ///< nothing while none runs
};

}
