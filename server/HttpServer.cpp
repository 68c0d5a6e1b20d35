/*
 * Accepts connections, reads requests, has the handler answer them and sends the replies. Start
 * puts Accept on the thread of Run, and Accept gives each connection a coroutine, Talk, which
 * moves to a worker for the handler's call, comes back and leaves the reply to Send. Everything
 * else in these coroutines runs on that one thread, so _waiting and the slow turns need no lock.
 * Code there mustn't block, or all connections stand still.
 */
#include "server/HttpServer.h"

#include <poll.h>
#include <sys/resource.h>

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <boost/asio/bind_executor.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/url.hpp>
#include <sstream>
#include <stdexcept>

#include "server/Room.h"

namespace server {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using asio::use_awaitable;
using asio::ip::tcp;
using boost::system::error_code;
using std::chrono::milliseconds;
using std::chrono::seconds;

// The largest are films of the app, in Base64: the longest and liveliest have about 10 MB.
constexpr uint64_t MAX_REQUEST_SIZE = 64 << 20;
// 64 KiB: the step in which replies are sent, and the largest body with which a slow request may
// wait.
constexpr size_t BLOCK_SIZE = 64 << 10;
// There are at least four workers, so two or more stay free for quick requests.
constexpr size_t SLOW_AT_ONCE = 2;
constexpr seconds HEAD_TIME(30);   // also how long a connection may rest between two requests
constexpr seconds BODY_TIME(300);  // for a whole request
constexpr seconds BLOCK_TIME(30);  // for a client to take a part of the reply

// Every connection is an open file, and the usual limit is low.
void AllowManyConnections() {
  rlimit files = {};
  getrlimit(RLIMIT_NOFILE, &files);
  // A process may raise its own limit as far as the hard one without special rights.
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

// Takes the first address that the host resolves to. The acceptor's constructor binds and listens
// at once, so a taken port shows here.
tcp::acceptor Listen(asio::io_context& context, const std::string& host, int port) {
  try {
    return {context, *tcp::resolver(context).resolve(host, std::to_string(port)).begin()};
  } catch (const boost::system::system_error& fault) {
    throw std::runtime_error("can't listen on " + host + ", port " + std::to_string(port) + ": " +
                             fault.code().message());
  }
}

asio::ssl::context TlsContext(const Certificates* certificates) {
  asio::ssl::context context(asio::ssl::context::tls_server);
  if (certificates) {
    context.use_certificate_chain_file(certificates->server_file);
    context.use_private_key_file(certificates->key_file, asio::ssl::context::pem);
  }
  return context;
}

// None when the address can't be read.
std::optional<Request> ToRequest(http::request<http::string_body> message) {
  // Accepts a path with its parameters, but no full address and no "*". The result is a view into
  // the message, which therefore has to live until the end.
  const auto target = boost::urls::parse_origin_form(message.target());
  if (!target) return std::nullopt;
  Request request;
  request.method = message.method_string();
  request.path = target->path();
  // When a name comes twice, the last value stays; the same holds for the headers below.
  for (const auto& parameter : target->params()) request.parameters[parameter.key] = parameter.value;
  for (const auto& header : message)
    request.headers[boost::algorithm::to_lower_copy(std::string(header.name_string()))] = header.value();
  request.body = std::move(message.body());
  request.is_secure = request.Header("x-forwarded-proto") == "https";
  return request;
}

// Runs on a worker, out of which no fault may come.
Response Answer(const Handler& handler, const Request& request) {
  // A fault that got out would keep Talk from returning to the connections' thread. Its text goes
  // to the log, while the client gets fixed words.
  try {
    return handler(request);
  } catch (const StorageFull& fault) {
    std::fprintf(stderr, "%s failed: %s\n", request.path.c_str(), fault.what());
    return Failure(507, "the storage is full");
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "%s failed: %s\n", request.path.c_str(), fault.what());
    return Failure(500, "the server failed");
  } catch (...) {
    std::fprintf(stderr, "%s failed: unknown failure\n", request.path.c_str());
    return Failure(500, "the server failed");
  }
}

// Nobody sends more before such a request is answered: what has come since is the connection's end, for which
// TLS has a message of its own.
bool HasLeft(tcp::socket& socket) {
  // The time limit of 0 makes poll return at once. Hang-ups and errors are reported even though
  // only POLLIN is asked for.
  pollfd client = {.fd = socket.native_handle(), .events = POLLIN, .revents = 0};
  return ::poll(&client, 1, 0) > 0;
}

// `size` is the length of the full body, even when the body is cut or left out for HEAD: so a
// client notices that bytes are lacking.
std::string Head(const Response& response, size_t size, bool is_kept) {
  http::response<http::empty_body> head(static_cast<http::status>(response.status), 11);
  head.set(http::field::content_type, response.type);
  if (!response.location.empty()) head.set(http::field::location, response.location);
  head.content_length(size);
  head.keep_alive(is_kept);
  return (std::ostringstream() << head.base()).str();
}

}  // namespace

