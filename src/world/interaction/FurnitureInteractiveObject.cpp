/*
 * Remembers in the settings save which kinds of furniture the player has used. `OnInitialized`
 * looks the kind up, and the first use of an unknown one records it.
 */
#include "world/interaction/FurnitureInteractiveObject.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/HouseSettings.h"

ENGINE_DESCRIBE(App::FurnitureInteractiveObject) {}

namespace App {

using engine::Ref;

void FurnitureInteractiveObject::Initialize(const Ref<engine::Object>& owner, const Ref<GameplayDirectorBase>& director,
                                            const Ref<FurnitureSettingsItem>& settings) {
    // Owner and settings come first, because the other `Initialize` calls `OnInitialized`, which
    // reads `Settings`.
    m_Owner = owner;
    Settings = settings;
    Initialize(director);
}

void FurnitureInteractiveObject::OnInitialized() {
    const auto saves = GameplayDirector() ? GameplayDirector()->Saves() : nullptr;
    m_SettingsSave = saves ? &saves->settingsSave : nullptr;
    IsKnownToPlayer =
        !Settings || (m_SettingsSave && m_SettingsSave->knownFurnitureTypes.Contains(int(Settings->Type())));
}

void FurnitureInteractiveObject::OnExecuteAction(const InteractiveAction& actionData) {
    InteractiveObject::OnExecuteAction(actionData);
    // A piece without settings counts as known and leaves here, before `Settings` is dereferenced.
    // Without a save nothing is recorded.
    if (IsKnownToPlayer || !m_SettingsSave) return;
    // Another piece of its kind may have been used meanwhile.
    if (m_SettingsSave->knownFurnitureTypes.AddUnique(int(Settings->Type()))) m_SettingsSave->Save();
    IsKnownToPlayer = true;
}

}
