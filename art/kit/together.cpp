#include "art/kit/together.h"
#include <algorithm>
#include <atomic>
#include <future>
#include <thread>
#include <vector>

namespace art {
void Together(int count, const std::function<void(int)>& work) {
    std::atomic<int> next = 0;
    const auto take = [&] {
        for (int i = next++; i < count; i = next++)
            work(i);
    };
    const int others =
        std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, std::max(count, 1)) - 1;
    std::vector<std::future<void>> helpers; // who goes out of here by an exception waits for them too
    for (int i = 0; i < others; ++i)
        helpers.push_back(std::async(std::launch::async, take));
    take();
    for (std::future<void>& helper : helpers)
        helper.get();
}
} // namespace art
