/*
 * Runs Dear ImGui inside the engine for all registered panels. In the input phase, s_Read copies
 * pointer, wheel, keys and text into ImGui and then uses up the keys; in the draw phase, s_Draw
 * drops panels whose owner is gone, builds one ImGui frame from the rest and submits its
 * triangles. The context, material and font texture are created when the first panel is drawn and
 * released on quit. An event source covers the screen while a panel is open, so that pointers do
 * not reach what lies below.
 */
#include "engine/devtools/Panels.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/scene/Profiled.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/FontFace.h"
#include <imgui/imgui.h>

namespace engine {
namespace {

struct Panel {
    Ref<Component> owner;
    std::function<void()> draw;
};

List<Panel> s_Panels;
Held<Texture> s_Letters;
Held<Material> s_Material;
float s_Size = 0; ///< of the letters, pixels
bool s_IsTyping = false;

const VertexLayout Layout{{{0, 2, VertexAttribute::Type::Float, 0},
                           {1, 2, VertexAttribute::Type::Float, 8},
                           {2, 4, VertexAttribute::Type::ByteUnit, 16}},
                          {sizeof(ImDrawVert), 0, 0}};
// The layout above has fixed offsets of 0, 8 and 16 bytes, and indices are submitted as 16 bits.
// Another ImGui configuration would break both, so it fails to compile.
static_assert(sizeof(ImDrawVert) == 20 && sizeof(ImDrawIdx) == 2);

constexpr std::pair<ImGuiKey_, KeyCode> Keys[] = {{ImGuiKey_Tab, KeyCode::Tab},
                                                  {ImGuiKey_LeftArrow, KeyCode::Left},
                                                  {ImGuiKey_RightArrow, KeyCode::Right},
                                                  {ImGuiKey_UpArrow, KeyCode::Up},
                                                  {ImGuiKey_DownArrow, KeyCode::Down},
                                                  {ImGuiKey_PageUp, KeyCode::PageUp},
                                                  {ImGuiKey_PageDown, KeyCode::PageDown},
                                                  {ImGuiKey_Home, KeyCode::Home},
                                                  {ImGuiKey_End, KeyCode::End},
                                                  {ImGuiKey_Delete, KeyCode::Delete},
                                                  {ImGuiKey_Backspace, KeyCode::Backspace},
                                                  {ImGuiKey_Enter, KeyCode::Enter},
                                                  {ImGuiKey_KeyPadEnter, KeyCode::PadEnter},
                                                  {ImGuiKey_A, KeyCode::A},
                                                  {ImGuiKey_C, KeyCode::C},
                                                  {ImGuiKey_V, KeyCode::V},
                                                  {ImGuiKey_X, KeyCode::X}};

void Begin() {
    ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    // Without file names ImGui writes neither its settings nor a log to disk.
    io.IniFilename = io.LogFilename = nullptr;
    // ImGui looks keys up through this map, so KeysDown can be indexed by the engine's own key
    // codes, as s_Read does.
    for (const auto& [key, code] : Keys) io.KeyMap[key] = int(code);
    s_Material = NewAsset<Material>("Panels", Shader::Find("Canvas"));
}

/// Letters and gaps that fingers hit on any screen.
void FitStyle() {
    // The larger of a density-based and a height-based size. At density 1 and a height of 1080
    // that is max(18, 27), so 27 pixels.
    const float size = std::round(std::max(18 * Window::Density(), float(Window::Height()) / 40));
    // Building the atlas is costly, so it happens only when the rounded size changes. Starting
    // from 0 makes the first call build it.
    if (std::exchange(s_Size, size) == size) return;
    ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    atlas.Clear();
    // Pairs of first and last character, ended by a zero.
    static constexpr ImWchar European[] = {0x20, 0x17f, 0x2010, 0x205e, 0};
    const std::string file = FontFace::FindFile("Inter-Medium");
    if (file.empty() || !atlas.AddFontFromFileTTF(file.c_str(), size, nullptr, European)) atlas.AddFontDefault();
    unsigned char* pixels;
    int width, height;
    atlas.GetTexDataAsRGBA32(&pixels, &width, &height);
    s_Letters = NewAsset<Texture>("Panels", TextureInfo{.width = width, .height = height});
    // Four bytes per pixel, as the atlas was asked for in RGBA.
    s_Letters->Write(std::as_bytes(std::span(pixels, size_t(width) * size_t(height) * 4)));

    // Reset to the defaults first, because ScaleAllSizes multiplies what is there and would
    // otherwise add up with each change of size.
    ImGuiStyle& style = ImGui::GetStyle() = {};
    ImGui::StyleColorsDark(&style);
    style.WindowRounding = 10, style.ChildRounding = style.FrameRounding = 6;
    style.FramePadding = {10, 7};
    style.ItemSpacing = {10, 8};
    // The sizes above are meant for 18-pixel letters. At 27 the factor is 1.5, and a padding of 10
    // becomes 15.
    style.ScaleAllSizes(size / 18);
    const ImVec4 accent{0.97f, 0.70f, 0.26f, 1};
    style.Colors[ImGuiCol_WindowBg] = {0.09f, 0.10f, 0.14f, 0.96f};
    style.Colors[ImGuiCol_ChildBg] = {0.05f, 0.06f, 0.09f, 0.9f};
    style.Colors[ImGuiCol_TitleBg] = style.Colors[ImGuiCol_TitleBgActive] = {0.13f, 0.15f, 0.21f, 1};
    style.Colors[ImGuiCol_FrameBg] = {0.17f, 0.20f, 0.28f, 1};
    style.Colors[ImGuiCol_Button] = {0.20f, 0.24f, 0.34f, 1};
    style.Colors[ImGuiCol_ButtonHovered] = {0.28f, 0.33f, 0.46f, 1};
    style.Colors[ImGuiCol_ButtonActive] = style.Colors[ImGuiCol_CheckMark] = accent;
}

const AtPhase s_Read(
    Phase::Input, "panels",
    [](float) {
        // The context does not exist until the first panel has been drawn, so input that comes
        // before that is left alone.
        if (s_Panels.IsEmpty() || !ImGui::GetCurrentContext()) return;
        ImGuiIO& io = ImGui::GetIO();
        const float height = float(Window::Height());
        const Pointer& pointer = Input::Pointer();
        // The engine counts y from the bottom and ImGui from the top.
        io.MousePos = {pointer.position.x, height - pointer.position.y};
        io.MouseDown[0] = pointer.isHeld || pointer.wentDown; // a press may be shorter than a frame
        io.MouseWheel = Input::Wheel().y;
        // As with the pointer, a key that went down and up within one frame still counts as
        // pressed.
        for (const auto& [key, code] : Keys) io.KeysDown[int(code)] = Input::IsHeld(code) || Input::WentDown(code);
        io.KeyCtrl = Input::IsHeld(KeyCode::LeftControl) || Input::IsHeld(KeyCode::RightControl);
        io.KeyShift = Input::IsHeld(KeyCode::LeftShift) || Input::IsHeld(KeyCode::RightShift);
        std::string typed = Input::TypedText();
        std::erase(typed, '\b'); // known as a key
        io.AddInputCharactersUTF8(typed.c_str());
        // Runs after the keys have been read above, since using them takes them from the game.
        // Mouse buttons are not in the range, and Escape is left for the game.
        for (size_t key = 1; key < size_t(KeyCode::MouseLeft); ++key)
            if (KeyCode(key) != KeyCode::Escape) Input::Use(KeyCode(key));
    },
    500);

void Draw(const ImDrawData& data, Vector2 size) {
    static const Name matrix = "_CanvasMatrix", texture = "_MainTexture";
    // Maps pixels with y downwards to clip space: x from 0 to the width becomes -1 to 1, and y
    // from 0 to the height becomes 1 to -1.
    Matrix4 toClip;
    toClip.columns[0].x = 2 / size.x;
    toClip.columns[1].y = -2 / size.y;
    toClip.columns[3] = {-1, 1, 0, 1};
    ShaderValues values;
    values.SetMatrix(matrix, toClip);
    values.SetTexture(texture, s_Letters);
    Device::SetTarget();
    for (const ImDrawList* list : std::span(data.CmdLists, size_t(data.CmdListsCount)))
        for (const ImDrawCmd& command : list->CmdBuffer) {
            const ImVec4& clip = command.ClipRect;
            // ImGui gives left, top, right, bottom from the top; the scissor wants a corner and a
            // size from the bottom. At a height of 1080, a clip from y 100 to 300 becomes y 780
            // with height 200.
            Device::SetScissor(Rect{clip.x, size.y - clip.w, clip.z - clip.x, clip.w - clip.y});
            engine::Draw draw;
            draw.material = s_Material.Get();
            draw.block = &values;
            draw.layout = &Layout;
            draw.count = int(command.ElemCount);
            // Each command sends the whole vertex buffer of its list, because its indices count
            // from the start of that buffer.
            Device::SubmitTransient(draw, std::as_bytes(std::span(list->VtxBuffer.Data, size_t(list->VtxBuffer.Size))),
                                    {list->IdxBuffer.Data + command.IdxOffset, command.ElemCount});
        }
    // Lifts the scissor, so later drawing is not cut to the last panel.
    Device::SetScissor({});
}

const AtPhase s_Draw(
    Phase::Draw, "panels",
    [](float) {
        s_Panels.RemoveAll([](const Panel& panel) { return !panel.owner; });
        if (s_Panels.IsEmpty()) {
            // The panel that was being typed into may have been closed, so typing mode is ended
            // here, and only if it was on.
            if (std::exchange(s_IsTyping, false)) Input::SetTyping(false);
            return;
        }
        if (!ImGui::GetCurrentContext()) Begin();
        FitStyle();
        const Vector2 size{float(Window::Width()), float(Window::Height())};
        ImGuiIO& io = ImGui::GetIO();
        io.DisplaySize = {size.x, size.y};
        // ImGui demands a time step above zero, which a first or very quick frame may not give.
        io.DeltaTime = std::max(Time::UnscaledDelta(), 1e-4f);
        ImGui::NewFrame();
        // A copy, because a panel may add or remove panels while it is drawn, as the console does
        // when its close button is pressed.
        const List<Panel> panels = s_Panels;
        for (const Panel& panel : panels) Profiled(panel.owner.Get(), "panel", panel.draw);
        ImGui::Render();
        // Tells the input system only when the wish for text changes, not in each frame.
        if (std::exchange(s_IsTyping, io.WantTextInput) != io.WantTextInput) Input::SetTyping(io.WantTextInput);
        Draw(*ImGui::GetDrawData(), size);
    },
    2000);

// Initialised at program start just for its side effects: registering the event source and the
// cleanup.
const bool s_IsReady = [] {
    EventSystem::AddSource("panels", -1000, [](Vector2 point, List<PointerHit>& into) {
        for (const Panel& panel : s_Panels)
            if (panel.owner) into.Add({panel.owner->Sceneling(), {point.x, point.y, 0}, 0, true});
    });
    Loop::OnQuit("panels", [] {
        s_Panels.Clear();
        if (ImGui::GetCurrentContext()) ImGui::DestroyContext();
        s_Letters = {};
        s_Material = {};
        // A new context starts with an empty atlas; the zero makes FitStyle build letters and
        // style again.
        s_Size = 0;
    });
    return true;
}();

}

void Panels::Add(const Ref<Component>& owner, std::function<void()> draw) { s_Panels.Add({owner, std::move(draw)}); }
// Removes every panel of the owner, not just the latest.
void Panels::Remove(const Ref<Component>& owner) {
    s_Panels.RemoveAll([&](const Panel& panel) { return panel.owner == owner; });
}

}
