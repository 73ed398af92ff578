#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "foundation/app/IListExt.h"

namespace engine {
class Sceneling;
}

namespace App {

enum class CommandStatus : int32_t { None, Executing, Done };

/// One step of a scripted sequence: works for a while each frame until it says that it is done.
class CommandBase {
public:
    explicit CommandBase(engine::Ref<engine::Sceneling> owner) : Owner(std::move(owner)) {}
    virtual ~CommandBase() = default;

    App::CommandStatus CommandStatus() const { return m_CommandStatus; }
    void Execute(float deltaTime) { OnExecute(deltaTime); }
    void Restart() { OnRestart(); }
    void Destroy() { OnDestroy(); }

protected:
    virtual void OnExecute(float deltaTime) = 0;
    virtual void OnRestart() { m_CommandStatus = App::CommandStatus::None; }
    virtual void OnDestroy() {}
    void SetCommandStatus(App::CommandStatus status) { m_CommandStatus = status; }

    engine::Ref<engine::Sceneling> Owner;

private:
    App::CommandStatus m_CommandStatus = App::CommandStatus::None;
};

class ICommandManager {
public:
    virtual ~ICommandManager() = default;
    virtual App::CommandStatus CommandStatus() const = 0;
    virtual void Execute(float deltaTime) = 0;
};

/// Runs its commands one after the other, ticked by its owner. A class of its own calls `Initialize` and adds them.
class CommandManagerBase : public ICommandManager {
public:
    explicit CommandManagerBase(engine::Ref<engine::Sceneling> owner) : Owner(std::move(owner)) {}

    App::CommandStatus CommandStatus() const override { return m_CommandStatus; }
    void Execute(float deltaTime) override {
        if (isInitialized) OnExecute(deltaTime);
    }
    void Add(std::shared_ptr<CommandBase> command) { OnAdd(std::move(command)); }
    /// Commands that are done stay so: restart them too for a second run.
    void Restart() { m_CommandStatus = App::CommandStatus::None; }
    void Destroy() { OnDestroy(); }

protected:
    virtual void OnExecute(float deltaTime) {
        if (m_CommandStatus == App::CommandStatus::Done || !currentCommand) return;
        if (currentCommand->CommandStatus() != App::CommandStatus::Done) {
            m_CommandStatus = App::CommandStatus::Executing;
            currentCommand->Execute(deltaTime);
            return;
        }
        currentCommand = MoveNextInLoop(commands, currentCommand);
        if (currentCommand == commands.First()) m_CommandStatus = App::CommandStatus::Done;
    }
    virtual void OnAdd(std::shared_ptr<CommandBase> command) {
        if (!currentCommand) currentCommand = command;
        commands.Add(std::move(command));
    }
    virtual void Initialize() { isInitialized = true; }
    virtual void OnDestroy() {
        for (const auto& command : commands) command->Destroy();
    }

    engine::List<std::shared_ptr<CommandBase>> commands;
    std::shared_ptr<CommandBase> currentCommand; ///< the first one until the run goes on
    bool isInitialized = false;
    const engine::Ref<engine::Sceneling> Owner;

private:
    App::CommandStatus m_CommandStatus = App::CommandStatus::None;
};

}
