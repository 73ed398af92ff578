#pragma once
#include "engine/core/Map.h"
#include "engine/scene/Component.h"

namespace engine {
class CommandBuffer;
class Text;
}

namespace Zt::VoxelRendering {

/// The library's own diagnostics, which are switched off.
struct VoxelRenderingSystemLogger {
    static void Log(std::string_view, const engine::Object* = nullptr) {}
    static void Warning(std::string_view, const engine::Object* = nullptr) {}
    static void Error(std::string_view, const engine::Object* = nullptr) {}
};

namespace VoxelRenderingSystemLoggerExtensions {
/// A named section for graphics profilers. The name must be a literal.
void BeginSampleConditional(engine::CommandBuffer& commands, const char* name);
void EndSampleConditional(engine::CommandBuffer& commands);
}

/// Records a section around what is recorded while it lives.
class ScopedSample {
public:
    ScopedSample(engine::CommandBuffer& commands, const char* name) : m_Commands(commands) {
        VoxelRenderingSystemLoggerExtensions::BeginSampleConditional(commands, name);
    }
    ScopedSample(const ScopedSample&) = delete;
    ~ScopedSample() { VoxelRenderingSystemLoggerExtensions::EndSampleConditional(m_Commands); }

private:
    engine::CommandBuffer& m_Commands;
};

/// The key of one overlay line. Like the logger, it is switched off.
struct VoxelRenderingSystemDebugGUIMessage {
    explicit VoxelRenderingSystemDebugGUIMessage(int key) : hash(key) {}
    explicit VoxelRenderingSystemDebugGUIMessage(std::string_view text)
        : hash(int(std::hash<std::string_view>()(text))) {}
    void SetMessage(std::string_view) const {}
    int hash;
};

/// A development overlay of keyed text lines; it survives scene changes.
class VoxelRenderingSystemDebugGUI final : public engine::Component {
    ENGINE_TYPE(VoxelRenderingSystemDebugGUI)
public:
    static void Initialize();
    /// Adds the line, or replaces the one under this key.
    static void SetMessage(int key, std::string line);

private:
    void OnObjectCreated() override;
    void OnLateFrame(float) override;

    static engine::Ref<VoxelRenderingSystemDebugGUI> instance;
    engine::Map<int, std::string> messages;
    bool updated = false;
    engine::Ref<engine::Text> m_Label;
};

}
