/*
 * Lets a test play through the game's screens: it finds the active view, presses keys and clicks
 * elements, sits through adverts and reads the save. The clock is a base listed before the proving
 * ground, so time already stands still while the ground is built and is released after the ground
 * is destroyed. Answer and Click wait 0.6 seconds before they press, and LoadAdverts sets the
 * short advert length that WatchAdvert then waits out.
 */
#pragma once
#include "engine/core/DateTime.h"
#include "engine/platform/Services.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/AdvertisimentManager.h"
#include "support/ProvingGround.h"
#include "world/interaction/ShopContexts.h"

namespace support {

/// Stops the wall clock at a summer noon, and puts the clock and the local services back afterwards.
struct FixedDate {
    static inline const engine::DateTime Start =
        engine::DateTime::Of(2030, 6, 10, 12, 0, 0, 0, engine::DateTime::Clock::Universal);

    FixedDate() { engine::DateTime::Freeze(Start); }
    ~FixedDate() {
        engine::DateTime::Freeze({});
        engine::Services::Local() = {};
    }
    // Counts from the frozen time, so calls add up: 1 and then 2 make three hours after the start.
    // A negative number sets the clock back.
    static void PassHours(double hours) { engine::DateTime::Freeze(engine::DateTime::UtcNow().AddHours(hours)); }
};

/// The proving ground for tests that play through screens.
class Screens : protected FixedDate, public ProvingGround {
protected:
    using ProvingGround::ProvingGround;
    static engine::Ref<App::ViewsManager> Views() { return engine::Scenes::Find<App::MvcApp>()->ViewsManager(); }
    static App::PanelType Shown() { return Views()->GetActiveView()->GetViewType(); }
    static App::SaveEntities& Saves() { return *engine::Scenes::Find<App::SceneBase>()->Saves(); }
    static int Money() { return Saves().playerSave.Score.Value(); }
    /// Buttons are locked briefly after a screen change.
    static void Answer(engine::KeyCode key) {
        StepSeconds(0.6f);
        Press(key);
    }
    static void LoadAdverts() {
        engine::Services::Local().advertSeconds = 0.5f;
        EXPECT_TRUE(StepUntil([] { return App::AdvertisimentManager::Instance()->IsAdReady(); }));
    }
    static void WaitForAdvertToEnd() {
        // The freeze has to be seen first. Without this wait the next one would succeed at once,
        // before the advert had begun.
        EXPECT_TRUE(StepUntil([] { return engine::Services::IsLoopFrozen(); }, 1));
        EXPECT_TRUE(StepUntil([] { return !engine::Services::IsLoopFrozen(); }, 1));
        StepSeconds(0.5f);
    }
    static void WatchAdvert(engine::KeyCode key) { Answer(key), WaitForAdvertToEnd(); }
    /// The first visible element of that name on the active screen.
    static engine::Ref<engine::Sceneling> Element(std::string_view name) {
        engine::List<engine::Ref<engine::RectTransform>> all;
        Views()->GetActiveView()->GetTransform()->FindAllInChildren(all);
        // Gives a pointer into the list, or null if no name matches, and then the caller gets a
        // null element.
        const auto* found = all.Find([&](const auto& rect) { return rect->Sceneling()->Name() == name; });
        return found ? (*found)->Sceneling() : nullptr;
    }
    static void Click(const engine::Ref<engine::Sceneling>& element) {
        StepSeconds(0.6f);
        // Corners 0 and 2 lie diagonally opposite, so half their sum is the middle. On an overlay
        // canvas that is already a screen position; another canvas has to project it through its
        // camera.
        const auto corners = engine::RectTransform::Of(element)->WorldCorners();
        engine::Vector3 centre = (corners[0] + corners[2]) / 2;
        if (const auto canvas = engine::Scenes::Find<App::MvcApp>()->FindComponent<engine::Canvas>();
            !canvas->IsOverlay())
            centre = canvas->GetCamera()->WorldToScreen(centre);
        engine::Input::SimulateMouse({centre.x, centre.y});
        StepFrames(2);
        Press(engine::KeyCode::MouseLeft);
    }
    static void Click(std::string_view name) { Click(Element(name)); }
    /// Opens the shop beside his money, and leaves it as a delivery does.
    static void HaveSomethingDelivered() {
        // An ASSERT leaves just this helper, so a test goes on after a failure here.
        App::ServiceLocator::SendMessage(App::MessageID::InputSignal::PurchaseScreenOpenClicked, {});
        StepSeconds(0.6f);
        ASSERT_EQ(Shown(), App::PanelType::ShopView);
        Views()->GetActiveView()->GetController().As<App::IShopViewController>()->Exit(true);
        ASSERT_EQ(Shown(), App::PanelType::Game);
        StepSeconds(1);
    }
};

}
