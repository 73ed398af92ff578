/*
 * Records named profiler sections and shows keyed text lines in an overlay that is created on
 * first use. `SetMessage` stores a line and marks the text as outdated; `OnLateFrame` then
 * rebuilds it.
 */
#include "world/rendering/voxel/support/VoxelDebug.h"
#include "engine/assets/Assets.h"
#include "engine/render/CommandBuffer.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::VoxelRenderingSystemDebugGUI) { ENGINE_FIELD(m_Label); }

namespace Zt::VoxelRendering {

void VoxelRenderingSystemLoggerExtensions::BeginSampleConditional(engine::CommandBuffer& commands, const char* name) {
    commands.BeginSample(name);
}

void VoxelRenderingSystemLoggerExtensions::EndSampleConditional(engine::CommandBuffer& commands) {
    commands.EndSample();
}

engine::Ref<VoxelRenderingSystemDebugGUI> VoxelRenderingSystemDebugGUI::instance;

void VoxelRenderingSystemDebugGUI::Initialize() {
    if (instance) return;
    if (const auto overlay = engine::Assets::Load<engine::Blueprint>("Assets/lighting/DebugOverlay.blueprint.json"))
        engine::Scenes::Keep(overlay->Instantiate());
}

void VoxelRenderingSystemDebugGUI::SetMessage(int key, std::string line) {
    Initialize();
    // Still empty if the blueprint did not load; the message is then dropped.
    if (!instance) return;
    instance->messages.Set(key, std::move(line));
    instance->updated = true;
}

// `Initialize` relies on this to find the overlay and not create a second one.
void VoxelRenderingSystemDebugGUI::OnObjectCreated() { instance = this; }

void VoxelRenderingSystemDebugGUI::OnLateFrame(float) {
    // Several messages in one frame cost a single rebuild.
    if (!std::exchange(updated, false)) return;
    std::string message;
    for (const auto [key, line] : messages) message += line + '\n';
    m_Label->SetText(message);
}

}
