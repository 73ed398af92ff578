#include "foundation/services/misc/GamePromoSettings.h"
#include "engine/core/Describe.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::GamePromoData) {
    ENGINE_FIELD(Enabled);
    ENGINE_FIELD(ID);
    ENGINE_FIELD(GoogleStoreID);
    ENGINE_FIELD(AppleStoreID);
    ENGINE_FIELD(AmazonStoreID);
    ENGINE_FIELD(ImageRef);
}
ENGINE_DESCRIBE(App::GamePromoSettings) { ENGINE_FIELD(m_GameData); }
