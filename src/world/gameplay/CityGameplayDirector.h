/*
 * Declares two directors, one for the city and one for the main menu. The city's looks up its
 * managers on initialization, hands them out through accessors, and turns death messages into
 * loot. The menu's switches off abilities and shooting and offers the places where pets are shown.
 */
#pragma once
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayDirector.h"

namespace App {

class CollectableGunLoadFactory;
class CollectableItemsManager;
class CrimeManager;
class HumanSpawner;
class MusicPlayer;

/// The city's director: its people, crime, music, and the loot of killed enemies.
class CityGameplayDirector final : public GameplayDirector {
    ENGINE_TYPE(CityGameplayDirector)
public:
    // Inside the class this name means the accessor, so the type has to be written with `App::`,
    // here and for the two below.
    const engine::Ref<App::HumanSpawner>& HumanSpawner() const { return humanSpawner; }
    const engine::Ref<App::CrimeManager>& CrimeManager() const { return crimeManager; }
    const engine::Ref<App::MusicPlayer>& MusicPlayer() const { return musicPlayer; }

protected:
    void OnInitialize() override;
    void OnRun(const engine::Ref<SceneBase>& inScene) override;
    void OnDeinitialize() override;

private:
    void OnAgentDied(const engine::Payload& sender, const engine::Payload& data, const engine::Payload& data2);

    // Valid from `OnInitialize` to `OnDeinitialize`; the accessors give an empty reference outside
    // that time.
    engine::Ref<App::HumanSpawner> humanSpawner;
    engine::Ref<App::CrimeManager> crimeManager;
    // May be missing even in a running city, so check it before use.
    engine::Ref<App::MusicPlayer> musicPlayer;
    // Either of the two may be missing; a death then leaves out the loot that it would create.
    engine::Ref<CollectableGunLoadFactory> m_LootFactory;
    engine::Ref<CollectableItemsManager> m_LootManager;
};

/// The main menu's director: nobody shoots there.
class MenuGameplayDirector final : public GameplayDirector {
    ENGINE_TYPE(MenuGameplayDirector)
public:
    bool EnableAbilities() const override { return false; }
    bool EnableShooting() const override { return false; }
    const engine::Ref<engine::Sceneling>& PetPreviewPosition() const { return m_PetPreviewPosition; }
    const engine::Ref<engine::Sceneling>& PetShopPosition() const { return m_PetShopPosition; }

protected:
    void OnDeinitialize() override;

private:
    engine::Ref<engine::Sceneling> m_PetPreviewPosition, m_PetShopPosition;
};

}
