#pragma once
#include "world/interaction/InteractiveObject.h"

namespace App {

class FurnitureSettingsItem;
class SettingsSaveEntity;

/// A piece of furniture. Each kind becomes known at its first use.
class FurnitureInteractiveObject : public InteractiveObject {
    ENGINE_TYPE(FurnitureInteractiveObject)
public:
    using InteractiveObject::Initialize;
    /// `settings` may be null: then the piece is never new.
    void Initialize(const engine::Ref<engine::Object>& owner, const engine::Ref<GameplayDirectorBase>& director,
                    const engine::Ref<FurnitureSettingsItem>& settings);

    engine::Ref<FurnitureSettingsItem> Settings;
    bool IsKnownToPlayer = false;

protected:
    void OnInitialized() override;
    void OnExecuteAction(const InteractiveAction& actionData) override;

    engine::Ref<engine::Object> m_Owner; ///< the house, train or street that it belongs to

private:
    engine::Ref<SettingsSaveEntity> m_SettingsSave;
};

}
