/*
 * Keeps one component alive across scenes that looks at the preference storage each frame and
 * switches a banner on or off. ProblemTextID turns the storage's state into a text ID, which
 * OnFrame and the quit handler share. The handler is registered during static initialisation, so
 * it needs no component in a scene.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/scene/Component.h"
#include "engine/storage/PreferenceFile.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include <cerrno>

namespace App {

/// Says on the screen, whatever scene runs, that progress cannot be saved: at once, and again from time to time; and
/// once after a start that met damaged progress.
class StorageWarning final : public engine::Component {
    ENGINE_TYPE(StorageWarning)
public:
    /// 0 while all is well.
    static int ProblemTextID() {
        constexpr int FullTextID = 4199, RefusedTextID = 4202;
        const int error = engine::Preferences::Shared().Error();
        // A full disk, a used-up quota and a file over the size limit share one text; another
        // error, or a platform that loses data, gets the other.
        if (error == ENOSPC || error == EDQUOT || error == EFBIG) return FullTextID;
        return error || engine::Platform::LosesData() ? RefusedTextID : 0;
    }

private:
    void OnObjectCreated() override {
        if (DontDestroyOnLoadManager::HasInstance<StorageWarning>()) return Sceneling()->Destroy();
        Sceneling()->SetParent({});
        DontDestroyOnLoadManager::DontDestroyOnLoad(this);
    }

    void OnFrame(float) override {
        constexpr double ShownFor = 15, RepeatedAfter = 600; // real seconds
        constexpr int RecoveredTextID = 4203;
        const double now = engine::Time::UnscaledNow();
        // The key goes after the notice has had its 15 seconds. A problem that takes its place
        // first leaves the key, so the notice comes later.
        if (m_TextID == RecoveredTextID && now > m_ShownAt + ShownFor)
            engine::Preferences::Shared().Delete(engine::PreferenceFile::RecoveredKey);
        const bool isRecovered = engine::Preferences::Shared().Has(engine::PreferenceFile::RecoveredKey);
        const int problem = ProblemTextID(), textID = problem || !isRecovered ? problem : RecoveredTextID;
        // A changed text restarts the clock at once. An unchanged one shows for seconds 0 to 15,
        // hides, and starts again after second 600.
        if (textID != m_TextID || now > m_ShownAt + RepeatedAfter) m_ShownAt = now;
        m_TextID = textID;
        const bool isShown = textID && now < m_ShownAt + ShownFor;
        if (isShown) m_Text->SetText(LocalizationManager::GetLocalizedText(textID));
        m_Banner->SetActive(isShown);
    }

    engine::Ref<engine::Sceneling> m_Banner;
    engine::Ref<engine::Text> m_Text;
    int m_TextID = 0;
    double m_ShownAt = 0;
};

// Quitting anyway shows the warning again.
static const bool s_WarnsOnQuit =
    (engine::Loop::OnQuit("storage warning",
                          [] {
                              // Flushed first, so that ProblemTextID judges the state after the
                              // last write.
                              engine::Preferences::Shared().Flush();
                              if (const int textID = StorageWarning::ProblemTextID())
                                  engine::Window::ShowMessage(LocalizationManager::GetLocalizedText(textID));
                          }),
     true);

}

ENGINE_DESCRIBE(App::StorageWarning) {
    ENGINE_FIELD(m_Banner);
    ENGINE_FIELD(m_Text);
}
