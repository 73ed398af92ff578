#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

// What the quest screens are opened with.
class IQuestProvider {
public:
    virtual ~IQuestProvider() = default;
};
class IQuestManager {
public:
    virtual ~IQuestManager() = default;
};

class GameplayObjective final : public engine::Object {
public:
    std::string shortDescription, longDescription;
    bool hideTimeLimit = false;
    float RemainingTime() const; ///< seconds
};

class Quest final : public engine::Object {
public:
    engine::Ref<GameplayObjective> CurrentObjective() const;
};

class QuestManager final : public GameplayManager, public IQuestManager {
    ENGINE_TYPE(QuestManager)
public:
    engine::Ref<Quest> CurrentQuest() const; ///< nothing while none runs
};

/// The caption of a mission, and its countdown.
class MissionLabel final : public engine::Component {
    ENGINE_TYPE(MissionLabel)
public:
    bool Active() const;
    std::string Text() const;
};

class MissionTimer final : public engine::Component {
    ENGINE_TYPE(MissionTimer)
public:
    bool Running() const;
    int RemainTime() const; ///< whole seconds
};

}
