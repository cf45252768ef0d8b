/*
 * Times the drawing of a graph into a pixel buffer in memory. The record, the data and the device
 * context are prepared once, so the loop holds nothing but the drawing.
 */
#include "platform/graph/Graph.h"
#include "platform/graph/GraphTypes.h"

#include <benchmark/benchmark.h>

#include <cmath>

// One series of that many points; with none the sample data.
static void DrawGraph(benchmark::State& state)
{
    constexpr Size size { 600, 400 };
    PixelBuffer pixels(size, RGB(255, 255, 255));
    DeviceContext context(pixels, {}, Rect { 0, 0, size.width, size.height });
    GraphRecord record;
    record.graphType = static_cast<int>(state.range(0));
    record.title = "Sales";
    GraphData data;
    for (std::int64_t i = 0; i < state.range(1); ++i)
        data.categories.push_back({ std::to_string(i), static_cast<double>(i) });
    if (!data.categories.empty()) {
        auto& series = data.series.emplace_back();
        // A wave with a small sawtooth on it: point 0 is 0, and point 50 is 100 * sin(1) + 1,
        // about 85.1.
        for (std::int64_t i = 0; i < state.range(1); ++i)
            series.values.emplace_back(
                100 * std::sin(static_cast<double>(i) / 50) + static_cast<double>(i % 7));
    }
    // The sample data is made from the record, so the graph type has to be set before this.
    auto const shown = data.series.empty() ? gsSampleData(record) : data;
    for (auto _ : state)
        gsDrawGraph(context, { 0, 0, size.width, size.height }, record, shown);
}
BENCHMARK(DrawGraph)
    ->ArgNames({ "type", "points" })
    ->ArgsProduct({ { 1, 7, 11, 12, 13, 16 }, { 0, 1000 } })
    ->Args({ 11, 100'000 })
    ->Unit(benchmark::kMillisecond);
