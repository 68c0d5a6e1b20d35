// What tests ask servers with.
#pragma once

#include <httplib.h>
#undef STATUS  // a macro of the system's that comes with it

#include <stdexcept>
#include <string>
#include <utility>

class Client : public httplib::Client {
 public:
  static constexpr int LONGEST_TEST = 300;  // seconds; a busy machine may take any part of them for one call

  // Reading one that hasn't come ends the test.
  class Reply : public httplib::Result {
   public:
    Reply(httplib::Result result) : Result(std::move(result)) {}
    const httplib::Response* operator->() const {
      if (!*this) throw std::runtime_error("no reply has come: " + httplib::to_string(error()));
      return Result::operator->();
    }
  };

  explicit Client(const std::string& address) : httplib::Client(address) {
    set_write_timeout(LONGEST_TEST);
    set_read_timeout(LONGEST_TEST);
  }

  template <class... Parts>
  Reply Get(const Parts&... parts) {
    return httplib::Client::Get(parts...);
  }
  template <class... Parts>
  Reply Post(const Parts&... parts) {
    return httplib::Client::Post(parts...);
  }
};
