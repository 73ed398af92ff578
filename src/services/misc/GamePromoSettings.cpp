/*
 * Describes the promoted games to the engine. An entry has its own id, a separate id for each of
 * three stores and an image reference, and GamePromoSettings keeps the entries under m_GameData.
 */
#include "services/misc/GamePromoSettings.h"
#include "engine/core/Describe.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::GamePromoData) {
    type.Field("Enabled", &GamePromoData::Enabled);
    type.Field("ID", &GamePromoData::ID);
    type.Field("GoogleStoreID", &GamePromoData::GoogleStoreID);
    type.Field("AppleStoreID", &GamePromoData::AppleStoreID);
    type.Field("AmazonStoreID", &GamePromoData::AmazonStoreID);
    type.Field("ImageRef", &GamePromoData::ImageRef);
}
ENGINE_DESCRIBE(App::GamePromoSettings) { type.Field("m_GameData", &GamePromoSettings::m_GameData); }
