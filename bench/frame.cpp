/*
 * Four pairs set a plain loop against an engine mechanism that does the same: frame hooks,
 * messages, locator look-ups and a director's ticks. The objects are function statics, so the
 * first call builds them and later calls only repeat the work. Each pair is a global whose
 * constructor registers it when the program starts.
 */
#include "Side.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Hooks.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

using engine::Payload;
using engine::Ref;

namespace {

constexpr int Count = 10'000;

// Called through a virtual function, so that the plain side also pays for an indirect call per
// object. The virtual destructor is needed because the objects are deleted through this type.
struct Plain {
    virtual ~Plain() = default;
    virtual void Frame(float delta) = 0;
};
struct PlainTurner final : Plain {
    float angle = 0;
    void Frame(float delta) override { angle += delta; }
};

// Serves three of the pairs: as the component with a frame hook, as the subscriber and as the
// target of the look-ups.
class Turner final : public engine::Component {
    ENGINE_TYPE(Turner)
public:
    // The first argument is the sender and is not used. A payload without a number adds 0.
    void Hear(const Payload&, const Payload& data) { m_Heard += data.ValueOr(0); }
    int m_Heard = 0;

private:
    void OnFrame(float delta) override { m_Angle += delta; }
    float m_Angle = 0;
};

volatile int heard = 0; ///< results that the compiler must not leave out

const SideBySide frames(
    "frame hooks of 10,000 components", 1.5,
    [] {
        static const auto objects = [] {
            std::vector<std::unique_ptr<Plain>> made;
            for (int i = 0; i < Count; ++i) made.push_back(std::make_unique<PlainTurner>());
            return made;
        }();
        for (const auto& object : objects) object->Frame(0.01f);
    },
    [] {
        // Static only so that the scene and its 10,000 components are made once; the value itself
        // says nothing more.
        static const bool isMade = [] {
            engine::Scenes::Create("bench");
            for (int i = 0; i < Count; ++i) engine::Sceneling::Create("turner")->AddComponent<Turner>();
            return true;
        }();
        if (isMade) engine::Hooks::RunFrame(0.01f);
    });

const SideBySide messages(
    "1,000 messages to one subscriber", 3,
    [] {
        // A std::function with the subscriber's signature, so both sides turn a reference and a
        // number into payloads for each call.
        static std::function<void(const Payload&, const Payload&)> callback = [](const Payload&, const Payload& data) {
            // Written out because compound assignment to a volatile is deprecated in C++20.
            heard = heard + data.ValueOr(0);
        };
        static const Ref<Turner> sender = engine::Sceneling::Create("sender")->AddComponent<Turner>();
        for (int i = 0; i < 1000; ++i) callback(sender, i);
    },
    [] {
        // Kept in a static so that the subscriber stays referenced while messages are sent to it.
        static const Ref<Turner> ear = [] {
            App::ServiceLocator::GetInput();
            const auto made = engine::Sceneling::Create("ear")->AddComponent<Turner>();
            App::ServiceLocator::SubscribeMessage(App::MessageID::Game::Run, made.Get(), &Turner::Hear);
            return made;
        }();
        for (int i = 0; i < 1000; ++i) App::ServiceLocator::SendMessage(App::MessageID::Game::Run, ear, i);
    });

const SideBySide locator(
    "1,000 cached look-ups in the locator", 30,
    [] {
        static const Ref<Turner> kept = engine::Sceneling::Create("found")->AddComponent<Turner>();
        // Only a pointer is followed here, so even a cheap look-up is many times slower; hence an
        // aim as wide as 30.
        for (int i = 0; i < 1000; ++i) heard = kept->m_Heard;
    },
    [] {
        for (int i = 0; i < 1000; ++i) heard = App::ServiceLocator::Get<Turner>()->m_Heard;
    });

/// What the gameplay director ticks.
class Ticker final : public engine::Component, public App::IUpdatableComponent {
    ENGINE_TYPE(Ticker)
public:
    // No component is ever skipped, so a tick reaches all 2,000.
    bool CanUpdate() const override { return true; }
    void Update(float delta) override { m_Angle += delta; }

private:
    float m_Angle = 0;
};

/// A director that runs without a scene around it.
class Director final : public App::GameplayDirectorBase {
    ENGINE_TYPE(Director)
private:
    // Ready at once, so that Run does not have to wait for anything a scene would bring.
    bool GetIsReadyForRun() override { return true; }
};

const SideBySide ticks(
    "a director's tick of 2,000 components", 5,
    [] {
        static const auto objects = [] {
            std::vector<std::unique_ptr<Plain>> made;
            for (int i = 0; i < 2000; ++i) made.push_back(std::make_unique<PlainTurner>());
            return made;
        }();
        for (const auto& object : objects) object->Frame(0.01f);
    },
    [] {
        static const Ref<Director> director = [] {
            const auto made = engine::Sceneling::Create("director")->AddComponent<Director>();
            for (int i = 0; i < 2000; ++i)
                made->Register(
                    Ref<App::IUpdatableComponent>(engine::Sceneling::Create("ticker")->AddComponent<Ticker>()));
            // Follows the registration, so that the director starts with all its components.
            made->Run({});
            return made;
        }();
        // Called directly and not through the hooks, so that only the director's own loop is
        // timed.
        director->Update(0.01f);
    });

}

// The descriptions are empty: none of the three types lists a field. They stand outside the
// unnamed namespace that holds the types.
ENGINE_DESCRIBE(Turner) {}
ENGINE_DESCRIBE(Ticker) {}
ENGINE_DESCRIBE(Director) {}
