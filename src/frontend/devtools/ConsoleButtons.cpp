/*
 * Lets content open developer tools and show the app version. Two components instantiate a
 * blueprint, one after repeated clicks and the other on a named operation, while a third writes
 * the version into a text once at the first frame.
 */
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/VersionInfo.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

// Ways to the developers' tools. Only content names these.

namespace App {

/// Brings the console at the tenth click.
class MobileConsoleActivaded final : public engine::Component {
    ENGINE_TYPE(MobileConsoleActivaded)
private:
    // The listener is paired with the removal below, so the button does not call a component that
    // has been destroyed.
    void OnObjectCreated() override { AddClickListener(activateButton, this, &MobileConsoleActivaded::OnClick); }
    void OnObjectDestroyed() override { RemoveAllListeners(activateButton); }
    void OnClick() {
        // Clicks count only until the console exists. Nine clicks return here and the tenth goes
        // on; with no blueprint set, the tenth returns too and the count simply runs on.
        if (activaded || ++backButtonPressCount % 10 != 0 || !blueprint) return;
        blueprint->Instantiate(engine::Vector3(), {});
        activaded = true;
    }
    engine::Held<engine::Blueprint> blueprint;
    engine::Ref<engine::Button> activateButton;
    int backButtonPressCount = 0;
    bool activaded = false;
};

class LogViewActivateButton final : public engine::Component {
    ENGINE_TYPE(LogViewActivateButton)
public:
    /// Another one at each call.
    void Activate() {
        if (Reporter) Reporter->Instantiate(engine::Vector3(), {});
    }

private:
    engine::Held<engine::Blueprint> Reporter;
};

class VersionText final : public engine::Component {
    ENGINE_TYPE(VersionText)
private:
    void OnFirstFrame() override { m_VersionText->SetText(VersionInfo::GetAppVersionWithBuildNumber()); }
    engine::Ref<engine::Text> m_VersionText;
};

}

ENGINE_DESCRIBE(App::MobileConsoleActivaded) {
    ENGINE_FIELD(blueprint);
    ENGINE_FIELD(activateButton);
}
ENGINE_DESCRIBE(App::LogViewActivateButton) {
    ENGINE_FIELD(Reporter);
    type.Operation("Activate", &LogViewActivateButton::Activate);
}
ENGINE_DESCRIBE(App::VersionText) { ENGINE_FIELD(m_VersionText); }
