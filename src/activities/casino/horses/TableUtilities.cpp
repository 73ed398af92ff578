// Optional components around the horse race's table. Only content refers to them.
#include "activities/casino/TableParts.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/Texture.h"
#include "engine/ui/Font.h"
#include "engine/ui/Sprite.h"

namespace App {

// The camera's settings for one screen shape. If several rows fit, the last one wins, because
// FitScreen goes through them all.
struct BBPlatformSettings {
    ENGINE_RECORD(BBPlatformSettings)
    std::string deviceInfo; ///< an author's note
    // Only rows with this value are used, on whatever platform the game runs.
    std::string platform = "Android";
    std::string screenRatio = "16:9"; ///< or "3:2" or "4:3"
    float cameraSizeDefault = 0, cameraSizeZoomed = 0;
    bool useZoom = false, useCameraFollowTouch = false;
};

/// An orthographic camera that zooms in and can then be dragged with a finger.
class BBCameraFollowMouse final : public engine::Component {
    ENGINE_TYPE(BBCameraFollowMouse)
public:
    // Switches between the two sizes. The camera's own size is the state: the exact comparison
    // holds because FitScreen gives the camera and currentCameraSizeDefault the same number.
    // Zooming out also undoes any dragging by returning to the starting position.
    void gotZoomButton() {
        const auto camera = FindComponent<engine::Camera>();
        canDrag = camera->OrthographicSize() == currentCameraSizeDefault;
        camera->SetOrthographicSize(canDrag ? currentCameraSizeZoomed : currentCameraSizeDefault);
        if (!canDrag) Sceneling()->SetPosition(startingCameraPosition);
    }

private:
    void OnFirstFrame() override {
        startingCameraPosition = Sceneling()->Position();
        // A pivot set by content has priority. OnFrame needs one as soon as dragging is possible.
        if (!cameraPivotController) cameraPivotController = engine::Scenes::FindByName("cameraPivotController");
        FitScreen();
    }
    /// Again when a window changes its shape or a phone is unfolded.
    void FitScreen() {
        const float aspect = FindComponent<engine::Camera>()->Aspect();
        // Each shape takes everything from its limit upwards: 1920 by 1080 is 1.78 and so "16:9",
        // as is any longer phone. All below 1.5, upright screens included, count as "4:3".
        const std::string_view ratio = aspect >= 1.7f ? "16:9" : aspect >= 1.5f ? "3:2" : "4:3";
        // Stores the new shape and compares the old one, so the calls from each frame end here
        // until the shape changes. The first call gets through because fittedRatio starts empty.
        if (std::exchange(fittedRatio, ratio) == ratio) return;
        engine::Log::Info("{0}", ratio);
        for (const BBPlatformSettings& settings : _BBPlatformSettings) {
            if (settings.screenRatio != ratio || settings.platform != "Android") continue;
            const Table::Node zoomButton = engine::Scenes::FindByName("ButtonRouletteZoom");
            if (zoomButton && !settings.useZoom) zoomButton->SetActive(false);
            if (!settings.useCameraFollowTouch) canDrag = false;
            FindComponent<engine::Camera>()->SetOrthographicSize(settings.cameraSizeDefault);
            currentCameraSizeDefault = settings.cameraSizeDefault;
            currentCameraSizeZoomed = settings.cameraSizeZoomed;
        }
    }
    void OnFrame(float deltaTime) override {
        constexpr float Reach = 30;
        // While the camera can be dragged the shape is not checked; a change takes effect after
        // zooming out.
        if (!canDrag) return FitScreen();
        // The limit is tested one frame after the move. From 29.9 units a drag to 30.2 is shown
        // once, then the camera returns to the last position within reach.
        if (Distance(Sceneling()->Position(), cameraPivotController->Position()) > Reach)
            return Sceneling()->SetPosition(lastGoodPos);
        lastGoodPos = Sceneling()->Position();
        // A second finger stops the movement. The minus sign moves the camera against the finger,
        // so the table seems to follow it: 10 pixels in a frame of 0.02 s shift it by 0.1 units.
        if (const auto& touches = engine::Input::Touches(); touches.Count() == 1)
            Sceneling()->Translate(engine::Vector3{touches[0].delta.x, touches[0].delta.y, 0} * (-speed * deltaTime));
    }

