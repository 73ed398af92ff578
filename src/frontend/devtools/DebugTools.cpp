/*
 * Gathers measuring and viewing aids that run by themselves once content places them in a scene.
 * Most do their work in the first frame: they log device facts, report a missing mesh or set a
 * particle value. Others go on working, through a runlet, a repeating call or key presses read
 * each frame. The descriptions at the end name the fields that content can set; what is not listed
 * there is working state.
 */
#include "engine/assets/Asset.h"
#include "engine/core/Log.h"
#include "engine/devtools/DeviceReport.h"
#include "engine/effects/Particles.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "frontend/devtools/FrameRate.h"

// What testers put into scenes to measure and look. Only content names these.

namespace App {

using engine::FormatFixed, engine::Input, engine::KeyCode, engine::Log, engine::Ref;

class FPSCounterSimple final : public engine::Component {
    ENGINE_TYPE(FPSCounterSimple)
private:
    // The handle is kept so that disabling ends the loop. Otherwise each new enabling would add
    // another loop writing to the same text.
    void OnObjectEnabled() override { m_Counting = StartRunlet(Count()); }
    void OnObjectDisabled() override { m_Counting.Stop(); }
    engine::Runlet Count() {
        // The FrameRate is made once and lives across the waits, so each Take follows on from the
        // one before.
        for (FrameRate rate;;) {
            // Real seconds keep the display going at its usual pace when game time is slowed or
            // nearly stopped.
            co_await engine::RealSeconds(updateFrequency);
            text->SetText(FormatFixed("FPS: {0}", rate.Take()));
        }
    }
    float updateFrequency = 1; ///< real seconds
    Ref<engine::Text> text;
    engine::RunletHandle m_Counting;
};

/// Shows one object after another, for comparing them.
class SwitchOnOffArray final : public engine::Component {
    ENGINE_TYPE(SwitchOnOffArray)
public:
    // Called by the timer and, through the described operation, from content. Both move the same
    // index, so a call by hand also shifts what the timer shows next.
    void SwitchToNext() {
        // An empty list must end here, as the remainder below would divide by zero.
        if (switchObject.IsEmpty()) return;
        // Nothing has been shown before the first switch, so last is still empty then.
        SetActiveSafe(last, false);
        // Starting from -1, three objects give 0, 1, 2 and then 0 again.
        lastIdx = (lastIdx + 1) % switchObject.Count();
        last = switchObject[lastIdx];
        last->SetActive(true);
        Log::Info("Benchmark Enabled: {0}", last->Name());
    }

private:
    void OnFirstFrame() override {
        // All go dark first, so nothing of the list is seen until timeToSwitch seconds have
        // passed.
        for (const auto& object : switchObject) object->SetActive(false);
        CallRepeating(timeToSwitch, timeToSwitch, [this] { SwitchToNext(); });
    }
    engine::List<Ref<engine::Sceneling>> switchObject;
    float timeToSwitch = 0; ///< seconds
    Ref<engine::Sceneling> last;
    int lastIdx = -1;
};

/// Saves what the screen shows, and slows the game down on U until O is let go.
class takeScreenShot final : public engine::Component {
    ENGINE_TYPE(takeScreenShot)
private:
    void OnFrame(float) override {
        if (Input::WentDown(key)) {
            // The interface is looked up only when it has to be hidden; an empty reference means
            // that the picture is taken as the screen stands.
            StartRunlet(Take(WithoutUI ? Ref<engine::Sceneling>() : engine::Scenes::FindByTag(uiTag)));
            // Ends the frame's work after such a shot, so U and O are not read in that frame.
            if (!WithoutUI) return;
        }
        if (Input::WentDown(KeyCode::U)) engine::Time::SetScale(0.1f);
        if (Input::WentUp(KeyCode::O)) engine::Time::SetScale(1);
    }
    /// `hidden` is not on it.
    engine::Runlet Take(Ref<engine::Sceneling> hidden) {
        // The order matters: hide, let the frame be drawn to its end, capture, then show again.
        // Capturing without the wait would still find the interface in the picture.
        SetActiveSafe(hidden, false);
        co_await engine::EndOfFrame();
        const auto picture = engine::Device::CaptureScreen();
        SetActiveSafe(hidden, true);
        resolution = FormatFixed("{0}X{1}", resX, resY);
        engine::Preferences& store = engine::Preferences::Shared();
        // The number is kept in the preferences, so it goes on after a restart and older pictures
        // are not overwritten. With 4 stored, the name ends in 1920X1080-4.png and 5 is stored for
        // the next one.
        const int number = store.GetInt("number");
        picture->SavePng(engine::Platform::DataFolder() /
                         FormatFixed("Vandrel_ScreenShot-{0}-{1}.png", resolution, number));
        store.SetInt("number", number + 1);
        Log::Info("takenShot with {0}", resolution);
    }
    KeyCode key = KeyCode::F;
    int resX = 1920, resY = 1080; ///< only for the file's name
    engine::Name uiTag = "gui";
    bool WithoutUI = false; ///< the other way round: set, the interface stays on the picture
    std::string resolution;
};

class SharedMeshDebug final : public engine::Component {
    ENGINE_TYPE(SharedMeshDebug)
private:
    // An object without a renderer is passed over. Only a renderer with no shared mesh is
    // reported, with the root's name to help find it in the scene.
    void OnFirstFrame() override {
        const auto renderer = FindComponent<engine::MeshRenderer>();
        if (renderer && !renderer->SharedMesh())
            Log::Error("Shared Mesh is null. [{0}] parent [{1}]", Sceneling()->Name(), Sceneling()->Root()->Name());
    }
};

class ParticleOptionsEditor final : public engine::Component {
    ENGINE_TYPE(ParticleOptionsEditor)
private:
    // Runs once and replaces whatever value content gave. The object must have a Particles
    // component.
    void OnFirstFrame() override { FindComponent<engine::Particles>()->m_Most = 150; }
};

class SwitchHardwareInfoLogger final : public engine::Component {
    ENGINE_TYPE(SwitchHardwareInfoLogger)
private:
    void OnFirstFrame() override {
        using engine::Device, engine::DeviceReport, engine::Platform, engine::Window;
        const DeviceReport::Display display = DeviceReport::NativeDisplay();
        // The finished text goes in as an argument, not as the format, so braces in a device or
        // driver name are not taken for placeholders. Each part numbers its own placeholders from
        // zero.
        Log::Info(
            "{0}",
            FormatFixed("===== SWITCH HARDWARE INFO =====\nTotal RAM (MB): {0}\nCPU Cores: {1}\nCPU Type: {2}\n",
                        Platform::SystemMemory(), Platform::Cores(), Platform::Processor()) +
                FormatFixed("GPU Name: {0}\nGPU Vendor: {1}\nGPU Type: {2}\nGraphics API: {3}\n", Device::Name(),
                            DeviceReport::GraphicsVendor(), engine::EnumText(Device::Interface()), Device::Version()) +
                FormatFixed("Max Texture Size: {0}\nGraphics Memory (MB): {1}\n================================\n",
                            DeviceReport::MaxTextureSize(), Platform::GraphicsMemory()));
        Log::Info("Render Resolution: {0} x {1}", Window::Width(), Window::Height());
        Log::Info("Native Display Resolution: {0} x {1} @ {2}Hz", display.width, display.height, display.rate);
    }
};

// Has no fields and no behaviour; it only makes the type known to content.
class NintendoSwitchQualitySettingsListener final : public engine::Component {
    ENGINE_TYPE(NintendoSwitchQualitySettingsListener)
};

/// Values for tools outside the game.
class DateTimeDebugging final : public engine::Component {
    ENGINE_TYPE(DateTimeDebugging)
    ChallengeType challengeType{};
    int days = 0, hours = 0, minutes = 0;
    int progressAmount = 1, trackProgressAmount = 20;
};

// Holds values only; the type itself applies none of them to the frame rate.
class DeveloperWindowData final : public engine::Asset {
    ENGINE_TYPE(DeveloperWindowData)
    engine::Vector2 scroll;
    int screenFps = 60, physicsFps = 60;
    bool customFps = false;
};

}

