// Work on other threads, while frames go on.
#pragma once

#include "engine/base/Workers.h"
#include "engine/core/Task.h"

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

namespace engine {

namespace detail {

template <class Result>
struct Job {
  std::atomic<bool> is_done = false;
  std::optional<Result> result;
  std::exception_ptr failure;
};

template <class Result>
TaskOf<Result> ResultOf(std::shared_ptr<Job<Result>> job) {
  co_await Until{[&job] { return job->is_done.load(); }};
  if (job->failure) std::rethrow_exception(job->failure);
  co_return std::move(*job->result);
}

}  // namespace detail

// Starts the work at once and gives a task that waits for its result. What the work throws fails the task.
//
//   TaskOf<std::string> Encode(Picture picture) {
//     return Work([picture] { return picture->EncodePng(); });
//   }
//   const std::string png = co_await Encode(picture);
//
// Never write the call itself behind a co_await: our compiler destroys its captures there twice.
// The work touches nothing that others use meanwhile: no scene objects, no references, no GPU.
template <class Call>
auto Work(Call call) {
  using Result = std::invoke_result_t<Call&>;
  const auto job = std::make_shared<detail::Job<Result>>();
  RunElsewhere([job, call = std::move(call)]() mutable {
    try {
      job->result = call();
    } catch (...) {
      job->failure = std::current_exception();
    }
    job->is_done = true;
  });
  return detail::ResultOf(job);
}

}  // namespace engine
