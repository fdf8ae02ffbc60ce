#include "engine/text/TextLayout.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <pango/pangocairo.h>

/// How long a page of 2,000 characters, Chinese and Latin, takes to be set into lines, and the same with Pango. Each
/// run measures both, in turns, and shows how many times faster the page is.

namespace
{
constexpr int size = 20, width = 600;

std::string Page()
{
    std::string page;
    while (g_utf8_strlen(page.c_str(), -1) < 2000)
        page += "时代演进，需要三千石粮食；“丰收”之后，城中的百姓会搬进新的房屋。"
                "The harvest festival begins in three days, and every merchant wants a stall. ";
    return page;
}

double Seconds(const auto& work)
{
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 20; ++i) work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Compare(benchmark::State& state)
{
    const std::string page = Page();
    const auto ours = [&] { benchmark::DoNotOptimize(TextLayout(page, {.size = size}, {0, 0, width, 2000}).Size()); };

    PangoContext* context = pango_font_map_create_context(pango_cairo_font_map_get_default());
    PangoFontDescription* font = pango_font_description_from_string("Noto Sans CJK SC 20px");
    const auto theirs = [&]
    {
        PangoLayout* layout = pango_layout_new(context);
        pango_layout_set_font_description(layout, font);
        pango_layout_set_width(layout, width * PANGO_SCALE);
        pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
        pango_layout_set_text(layout, page.c_str(), -1);
        int across = 0, down = 0;
        pango_layout_get_pixel_size(layout, &across, &down);
        benchmark::DoNotOptimize(down);
        g_object_unref(layout);
    };

    Seconds(ours);
    Seconds(theirs); // both know the characters then
    double us = 0, them = 0;
    for (auto _ : state)
    {
        us += Seconds(ours);
        them += Seconds(theirs);
    }
    state.counters["times faster than Pango"] = them / us;
    pango_font_description_free(font);
    g_object_unref(context);
}
BENCHMARK(Compare)->Unit(benchmark::kMillisecond);
} // namespace

BENCHMARK_MAIN();
