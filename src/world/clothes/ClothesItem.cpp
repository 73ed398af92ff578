/*
 * Implements the pieces of clothing that a wardrobe switches on and off, and links ordinary ones
 * to their catalogue entry. A catalogue piece gets its entry through Initialize, while an authored
 * one finds it in Settings, which calls Initialize itself. That call also stores the gameplay
 * director and the quest manager, so the quest and lock checks go through Settings before they use
 * them.
 */
#include "world/clothes/ClothesItem.h"

#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/gameplay/LimitedGameModeHelper.h"

ENGINE_DESCRIBE(App::SceneClothesItem) {
    ENGINE_FIELD(price);
    ENGINE_FIELD(order);
    ENGINE_FIELD(material);
}
ENGINE_DESCRIBE(App::ClothesItem) {
    ENGINE_FIELD(settingsID);
    ENGINE_FIELD(tid);
    ENGINE_FIELD(kind);
}
ENGINE_DESCRIBE(App::ClothesItemPart) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(parentClothesKind);
    ENGINE_FIELD(clothesKind);
}

namespace App {

bool SceneClothesItem::IsActiveItem() const { return Sceneling() && Sceneling()->IsActiveSelf(); }

void SceneClothesItem::SetActive(bool isActive, const engine::Ref<engine::Renderer>& renderer) {
    // The material is set only on showing; with a null renderer or no material the object is still
    // toggled.
    if (isActive && renderer && material) renderer->SetMaterial(material);
    Sceneling()->SetActive(isActive);
}

IClothesItem::Entry ClothesItem::Settings() {
    // A lookup that finds nothing leaves the entry empty, so the next call tries again.
    if (m_Settings || settingsID.empty()) return m_Settings;
    const auto player = FindInParents<PlayerAgent>(true);
    if (const auto catalogue = ClothingCatalogue(); player && catalogue)
        Initialize(catalogue->FindSettingsItem(player->Settings()->ID(), settingsID), player->GameplayDirector());
    return m_Settings;
}

void ClothesItem::Initialize(const Entry& settings, const engine::Ref<GameplayDirector>& director) {
    m_GameplayDirector = director;
    m_Settings = settings;
    const SceneSettingItem* scene = director->Scene()->Settings();
    // A scene without settings counts as a gameplay scene here.
    if (!scene || scene->ID() != director->GameConfig()->MenuSceneID())
        m_QuestManager = director->GetManager<IRunningQuest>();
}

bool ClothesItem::IsQuestItem() {
    const Entry settings = Settings(); // finds the quest manager too
    return ClothesManagerBase::GetIsQuestItem(settings, m_QuestManager);
}

bool ClothesItem::IsLocked() {
    // IsQuestItem has to run first, because its call to Settings fills the director and the entry
    // that the later tests read.
    return !IsQuestItem() && m_GameplayDirector && TutorialChecks::IsTutorial(m_GameplayDirector) &&
           !LimitedGameModeHelper::IsAllowedItemID(m_GameplayDirector, m_Settings);
}

IClothesItem::Entry ClothesItemPart::Settings() {
    throw std::logic_error("Not implemented: a part of a piece has no clothing settings.");
}

}
