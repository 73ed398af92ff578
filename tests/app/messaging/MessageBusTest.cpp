/*
 * Exercises the message bus behind ServiceLocator and its cache of found components. Three
 * listeners append what they receive to one shared string, so a test reads both who was called and
 * in which order. Send empties that string, sends one number and returns what was heard. The
 * locator and the loop are used through static calls, so the fixture clears both after each test.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

using namespace App;
using engine::Payload;

namespace {

std::string s_Heard;

class Ear final : public engine::Component {
    ENGINE_TYPE(Ear)
public:
    char name = '?';
    std::function<void()> act;
    void Two(const Payload&, const Payload& data) {
        // Written before act runs: a listener that changes subscriptions or raises an error has
        // already left its entry, such as "a1".
        s_Heard += name + std::to_string(data.ValueOr(0));
        if (act) act();
    }
    void Other(const Payload&, const Payload&) { s_Heard += 'x'; }
    void Three(const Payload&, const Payload&, const Payload& data2) {
        s_Heard += name + std::string("!") + data2.ValueOr<std::string>("");
    }
};

class InputProbe final : public engine::Component {
    ENGINE_TYPE(InputProbe)
};

}

ENGINE_DESCRIBE(Ear) {}
ENGINE_DESCRIBE(InputProbe) {}

class Bus : public testing::Test {
protected:
    Bus() {
        s_Heard.clear();
        for (char name : {'a', 'b', 'c'}) {
            ears[name - 'a'] = engine::Sceneling::Create(std::string(1, name))->AddComponent<Ear>();
            ears[name - 'a']->name = name;
        }
        ServiceLocator::GetInput();
        for (auto& ear : ears) ServiceLocator::SubscribeMessage(MessageID::Player::Died, ear.Get(), &Ear::Two);
    }
    ~Bus() override {
        ServiceLocator::Clear();
        engine::Loop::ShutDown();
    }
    std::string Send(int data) {
        s_Heard.clear();
        ServiceLocator::SendMessage("player.died", nullptr, data);
        return s_Heard;
    }
    std::array<engine::Ref<Ear>, 3> ears;
};

TEST_F(Bus, SubscriptionChangesDuringASendAreSafe) {
    Ear *a = ears[0].Get(), *b = ears[1].Get();
    a->act = [&] { ServiceLocator::UnsubscribeMessage(MessageID::Player::Died, a, &Ear::Two); };
    EXPECT_EQ(Send(1), "a1b1c1"); // the next one is not skipped
    EXPECT_EQ(Send(2), "b2c2");
    b->act = [&] { ServiceLocator::SubscribeMessage(MessageID::Player::Died, a, &Ear::Two); };
    // Without this, a would unsubscribe again as soon as it is back.
    a->act = nullptr;
    EXPECT_EQ(Send(3), "b3c3a3"); // who joins meanwhile still hears it
    b->act = [&] { ears[2]->Sceneling()->Destroy(); };
    // b destroys the object of c before its turn, so c is passed over although it never
    // unsubscribed.
    EXPECT_EQ(Send(4), "b4a4");
    b->act = [] { ServiceLocator::Clear(); };
    EXPECT_EQ(Send(5), "b5");
    EXPECT_EQ(Send(6), "");
}

TEST_F(Bus, KeepsOneCallbackForEachOwnerAndForm) {
    Ear* b = ears[1].Get();
    ServiceLocator::SubscribeMessage(MessageID::Player::Died, b, &Ear::Other);
    EXPECT_EQ(Send(1), "a1xc1"); // replaced in its place
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Died, b, &Ear::Two);
    EXPECT_EQ(Send(1), "a1xc1"); // another callback than the stored one
    // The number of values sent picks the form: one value still gives "a1xc1", while a second one
    // reaches Three alone.
    ServiceLocator::SubscribeMessage(MessageID::Player::Died, b, &Ear::Three);
    EXPECT_EQ(Send(1), "a1xc1");
    s_Heard.clear();
    ServiceLocator::SendMessage(MessageID::Player::Died, b, 1, "late");
    EXPECT_EQ(s_Heard, "b!late");
    ears[2]->act = [] { engine::Raise("no"); };
    EXPECT_THROW(Send(1), engine::Error); // reaches the sender
    // Read directly, because the exception kept Send from returning it.
    EXPECT_EQ(s_Heard, "a1xc1");
}

TEST_F(Bus, LocatorCachesHitsAndMissesUntilCleared) {
    EXPECT_EQ(ServiceLocator::Get<Ear>(), ears[0]);
    EXPECT_FALSE(ServiceLocator::Get<InputProbe>());
    // It exists before the second lookup, which still answers with the remembered miss.
    const auto late = engine::Sceneling::Create("late")->AddComponent<InputProbe>();
    EXPECT_FALSE(ServiceLocator::Get<InputProbe>());
    ServiceLocator::Clear();
    EXPECT_EQ(ServiceLocator::Get<InputProbe>(), late);
}
