#pragma once
#include "activities/dogs/screens/DogDialogs.h"
#include "activities/dogs/screens/DogShopView.h"
#include "engine/core/Map.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/gui/BaseController.h"
#include "world/interaction/ShopContexts.h"

namespace App {

class CanvasCamera;
class DogManager;
class DogSettingsItem;
class RotateLight;
class ShopSounds;

/// Keeps the shown dog and its two neighbours as live models: on a stand of the menu scene, or in the city inside the
/// canvas. The rules of buying, slots and revival are `DogManager`'s.
class DogShopViewController final : public BaseController<DogShopView, DogShopViewContext>,
                                    public IDogEquipContext,
                                    public IDogRenameContext {
    ENGINE_TYPE(DogShopViewController)
public:
    enum class State { Buy, Equip, Unequip, Locked };

    /// Nothing while its model loads.
    engine::Ref<Dog> SelectedDog() const { return activeBuffer.GetOr(currentIndex, {}); }
    const engine::List<engine::Ref<Dog>>& Dogs() const override { return dogs; }
    void EquipSelected(DogSlot slot) override;
    std::string Name() const override;
    void SetName(const std::string& name) override;

private:
    void OnInitialize() override;
    void OnDeinitialize() override { ReleaseDogs(); }
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool) override;

    bool IsSpawnOnGUI() const { return context && context->IsSpawnOnGUI; }
    bool IsWanted(int index) const;
    void RefreshBuffer();
    void LoadDogAsync(int index);
    void LoadSlotDogs();
    void ReleaseDogs();
    void TurnPage(int step);
    void ShowDog(const engine::Ref<Dog>& dog);
    State GetState(const Dog& dog) const;
    void SetDogState(const Dog& dog, State state);
    void SetDogStats(const Dog& dog);
    static bool IsDogDead(const Dog& dog);
    void ShowReviveError(bool isShown);
    void PlayClickSound() const;
    void BuySelectedDog();
    void ShowEquipPanel();

    void OnAction();
    void OnClose();
    void OnNext() { TurnPage(1); }
    void OnPrev() { TurnPage(-1); }
    void OnRevive();
    void OnRename();
    void OnDogRevived(const engine::Payload& sender, const engine::Payload&);
    void OnCloudDataLoaded(const engine::Payload&, const engine::Payload& isLoaded);

    float hideAdErrorAfter = 3; ///< seconds
    int buyTextID = 0, equipTextID = 0, unequipTextID = 0, reviveTextID = 0, atLevelTextID = 0;
    engine::Ref<engine::Sceneling> petShopPosition; ///< where the model stands; its parent inside the canvas
    float sunAngle = 0;                             ///< degrees, while the screen is open

    engine::Ref<DogManager> manager;
    engine::Ref<ShopSounds> sounds; ///< may be missing, like the camera and the sun
    engine::Ref<CanvasCamera> canvasCamera;
    engine::Ref<RotateLight> m_SunRotateLight;
    float m_OriginalSunRotationAngle = 0;
    bool m_WasSunRotating = false;
    int currentIndex = 0; ///< in the catalogue; kept between openings
    State dogState = State::Buy;
    DurationTimer hideErrorTimer{TimeType::Unscaled};
    engine::List<engine::Ref<Dog>> dogs; ///< one hidden dog of each kind, by which the equip screen names the slots
    engine::Map<int, engine::Ref<Dog>> activeBuffer;
    engine::List<engine::Ref<DogSettingsItem>> allDogSettings; ///< dogs first, then other companions
    engine::List<int> loadingIndices;
    int m_Visit = 0; ///< counts openings and closings; models requested in an earlier one are dropped
};

}