// _most_waiting is the number of slow requests that fit into a quarter of the memory at two blocks
// each: of 256 MiB that is 64 MiB / 128 KiB = 512.
HttpServer::HttpServer(const std::string& host, int port, Handler handler, const Certificates* certificates,
                       size_t memory)
    : _handler(std::move(handler)),
      _is_tls(certificates != nullptr),
      _allowance(memory),
      _workers(std::max(4u, std::thread::hardware_concurrency())),
      _tls(TlsContext(certificates)),
      _slow_turns(_connections, SLOW_AT_ONCE),
      _most_waiting(memory / 4 / (2 * BLOCK_SIZE)),
      _acceptor(Listen(_connections, host, port)) {
  AllowManyConnections();
}

void HttpServer::Start(std::function<bool(const Request& request)> is_slow) {
  _is_slow = std::move(is_slow);
  // Has to come before the thread starts: with nothing to do, run would return at once and leave
  // the context stopped.
  asio::co_spawn(_connections, Accept(), asio::detached);
  _thread = std::thread([this] { Run(); });
}

HttpServer::~HttpServer() {
  // No coroutine goes on by this thread after the stop, but handlers that are running finish on
  // their workers, and the last join waits for them. Coroutines that still hang are destroyed with
  // _connections, before the members declared ahead of it.
  _connections.stop();
  if (_thread.joinable()) _thread.join();
  _workers.join();
}

// A fault that comes out of there, such as a lack of memory, has ended the connection that it was for.
void HttpServer::Run() {
  while (!_connections.stopped()) {
    try {
      // After an exception run may be called again without a restart, and the other connections go
      // on.
      _connections.run();
    } catch (const std::exception& fault) {
      std::fprintf(stderr, "a connection failed: %s\n", fault.what());
    }
  }
}

asio::awaitable<void> HttpServer::Accept() {
  asio::steady_timer pause(_connections);
  for (;;) {
    try {
      beast::tcp_stream stream(co_await _acceptor.async_accept(use_awaitable));
      // What fails in there ends that connection and nothing else.
      if (_is_tls)
        asio::co_spawn(_connections, Talk(beast::ssl_stream<beast::tcp_stream>(std::move(stream), _tls)),
                       asio::detached);
      else
        asio::co_spawn(_connections, Talk(std::move(stream)), asio::detached);
      // Skips the pause, which is for failures: trying again at once would keep the thread busy
      // while, say, no file can be opened. The pause stands behind the handler because co_await
      // isn't allowed inside one.
      continue;
    } catch (const std::exception&) {  // there may be too many for now
    }
    pause.expires_after(milliseconds(100));
    co_await pause.async_wait(use_awaitable);
  }
}