ENGINE_DESCRIBE(App::FPSCounterSimple) {
    ENGINE_FIELD(updateFrequency);
    ENGINE_FIELD(text);
}
ENGINE_DESCRIBE(App::SwitchOnOffArray) {
    ENGINE_FIELD(switchObject);
    ENGINE_FIELD(timeToSwitch);
    type.Operation("SwitchToNext", &SwitchOnOffArray::SwitchToNext);
}
// The resolution text is left out because every shot works it out anew from resX and resY.
ENGINE_DESCRIBE(App::takeScreenShot) {
    ENGINE_FIELD(key);
    ENGINE_FIELD(resX);
    ENGINE_FIELD(resY);
    ENGINE_FIELD(uiTag);
    ENGINE_FIELD(WithoutUI);
}
ENGINE_DESCRIBE(App::SharedMeshDebug) {}
ENGINE_DESCRIBE(App::ParticleOptionsEditor) {}
ENGINE_DESCRIBE(App::SwitchHardwareInfoLogger) {}
ENGINE_DESCRIBE(App::NintendoSwitchQualitySettingsListener) {}
ENGINE_DESCRIBE(App::DateTimeDebugging) {
    ENGINE_FIELD(challengeType);
    ENGINE_FIELD(days);
    ENGINE_FIELD(hours);
    ENGINE_FIELD(minutes);
    ENGINE_FIELD(progressAmount);
    ENGINE_FIELD(trackProgressAmount);
}
ENGINE_DESCRIBE(App::DeveloperWindowData) {
    ENGINE_FIELD(scroll);
    ENGINE_FIELD(screenFps);
    ENGINE_FIELD(physicsFps);
    ENGINE_FIELD(customFps);
}
