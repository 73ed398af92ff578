#include "engine/core/Describe.h"
#include "engine/render/Texture.h"
#include "foundation/settings/IGameConfig.h"

namespace App {

/// The pictures of one title's notifications, and their ids.
struct GameTitleNotificationsData {
    ENGINE_RECORD(GameTitleNotificationsData)
    std::string SmallIconID, BannerCharacterPrimaryID, BannerCharacterSecondaryID, BannerCommonID;
    std::string BannerFarmerID, BannerMinerID, BannerInvestorID;
    GameTitle Title{};
    engine::Held<engine::Texture> SmallIcon, BannerCharacterPrimary, BannerCharacterSecondary, BannerCommon;
    engine::Held<engine::Texture> BannerFarmer, BannerMiner, BannerInvestor;

    bool IsValid() const {
        return SmallIcon && BannerCharacterPrimary && BannerCharacterSecondary && BannerCommon && BannerFarmer &&
               BannerMiner && BannerInvestor;
    }
};

/// Source material for packaging; the running game does not read it.
class MobileNotificationsStorage final : public engine::Asset {
    ENGINE_TYPE(MobileNotificationsStorage)
public:
    engine::List<GameTitleNotificationsData> Items;
};

}

ENGINE_DESCRIBE(App::GameTitleNotificationsData) {
    ENGINE_FIELD(SmallIconID);
    ENGINE_FIELD(BannerCharacterPrimaryID);
    ENGINE_FIELD(BannerCharacterSecondaryID);
    ENGINE_FIELD(BannerCommonID);
    ENGINE_FIELD(BannerFarmerID);
    ENGINE_FIELD(BannerMinerID);
    ENGINE_FIELD(BannerInvestorID);
    ENGINE_FIELD(Title);
    ENGINE_FIELD(SmallIcon);
    ENGINE_FIELD(BannerCharacterPrimary);
    ENGINE_FIELD(BannerCharacterSecondary);
    ENGINE_FIELD(BannerCommon);
    ENGINE_FIELD(BannerFarmer);
    ENGINE_FIELD(BannerMiner);
    ENGINE_FIELD(BannerInvestor);
}
ENGINE_DESCRIBE(App::MobileNotificationsStorage) { ENGINE_FIELD(Items); }
