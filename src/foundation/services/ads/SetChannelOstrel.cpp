#include "foundation/services/ads/SetChannelOstrel.h"
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::SetChannelOstrel) {
    ENGINE_FIELD(m_channelName_Shrink2Fit);
    ENGINE_FIELD(m_channelName_0_65);
}

void App::SetChannelOstrel::SetChannel() {
    const SettingsSaveEntity& options = m_GameplayDirector->Saves()->settingsSave;
    const int quality = options.graphicQuality;
    if (quality == 3)
        m_AllowsVideos = options.memoryRam >= 3500 && engine::Platform::GraphicsMemory() >= 1000;
    else if (quality >= 0 && quality < 3)
        m_AllowsVideos = quality == 2;
}