    engine::List<BBPlatformSettings> _BBPlatformSettings;
    float speed = 0.5f; ///< units per pixel and second
    bool canDrag = false;
    float currentCameraSizeDefault = 0, currentCameraSizeZoomed = 0;
    // A view is enough, because it only ever points at the literals in FitScreen.
    std::string_view fittedRatio;
    engine::Vector3 startingCameraPosition, lastGoodPos;
    Table::Node cameraPivotController;
};

/// Calls an operation by its name on a target, with this button's object as the argument.
class BBUIButtonMessageForMultiplayer final : public engine::Component,
                                              public engine::IPointerClick,
                                              public engine::IPointerUp,
                                              public engine::IPointerDown {
    ENGINE_TYPE(BBUIButtonMessageForMultiplayer)
public:
    // Content may store these by number, so their order must agree with the table in the
    // description below.
    enum class EventType : int32_t { click, buttUP, ButtDown };

    void setTargetGUI(const Table::Node& target) { toSendSceneling = target; }
    // Does nothing without a target, which is the case until FindTarget succeeds or setTargetGUI
    // is called.
    void clickCall() {
        if (toSendSceneling) Relay(toSendSceneling);
    }

private:
    // With recursiveFinding even the first search is delayed; otherwise there is one immediate
    // search. Either way the search replaces a target set by content.
    void OnFirstFrame() override {
        if (wantAutoFind && recursiveFinding)
            CallLater(1, [this] { FindTarget(); });
        else if (wantAutoFind)
            FindTarget();
    }
    void FindTarget() {
        toSendSceneling = engine::Scenes::FindByTag(engine::Name(toSendScenelingTag));
        // Keeps trying until an object with the tag turns up. Without recursiveFinding a miss is
        // final.
        if (!toSendSceneling && recursiveFinding) CallLater(1, [this] { FindTarget(); });
    }
    // Goes down through all descendants, parents before children. The argument remains this
    // button's object at every level.
    void Relay(const Table::Node& target) {
        target->Send(functionToCall, Sceneling());
        if (includeChildren)
            for (const Table::Node& child : target->Children()) Relay(child);
    }
    // All three pointer events arrive here, and only the chosen one passes, so one press sends one
    // message.
    void On(EventType event) {
        if (useEvent == event) clickCall();
    }
    void OnPointerClick(const engine::PointerEvent&) override { On(EventType::click); }
    void OnPointerUp(const engine::PointerEvent&) override { On(EventType::buttUP); }
    void OnPointerDown(const engine::PointerEvent&) override { On(EventType::ButtDown); }

    EventType useEvent = EventType::click;
    Table::Node toSendSceneling;
    // The tag matters only with wantAutoFind; the name must be that of an operation on the target.
    std::string toSendScenelingTag = "GameController", functionToCall = "myFunction";
    bool includeChildren = false, wantAutoFind = false, recursiveFinding = false;
};

/// Shows and hides a panel.
class BBDrawContainerControl final : public engine::Component {
    ENGINE_TYPE(BBDrawContainerControl)
public:
    void gotHideShowContailnerButton() {
        // The sprite is the only record of the state. Content must therefore start with spriteHide
        // and a visible panel, or spriteView and a hidden one, or the first click does not match
        // what is seen.
        const bool isShown = imageHideContainer->GetSprite() == spriteHide;
        imageHideContainer->SetSprite(isShown ? spriteView : spriteHide);
        containerToHide->SetActive(!isShown);
    }

private:
    engine::Ref<engine::Image> imageHideContainer;
    engine::Held<engine::Sprite> spriteHide, spriteView;
    Table::Node containerToHide;
};

// Gives the labels below its object one common font, once on the first frame. Labels added later
// keep their own.
class BBSetFont final : public engine::Component {
    ENGINE_TYPE(BBSetFont)
private:
    void OnFirstFrame() override {
        engine::List<Table::Label> labels;
        Sceneling()->FindAllInChildren(labels, true);
        // The search is case-sensitive and finds the word anywhere: "INPUT_Name" keeps its font,
        // "Input" does not.
        for (const Table::Label& label : labels)
            if (label->Sceneling()->Name().find("INPUT") == std::string::npos) label->SetFont(_font);
    }