// Serves one connection, one request after the other. `connection` is the TCP layer, below TLS if
// there is any; its deadline also holds for what is done through `stream`, and an operation that
// exceeds it fails. Where no error code is taken, a failure throws and so ends the coroutine and
// its connection.
template <class Stream>
asio::awaitable<void> HttpServer::Talk(Stream stream) {
  constexpr bool IS_TLS = !std::is_same_v<Stream, beast::tcp_stream>;
  beast::tcp_stream& connection = beast::get_lowest_layer(stream);
  connection.socket().set_option(tcp::no_delay(true));
  // Asked now, since it fails once the client has gone.
  const tcp::endpoint sender = connection.socket().remote_endpoint();
  const int port = connection.socket().local_endpoint().port();
  connection.expires_after(HEAD_TIME);
  if constexpr (IS_TLS) co_await stream.async_handshake(asio::ssl::stream_base::server, use_awaitable);

  beast::flat_buffer buffer;
  for (bool is_kept = true; is_kept;) {
    // Each request needs a new parser. The buffer outlives them because it may already hold the
    // start of the next request.
    http::request_parser<http::string_body> parser;
    parser.body_limit(MAX_REQUEST_SIZE);
    error_code fault;
    buffer.shrink_to_fit();  // it may rest for long
    connection.expires_after(HEAD_TIME);
    co_await http::async_read_header(stream, buffer, parser, asio::redirect_error(use_awaitable, fault));
    // Made after the head has come and gone with the end of the round, so a resting connection has
    // no share.
    Allowance::Share share(_allowance, [&connection] { connection.close(); });
    bool has_room = true;
    if (!fault) {
      buffer.reserve(BLOCK_SIZE);  // else it would come in tiny pieces
      connection.expires_after(BODY_TIME);
      // Such a client holds its body back until it gets this line. 25 is its length without the
      // closing zero.
      if (parser.get()[http::field::expect] == "100-continue")
        co_await asio::async_write(stream, asio::buffer("HTTP/1.1 100 Continue\r\n\r\n", 25), use_awaitable);
      while (!fault && has_room && !parser.is_done()) {
        co_await http::async_read_some(stream, buffer, parser, asio::redirect_error(use_awaitable, fault));
        // Counts the body so far and a block for the buffer after each piece, so that a body that
        // grows too large for the memory is stopped on its way.
        has_room = share.Hold(BLOCK_SIZE + parser.get().body().size());
      }
    }
    // A body over the limit still gets an answer. After other faults, such as a closed connection
    // or a passed deadline, nobody is there to read one.
    if (fault && fault != http::error::body_limit) co_return;
    share.Work();

    const bool is_whole = !fault && has_room;
    // What is left of a body that wasn't read to its end would be taken for the next request.
    is_kept = is_whole && parser.get().keep_alive();
    const bool has_body = parser.get().method() != http::verb::head;
    // Stays for a request that isn't whole, and also for a slow one with a body above BLOCK_SIZE:
    // 65536 bytes may wait, 65537 get 413.
    Response response = has_room ? Failure(413, "too large") : Failure(503, "too much to do");
    if (is_whole) {
      std::optional<Request> request = ToRequest(parser.release());
      const bool is_slow = request && _is_slow && _is_slow(*request);
      if (!request) {
        response = Failure(400, "no address of this server");
      } else if (is_slow && _waiting == _most_waiting) {
        response = Failure(503, "too much to do");
      } else if (!is_slow || request->body.size() <= BLOCK_SIZE) {  // while they wait, they take memory
        request->sender = sender.address().to_string();
        request->sender_port = sender.port();
        request->port = port;
        request->is_secure |= IS_TLS;
        if (is_slow) {
          ++_waiting;
          // The channel has room for SLOW_AT_ONCE entries: sending takes a turn and waits while it
          // is full, receiving gives a turn back.
          co_await _slow_turns.async_send(error_code(), use_awaitable);
          --_waiting;
        }
        const bool is_awaited = !is_slow || !HasLeft(connection.socket());
        if (is_awaited) {
          co_await asio::post(asio::bind_executor(_workers.get_executor(), use_awaitable));
          response = Answer(_handler, *request);
          // Back to the connections' thread before the stream, the share or the turns are touched
          // again.
          co_await asio::post(asio::bind_executor(_connections.get_executor(), use_awaitable));
        }
        // Comes before the return, or the turn of a client that has left would be lost, and before
        // Send, so that a client that reads slowly keeps no turn.
        if (is_slow) _slow_turns.try_receive([](error_code) {});
        if (!is_awaited) co_return;
      }
    }
    is_kept = co_await Send(stream, share, std::move(response), has_body, is_kept);
    // A client that still sends wouldn't see the answer if the connection ended now.
    connection.expires_after(HEAD_TIME);
    // Has no end of its own: the read throws when the client closes or the deadline set above
    // passes, and that ends the coroutine.
    while (!is_whole) {
      buffer.clear();
      co_await stream.async_read_some(buffer.prepare(BLOCK_SIZE), use_awaitable);
    }
  }
}

template <class Stream>
asio::awaitable<bool> HttpServer::Send(Stream& stream, Allowance::Share& share, Response response,
                                       bool has_body, bool is_kept) {
  asio::steady_timer pause(_connections, response.delay);
  co_await pause.async_wait(use_awaitable);
  if (response.is_lost) co_return false;

  // Taken before the body is moved away. A file adds nothing, as it is read block by block.
  const size_t held = BLOCK_SIZE + response.body.size();
  std::istringstream text(std::move(response.body));
  std::istream& body = response.file.is_open() ? static_cast<std::istream&>(response.file) : text;
  const size_t size = body.seekg(0, std::ios::end).tellg();
  body.seekg(0);
  const bool is_cut = response.cut >= 0 && static_cast<size_t>(response.cut) < size;
  // Ten pieces a second: 1000 bytes per second give steps of 101. The added 1 keeps rates below 10
  // from a step of 0, which would never finish.
  const size_t step = response.bytes_per_second ? response.bytes_per_second / 10 + 1 : BLOCK_SIZE;
  size_t left = !has_body ? 0 : is_cut ? response.cut : size;
  // The head travels in one block with the first piece of the body; later rounds send body alone.
  std::string block = Head(response, size, is_kept);
  for (;;) {
    if (response.bytes_per_second) {
      pause.expires_after(milliseconds(100));
      co_await pause.async_wait(use_awaitable);
    }
    const size_t head_size = block.size(), count = std::min(left, step);
    block.resize(head_size + count);
    // A file that has become shorter can't fill the announced length, so the connection ends.
    if (!body.read(block.data() + head_size, static_cast<std::streamsize>(count))) co_return false;
    left -= count;
    share.Hold(held);
    // Renewed for each block, so a long reply may take its time as long as the client keeps
    // reading.
    beast::get_lowest_layer(stream).expires_after(BLOCK_TIME);
    co_await asio::async_write(stream, asio::buffer(block), use_awaitable);
    if (left == 0) co_return is_kept && !is_cut;
    block.clear();
  }
}

}  // namespace server
