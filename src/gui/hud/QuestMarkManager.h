/*
 * Declares a gameplay manager that adds no members to its base.
 */
#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class QuestMarkManager final : public GameplayManager {
    ENGINE_TYPE(QuestMarkManager)
};

}
