/*
 * Runs the debug panel through Dear ImGui and hands the result to the engine's own display. On
 * each loop step while the panel is visible, Step lays out a frame, copies ImGui's draw data into
 * meshes and clips, and finally runs the action that was chosen. Show lists those copies for
 * drawing, and the pointer methods feed ImGui's mouse for the next step. ImGui's y axis points
 * down and the engine's up, so positions, clips and pointers are turned over on the way.
 */
#include "DebugPanel/DebugPanelView.h"

#include "DebugPanel/DebugPanel.h"
#include "Display/Material.h"
#include "Loop/Loop.h"
#include "Text/AppFonts.h"

#include <limits>
#include <map>

#include <imgui.h>

namespace {

// Used both for drawing and for the order among pointer layers, so what is seen on top also comes
// first for touches.
constexpr int Topmost = std::numeric_limits<int>::max();

std::shared_ptr<Texture> ReadFont(ImFontAtlas& fonts) {
    unsigned char* alpha = nullptr;
    int width = 0, height = 0;
    fonts.GetTexDataAsAlpha8(&alpha, &width, &height);
    Picture picture(width, height);
    // Repeats the coverage in all four bytes, which is white already multiplied by its alpha: 0x80
    // becomes 0x80808080.
    for (std::size_t i = 0; i < picture.Pixels.size(); ++i) picture.Pixels[i] = alpha[i] * 0x01010101u;
    return std::make_shared<Texture>(std::move(picture));
}

void Style(float size) {
    auto& style = ImGui::GetStyle();
    // Starts again from ImGui's defaults; the sizes below are all fractions of the letter size, so
    // the panel keeps its proportions on any screen.
    style = ImGuiStyle();
    ImGui::StyleColorsDark();
    style.WindowRounding = style.FrameRounding = size * 0.4f;
    style.WindowPadding = {size * 0.7f, size * 0.7f};
    style.FramePadding = {size * 0.6f, size * 0.45f};
    style.ItemSpacing = {size * 0.4f, size * 0.4f};
    style.ScrollbarSize = size * 0.6f;
    style.WindowBorderSize = 0;
    style.Colors[ImGuiCol_WindowBg] = {0.11f, 0.12f, 0.16f, 0.94f};
    style.Colors[ImGuiCol_Button] = {0.23f, 0.27f, 0.37f, 1};
    style.Colors[ImGuiCol_ButtonHovered] = {0.29f, 0.34f, 0.47f, 1};
    style.Colors[ImGuiCol_ButtonActive] = {0.36f, 0.48f, 0.78f, 1};
}

}  // namespace

// Owns the ImGui context and what is drawn from it. ImGui works on one current context, so callers
// must make this one current before they use it.
struct DebugPanelView::Interface {
    ImGuiContext* Context;
    std::shared_ptr<Texture> Letters;
    // What was laid out last; one mesh for each window, with a part and a clip for each of its commands.
    std::vector<Mesh> Meshes;
    // Draw items point into the meshes and clips, which therefore stay unchanged until the next
    // Take.
    std::vector<std::vector<Clip>> Clips;

    explicit Interface(float size) : Context(ImGui::CreateContext()) {
        ImGui::SetCurrentContext(Context);
        auto& io = ImGui::GetIO();
        // Keeps ImGui from writing its window settings to a file.
        io.IniFilename = nullptr;
        if (const auto font = AppFonts::FileOf("Quicksand Medium"); !font.empty())
            io.Fonts->AddFontFromFileTTF(font.c_str(), size);
        // The font must be added before this, as reading the pixels builds the atlas. If no font
        // file was found, ImGui falls back to its built-in font.
        Letters = ReadFont(*io.Fonts);
        Style(size);
    }
    ~Interface() { ImGui::DestroyContext(Context); }
    Interface(const Interface&) = delete;

    // Their windows are measured from the top, ours from the bottom.
    void Take(const ImDrawData& data) {
        Meshes.resize(std::size_t(data.CmdListsCount));
        Clips.assign(Meshes.size(), {});
        for (std::size_t i = 0; i < Meshes.size(); ++i) Take(*data.CmdLists[i], data.DisplaySize.y, Meshes[i], Clips[i]);
    }

private:
    static void Take(const ImDrawList& list, float height, Mesh& mesh, std::vector<Clip>& clips) {
        mesh.Clear();
        for (const auto& vertex : list.VtxBuffer) {
            mesh.Positions.emplace_back(vertex.pos.x, height - vertex.pos.y, 0);
            mesh.Uvs[0].emplace_back(vertex.uv.x, 1 - vertex.uv.y, 0, 0);
            // Unpacked from the lowest byte up: 0x80FF0000 becomes 0, 0, 255, 128.
            const ImU32 color = vertex.col;
            mesh.Colors.push_back(
                {std::uint8_t(color), std::uint8_t(color >> 8), std::uint8_t(color >> 16), std::uint8_t(color >> 24)});
        }
        for (const auto& command : list.CmdBuffer) {
            // The part starts where the indices of the previous commands end, so it has to be
            // added before its own indices.
            mesh.Parts.push_back({std::uint32_t(mesh.Indices.size()), command.ElemCount});
            for (unsigned i = 0; i < command.ElemCount; ++i)
                mesh.Indices.push_back(command.VtxOffset + list.IdxBuffer[int(command.IdxOffset + i)]);
            // Holds left, top, right and bottom. With a height of 600, a clip from 100 to 300
            // below the top becomes 300 to 500 above the bottom.
            const auto& area = command.ClipRect;
            clips.push_back({.Area = Rect::Between({area.x, height - area.w}, {area.z, height - area.y})});
        }
    }
};

