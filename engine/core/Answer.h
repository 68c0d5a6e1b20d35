// A promise: an answer that a task waits for, and that comes by a callback, such as a pressed button, a reply
// or a picture that has arrived.
//
//   const Answer<bool> is_sure;
//   dialog.OpenDialog(title, text, is_sure.Gives(false), is_sure.Gives(true));
//   co_await is_sure;
//   if (*is_sure) ...
#pragma once

#include "engine/core/Task.h"

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <variant>

namespace engine {

namespace detail {

struct AnswerState {
  bool is_given = false;
};

// What Until asks for an answer.
struct AnswerWait {
  std::shared_ptr<const AnswerState> state;
  bool operator()() const { return state->is_given; }
  // Nobody but the task that waits has it any more.
  bool IsLost() const { return !state->is_given && state.use_count() <= 2; }
};

}  // namespace detail

// Copies share the answer: the task keeps one, each callback another, and neither must outlive the other. The
// first answer counts. When the last callback has gone without one, the task ends at its `co_await`, as it
// does when it waits for a task that was stopped. Without a type it only tells that something has happened.
template <class T = std::monostate>
class Answer {
 public:
  void Give(T value = {}) const {
    if (_state->is_given) return;
    _state->value = std::move(value);
    _state->is_given = true;
  }
  // A callback that gives this one.
  std::function<void()> Gives(T value = {}) const {
    return [answer = *this, value = std::move(value)] { answer.Give(value); };
  }

  bool IsGiven() const { return _state->is_given; }
  // Throws before it is given.
  const T& operator*() const { return _state->value.value(); }
  const T* operator->() const { return &**this; }
  // For `co_await`.
  operator Until() const { return Until(detail::AnswerWait{_state}); }

 private:
  struct State : detail::AnswerState {
    std::optional<T> value;
  };
  std::shared_ptr<State> _state = std::make_shared<State>();
};

}  // namespace engine
