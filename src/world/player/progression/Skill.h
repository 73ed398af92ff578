#pragma once
#include "engine/core/Ref.h"
#include "foundation/records/AttributeData.h"

namespace App {

class IGameConfig;
class PlayerSaveEntity;
class SkillSaveEntity;
class SkillSettingsItem;

/// Improves the hero by what its current level says.
class Skill final : public IAttributeModifier {
public:
    Skill(const engine::Ref<SkillSettingsItem>& settings, const engine::Ref<SkillSaveEntity>& data)
        : Settings(settings), Data(data) {}
    const engine::Ref<SkillSettingsItem> Settings;
    const engine::Ref<SkillSaveEntity> Data;

    int Level() const;
    void GetModifiers(engine::List<const AttributeData*>& modifiers) const override;
};

struct SkillManagerHelper {
    /// Nothing when it is not learned.
    static std::shared_ptr<Skill> CreateSkill(const engine::Ref<SkillSaveEntity>& data);
    /// Learned or not; nothing when the title does not have it.
    static std::shared_ptr<Skill> CreateSkill(const std::string& id, PlayerSaveEntity& playerSaveEntity);
    /// What the learned skills add to an attribute, where there is no hero to ask.
    static float FindAttributeValue(const IGameConfig& gameConfig, PlayerSaveEntity& playerSaveEntity,
                                    AttributeType attributeType);
};

}
