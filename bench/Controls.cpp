/*
 * Builds the same window of 100 rows twice, once from a template of the engine's scene and once
 * with Dear ImGui, and times a frame of each in turn on one thread. Both get the same texts and
 * the same pointer position, and both stop once their vertex lists are made, so nothing is sent to
 * a graphics card. The scene and the ImGui context are global state: each run sets them up before
 * its loop and clears them after its counters are read.
 */
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCText.h"
#include "engine/files/Settings.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <fmt/format.h>
#include <imgui/imgui.h>

/// How long a frame of a window with 300 controls takes until its triangles are there, and the same with Dear ImGui.
/// Each run measures both, in turns, and shows how many times faster the window is. The argument says how many of its
/// 100 texts change in every frame.

namespace
{
constexpr int rows = 100;
// The rows need 100 × 21 and 99 gaps of 4, which is 2,496, and the frame leaves them 2600 - 16 =
// 2,584.
constexpr Vector2Int screen{1280, 2600}; // all rows are in view

std::string TextOf(int row, int number)
{
    return "Rice in store " + std::to_string(row) + ": " + std::to_string(number);
}

/// A row is a text, a button and a toggle.
SceneObject& OurWindow()
{
    std::string text = "Window size=1280,2600 Canvas reference=1280,2600\n"
                       "  Frame anchor=fill margin=8,8,8,8 ZCImage StackLayout vertical=true spacing=0,4\n";
    // The row's number goes into the names, so that a single text can be found later as "Text7".
    // Buy and Keep repeat in every row and are not looked up.
    for (int row = 0; row < rows; ++row)
        text += fmt::format("    Row{0} size=1200,21 StackLayout spacing=8,0\n"
                            "      Text{0} size=400,21 ZCText size=16\n"
                            "      Buy size=100,21 ZCImage ZCButton\n        Label ZCText text=Buy size=16\n"
                            "      Keep size=21,21 ZCImage ZCToggle mark=Mark\n        Mark ZCImage\n"
                            "      Name size=100,21 ZCText text=Keep size=16\n",
                            row);
    return Template("window", text, nullptr).Prototype().Clone(&Scene::Active());
}

// Describes the whole window anew in each frame, as ImGui keeps no controls. The checkboxes write
// into the caller's array, which must therefore last from frame to frame.
void TheirWindow(const std::vector<std::string>& texts, bool (&kept)[rows])
{
    ImGui::NewFrame();
    ImGui::SetNextWindowPos({8, 8});
    // The screen less 8 on each side, like the margin of the other window.
    ImGui::SetNextWindowSize({1264, 2584});
    ImGui::Begin("Window", nullptr, ImGuiWindowFlags_NoDecoration);
    for (int row = 0; row < rows; ++row)
    {
        // ImGui makes a control's id from its label. Without the row's number on the id stack, all
        // the "Buy" buttons would share one id, and so would the "Keep" boxes.
        ImGui::PushID(row);
        ImGui::TextUnformatted(texts[static_cast<size_t>(row)].c_str());
        ImGui::SameLine(400);
        ImGui::Button("Buy", {100, 0});
        ImGui::SameLine();
        ImGui::Checkbox("Keep", &kept[row]);
        ImGui::PopID();
    }
    ImGui::End();
    // Only completes the vertex lists; drawing them would be up to a backend, and there is none
    // here.
    ImGui::Render();
}

double Seconds(const auto& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Compare(benchmark::State& state)
{
    Platform::Get().screen = screen;
    const SceneObject& window = OurWindow();
    std::vector<ZCText*> labels;
    std::vector<std::string> texts;
    for (int row = 0; row < rows; ++row)
    {
        labels.push_back(window.Find("Text" + std::to_string(row))->Get<ZCText>());
        texts.push_back(TextOf(row, 0));
        labels.back()->SetText(texts.back());
    }

    ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    // Keeps ImGui from reading or writing a settings file.
    io.IniFilename = nullptr;
    io.DisplaySize = {static_cast<float>(screen.x), static_cast<float>(screen.y)};
    io.DeltaTime = 1 / 60.0f;
    unsigned char* pixels = nullptr;
    int width = 0, height = 0;
    // The pixels aren't used, but this call builds the font atlas, which has to be there before
    // the first NewFrame when no backend makes it.
    io.Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
    bool kept[rows] = {};

    const auto changing = static_cast<int>(state.range(0));
    double ours = 0, theirs = 0;
    int frame = 0;
    DrawList list;
    for (auto _ : state)
    {
        ++frame;
        // The pointer wanders over the window, so that both sides have to find what lies under it
        // anew: frame 1300 puts it at 20, 1300.
        const Vector2 pointer{static_cast<float>(frame % 1280), static_cast<float>(frame % 2600)};
        ours += Seconds(
            [&]
            {
                // The frame's number is in the text, so each of these texts really differs from
                // the one before. Making the string is within the time of both sides.
                for (int row = 0; row < changing; ++row) labels[static_cast<size_t>(row)]->SetText(TextOf(row, frame));
                Input::Move(0, pointer);
                Input::NextFrame();
                PointerInput::Step();
                Scene::Update();
                Scene::LateUpdate();
                list.Reset({static_cast<float>(screen.x), static_cast<float>(screen.y)});
                Canvas::DrawAll(list);
            });
        theirs += Seconds(
            [&]
            {
                for (int row = 0; row < changing; ++row) texts[static_cast<size_t>(row)] = TextOf(row, frame);
                io.MousePos = {pointer.x, pointer.y};
                TheirWindow(texts, kept);
            });
    }
    const auto frames = static_cast<double>(state.iterations());
    state.counters["us"] = ours / frames * 1e6;
    state.counters["imgui us"] = theirs / frames * 1e6;
    // Above 1 the engine's window is the faster one.
    state.counters["times faster"] = theirs / ours;
    state.counters["vertices"] = static_cast<double>(list.Vertices().size());
    // ImGui owns the draw data, so it has to be read before the context goes.
    state.counters["imgui vertices"] = ImGui::GetDrawData()->TotalVtxCount;
    ImGui::DestroyContext();
    // The window was cloned into the active scene, so without this the next run would update and
    // draw it as well.
    Scene::Clear();
}
BENCHMARK(Compare)->ArgName("changing")->Arg(0)->Arg(10)->Arg(rows);
} // namespace

BENCHMARK_MAIN();
