// What the connections of a server may cost it.
#include "server/HttpServer.h"

#include <gtest/gtest.h>

#include <atomic>
#include <boost/asio.hpp>
#include <future>

#include "tests/Client.h"

namespace server {

namespace {

namespace asio = boost::asio;
using asio::ip::tcp;

class HttpServerTest : public testing::Test {
 protected:
  HttpServerTest() : _place(asio::ip::make_address("127.0.0.1"), _server.Port()) {}

  // Sends so much of a request, and then nothing more.
  tcp::socket BeginRequest(size_t sent, size_t announced) {
    tcp::socket socket(_context);
    socket.connect(_place);
    const std::string text = "POST / HTTP/1.1\r\nContent-Length: " + std::to_string(announced) + "\r\n\r\n" +
                             std::string(sent, 'a');
    asio::write(socket, asio::buffer(text));
    return socket;
  }

  static constexpr size_t MEMORY = 4 << 20;
  std::atomic<int> _answered = 0;
  HttpServer _server{"127.0.0.1", 0,
                     [this](const Request& request) {
                       ++_answered;
                       return Response{.body = std::to_string(request.body.size())};
                     },
                     nullptr, MEMORY};
  asio::io_context _context;
  const tcp::endpoint _place;
};

TEST_F(HttpServerTest, AnswersFromItsStartOn) {
  tcp::socket early = BeginRequest(10, 10);
  EXPECT_EQ(_answered, 0);
  _server.Start();
  std::string reply(15, ' ');
  asio::read(early, asio::buffer(reply));
  EXPECT_EQ(reply, "HTTP/1.1 200 OK");
}

TEST_F(HttpServerTest, LetsThoseGoFirstWhoHaveBeenSilentTheLongest) {
  _server.Start();
  constexpr size_t SIZE = 1 << 20;
  std::vector<tcp::socket> silent;
  for (int i = 0; i < 20; ++i) silent.push_back(BeginRequest(SIZE, 2 * SIZE));
  Client client("http://127.0.0.1:" + std::to_string(_server.Port()));
  const Client::Reply reply = client.Post("/", std::string(2 * SIZE, 'a'), "text/plain");
  ASSERT_TRUE(reply);
  EXPECT_EQ(reply->body, std::to_string(2 * SIZE));
  char byte = 0;
  boost::system::error_code fault;
  silent.front().read_some(asio::buffer(&byte, 1), fault);
  EXPECT_TRUE(fault) << "its connection has ended";
}

}  // namespace

}  // namespace server
