/*
 * Runs the engine without drawing and offers short ways to feed its input and let time pass. The
 * constructor loads the action definitions and adds the managers, and Build then creates the input
 * from its blueprint and fills `input`, which is empty before that. Simulated keys and sticks need
 * a Step before the actions are asked. The destructor lets the input settle and shuts the loop
 * down.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Records.h"
#include "engine/input/Input.h"
#include "engine/input/InputAxis.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/ConditionSolvers.h"
#include "foundation/input/InputActionsProvider.h"
#include "foundation/input/InputConditionsSolver.h"
#include "foundation/input/InputContainer.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"

namespace App {

// Settles the tutorial dialog question with a definite false, not with an empty optional.
struct NoDialog final : QuestionSolver {
    using QuestionSolver::QuestionSolver;
    std::optional<bool> Ask(const InputConditionData&) const override { return false; }
};

/// The game's own input in an empty scene. Tests may change what triggers an action before they `Build`.
class InputTest : public testing::Test {
protected:
    InputTest() {
        engine::Loop::SetDrawing(false);
        // A static local is set up once per process, so the start-up runs for the first test only.
        [[maybe_unused]] static const bool hasStarted = (engine::Loop::RunStartUp(), true); // names the axes
        engine::Scenes::Create("test");
        definitions = engine::Assets::Load<InputActionsDefinition>("Assets/input/InputActions.asset");
        const auto director = engine::Sceneling::Create("Director");
        locker = director->AddComponent<InputLockerManager>();
        helper = director->AddComponent<InputHelperManager>();
    }
    ~InputTest() override {
        engine::Input::ReleaseAll();
        Step(4, 0.3); // keys let go of their axes by and by
        engine::Loop::ShutDown();
        // The mode is static and outlives the fixture, so a test that changed it would otherwise
        // hand it to the next one.
        InputModeProvider::DeviceMode = InputModeProvider::PC;
    }

    template <class T>
    static void Read(T& record, const std::string& json) {
        engine::RecordReader reader(engine::RecordForm::Authored);
        reader.ReadMembers(T::StaticType(), &record, engine::JsonDocument(json).Root());
        // A fault in the JSON fails the test, so a misspelled setting does not go unnoticed.
        EXPECT_EQ(reader.Faults(), std::vector<std::string>());
    }
    /// Nothing else triggers it once the actions are built.
    void Define(const std::string& actionName, const std::string& json) {
        // The result is dereferenced at once, so the name must be one that the asset already has.
        InputActionDefinition& action =
            *definitions->actions.Find([&](const auto& known) { return known.actionName == actionName; });
        // Clearing the action removes its name too, which is why it is set again before reading.
        action = {};
        action.actionName = actionName;
        Read(action, json);
    }
    void Build() {
        engine::Assets::Load<engine::Blueprint>("Assets/input/Input.blueprint.json")->Instantiate();
        input = ServiceLocator::GetInput();
        // One solver serves the condition and its opposite. It is added before the first frame
        // runs.
        ServiceLocator::Get<InputConditionsSolver>()->Add<NoDialog>(InputCondition::IsTutorialDialog,
                                                                    InputCondition::NotTutorialDialog);
        Step();
    }

    // Zero runs no frame. The count must not be negative, as the loop stops only at zero.
    static void Step(int frames = 1, double seconds = 0.02) {
        while (frames--) engine::Loop::Step(seconds);
    }
    static void Hold(engine::KeyCode key, bool isDown = true) { engine::Input::Simulate(key, isDown); }
    static void Tilt(engine::AxisSource stick, float value) { engine::Input::SimulateStick(stick, value); }

    engine::Held<InputActionsDefinition> definitions;
    engine::Ref<InputLockerManager> locker;
    engine::Ref<InputHelperManager> helper;
    engine::Ref<InputActions> input;
};

}
