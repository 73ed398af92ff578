#pragma once
#include "engine/core/NotBuiltYet.h"
#include "engine/core/Ref.h"

namespace App {

class BoosterSettingItem;
class PlayerSaveEntity;

/// The boosters of a player.
class BoosterSaveEntityManager {
public:
    explicit BoosterSaveEntityManager(const engine::Ref<PlayerSaveEntity>&) {}
    /// Adds it to his own and saves them.
    void Collect(const engine::Ref<BoosterSettingItem>&) { engine::NotBuiltYet(); }
};

}
