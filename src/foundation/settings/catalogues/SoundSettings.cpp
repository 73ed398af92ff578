/*
 * Registers the sound clips in two steps: the fields of each group, then the two groups as fields
 * of SoundSettings.
 */
#include "foundation/settings/catalogues/SoundSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SoundSettings::Shop) {
    ENGINE_FIELD(Buy);
    ENGINE_FIELD(NoMoney);
    ENGINE_FIELD(Slide);
    ENGINE_FIELD(CollectMoney);
}
ENGINE_DESCRIBE(App::SoundSettings::Booster) {
    ENGINE_FIELD(Activate);
    ENGINE_FIELD(Deactivate);
}
ENGINE_DESCRIBE(App::SoundSettings) {
    ENGINE_FIELD(ShopSettings);
    ENGINE_FIELD(BoosterSettings);
}
