/*
 * Turns a graphics level into drawing costs and the saved graphics choice into a device tier. Both
 * write to the shared Quality::Current(), so the latest call decides. The tier found at start-up
 * must be recorded before SetTier first changes it, because it is the ceiling for later choices.
 */
#include "foundation/settings/QualityManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/render/Quality.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::QualityManager) {}
ENGINE_DESCRIBE(App::GraphicsTierSetting) {
    type.Operation("SetTier", static_cast<void (GraphicsTierSetting::*)()>(&GraphicsTierSetting::SetTier));
}

namespace App {

using engine::Quality;

void QualityManager::OnObjectCreated() { m_BaseLodBias = Quality::Current().detailBias; }

void QualityManager::SetQualityLevel(float level, bool enableShadows) {
    Prepare(level, enableShadows);
    if (level < 1) m_BaseLodBias = Quality::Current().detailBias;
}

void QualityManager::Prepare(float level, bool enableShadows) {
    Quality& quality = Quality::Current();
    quality.antiAliasing = 0;
    // Shadows need both a level above 2 and the caller's consent; at level 2 they are off even
    // with enableShadows.
    quality.shadows = level > 2 && enableShadows ? Quality::Shadows::All : Quality::Shadows::Off;
    if (level > 2)
        quality.detailBias = 2.5f;
    else if (level == 2)
        quality.detailBias = 2.1f;
    else if (level == 1)
        quality.detailBias = 1.9f;
    else
        quality.detailBias = 1.35f;
}

// Until Startup has run, this value passes every ceiling test in SetTier.
int GraphicsTierSetting::StartupTier = std::numeric_limits<int>::max();

static const engine::AtStartUp s_RememberTier("graphics tier", 0, &GraphicsTierSetting::Startup);

void GraphicsTierSetting::Startup() { StartupTier = Quality::Current().tier; }

void GraphicsTierSetting::SetTier() {
    SettingsSaveEntity settings(RootKeyPrefix, "settingsSave"); // the scene's own may not exist yet, or no longer
    settings.Load();
    SetTier(settings.graphicQuality);
}

void GraphicsTierSetting::SetTier(int graphicQuality) {
    int& tier = Quality::Current().tier;
    // A device that started at tier 2 gets tier 0, 0, 1 or 2 for qualities 0 to 3. One that
    // started at tier 0 matches no case and is left as it is.
    if ((graphicQuality == 0 && StartupTier > 0) || (graphicQuality == 1 && StartupTier > 1))
        tier = 0;
    else if (graphicQuality == 2 && StartupTier > 1)
        tier = 1;
    else if (graphicQuality == 3 && StartupTier > 1)
        tier = 2;
}

}
