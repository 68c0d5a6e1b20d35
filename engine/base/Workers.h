// A thread pool: threads kept for work that frames shouldn't wait for.
#pragma once

#include <cstddef>
#include <functional>

namespace engine {

// Runs a call on a thread kept for such work. From any thread. The engine waits for all of them before it
// goes.
void RunElsewhere(std::function<void()> call);
// Calls each number below `count` once, on this thread and on those that have nothing else to do, and returns
// when all is done. The calls mustn't throw.
void ShareWork(size_t count, const std::function<void(size_t)>& call);
// Waits until nothing is left to do there: for whoever takes down what the work uses, and for tests, whose
// frames last no time.
void FinishWork();

}  // namespace engine
