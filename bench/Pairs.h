#pragma once
// Each piece of work is measured twice in one run: ours, and a peer's doing the same. Rows are named Work/ours and
// Work/peer, which bench/run compares.

#include <benchmark/benchmark.h>

#include <string>

namespace bench
{

template <class Ours, class Peer>
bool Pair(const std::string& work, Ours ours, Peer peer)
{
    auto loop = [](auto step) {
        return [step](benchmark::State& state) mutable {
            for (auto _ : state) {
                step();
                benchmark::ClobberMemory();
            }
        };
    };
    benchmark::RegisterBenchmark((work + "/ours").c_str(), loop(ours));
    benchmark::RegisterBenchmark((work + "/peer").c_str(), loop(peer));
    return true;
}

// At the end of main: what the rows hold goes before the toolkits do.
inline void RunAll(int& argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    benchmark::ClearRegisteredBenchmarks();
}

}
