/*
 * Builds two scrolling lists from one template in the same scene and times whole frames of each,
 * from moving the content to filling the drawing list. MakeList makes a window and sets up its
 * rows, and Frame shows that window, measures one frame and hides it again. Scroll keeps both
 * windows hidden in between, so that neither list adds to the other's time. It sums the seconds
 * for each list and reports the means and their ratio.
 */
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCText.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "ui/lists/ZCScrollRect.h"

#include <benchmark/benchmark.h>
#include <chrono>

/// How long a frame takes while a list of 10,000 rows is scrolled, and the same with 100. Each run measures both, in
/// turns, and shows how many times longer the long list takes.

namespace
{
constexpr float rowHeight = 60;

/// A row is a picture, two texts and a button.
ZCScrollRect& MakeList(int32_t count)
{
    const Template list(
        "list",
        "Window size=500,600 Canvas reference=1280,720\n"
        "  List anchor=fill ZCImage ZCScrollView content=Content movement=Unrestricted ZCScrollRect\n"
        "    View anchor=fill Mask\n"
        "      Content anchor=fill-top size=0,0\n"
        "        Row anchor=top-left size=480,60 ZCImage\n"
        "          Icon anchor=left size=48,48 ZCImage\n"
        "          Name anchor=fill margin=60,4,200,4 ZCText size=20\n"
        "          Price anchor=right pos=-130,0 size=80,40 ZCText size=20\n"
        "          Buy anchor=right size=120,44 ZCImage ZCButton\n            Label ZCText text=Buy size=20\n",
        nullptr);
    auto& made = *list.Prototype().Clone(&Scene::Active()).Find("List")->Get<ZCScrollRect>();
    // Fills a row from its index: row 95 shows "Rice 10095" and a price of 5, as prices start
    // again after 89.
    made.UpdateEvent.Set(
        {},
        [](ZCScrollRect::ScrollItem& item)
        {
            item.m_GameObject->Find("Name")->Get<ZCText>()->SetText("Rice " + std::to_string(10'000 + item.m_Index));
            item.m_GameObject->Find("Price")->Get<ZCText>()->SetText(std::to_string(item.m_Index % 90));
        });
    made.SetCount(count);
    made.Begin();
    return made;
}

// Showing and hiding the window stay outside the clock. `length` is the way from one end to the
// other.
double Frame(ZCScrollRect& list, int frame, float length)
{
    static DrawList drawn;
    SceneObject& window = *list.Object().Parent();
    window.SetActive(true);
    const auto start = std::chrono::steady_clock::now();
    SceneObject& content = *list.Object().Get<ZCScrollView>()->Content();
    // To and fro, a third of a row in each frame.
    const float place = std::fmod(static_cast<float>(frame) * rowHeight / 3, 2 * length);
    // The place rises to `length` and falls back. With a length of 5,400, frame 270 is at the far
    // end, and frame 271 gives 5,420, which turns into 10,800 - 5,420 = 5,380.
    content.SetPosition({content.Position().x, 300 + (place < length ? place : 2 * length - place)});
    Scene::Update();
    Scene::LateUpdate();
    drawn.Reset({1280, 720});
    Canvas::DrawAll(drawn);
    const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    window.SetActive(false);
    return seconds;
}

void Scroll(benchmark::State& state)
{
    Platform::Get().screen = {1280, 720};
    ZCScrollRect &longList = MakeList(10'000), &shortList = MakeList(100);
    for (ZCScrollRect* list : {&longList, &shortList}) list->Object().Parent()->SetActive(false);
    double ofLong = 0, ofShort = 0;
    int frame = 0;
    for (auto _ : state)
    {
        ++frame;
        // The way stops short of the last rows: ten rows of 60 fill the window's height of 600, so
        // the short list turns back after 90 of its 100.
        ofLong += Frame(longList, frame, 9'900 * rowHeight);
        ofShort += Frame(shortList, frame, 90 * rowHeight);
    }
    const auto frames = static_cast<double>(state.iterations());
    state.counters["10,000 rows us"] = ofLong / frames * 1e6;
    state.counters["100 rows us"] = ofShort / frames * 1e6;
    state.counters["times longer"] = ofLong / ofShort;
    Scene::Clear();
}
BENCHMARK(Scroll);
} // namespace

BENCHMARK_MAIN();
