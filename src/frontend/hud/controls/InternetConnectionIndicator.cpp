/*
 * Runs a loop, while the object is enabled, that pings the host, waits for the result and updates
 * an icon and a text. Disabling stops the loop through its handle, and enabling starts a new one
 * with a fresh ping.
 */
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/platform/Ping.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace App {

/// Pings a host about once a second, and shows how long it takes to answer.
class InternetConnectionIndicator final : public engine::Component {
    ENGINE_TYPE(InternetConnectionIndicator)
public:
    static constexpr int PING_TIMER_FREQUENCY = 10; ///< not used

private:
    void OnFirstFrame() override {
        engine::Log::Info("memory {0} VRAM {1}", engine::Platform::SystemMemory(), engine::Platform::GraphicsMemory());
    }
    void OnObjectEnabled() override { m_Routine = StartRunlet(Watch()); }
    void OnObjectDisabled() override { m_Routine.Stop(); }

    engine::Runlet Watch() {
        constexpr double Timeout = 5; // seconds
        for (;;) {
            const engine::Ping ping(m_Host);
            const double start = engine::Time::UnscaledNow();
            // This wait sets the pace: an answer after 40 ms is still shown only after a second.
            // The timeout counts from the same start, so silence is shown after about 5 seconds,
            // not 6.
            co_await engine::RealSeconds(1);
            while (!ping.IsDone() && engine::Time::UnscaledNow() - start < Timeout) co_await engine::NextFrame();
            // A time of -1 counts as offline. The text is then still set, but its object is
            // hidden.
            m_isOnline = ping.Milliseconds() != -1;
            statusImage->Sceneling()->SetActive(true);
            statusImage->SetSprite(m_isOnline ? onlineImage : offlineImage);
            speedText->Sceneling()->SetActive(m_isOnline);
            speedText->SetText(std::to_string(ping.Milliseconds()) + " ms");
        }
    }

    engine::Ref<engine::Image> statusImage;
    engine::Ref<engine::Text> speedText;
    engine::Held<engine::Sprite> onlineImage, offlineImage;
    std::string m_Host = "example.com";

    bool m_isOnline = false;
    engine::RunletHandle m_Routine;
};

}

ENGINE_DESCRIBE(App::InternetConnectionIndicator) {
    ENGINE_FIELD(statusImage);
    ENGINE_FIELD(speedText);
    ENGINE_FIELD(onlineImage);
    ENGINE_FIELD(offlineImage);
    ENGINE_FIELD(m_Host);
}
