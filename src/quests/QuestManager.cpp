#include "quests/QuestManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::QuestManager) {}
ENGINE_DESCRIBE(App::MissionLabel) {}
ENGINE_DESCRIBE(App::MissionTimer) {}

namespace App {

float GameplayObjective::RemainingTime() const { return engine::NotBuiltYet(); }
engine::Ref<GameplayObjective> Quest::CurrentObjective() const { return engine::NotBuiltYet(); }
engine::Ref<Quest> QuestManager::CurrentQuest() const { return engine::NotBuiltYet(); }
bool MissionLabel::Active() const { return engine::NotBuiltYet(); }
std::string MissionLabel::Text() const { return engine::NotBuiltYet(); }
bool MissionTimer::Running() const { return engine::NotBuiltYet(); }
int MissionTimer::RemainTime() const { return engine::NotBuiltYet(); }

}
