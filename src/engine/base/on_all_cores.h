#pragma once

#include <cstddef>
#include <functional>

// Calls work(0) to work(count - 1) in parallel, at most `mostAtOnce` at a time. An exception of one is rethrown once
// all have ended.
void ForEachOnAllCores(std::size_t count, const std::function<void(std::size_t)>& work, std::size_t mostAtOnce = -1);
