#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {

/// A named argument that a tester types for a command.
struct ConsoleVariable {
    ENGINE_RECORD(ConsoleVariable)
    std::string name, text;
};

/// One button of the console.
struct ConsoleCommand {
    ENGINE_RECORD(ConsoleCommand)
    std::string name;
    std::string operation; ///< of the components beside the console; it may take a variable
};

/// The commands of the console on the same object.
class ConsoleCommands final : public Builtin {
    ENGINE_TYPE(ConsoleCommands)
public:
    List<ConsoleCommand> m_Commands;
};

/// Shows the log and runs commands. Survives scene changes; cannot be opened while disabled.
class DebugConsole final : public Builtin {
    ENGINE_TYPE(DebugConsole)
public:
    void Show();
    void Hide();
    bool IsShown() const { return m_IsShown; }
    Event<> Opened, Closed;

private:
    struct Line;
    struct Memory;
    static Memory& Lines();
    void OnObjectCreated() override;
    void OnObjectDisabled() override { Hide(); }
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void Draw();
    void DrawLines();
    static void DrawProfile();
    void DrawCommands();
    /// The first described operation of that name beside the console, when it can be called from here.
    const Operation* Find(const std::string& operation, Ref<Component>& component) const;

    bool m_OpensByItself = false;
    bool m_IsShown = false;
    bool m_ShowsInfo = true;
    bool m_IsProfiling = false;               ///< while the console is closed
    std::vector<ConsoleVariable> m_Variables; ///< in the order of the commands
    std::vector<int> m_Chosen;                ///< commands for the next frame
};

}
