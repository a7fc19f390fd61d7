#pragma once

#include <cstddef>
#include <functional>

// Does work(0) to work(count - 1) side by side. What one of them throws is thrown again once all have ended.
void ForEachOnAllCores(std::size_t count, const std::function<void(std::size_t)>& work);
