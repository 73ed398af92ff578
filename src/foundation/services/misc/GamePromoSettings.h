#pragma once
#include "engine/assets/Assets.h"
#include "foundation/settings/Setting.h"

namespace engine {
class Sprite;
}

namespace App {

/// Another game of ours.
struct GamePromoData {
    ENGINE_RECORD(GamePromoData)
    bool Enabled = true;
    std::string ID;            ///< remembered once the player went to see it
    std::string GoogleStoreID; ///< empty where it is not offered
    std::string AppleStoreID;
    std::string AmazonStoreID;
    engine::AssetLink<engine::Sprite> ImageRef;
};

/// The games that the menu recommends, in order.
class GamePromoSettings final : public engine::Asset {
    ENGINE_TYPE(GamePromoSettings)
public:
    APP_SETTING(engine::List<GamePromoData>, m_GameData, GameData)
};

}
