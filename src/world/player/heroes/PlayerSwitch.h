#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
class Payload;
}

namespace App {

class PlayerSaveEntity;

/// Lets the player choose one of several heroes.
class PlayerSwitch final : public GameplayManager {
    ENGINE_TYPE(PlayerSwitch)
public:
    void MoveRight() { Browse(1); }
    void MoveLeft() { Browse(-1); }
    void SaveCurrent();
    /// To the hero and the colour that were saved last.
    void Revert();

private:
    void OnInitialize() override;
    void OnRun() override;
    void OnDeinitialize() override;
    void OnCloudDataLoaded(const engine::Payload&, const engine::Payload& isNew);
    /// Shows one hero, with input blocked. An invalid index selects the nearest one.
    void Activate(int index);
    void Browse(int direction);
    void SetColor(int index);

    engine::List<engine::Ref<engine::Sceneling>> players; ///< in the order of browsing
    engine::Ref<PlayerSaveEntity> playerSave;
    int currentIndex = 0;
};

}
