#include "platform/host/Workers.h"

#include <QThreadPool>

#include <algorithm>
#include <atomic>
#include <memory>

namespace platform::host
{

namespace
{

struct Job {
    const std::function<void(int, int)>& work;
    std::int64_t rows;
    int parts;
    std::atomic<int> next = 0;
    std::atomic<int> finished = 0;

    // Whoever is free takes the next part. A helper that comes too late finds none and touches nothing.
    void Run()
    {
        for (int part; (part = next++) < parts;) {
            work(int(rows * part / parts), int(rows * (part + 1) / parts));
            if (++finished == parts)
                finished.notify_all();
        }
    }
};

}

void ShareRows(int rows, std::int64_t pixels, const std::function<void(int, int)>& work)
{
    constexpr int PixelsForPart = 1 << 16; // takes longer than to wake a thread
    int parts = int(std::clamp<std::int64_t>(pixels / PixelsForPart, 1, std::max(rows, 1)));
    if (parts == 1) {
        work(0, rows);
        return;
    }
    auto job = std::make_shared<Job>(work, rows, parts);
    QThreadPool* pool = QThreadPool::globalInstance();
    for (int helpers = std::min(parts, pool->maxThreadCount()) - 1; helpers > 0; --helpers)
        if (!pool->tryStart([job] { job->Run(); }))
            break;
    job->Run();
    for (int finished; (finished = job->finished) < parts;)
        job->finished.wait(finished);
}

}
