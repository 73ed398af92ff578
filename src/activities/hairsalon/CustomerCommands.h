#pragma once
#include "foundation/app/CommandManagerBase.h"

namespace App::HairDresser {

class Customer;

/// One of a customer's two command queues. It runs once.
class CustomerCommandManager : public CommandManagerBase {
public:
    explicit CustomerCommandManager(const engine::Ref<engine::Sceneling>& owner);
    void Initialize() override;

protected:
    using Commands = engine::List<std::shared_ptr<CommandBase>>;
    virtual Commands GetCommands() const = 0;

    engine::Ref<Customer> customer;
};

/// Walks to the chair, turns, sits down and starts waiting.
class EnterCommandManager final : public CustomerCommandManager {
public:
    using CustomerCommandManager::CustomerCommandManager;

private:
    Commands GetCommands() const override;
};

/// Stands up, turns, walks out and despawns.
class ExitCommandManager final : public CustomerCommandManager {
public:
    using CustomerCommandManager::CustomerCommandManager;

private:
    Commands GetCommands() const override;
};

}
