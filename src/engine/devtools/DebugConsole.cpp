/*
 * Collects log lines from any thread and shows them in a window beside buttons that run described
 * operations of neighbouring components. Show registers Draw as a panel and Hide removes it. A
 * pressed button only stores the command's index in m_Chosen; the next OnFrame looks the operation
 * up again and calls it. Log lines live in one shared, locked store, while the typed arguments
 * belong to the console and are matched to commands by index.
 */
#include "engine/devtools/DebugConsole.h"
#include "engine/core/Log.h"
#include "engine/devtools/Panels.h"
#include "engine/scene/Profiled.h"
#include "engine/scene/Scene.h"
#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

ENGINE_DESCRIBE(engine::ConsoleVariable) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(text);
}
ENGINE_DESCRIBE(engine::ConsoleCommand) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(operation);
}
ENGINE_DESCRIBE(engine::ConsoleCommands) { ENGINE_FIELD(m_Commands); }
ENGINE_DESCRIBE(engine::DebugConsole) {
    ENGINE_FIELD(m_OpensByItself);
    type.Operation("Show", &DebugConsole::Show);
    type.Operation("Hide", &DebugConsole::Hide);
    type.Event("Opened", &DebugConsole::Opened);
    type.Event("Closed", &DebugConsole::Closed);
}

