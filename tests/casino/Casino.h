#pragma once
#include "activities/casino/CurrencyMoneyGameProvider.h"
#include "activities/casino/TableParts.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "support/Devices.h"
#include "support/NewProfile.h"

namespace support {

/// A scene of the casino, played with the chosen device. The test fails if a callback does.
class Casino : public testing::Test {
protected:
    void Enter(const char* scene) {
        PrepareNewProfile(960, 540);
        ASSERT_TRUE(StartScene(scene));
    }
    /// With no chips the exchange opens by itself; they are bought there.
    void SitDown(const char* scene, int chips) {
        Enter(scene);
        ASSERT_TRUE(StepUntil([] { return Shown() == App::PanelType::CurrencyExchange; }, 3));
        Account()->Win(chips);
        StepSeconds(0.7f);
        Act(engine::KeyCode::Escape, Pad::B, "cancel");
        StepSeconds(0.7f);
        ASSERT_TRUE(engine::Scenes::FindByName("exitButton")) << "the table, and not the pause screen";
    }
    ~Casino() override {
        engine::Input::ReleaseAll();
        engine::Loop::ShutDown();
        EXPECT_EQ(engine::Log::Failures(), m_FailuresBefore);
    }

    static engine::Ref<App::CurrencyMoneyGameProvider> Account() {
        return engine::Scenes::Find<App::CurrencyMoneyGameProvider>();
    }
    static int Chips() { return Account()->GetQuantity(); }
    static App::PanelType Shown() {
        return engine::Scenes::Find<App::MvcApp>()->ViewsManager()->GetActiveView()->GetViewType();
    }
    /// A widget or an object of the world, by its name.
    static void Click(std::string_view name, const char* tag = nullptr) {
        auto target = engine::Scenes::FindByName(name);
        if (tag) target = *App::Table::Tagged(tag).Find([&](const auto& each) { return each->Name() == name; });
        ASSERT_TRUE(target) << name;
        Activate(target);
        StepFrames(2);
    }

private:
    const int m_FailuresBefore = engine::Log::Failures();
};

}
