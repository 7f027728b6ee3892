// From the start of a program to its first picture: the platform layer's window with a line of text beside the
// toolkit's.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <spawn.h>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

extern char** environ;

namespace
{

std::string g_folder;

void Start(benchmark::State& state, const char* program)
{
    std::string path = g_folder + program;
    for (auto _ : state) {
        int ends[2];
        if (pipe(ends) != 0)
            return state.SkipWithError("no pipe");
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        // The child's standard output becomes the pipe, and the first byte it writes there ends
        // the measured wait.
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        posix_spawn_file_actions_addclose(&actions, ends[0]);
        char* arguments[] = {path.data(), nullptr};
        pid_t child = 0;
        int failure = posix_spawn(&child, path.c_str(), &actions, nullptr, arguments, environ);
        posix_spawn_file_actions_destroy(&actions);
        // The parent has to give up its writing end. Otherwise a child that ends without a word
        // would leave read waiting for ever; so it returns 0 and the row is reported as failed.
        close(ends[1]);
        char shown = 0;
        bool isShown = !failure && read(ends[0], &shown, 1) == 1;
        // The child's end isn't measured, but it must be waited for, or each turn would leave a
        // dead process behind.
        state.PauseTiming();
        close(ends[0]);
        if (!failure)
            waitpid(child, nullptr, 0);
        state.ResumeTiming();
        if (!isShown)
            return state.SkipWithError("the program showed nothing");
    }
}

}

int main(int argc, char** argv)
{
    g_folder = std::string(argv[0]);
    // Keeps the folder with its slash: /a/b/StartBench becomes /a/b/. Without a slash, npos + 1 is
    // 0 and nothing is left, so the programs are looked for in the current directory.
    g_folder.resize(g_folder.find_last_of('/') + 1);
    // Real time is what counts, since the work is done in the child while this process only waits.
    benchmark::RegisterBenchmark("FirstPicture/ours", Start, "FirstPicture")
        ->Unit(benchmark::kMillisecond)
        ->UseRealTime();
    benchmark::RegisterBenchmark("FirstPicture/peer", Start, "EmptyQt")->Unit(benchmark::kMillisecond)->UseRealTime();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
