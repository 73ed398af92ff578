#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace App {

class RarityTextColors;
enum class RarityType : uint8_t;

struct IntSaveProperty {
    int m_Value = 0;
    int Value() const { return m_Value; }
    engine::Event<const IntSaveProperty&> PropertySavedEvent;
};

struct SkillSaveEntity {
    int m_Level = 0;
    int Level() const { return m_Level; }
};

struct LootSystemSaveEntity {
    bool HasReceivedStartLootRewards = false;
    void Save();
};

/// The player's progress.
struct PlayerSaveEntity {
    IntSaveProperty Score;                                     ///< the game's money
    IntSaveProperty SkillPoints;                               ///< not spent yet
    IntSaveProperty Experience;
    engine::List<SkillSaveEntity> SkillSaveEntities;           ///< of every skill
    App::LootSystemSaveEntity LootSystemSaveEntity;
};

/// A loot box that is not opened yet.
struct LootBoxSaveData final : engine::Object {
    LootBoxSaveData(std::string lootBoxID, RarityType rarity) : lootBoxID(std::move(lootBoxID)), rarityType(rarity) {}
    std::string lootBoxID;
    RarityType rarityType;
};

struct LootSystemManager {
    /// Tells the player and adds the box to his own.
    static void ReceiveReward(const std::shared_ptr<LootBoxSaveData>& lootBox, const engine::Ref<RarityTextColors>& textColors, PlayerSaveEntity& playerSave, bool isSaveRequired);
};

}