namespace engine {

struct DebugConsole::Line {
    LogLevel level;
    std::string text;
};

/// Written from any thread.
struct DebugConsole::Memory {
    // The oldest line goes when this is exceeded, so a long session does not grow without end.
    static constexpr size_t Most = 2000;
    std::mutex mutex;
    std::deque<Line> lines;
};

DebugConsole::Memory& DebugConsole::Lines() {
    // Allocated once and not deleted, so that threads which still log during shutdown do not meet
    // a destroyed mutex or queue.
    static Memory& memory = *new Memory;
    return memory;
}

void DebugConsole::OnObjectCreated() {
    Scenes::Keep(Sceneling());
    // The sink captures nothing and reaches the lines through Lines(), so it does not depend on
    // the lifetime of this console.
    Log::SetSink([](LogLevel level, const std::string& text) {
        Memory& memory = Lines();
        std::lock_guard lock(memory.mutex);
        memory.lines.push_back({level, text});
        if (memory.lines.size() > Memory::Most) memory.lines.pop_front();
    });
}

void DebugConsole::OnFirstFrame() {
    if (m_OpensByItself) Show();
}

void DebugConsole::Show() {
    if (m_IsShown || !IsActiveAndEnabled()) return;
    m_IsShown = true;
    // Frames with the console open would distort the profile, so measuring stops here and Hide
    // restores it to what the box says. Ticking the box therefore takes effect on closing.
    Profiler::SetOn(false);
    Panels::Add(this, [this] { Draw(); });
    Opened.Raise();
}

void DebugConsole::Hide() {
    // Clearing the flag first makes a second call do nothing, so Closed is raised once for each
    // Show. Disabling the object also ends up here.
    if (!std::exchange(m_IsShown, false)) return;
    Profiler::SetOn(m_IsProfiling);
    Panels::Remove(this);
    Closed.Raise();
}

// Takes the first neighbour whose operation has the right name and takes either no argument or a
// ConsoleVariable. One with another argument type is passed over and the search goes on. When
// nothing fits, the result is null and `component` is left untouched.
const Operation* DebugConsole::Find(const std::string& operation, Ref<Component>& component) const {
    List<Ref<Component>> beside;
    Sceneling()->FindAll(beside);
    for (const Ref<Component>& each : beside)
        if (const Operation* found = each->DescribedType().FindOperation(operation);
            found && (!found->argument || found->argument == &ValueTypeOf<ConsoleVariable>())) {
            component = each;
            return found;
        }
    return nullptr;
}

/// Commands run among the game's own hooks, not while the picture is drawn.
void DebugConsole::OnFrame(float) {
    const auto commands = FindComponent<ConsoleCommands>();
    // The list is emptied before the commands run, so each press runs once and the loop does not
    // walk a list that changes under it.
    for (const int index : std::exchange(m_Chosen, {})) {
        const ConsoleCommand& command = commands->m_Commands[index];
        Ref<Component> component;
        const Operation* operation = Find(command.operation, component);
        // A copy: what the operation does to its argument does not reach the text field. The index
        // is valid because DrawCommands sizes m_Variables before it can add a choice.
        ConsoleVariable variable = m_Variables[size_t(index)];
        Log::Info("> {0} {1}", command.name, operation->argument ? variable.text : "");
        Profiled(component.Get(), command.operation.c_str(), [&] { operation->call(*component, &variable); });
    }
}

void DebugConsole::Draw() {
    const ImVec2 screen = ImGui::GetIO().DisplaySize;
    const float margin = screen.y * 0.03f;
    ImGui::SetNextWindowPos({margin, margin});
    ImGui::SetNextWindowSize({screen.x - 2 * margin, screen.y - 2 * margin});
    bool isOpen = true;
    if (ImGui::Begin("Console", &isOpen,
                     ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoCollapse)) {
        const auto commands = FindComponent<ConsoleCommands>();
        const bool hasCommands = commands && !commands->m_Commands.IsEmpty();
        ImGui::BeginGroup();
        DrawLines();
        ImGui::EndGroup();
        if (hasCommands) {
            ImGui::SameLine();
            DrawCommands();
        }
    }
    ImGui::End();
    // The close button only clears isOpen; hiding waits until the window has been ended, which
    // ImGui requires after every Begin.
    if (!isOpen) Hide();
}

void DebugConsole::DrawLines() {
    const auto commands = FindComponent<ConsoleCommands>();
    const float width = ImGui::GetContentRegionAvail().x * (commands && !commands->m_Commands.IsEmpty() ? 0.66f : 1);
    Memory& memory = Lines();
    // Held until the function returns, so nothing called below may write to the log: the sink
    // takes this same mutex, which is not recursive.
    std::lock_guard lock(memory.mutex);
    ImGui::Checkbox("All", &m_ShowsInfo);
    ImGui::SameLine();
    if (ImGui::Button("Clear")) memory.lines.clear(), Profiler::Clear();
    ImGui::SameLine();
    ImGui::Checkbox("Profile", &m_IsProfiling);
    ImGui::BeginChild("lines", {width, 0}, true);
    if (m_IsProfiling) {
        DrawProfile();
        ImGui::EndChild();
        return;
    }
    ImGui::PushTextWrapPos();
    for (const Line& line : memory.lines) {
        if (line.level == LogLevel::Info && !m_ShowsInfo) continue;
        // Indexed by the numeric value of the level, so a new LogLevel needs a colour here as
        // well.
        static const ImVec4 colors[] = {{0.82f, 0.86f, 0.93f, 1}, {0.97f, 0.78f, 0.36f, 1}, {1, 0.45f, 0.40f, 1}};
        ImGui::PushStyleColor(ImGuiCol_Text, colors[int(line.level)]);
        // Drawn unformatted, so a percent sign in a message is not taken for a format.
        ImGui::TextUnformatted(line.text.data(), line.text.data() + line.text.size());
        ImGui::PopStyleColor();
    }
    ImGui::PopTextWrapPos();
    // Follows new lines only while the view is already at the bottom; someone who has scrolled up
    // to read stays there.
    if (ImGui::GetScrollY() >= ImGui::GetScrollMaxY()) ImGui::SetScrollHereY(1);
    ImGui::EndChild();
}

/// The average frame and the slowest ones since the box was ticked, to be unfolded.
void DebugConsole::DrawProfile() {
    const auto draw = [](const std::string& title, const Profiler::Frame& frame) {
        // EndTable may only be called after a BeginTable that returned true, hence the early
        // return for a folded header or a skipped table.
        if (!ImGui::CollapsingHeader(title.c_str()) || !ImGui::BeginTable("parts", 4)) return;
        ImGui::TableSetupColumn("", ImGuiTableColumnFlags_WidthStretch);
        for (const char* name : {"ms", "own", "calls"}) ImGui::TableSetupColumn(name, ImGuiTableColumnFlags_WidthFixed);
        ImGui::TableHeadersRow();
        for (const Profiler::Part& part : frame.parts) {
            ImGui::TableNextColumn();
            // Pads an empty string to four spaces per level, so a part at depth 2 is indented by
            // eight.
            ImGui::Text("%*s%s", 4 * part.depth, "", part.name.c_str());
            ImGui::TableNextColumn();
            ImGui::Text("%.2f", part.milliseconds);
            ImGui::TableNextColumn();
            ImGui::Text("%.2f", part.ownMilliseconds);
            ImGui::TableNextColumn();
            ImGui::Text("%.1f", part.calls);
        }
        ImGui::EndTable();
    };
    if (Profiler::SlowestFrames().empty()) return ImGui::TextWrapped("Close the console and play; then look here.");
    draw("Average frame", Profiler::Average());
    // Times are rounded to one decimal before formatting: 16.666 becomes 167 / 10, shown as 16.7.
    for (const Profiler::Frame& frame : Profiler::SlowestFrames())
        draw(FormatFixed("{0} ms, {1} s after the start", std::round(frame.Milliseconds() * 10) / 10,
                         std::round(frame.start * 10) / 10),
             frame);
}

void DebugConsole::DrawCommands() {
    const List<ConsoleCommand>& commands = FindComponent<ConsoleCommands>()->m_Commands;
    // Grows or shrinks with the commands and keeps the text typed so far at each index.
    m_Variables.resize(commands.size());
    ImGui::BeginChild("commands");
    const float width = ImGui::GetContentRegionAvail().x;
    for (int i = 0; i < commands.Count(); ++i) {
        Ref<Component> component;
        const Operation* operation = Find(commands[i].operation, component);
        // All the text fields share the label ##value, so the index is what gives each its own
        // ImGui identity.
        ImGui::PushID(i);
        // A command whose operation is not found stays visible but cannot be pressed, so it does
        // not get into m_Chosen.
        ImGui::BeginDisabled(!operation);
        const bool hasVariable = operation && operation->argument;
        if (hasVariable) {
            ConsoleVariable& variable = m_Variables[size_t(i)];
            variable.name = commands[i].name;
            ImGui::SetNextItemWidth(width * 0.4f);
            ImGui::InputText("##value", &variable.text);
            ImGui::SameLine();
        }
        if (ImGui::Button(commands[i].name.c_str(), {ImGui::GetContentRegionAvail().x, 0})) m_Chosen.push_back(i);
        ImGui::EndDisabled();
        ImGui::PopID();
    }
    ImGui::EndChild();
}

}
