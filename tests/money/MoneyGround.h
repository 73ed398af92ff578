#pragma once
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "loot/Screens.h"
#include "support/Devices.h"
#include "world/characters/PlayerAgent.h"

namespace support {

/// The proving ground's cash machine, strongbox, garage and house, and a hero with some money.
class MoneyGround : public Screens {
protected:
    static constexpr int Fortune = 200'000;
    explicit MoneyGround(const char* scene = "SceneSettings.ProvingGround") : Screens(scene) {
        ReachMoneyGoals();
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
        Interact();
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
    /// With the chosen device, after the wait that follows a change of screen.
    static void Click(const engine::Ref<engine::Sceneling>& element) { StepSeconds(0.6f), Activate(element); }
    static void Click(std::string_view name) {
        SCOPED_TRACE(name);
        Click(Element(name));
    }
    /// While the arrow key moves it down a list.
    static void ExpectFocusInSight(std::string_view name) {
        const auto list = Element(name);
        const auto window = engine::RectTransform::Of(list)->WorldRect();
        engine::Ref<engine::Sceneling> last;
        int row = 0;
        for (; engine::EventSystem::Selected() != last && engine::EventSystem::Selected()->IsChildOf(list); ++row) {
            last = engine::EventSystem::Selected();
            EXPECT_TRUE(window.Contains(ScreenPointOf(last))) << "row " << row;
            StepSeconds(0.6f);
            Press(engine::KeyCode::Down);
        }
        EXPECT_GT(row, 5);
    }
    static void Look(const std::string& name) {
        if (ScreenshotFolder()) StepFrames(2), Screenshot(name + DeviceSuffix(), 960, 540);
    }
};

}
