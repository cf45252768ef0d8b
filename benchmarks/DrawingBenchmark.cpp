#include "platform/drawing/Drawing.h"

#include <benchmark/benchmark.h>

// What a window with that many buttons draws: each has a clip of its own, an edge and a centred text.
static void PaintButtons(benchmark::State& state)
{
    PixelBuffer screen({ 1024, 768 });
    for (auto _ : state) {
        for (int i = 0; i < state.range(0); ++i) {
            Point const at { i % 12 * 85, i / 12 % 30 * 25 };
            DeviceContext context(screen, at, RectAt(at, { 80, 22 }));
            Rect inside = DrawEdge(context, { 0, 0, 80, 22 }, EDGE_RAISED, BF_RECT | BF_SOFT | BF_MIDDLE);
            SetBkMode(context, TRANSPARENT);
            DrawText(context, "cb_" + std::to_string(i), inside, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
        }
    }
}
BENCHMARK(PaintButtons)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);

// The background of a window that leaves out its children.
static void FillBetweenChildren(benchmark::State& state)
{
    PixelBuffer screen({ 1024, 768 });
    std::vector<Rect> children;
    for (int i = 0; i < state.range(0); ++i)
        children.push_back(RectAt({ i % 128 * 8, i / 128 * 9 }, { 6, 6 }));
    for (auto _ : state) {
        DeviceContext context(screen, {}, Rect { 0, 0, 1024, 768 });
        context.clip.Subtract(children);
        for (int y = 0; y < 768; y += 8) {
            for (int x = 0; x < 1024; x += 8)
                SetPixel(context, { x, y }, 0);
        }
    }
}
BENCHMARK(FillBetweenChildren)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
