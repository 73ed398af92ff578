/*
 * Gives each test an empty content folder, makes it the asset root and collects every log line
 * that is not Info in m_Log.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Fixture.h"
#include <unistd.h>

/// A content folder of its own, and everything that went wrong in it.
class ContentTest : public SceneTest {
protected:
    ContentTest() {
        std::filesystem::remove_all(m_Folder);
        engine::Assets::SetRoot(m_Folder);
        engine::Log::SetSink([this](engine::LogLevel level, const std::string& line) {
            if (level != engine::LogLevel::Info) m_Log += line + "\n";
        });
    }
    ~ContentTest() override {
        // The sink captures this object, so it must go before the object does.
        engine::Log::SetSink({});
        engine::Loop::ShutDown();
        engine::Assets::SetRoot({});
        std::filesystem::remove_all(m_Folder);
    }
    void Write(const std::string& path, const std::string& text) const {
        std::filesystem::create_directories((m_Folder / path).parent_path());
        std::ofstream(m_Folder / path) << text;
    }
    /// Frames until something in the background is done.
    template <class Done>
    static void StepUntil(Done done) {
        // Gives up after 5000 rounds and fails; the sleep leaves time for background threads.
        for (int i = 0; i < 5000 && !done(); ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(done());
    }

    // The process id keeps simultaneous runs apart, while tests within one process reuse the path.
    const std::filesystem::path m_Folder =
        std::filesystem::temp_directory_path() / ("content-" + std::to_string(::getpid()));
    std::string m_Log;
};
