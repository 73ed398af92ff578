#pragma once
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "support/ProvingGround.h"
#include "world/vehicles/VehicleComponents.h"

namespace support {

/// A hero with money to spend.
class Shopping : public ProvingGround {
protected:
    explicit Shopping(const char* scene = "SceneSettings.ProvingGround") : ProvingGround(scene) {
        ReachMoneyGoals();
        SetMoney(5'000'000);
    }

    /// Screens ignore buttons for half a second after a change, and a direction that comes again within that time.
    static void Tap(engine::KeyCode key, int times = 1) {
        for (int count = 0; count < times; ++count) {
            Press(key);
            StepSeconds(0.5f);
        }
        StepSeconds(0.1f);
    }
    static bool IsShown(App::PanelType screen) {
        return App::ServiceLocator::Get<App::ViewsManager>()->CompareActiveViewType(screen);
    }
    App::PlayerSaveEntity& Save() const { return director->Saves()->playerSave; }
    int Money() const { return App::CurrencyManager::GetCurrencyQuantity(Save(), App::CurrencyType::GameMoney); }
    void SetMoney(int amount) const {
        Save().Score.SetValue(amount);
        Save().RefreshScoreMemory(); // neither earned nor spent, so no achievement pays
        Save().Score.Save();
    }
    bool IsVehicleNear() const {
        engine::List<engine::Ref<App::VehicleComponents>> vehicles;
        engine::Scenes::FindAll(vehicles);
        return std::ranges::any_of(vehicles, [&](const auto& vehicle) {
            return Distance(vehicle->Sceneling()->Position(), hero->Sceneling()->Position()) < 30;
        });
    }
    /// Puts the hero some metres in front of something, facing it.
    void StandBefore(const engine::Ref<engine::Sceneling>& thing, float distance) const {
        hero->Sceneling()->SetPosition(thing->Position() + thing->Forward() * distance + engine::Vector3::Up * 0.2f);
        hero->Sceneling()->SetRotation(engine::Quaternion::Look(-thing->Forward()));
        StepSeconds(1);
    }
};

}
