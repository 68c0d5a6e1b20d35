// What the connections of a server may cost it.
#include "server/HttpServer.h"

#include <gtest/gtest.h>

#include <atomic>
#include <boost/asio.hpp>
#include <future>
#include <mutex>
#include <semaphore>
#include <shared_mutex>

#include "tests/Client.h"

namespace server {

namespace {

namespace asio = boost::asio;
using asio::ip::tcp;

class HttpServerTest : public testing::Test {
 protected:
  // Needs `_server` to be declared before `_place`. The port is known as soon as the server is
  // made, even before `Start`.
  HttpServerTest() : _place(asio::ip::make_address("127.0.0.1"), _server.Port()) {}

  // Sends so much of a request, and then nothing more.
  tcp::socket BeginRequest(size_t sent, size_t announced) {
    // With `announced` above `sent` the server goes on waiting for the rest of the body.
    tcp::socket socket(_context);
    socket.connect(_place);
    const std::string text = "POST / HTTP/1.1\r\nContent-Length: " + std::to_string(announced) + "\r\n\r\n" +
                             std::string(sent, 'a');
    boost::system::error_code ended_meanwhile;
    // The server may close the connection while this is still being written, which is no fault of
    // the test; the error is therefore taken and dropped.
    asio::write(socket, asio::buffer(text), ended_meanwhile);
    return socket;
  }

  static std::string Status(tcp::socket& socket) {
    // `HTTP/1.1 200` has twelve characters, and the status begins at the tenth.
    std::string reply(12, ' ');
    asio::read(socket, asio::buffer(reply));
    return reply.substr(9);
  }

  static constexpr size_t MEMORY = 4 << 20;
  std::atomic<int> _answered = 0;
  std::shared_mutex _answers;  // none is given while a test holds it
  HttpServer _server{"127.0.0.1", 0,
                     [this](const Request& request) {
                       // A shared lock lets answers go on side by side, but a test that holds the
                       // mutex for itself stops them all.
                       const std::shared_lock lock(_answers);
                       ++_answered;
                       // Throws a plain number, so catching `std::exception` alone wouldn't be
                       // enough.
                       if (request.body.empty()) throw 0;
                       return Response{.body = std::to_string(request.body.size())};
                     },
                     nullptr, MEMORY};
  asio::io_context _context;
  const tcp::endpoint _place;
};

TEST_F(HttpServerTest, AnswersFromItsStartOn) {
  tcp::socket early = BeginRequest(10, 10);
  // The connection is already taken before the start, but its request waits.
  EXPECT_EQ(_answered, 0);
  _server.Start();
  EXPECT_EQ(Status(early), "200");
}

TEST_F(HttpServerTest, AnswersWhateverIsThrown) {
  _server.Start();
  tcp::socket socket = BeginRequest(0, 0);
  EXPECT_EQ(Status(socket), "500");
}

TEST_F(HttpServerTest, SlowRequestsWaitInALineThatEnds) {
  std::counting_semaphore<> arrivals(0);
  _server.Start([&arrivals](const Request&) {
    arrivals.release();
    return true;
  });
  const auto arrive = [&] {
    tcp::socket socket = BeginRequest(1, 1);
    // Returns only when the server has the request, so the order in the line is the order of the
    // calls here.
    arrivals.acquire();
    return socket;
  };
  std::unique_lock pause(_answers);
  std::vector<tcp::socket> others;
  for (int i = 0; i < 9; ++i) others.push_back(arrive());
  tcp::socket last = arrive();
  others.clear();
  // Ten have come while no answer could be given, so there is no place left for this one. That
  // nine of them have closed their sockets doesn't help it.
  tcp::socket late = arrive();
  pause.unlock();
  EXPECT_EQ(Status(late), "503");
  EXPECT_EQ(Status(last), "200");
  // Besides the last one only those can be counted whose answer had already begun when they left.
  EXPECT_LE(_answered, 3) << "those who have left lose their turns";
}

TEST_F(HttpServerTest, LetsThoseGoFirstWhoHaveBeenSilentTheLongest) {
  _server.Start();
  constexpr size_t SIZE = 1 << 20;
  std::vector<tcp::socket> silent;
  int ended = 0;
  char byte = 0;
  // Each sends half of its 2 MiB and falls silent. Twenty halves are far more than the 4 MiB of
  // the server.
  for (int i = 0; i < 20; ++i) silent.push_back(BeginRequest(SIZE, 2 * SIZE));
  for (tcp::socket& socket : silent)
    socket.async_read_some(asio::buffer(&byte, 1), [&](auto fault, size_t) { ended += fault.failed(); });
  while (ended < 17) ASSERT_EQ(_context.run_one(), 1);  // there is room for three
  Client client("http://127.0.0.1:" + std::to_string(_server.Port()));
  // The 2 MiB of this request leave room for one of the three silent ones: with two of them the
  // bodies alone would fill the 4 MiB. So two more have to go, 17 + 2 = 19.
  const Client::Reply reply = client.Post("/", std::string(2 * SIZE, 'a'), "text/plain");
  EXPECT_EQ(reply->body, std::to_string(2 * SIZE)) << "who talks stays";
  while (ended < 19) ASSERT_EQ(_context.run_one(), 1);
  // Runs what is ready without waiting, so that a twentieth end would be counted too.
  _context.poll();
  EXPECT_EQ(ended, 19) << "no more of them than has to be";
}

TEST(AllowanceTest, EndsTheLongestSilence) {
  std::string ended;
  Allowance all(3);
  Allowance::Share a(all, [&] { ended += 'a'; }), b(all, [&] { ended += 'b'; }),
      c(all, [&] { ended += 'c'; });
  // `Hold` sets what a share has and doesn't add to it: after the second call for `a` the sum is
  // still 3. That call also makes `b` the one that has been silent the longest.
  for (Allowance::Share* share : {&a, &b, &c, &a}) EXPECT_TRUE(share->Hold(1));
  // The sum would be 2 + 1 + 1 = 4, so `b` is ended and 3 are left.
  EXPECT_TRUE(a.Hold(2));
  EXPECT_FALSE(b.Hold(1)) << "too late";
  EXPECT_EQ(ended, "b");
  // Four are more than there is for all. `c` is ended for it, and the call fails nevertheless.
  EXPECT_FALSE(a.Hold(4));
  EXPECT_EQ(ended, "bc");
}

}  // namespace

}  // namespace server
