#pragma once
#include "engine/core/Ref.h"
#include "foundation/records/AttributeData.h"

namespace App {

class BoosterSaveData;
class BoosterSettingItem;
class IGameConfig;
class PlayerSaveEntity;

/// One that the player owns, with what it would add to the hero and his skills now.
class Booster final : public IAttributeModifier {
public:
    Booster(std::shared_ptr<BoosterSaveData> data, const engine::Ref<BoosterSettingItem>& settings,
            PlayerSaveEntity& playerSave);
    const std::shared_ptr<BoosterSaveData> Data;
    const engine::Ref<BoosterSettingItem> Settings;

    void GetModifiers(engine::List<const AttributeData*>& modifiers) const override;

private:
    /// Lifts skills to their highest level, whatever the hero has learned of them.
    void ExtendSkills(PlayerSaveEntity& playerSave);

    engine::List<AttributeData> m_Entries;
};

struct BoosterManagerHelper {
    /// Nothing for one that the catalogue no longer has.
    static std::shared_ptr<Booster> Create(const std::shared_ptr<BoosterSaveData>& data, PlayerSaveEntity& playerSave);
    /// What the boosters that the player owns add to an attribute, running or not: where there is no hero to ask.
    static float FindAttributeValue(const IGameConfig& gameConfig, PlayerSaveEntity& playerSave, AttributeType type);
};

struct BoosterTextProvider {
    static std::string GetActivatedText(const std::shared_ptr<BoosterSaveData>& data);
    static std::string GetDeactivedText(const std::shared_ptr<BoosterSaveData>& data);
};

}
