#pragma once
#include "activities/startup/StartUpCheckers.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

/// Hands out the notices and gifts that are due when a game scene starts.
class StartUpCheckerService final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(StartUpCheckerService)
public:
    bool CanUpdate() const override { return Sceneling()->IsActive(); }
    void Update(float deltaTime) override {
        if (!isExecuted) Execute(deltaTime);
    }
    void Execute(float time);
    /// Nothing when that checker did not apply at the scene's start.
    template <class T>
    engine::Ref<T> GetStartUpChecker() const {
        for (const auto& checker : Checkers)
            if (const auto found = engine::Ref<StartUpCheckerBase>(checker.get()).As<T>()) return found;
        return {};
    }

protected:
    void OnInitialize() override;

private:
    StartUpCheckerServiceData serviceData;
    engine::List<std::shared_ptr<StartUpCheckerBase>> Checkers; ///< those that apply
    bool isExecuted = false;
};

}
