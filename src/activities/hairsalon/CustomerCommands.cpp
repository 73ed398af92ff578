/*
 * Carries a customer to his chair and back out again, as two queues of small commands. When a
 * queue is initialized it turns the chair's positions and direction into a list of commands, which
 * then read speeds, animator and walker from the customer. Turning and sliding advance a little in
 * each run until the goal is reached, while the walks are handed to the nav mesh walker and end
 * through its callback. He starts waiting after he is seated, and gives the chair back after he
 * has reached the standing place.
 */
#include "activities/hairsalon/CustomerCommands.h"
#include "activities/hairsalon/Customer.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "world/ai/NavMeshComponents.h"

namespace App::HairDresser {

using engine::Ref, engine::Vector3;

namespace {

class CustomerCommand : public CommandBase {
public:
    // The scene object goes to the base as Owner and is what gets moved and turned. The component
    // is kept beside it for speeds, chair and walker.
    explicit CustomerCommand(const Ref<Customer>& owner, Vector3 target = {})
        : CommandBase(owner->Sceneling()), customer(owner), goal(target) {}

protected:
    void Finish() { SetCommandStatus(App::CommandStatus::Done); }
    void SetSitting(bool isSitting) { customer->Animator()->SetBool("SitDown", isSitting); }
    /// True once he is there.
    bool SlideToGoal(float step) {
        // The exact comparison below relies on the last step landing on the goal itself: with 0.02
        // metres left and a step of 0.03, the result must be the goal and not a point beyond it.
        const Vector3 position = engine::MoveTowards(Owner->Position(), goal, step);
        Owner->SetPosition(position);
        return position == goal;
    }
    /// Sends the walker off in the first run, and finishes when it arrives.
    void Walk(bool isLeaving) {
        // Later runs during the walk stop here. Without this the callback would be set and the
        // walker sent off again each time.
        if (CommandStatus() != App::CommandStatus::None) return;
        SetCommandStatus(App::CommandStatus::Executing);
        const auto walker = customer->CustomerNavMeshWalker();
        auto& callback = isLeaving ? walker->OnLeavePosition : walker->OnStandPosition;
        callback = [this, &callback, isLeaving] {
            Finish();
            callback = {};
            if (isLeaving) customer->Despawn();
        };
        // The callback is in place before the walker starts, so an immediate arrival is noticed
        // too.
        walker->MoveTo(goal, isLeaving);
    }

    Ref<Customer> customer;
    Vector3 goal; ///< a position, or the direction to turn to
};

struct MoveCommand final : CustomerCommand {
    using CustomerCommand::CustomerCommand;
    void OnExecute(float) override { Walk(false); }
};

struct ExitMoveCommand final : CustomerCommand {
    using CustomerCommand::CustomerCommand;
    void OnExecute(float) override { Walk(true); }
};

struct RotateCommand final : CustomerCommand {
    using CustomerCommand::CustomerCommand;
    void OnExecute(float deltaTime) override {
        // A zero vector gives no direction to look in, so there is nothing to turn to.
        if (goal == Vector3::Zero) return Finish();
        // The speed is in radians but RotateTowards is given degrees: 5 radians a second over 0.02
        // seconds is 0.1 radian, about 5.7 degrees.
        const float degrees = customer->RotateSpeed() * deltaTime * 180 / std::numbers::pi_v<float>;
        Owner->SetRotation(engine::RotateTowards(Owner->Rotation(), engine::Quaternion::Look(goal), degrees));
        // For a goal of length one this accepts a remaining angle of about 5.7 degrees. The
        // direction has to be of unit length for the limit to mean that.
        if (engine::Dot(Owner->Forward(), goal) > 0.995f) Finish();
    }
};

struct StartSitCommand final : CustomerCommand {
    using CustomerCommand::CustomerCommand;
    void OnExecute(float deltaTime) override {
        SetSitting(true);
        if (SlideToGoal(customer->SitSpeed() * deltaTime)) Finish();
    }
};

struct SitCommand final : CustomerCommand {
    using CustomerCommand::CustomerCommand;
    void OnExecute(float) override {
        SetSitting(true);
        customer->StartWaiting();
        // Not before he has a requirement to serve.
        if (customer->Chair().Is<BarberChair>()) customer->Register();
        Finish();
    }
};

struct StartStandCommand final : CustomerCommand {
    using CustomerCommand::CustomerCommand;
    void OnExecute(float deltaTime) override {
        constexpr float StandSpeed = 2; // metres a second
        SetSitting(false);
        // Returns until he stands at the goal, so the notice and the release below happen once, in
        // the final run.
        if (!SlideToGoal(StandSpeed * deltaTime)) return;
        if (customer->OnLeaveChair) customer->OnLeaveChair(customer);
        customer->Chair()->Release();
        Finish();
    }
};

}

CustomerCommandManager::CustomerCommandManager(const Ref<engine::Sceneling>& owner)
    : CommandManagerBase(owner), customer(owner->FindComponent<Customer>()) {}

// The list is made here and not in the constructor, because GetCommands is virtual and the derived
// class is not ready while the base is being constructed.
void CustomerCommandManager::Initialize() {
    CommandManagerBase::Initialize();
    for (const auto& command : GetCommands()) Add(command);
}

CustomerCommandManager::Commands EnterCommandManager::GetCommands() const {
    const ChairBase& chair = *customer->Chair();
    return {std::make_shared<MoveCommand>(customer, chair.StayPosition()),
            std::make_shared<RotateCommand>(customer, chair.SitDirection()),
            std::make_shared<StartSitCommand>(customer, chair.SitPosition()), std::make_shared<SitCommand>(customer)};
}

// All targets are read now, so the steps after StartStandCommand no longer depend on the chair
// that it releases. The negated direction turns him opposite to the way he sat.
CustomerCommandManager::Commands ExitCommandManager::GetCommands() const {
    const ChairBase& chair = *customer->Chair();
    return {std::make_shared<StartStandCommand>(customer, chair.StayPosition()),
            std::make_shared<RotateCommand>(customer, -chair.SitDirection()),
            std::make_shared<ExitMoveCommand>(customer, customer->SpawnSetting().LeavePoint->Position())};
}

}