    engine::Held<engine::Font> _font;
};

class BBCustomPlayerController final : public engine::Component {
    ENGINE_TYPE(BBCustomPlayerController)
private:
    void OnFirstFrame() override {
        // Only deactivates the objects, so other code can still show them again.
        for (const Table::Node& object : toDeleteOnMobile) object->SetActive(false);
    }

    Table::Nodes toDeleteOnMobile; ///< hidden on every platform
};

/// For developers: J saves a screenshot into the data folder.
class BBGetScreenShoot final : public engine::Component {
    ENGINE_TYPE(BBGetScreenShoot)
private:
    void OnFrame(float) override {
        // Reacts to the release, so holding the key gives one picture and not one per frame.
        if (!engine::Input::WentUp(engine::KeyCode::J)) return;
        const auto screen = engine::Device::CaptureScreen();
        // With a suffix of "a" and a scene called "Races", the first picture at 1920 by 1080
        // becomes "_Screenshot_1920_1080_a_Races_0.png".
        screen->SavePng(engine::Platform::DataFolder() /
                        engine::FormatFixed("_Screenshot_{0}_{1}_{2}_{3}_{4}.png", screen->Width(), screen->Height(),
                                            suffix, engine::Scenes::Active()->Name(), progr++));
    }

    int progr = 0; ///< number of the next one
    std::string suffix;
};

}

ENGINE_DESCRIBE(App::BBGetScreenShoot) { ENGINE_FIELD(suffix); }
ENGINE_DESCRIBE(App::BBPlatformSettings) {
    ENGINE_FIELD(deviceInfo);
    ENGINE_FIELD(platform);
    ENGINE_FIELD(screenRatio);
    ENGINE_FIELD(cameraSizeDefault);
    ENGINE_FIELD(cameraSizeZoomed);
    ENGINE_FIELD(useZoom);
    ENGINE_FIELD(useCameraFollowTouch);
}
// The current sizes are left out because FitScreen derives them from the matching row.
ENGINE_DESCRIBE(App::BBCameraFollowMouse) {
    ENGINE_FIELD(_BBPlatformSettings);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(cameraPivotController);
    type.Operation("gotZoomButton", &BBCameraFollowMouse::gotZoomButton);
}
ENGINE_DESCRIBE_ENUM(App::BBUIButtonMessageForMultiplayer::EventType) {
    type.values = {{"click", 0}, {"buttUP", 1}, {"ButtDown", 2}};
}
ENGINE_DESCRIBE(App::BBUIButtonMessageForMultiplayer) {
    ENGINE_FIELD(useEvent);
    ENGINE_FIELD(toSendSceneling);
    ENGINE_FIELD(toSendScenelingTag);
    ENGINE_FIELD(includeChildren);
    ENGINE_FIELD(functionToCall);
    ENGINE_FIELD(wantAutoFind);
    ENGINE_FIELD(recursiveFinding);
}
ENGINE_DESCRIBE(App::BBDrawContainerControl) {
    ENGINE_FIELD(imageHideContainer);
    ENGINE_FIELD(spriteHide);
    ENGINE_FIELD(spriteView);
    ENGINE_FIELD(containerToHide);
    // The spelling of the quoted name is what content refers to, so it has to stay.
    type.Operation("gotHideShowContailnerButton", &BBDrawContainerControl::gotHideShowContailnerButton);
}
ENGINE_DESCRIBE(App::BBSetFont) { ENGINE_FIELD(_font); }
ENGINE_DESCRIBE(App::BBCustomPlayerController) { ENGINE_FIELD(toDeleteOnMobile); }
