#pragma once
#include "agents/PlayerAgent.h"
#include "app/gameplay/GameplayDirector.h"
#include "engine/ui/Text.h"
#include "loot/Screens.h"
#include "save/wallet/CurrencyManager.h"
#include "devtools/DirectStart.h"

namespace support {

/// The proving ground's cash machine, strongbox, garage and house, and a hero with some money.
class MoneyGround : public Screens {
protected:
    static constexpr int Fortune = 200'000;
    explicit MoneyGround(const char* scene = "SceneSettings.ProvingGround") : Screens(scene) {
        App::CurrencyManager::Add(Saves().playerSave, Fortune - Money(), App::CurrencyType::GameMoney);
    }

    template <class T>
    static engine::Ref<engine::Sceneling> Find() {
        return engine::Scenes::Find<T>()->Sceneling();
    }
    /// Puts the hero some metres in front of something, facing it.
    void StandBefore(const engine::Ref<engine::Sceneling>& thing, float distance) const {
        hero->Sceneling()->SetPose(thing->Position() + thing->Forward() * distance + engine::Vector3::Up * 0.2f,
                                   engine::Quaternion::Look(-thing->Forward()));
        StepSeconds(1.2f);
    }
    void Use(const engine::Ref<engine::Sceneling>& thing, float distance = 1) const {
        StandBefore(thing, distance);
        Press(engine::KeyCode::E);
    }
    /// The visible components of one class on the active screen.
    template <class T = engine::RectTransform>
    static engine::List<engine::Ref<T>> Visible(const engine::Ref<engine::Sceneling>& root = {}) {
        engine::List<engine::Ref<T>> all;
        (root ? root : Views()->GetActiveView()->GetTransform())->FindAllInChildren(all);
        return all;
    }
    static std::string TextOf(const engine::Ref<engine::Sceneling>& element) {
        return element->FindInChildren<engine::Text>()->GetText();
    }
    /// Without the wait that follows a change of screen.
    static void Touch(const engine::Ref<engine::Sceneling>& element) {
        const auto corners = engine::RectTransform::Of(element)->WorldCorners();
        engine::Input::SimulateMouse({(corners[0].x + corners[2].x) / 2, (corners[0].y + corners[2].y) / 2});
        StepFrames(2);
        Press(engine::KeyCode::MouseLeft, 0);
    }
    static void Look(const std::string& name) {
        if (ScreenshotFolder()) StepFrames(2), Screenshot(name, 960, 540);
    }
    void Restart() {
        engine::Loop::ShutDown();
        ASSERT_TRUE(App::StartInScene("SceneSettings.ProvingGround"));
        director = engine::Scenes::Find<App::CityGameplayDirector>();
        hero = director->Player();
        StepSeconds(0.6f);
    }
};

}
