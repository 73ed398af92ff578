/*
 * Describes the sound settings in two groups, shop and booster, each a type nested in
 * SoundSettings.
 */
#include "settings/catalogues/SoundSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SoundSettings::Shop) {
    type.Field("Buy", &Shop::Buy);
    type.Field("NoMoney", &Shop::NoMoney);
    type.Field("Slide", &Shop::Slide);
    type.Field("CollectMoney", &Shop::CollectMoney);
}
ENGINE_DESCRIBE(App::SoundSettings::Booster) {
    type.Field("Activate", &Booster::Activate);
    type.Field("Deactivate", &Booster::Deactivate);
}
// Shop and Booster are the nested types; ShopSettings and BoosterSettings are the members
// registered here.
ENGINE_DESCRIBE(App::SoundSettings) {
    type.Field("ShopSettings", &SoundSettings::ShopSettings);
    type.Field("BoosterSettings", &SoundSettings::BoosterSettings);
}
