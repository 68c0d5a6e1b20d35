#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/experimental/channel.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/thread_pool.hpp>
#include <functional>
#include <string>
#include <thread>

#include "server/Allowance.h"
#include "server/Certificates.h"
#include "server/Http.h"

namespace server {

// Speaks HTTP/1.1 with many clients at once. One thread holds all connections, however many are silent or
// slow; the workers get whole requests only.
class HttpServer {
 public:
  // Port 0 takes any that is free. Listens from here on, with TLS when there are certificates; throws when
  // the port is taken. `memory` is for all open requests and replies together.
  HttpServer(const std::string& host, int port, Handler handler, const Certificates* certificates = nullptr,
             size_t memory = 256 << 20);
  // Until then, clients wait for their answers. Few of the requests for which `is_slow` holds are answered at
  // a time: the others wait for their turn, and no worker for them. Who has left by then loses it.
  void Start(std::function<bool(const Request& request)> is_slow = {});
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;
  HttpServer& operator=(const HttpServer&) = delete;

  int Port() const { return _acceptor.local_endpoint().port(); }

 private:
  void Run();
  boost::asio::awaitable<void> Accept();
  template <class Stream>
  boost::asio::awaitable<void> Talk(Stream stream);
  // False when the connection ends with it.
  template <class Stream>
  boost::asio::awaitable<bool> Send(Stream& stream, Allowance::Share& share, Response response, bool has_body,
                                    bool is_kept);

  const Handler _handler;
  std::function<bool(const Request& request)> _is_slow;
  const bool _is_tls;
  Allowance _allowance;
  boost::asio::thread_pool _workers;
  boost::asio::ssl::context _tls;
  boost::asio::io_context _connections;  // goes first, and with it what the connections hold
  boost::asio::experimental::channel<void(boost::system::error_code)> _slow_turns;  // those that are taken
  const size_t _most_waiting;  // for such a turn: they hold memory
  size_t _waiting = 0;
  boost::asio::ip::tcp::acceptor _acceptor;
  std::thread _thread;
};

}  // namespace server
