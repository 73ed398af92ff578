/*
 * Registers the amount as the quest reward's one field.
 */
#include "foundation/records/QuestReward.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::QuestReward) { ENGINE_FIELD(Amount); }
