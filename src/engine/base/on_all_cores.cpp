#include "engine/base/on_all_cores.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

void ForEachOnAllCores(std::size_t count, const std::function<void(std::size_t)>& work, std::size_t mostAtOnce) {
    std::atomic<std::size_t> next = 0;
    std::exception_ptr problem;
    std::mutex keeping;
    const auto worker = [&] {
        for (std::size_t i = next++; i < count; i = next++) {
            try {
                work(i);
            } catch (...) {
                const std::scoped_lock lock(keeping);
                problem = std::current_exception();
            }
        }
    };
    {
        std::vector<std::jthread> threads;
        const std::size_t cores = std::max(1u, std::thread::hardware_concurrency());
        for (std::size_t i = 1; i < std::min({cores, count, mostAtOnce}); ++i) threads.emplace_back(worker);
        worker();
    }
    if (problem) std::rethrow_exception(problem);
}