DebugPanelView::DebugPanelView(DebugPanel& panel, Display& display, EventSystem& events, Loop& loop)
    : _panel(panel), _display(display), _events(events), _loop(loop) {
    _display.AddToScreen(*this);
    _events.Add(*this);
    loop.On(Phase::Interface, *this, [this] { Step(); });
}

DebugPanelView::~DebugPanelView() {
    _events.Remove(*this);
    _display.Remove(*this);
}

void DebugPanelView::Step() {
    if (!_panel.IsVisible()) return;
    const auto screen = _display.Size();
    // Made once, so the letter size stays that of the first showing: a screen of 1080 by 1920
    // gives 45, and a tiny one at least 14.
    if (!_interface) _interface = std::make_unique<Interface>(std::max(14.0f, std::min(screen.x, screen.y) / 24));
    ImGui::SetCurrentContext(_interface->Context);
    auto& io = ImGui::GetIO();
    io.DisplaySize = {screen.x, screen.y};
    // ImGui needs a time step above zero, even if no time has passed.
    io.DeltaTime = std::max(_loop.Time().UnscaledDelta(), 0.001f);

    ImGui::NewFrame();
    LayOut();
    ImGui::Render();
    _interface->Take(*ImGui::GetDrawData());
    // Last, because the action may destroy this view, and no member is touched afterwards. Moving
    // it into a local keeps the function alive while it runs and keeps it from running again in
    // the next step.
    if (const auto chosen = std::exchange(_chosen, nullptr)) chosen();  // may do anything, also end the program
}

void DebugPanelView::LayOut() {
    const auto screen = _display.Size();
    ImGui::SetNextWindowPos({screen.x * 0.05f, screen.y * 0.05f});
    ImGui::SetNextWindowSize({screen.x * 0.9f, screen.y * 0.9f});
    ImGui::Begin("Debug", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove);
    if (ImGui::Button("Close", {-1, 0})) _panel.Hide();

    // Collected anew for each frame, so containers can change their actions at any time. The map
    // sorts the categories by name.
    std::map<std::string, std::vector<DebugAction>> categories;
    for (auto* container : _panel.Containers())
        for (auto& action : container->Actions()) categories[action.Category].push_back(std::move(action));
    // A finger that scrolls chooses nothing.
    const bool isDragged = ImGui::IsMouseDragging(0, screen.y * 0.015f);
    // Dragging starts after 1.5 percent of the screen's height, 15 pixels of 1000. The content
    // then follows the finger.
    if (isDragged) ImGui::SetScrollY(ImGui::GetScrollY() - ImGui::GetIO().MouseDelta.y);
    // A button reacts on release, when ImGui no longer reports a drag, so the flag has to outlast
    // that one frame.
    _isScrolling = isDragged || (_isScrolling && ImGui::IsMouseReleased(0));

    int number = 0;
    for (const auto& [category, actions] : categories) {
        ImGui::Spacing();
        ImGui::TextUnformatted(category.c_str());
        for (const auto& action : actions) {
            // The number keeps buttons with equal names apart, since ImGui derives their identity
            // from the label.
            ImGui::PushID(number++);
            // Copied, because the collected actions are gone when this method returns; Step runs
            // it after the frame is complete.
            if (ImGui::Button(action.Name.c_str(), {-1, 0}) && !_isScrolling) _chosen = action.Run;
            ImGui::PopID();
        }
    }
    ImGui::End();
}

void DebugPanelView::Show(DrawList& list, const View&) {
    // The panel may have been made visible after the last step, when there is no interface yet.
    if (!_panel.IsVisible() || !_interface) return;
    for (std::size_t i = 0; i < _interface->Meshes.size(); ++i) {
        for (std::size_t part = 0; part < _interface->Clips[i].size(); ++part) {
            DrawItem item{.Mesh = &_interface->Meshes[i], .Material = &_display.FlatMaterial(), .Part = int(part)};
            item.Texture = _interface->Letters.get();
            item.Clip = &_interface->Clips[i][part];
            item.Order = Topmost;
            list.Add(item);
        }
    }
}

int DebugPanelView::Order() const { return Topmost; }

bool DebugPanelView::Takes(Vector2 point) {
    const auto screen = _display.Size();
    // Must match the window's place in LayOut. The margins are equal above and below, so the
    // direction of y makes no difference.
    return _panel.IsVisible() && Rect{screen.x * 0.05f, screen.y * 0.05f, screen.x * 0.9f, screen.y * 0.9f}.Contains(point);
}

void DebugPanelView::PointerMoved(int, Vector2 point) {
    if (!_interface) return;
    ImGui::SetCurrentContext(_interface->Context);
    // The pointer's number is ignored, so several fingers act as one mouse.
    ImGui::GetIO().MousePos = {point.x, _display.Size().y - point.y};
}

void DebugPanelView::PointerDown(int pointer, Vector2 point) {
    PointerMoved(pointer, point);
    if (_interface) ImGui::GetIO().MouseDown[0] = true;
}

void DebugPanelView::PointerUp(int pointer, Vector2 point) {
    PointerMoved(pointer, point);
    if (_interface) ImGui::GetIO().MouseDown[0] = false;
}

// Releases outside the window, so that a lost touch presses no button.
void DebugPanelView::PointerLost(int pointer) { PointerUp(pointer, {-1, -1}); }

void DebugPanelView::Wheel(Vector2, float notches) {
    if (!_interface) return;
    ImGui::SetCurrentContext(_interface->Context);
    // Added up, as several notches may arrive before the next frame uses them.
    ImGui::GetIO().MouseWheel += notches;
}
