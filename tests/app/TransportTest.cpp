/*
 * Runs the app's connection against a real server in the same process, whose pages redirect, break
 * off, never end or wait. A test queues requests with Add, begins with Start and then waits.
 * Transfers run on a thread of their own, but callbacks come on the main thread while the engine
 * steps, so WaitFor has to step it. The server counts its calls in _calls, which shows repeated
 * attempts and how many requests run at once. The last test uses a second server that speaks TLS.
 */
#include "engine/core/Engine.h"
#include "platform/Storage.h"
#include "server/Server.h"
#include "src/net/curl/CurlConnection.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <condition_variable>
#include <fstream>
#include <thread>

namespace tovrik {
namespace {

using namespace std::chrono_literals;
using LibCurl::CurlConnection;
using WebRequest = CurlConnection::WebRequest;

// What a callback was given. No data is not the same as an empty body: it is missing after a
// failure and when the reply went to a file.
struct Reply {
  std::string url;
  bool is_success;
  int status;
  std::optional<std::string> data;
};

// A server of odd habits, and a connection to it.
class TransportTest : public testing::Test {
 protected:
  void SetUp() override {
    _server.Get("/text", [](const auto&, auto& out) { out.set_content("text", "text/plain"); });
    _server.Get("/missing", [](const auto&, auto& out) {
      out.status = 404;
      out.set_content("no such page", "text/plain");
    });
    _server.Get("/moved", [](const auto&, auto& out) { out.set_redirect("/text"); });
    _server.Get("/moved_twice", [](const auto&, auto& out) { out.set_redirect("/moved"); });
    _server.Get("/choices", [](const auto&, auto& out) { out.status = 300; });
    _server.Get("/to_a_file", [](const auto&, auto& out) { out.set_redirect("file:///etc/hostname"); });
    // The first reply says that the page has moved but not where to, the next one is an ordinary
    // reply.
    _server.Get("/nowhere", [this](const auto&, auto& out) { out.status = ++_calls == 1 ? 301 : 200; });
    // The connection breaks in the middle of the first replies.
    _server.Get(R"(/cut/(\d+))", [this](const auto& in, auto& out) {
      // The number in the path says how many replies are cut. Eight bytes are promised, four are
      // sent, and returning false then ends the connection early. With /cut/1 the second call
      // sends all eight.
      const bool is_cut = ++_calls <= std::stoi(in.matches[1]);
      out.set_content_provider(8, "text/plain", [is_cut](size_t offset, size_t, httplib::DataSink& sink) {
        if (offset == 0) return sink.write("half", 4);
        return !is_cut && sink.write("full", 4);
      });
    });
    _server.Get("/endless", [this](const auto&, auto& out) {
      ++_calls;
      // Promises 1 GiB in blocks of 1 MiB, so the transfer ends in good time only if the client
      // gives up.
      out.set_content_provider(1 << 30, "text/plain", [](size_t, size_t, httplib::DataSink& sink) {
        static const std::string block(1 << 20, 'x');
        return sink.write(block.data(), block.size());
      });
    });
    // Holds the request until the test calls OpenGate. The call is counted before the wait, so a
    // test can tell that a request has arrived and is still running.
    _server.Get("/gate", [this](const auto&, auto& out) {
      ++_calls;
      std::unique_lock lock(_gate);
      _opened.wait(lock, [this] { return _is_open; });
      out.set_content("open", "text/plain");
    });
    _server.Post("/echo", [](const auto& in, auto& out) {
      out.set_content(
          in.get_header_value("Content-Type") + "|" + in.get_header_value("Expect") + "|" + in.body,
          "text/plain");
    });
    // Each request at the gate keeps a thread of the server busy. With few threads, the server and
    // not the connection would limit how many run at a time.
    _server.new_task_queue = [] { return new httplib::ThreadPool(64); };
    _port = _server.bind_to_any_port("127.0.0.1");
    _listener = std::thread([this] { _server.listen_after_bind(); });
    while (!_server.is_running()) std::this_thread::sleep_for(1ms);
  }

  // The order matters. The gate opens first, because the server can't finish while a handler waits
  // there. The connection ends before its server does, and the folder goes when nothing writes to
  // it any more.
  void TearDown() override {
    OpenGate();
    _connection.Stop();
    _connection.Release();
    _server.stop();
    _listener.join();
    std::filesystem::remove_all(_folder);
  }

  // The gate stays open for the rest of the test, so later requests to it pass at once.
  void OpenGate() {
    const std::lock_guard lock(_gate);
    _is_open = true;
    _opened.notify_all();
  }

  std::string Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(_port) + path;
  }

  // Only queues the request, and nothing is sent before Start. The callback checks that it runs on
  // the main thread with the parameter it was given. This is also why _replies needs no lock.
  std::shared_ptr<WebRequest> Add(const std::string& path, const std::string& output_file = "") {
    const auto request = std::make_shared<WebRequest>();
    request->URL = Url(path);
    request->OutputFilePath = output_file;
    request->callbackParam = path;
    request->callback = [this, path](const std::string& url, bool is_success, int status,
                                     const std::optional<std::string>& data, const std::any& param) {
      EXPECT_EQ(std::this_thread::get_id(), _main_thread);
      EXPECT_EQ(std::any_cast<std::string>(param), path);
      _replies.push_back({url, is_success, status, data});
    };
    _connection.AddRequest(request);
    return request;
  }

  // Asks first and steps the engine only if the answer is no. Callbacks are delivered by these
  // steps, so sleeping alone would never bring a reply. The long limit is for slow machines, and
  // reaching it returns false.
  bool WaitFor(const std::function<bool()>& holds) {
    for (const auto end = std::chrono::steady_clock::now() + 100s; !holds();
         std::this_thread::sleep_for(5ms)) {
      if (std::chrono::steady_clock::now() > end) return false;
      _engine.Step();
    }
    return true;
  }

  // Forgets earlier replies and calls, so that both belong to this request alone, and waits for
  // the first reply.
  Reply Get(const std::string& path, const std::string& output_file = "") {
    _replies.clear();
    _calls = 0;
    Add(path, output_file);
    _connection.Start();
    if (!WaitFor([this] { return !_replies.empty(); })) throw std::runtime_error("no reply to " + path);
    return _replies.front();
  }

  // Longer than several passes of the transfer thread.
  void Rest() {
    // For checks that something doesn't happen. There is no event to wait for, so a fixed time has
    // to do.
    std::this_thread::sleep_for(100ms);
    _engine.Step();
  }

  const std::thread::id _main_thread = std::this_thread::get_id();
  // The process number keeps test runs that go on side by side out of each other's files. The
  // folder isn't made here.
  const std::filesystem::path _folder =
      std::filesystem::temp_directory_path() / ("transport" + std::to_string(getpid()));
  engine::Engine _engine;
  httplib::Server _server;
  std::thread _listener;
  int _port = 0;
  std::atomic<int> _calls = 0;
  std::mutex _gate;
  std::condition_variable _opened;
  bool _is_open = false;
  // Declared after the engine and the server, so it is destroyed before them.
  CurlConnection _connection;
  std::vector<Reply> _replies;
};

// Success means that a whole reply came, whatever its status: a 404 succeeds and brings its page.
// A failure has the status -1 and no data. A broken transfer is tried once more, so /cut/1
// succeeds at the second call and /cut/2 fails after two. The half from the first attempt isn't
// kept: the data is "halffull" and not "halfhalffull".
TEST_F(TransportTest, TellsHowARequestWent) {
  struct Case {
    const char* path;
    bool is_success;
    int status;
    std::optional<std::string> data;
    int calls;  // of those that count
  };
  const Case cases[] = {
      {"/text", true, 200, "text", 0},
      {"/missing", true, 404, "no such page", 0},
      {"/moved", true, 200, "text", 0},
      {"/moved_twice", true, 302, "", 0},  // one redirect is followed
      {"/choices", true, 300, "", 0},
      {"/nowhere", true, 200, "", 2},  // a redirect without an address: the same once more
      {"/cut/1", true, 200, "halffull", 2},
      {"/cut/2", false, -1, std::nullopt, 2},
      {"/endless", false, -1, std::nullopt, 2},
  };
  for (const Case& expected : cases) {
    const Reply reply = Get(expected.path);
    SCOPED_TRACE(expected.path);
    EXPECT_EQ(reply.url, Url(expected.path));
    EXPECT_EQ(reply.is_success, expected.is_success);
    EXPECT_EQ(reply.status, expected.status);
    EXPECT_EQ(reply.data, expected.data);
    EXPECT_EQ(_calls, expected.calls);
  }
  // A server can't make the app read its own files.
  EXPECT_FALSE(Get("/to_a_file").is_success);
}

TEST_F(TransportTest, PostsBodyAndHeaders) {
  const auto request = Add("/echo");
  // Add is used for its address and callback. The request is taken out of the queue before
  // anything is started, completed, and then queued again.
  _connection.RevokeALLRequest();  // it had no body yet
  request->IsPost = true;
  request->SetPostData(std::string("a\0b", 3));
  request->SetRequestHeader("Content-Type", "application/json");
  // An empty value keeps the header from being sent, and the echo shows nothing between the bars.
  // Setting the same header a second time throws.
  request->SetRequestHeader("Expect", "");
  EXPECT_THROW(request->SetRequestHeader("Expect", "x"), std::invalid_argument);
  _connection.AddRequest(request);
  _connection.Start();
  ASSERT_TRUE(WaitFor([&] { return _replies.size() == 1; }));
  // The length is given because the body contains a zero byte: 16 characters for the type, two
  // bars and three bytes make 21.
  EXPECT_EQ(_replies[0].data, std::string("application/json||a\0b", 21));

  // Without a body nothing is read from elsewhere.
  const auto empty = Add("/echo");
  _connection.RevokeALLRequest();
  empty->IsPost = true;
  _connection.AddRequest(empty);
  _connection.Start();
  ASSERT_TRUE(WaitFor([&] { return _replies.size() == 2; }));
  EXPECT_EQ(_replies[1].data, "application/x-www-form-urlencoded||");
}

// A 307 asks for the same body to be posted again at the new address. Both names lead to this very
// server, but only the name that was first asked for is followed. For localhost the redirect
// itself is the reply.
TEST_F(TransportTest, LeadsWhatIsPostedToNoOtherHost) {
  for (const auto& [host, status] : {std::pair("127.0.0.1", 200), std::pair("localhost", 307)}) {
    const std::string target = "http://" + std::string(host) + ":" + std::to_string(_port) + "/echo";
    _server.Post("/to_" + std::string(host),
                 [target](const auto&, auto& out) { out.set_redirect(target, 307); });
    const auto request = Add("/to_" + std::string(host));
    _connection.RevokeALLRequest();
    request->IsPost = true;
    _replies.clear();
    _connection.AddRequest(request);
    _connection.Start();
    ASSERT_TRUE(WaitFor([&] { return !_replies.empty(); }));
    EXPECT_EQ(_replies[0].status, status) << host;
  }
}

TEST_F(TransportTest, FilesAreWholeOrNotThere) {
  const std::filesystem::path file = _folder / "deep/file.dat";
  // Counts folders as well as files, at any depth, so leftovers under any name are noticed.
  const auto files = [&] {
    return std::distance(std::filesystem::recursive_directory_iterator(_folder),
                         std::filesystem::recursive_directory_iterator());
  };

  EXPECT_FALSE(Get("/cut/2", file).is_success);
  EXPECT_EQ(files(), 1);  // the folder
  const Reply reply = Get("/cut/1", file);
  EXPECT_TRUE(reply.is_success);
  // The content is in the file and isn't handed over a second time.
  EXPECT_EQ(reply.data, std::nullopt);
  EXPECT_EQ(platform::Storage::ReadFile(file), "halffull");
  EXPECT_FALSE(Get("/cut/2", file).is_success);
  // The failed transfer didn't touch the file from the one before, so the content can't have been
  // written straight to its final place.
  EXPECT_EQ(platform::Storage::ReadFile(file), "halffull");  // a failure costs nothing
  EXPECT_EQ(Get("/missing", file).status, 404);
  // A 404 counts as a reply but its page isn't kept as the file, and the earlier file is gone too.
  EXPECT_EQ(files(), 1);

  // A place where no file can be made is a failure of the request alone.
  std::ofstream(_folder / "no_folder") << "x";
  // A file stands where the folder should be.
  EXPECT_FALSE(Get("/text", _folder / "no_folder/file.dat").is_success);
  EXPECT_TRUE(Get("/text").is_success);
}

// The first transfer waits at the gate while the second, to the same path, runs to its end. Each
// keeps its content apart until it is complete, so the path holds "text" first and "open" later.
// The one that ends last wins.
TEST_F(TransportTest, TwoTransfersToOneFileWriteApart) {
  const std::filesystem::path file = _folder / "file.dat";
  Add("/gate", file);
  _connection.Start();
  ASSERT_TRUE(WaitFor([&] { return _calls == 1; }));
  Add("/text", file);
  ASSERT_TRUE(WaitFor([&] { return _replies.size() == 1; }));
  EXPECT_EQ(platform::Storage::ReadFile(file), "text");
  OpenGate();
  ASSERT_TRUE(WaitFor([&] { return _replies.size() == 2; }));
  EXPECT_TRUE(_replies[1].is_success);
  EXPECT_EQ(platform::Storage::ReadFile(file), "open");
}

TEST_F(TransportTest, RunsFiveAtATimeAndDropsTheRestWhenAsked) {
  for (int i = 0; i < 7; ++i) Add("/gate");
  Rest();
  EXPECT_EQ(_calls, 0);  // not started
  // Counts what waits and what runs. The number is still 7 when five of them are on their way.
  EXPECT_EQ(_connection.GetLeft(), 7);
  _connection.Start();
  // A second Start changes nothing, and still five run at a time.
  _connection.Start();
  ASSERT_TRUE(WaitFor([&] { return _calls == 5; }));
  Rest();
  EXPECT_EQ(_calls, 5);
  EXPECT_EQ(_connection.GetLeft(), 7);

  // Drops the two that wait. The five that run go on to their callbacks.
  _connection.RevokeALLRequest();
  EXPECT_EQ(_connection.GetLeft(), 5);
  OpenGate();
  ASSERT_TRUE(WaitFor([&] { return _replies.size() == 5; }));
  Rest();  // the thread has ended
  EXPECT_EQ(_connection.GetLeft(), 0);
  EXPECT_EQ(_calls, 5);
  // After the thread has ended, a new Start has to bring it back.
  EXPECT_TRUE(Get("/text").is_success);
}

TEST_F(TransportTest, ARequestRunsWhenAnotherHasEnded) {
  for (int i = 0; i < 6; ++i) Add("/gate");
  _connection.Start();
  ASSERT_TRUE(WaitFor([&] { return _calls == 5; }));
  OpenGate();
  ASSERT_TRUE(WaitFor([&] { return _replies.size() == 6; }));
}

TEST_F(TransportTest, ReleasedRequestsEndWithoutACallback) {
  // Only a weak pointer is kept, so the connection and its transfers are the owners. When it
  // expires, they have let go of the request.
  std::weak_ptr<WebRequest> running = Add("/gate");
  _connection.Start();
  ASSERT_TRUE(WaitFor([&] { return _calls == 1; }));
  std::weak_ptr<WebRequest> pooled = Add("/text");
  _connection.Stop();
  // Gives the transfer thread time to notice the stop before Release.
  Rest();
  _connection.Release();
  EXPECT_TRUE(running.expired());
  EXPECT_TRUE(pooled.expired());
  OpenGate();
  Rest();
  EXPECT_TRUE(_replies.empty());

  Add("/text");  // too late
  _connection.Start();
  Rest();
  EXPECT_TRUE(_replies.empty());
}

TEST_F(TransportTest, StoppedTransfersGoOnAfterTheNextStart) {
  Add("/gate");
  _connection.Start();
  ASSERT_TRUE(WaitFor([&] { return _calls == 1; }));
  // A stop is a pause and not an end. The server answers in the meantime, but the callback comes
  // only after the next Start.
  _connection.Stop();
  OpenGate();
  Rest();
  EXPECT_TRUE(_replies.empty());
  _connection.Start();
  EXPECT_TRUE(WaitFor([&] { return _replies.size() == 1; }));
}

TEST_F(TransportTest, ATransferTellsOfItselfAndCanBeGivenUp) {
  const auto missing = std::make_shared<LibCurl::Easy>();
  missing->URL = Url("/missing");
  EXPECT_EQ(missing->Perform(), CURLE_OK);
  EXPECT_EQ(missing->GetResponseHttpVersion() + " " + missing->GetResponseMessage(), "HTTP/1.1 Not Found");
  // The 12 bytes are the length of "no such page".
  EXPECT_EQ(missing->DebugDump(), "easy:0 _dltotal:12 _dlnow:12 _ultotal:0 _ulnow:0");

  LibCurl::Multi multi;
  std::vector<CURLcode> results;
  for (const char* path : {"/gate", "/cut/9"}) {  // the second one waits for another attempt
    const auto easy = std::make_shared<LibCurl::Easy>();
    easy->URL = Url(path);
    easy->PerformCallback = [&](CURLcode result, const LibCurl::Easy&) { results.push_back(result); };
    multi.AddEasy(easy);
  }
  // Nothing moves in a Multi unless Perform is called, so it is called each time the condition is
  // asked for.
  const auto perform_until = [&](const auto& holds) {
    return WaitFor([&] {
      multi.Perform();
      return holds();
    });
  };
  ASSERT_TRUE(perform_until([&] { return _calls == 2; }));
  multi.Abort();
  // Both transfers have to report their end, the one at the gate and the one between two attempts.
  ASSERT_TRUE(perform_until([&] { return multi.IsEnd() && results.size() >= 2; }));
  EXPECT_EQ(results, std::vector(2, CURLE_ABORTED_BY_CALLBACK));

  const auto waiting = std::make_shared<LibCurl::Easy>();
  waiting->URL = Url("/gate");
  waiting->PerformAsync();
  // The third call is this one. The transfer that was cut got no second attempt after the abort.
  ASSERT_TRUE(WaitFor([&] { return _calls == 3; }));
  EXPECT_EQ(waiting->Perform(), -1) << "it runs already";
  waiting->Abort();
}

TEST_F(TransportTest, ConnectionsShareTheThreadAndComeAndGo) {
  // Eight connections with five requests each. The count is declared before the connections, so it
  // outlives them and their callbacks.
  std::atomic<int> left = 40;
  std::vector<std::unique_ptr<CurlConnection>> connections;
  for (int i = 0; i < 8; ++i) connections.push_back(std::make_unique<CurlConnection>());
  for (int round = 0; round < 5; ++round)
    for (const auto& connection : connections) {
      const auto request = std::make_shared<WebRequest>();
      request->URL = Url("/text");
      request->callback = [&left](auto&&...) { --left; };
      connection->AddRequest(request);
      connection->Start();
      _engine.Step();
    }
  EXPECT_TRUE(WaitFor([&] { return left == 0; }));
}

// Over TLS, to a server that speaks HTTP/2.
TEST_F(TransportTest, TrustsOnlyServersThatAnAuthorityVouchesFor) {
  std::filesystem::create_directories(_folder);
  server::Settings settings;
  // Port 0 lets the system choose a free one, so the real ports are asked for afterwards.
  settings.port = settings.tls_port = settings.http2_port = 0;
  settings.data = _folder;
  server::Server secure(settings);
  const auto request = Add("/");
  _connection.RevokeALLRequest();
  request->URL = "https://127.0.0.1:" + std::to_string(secure.Http2Port()) + "/pages/help/help.html";
  for (const bool is_trusted : {false, true}) {
    // The same request fails first and succeeds once the authority's file is named. The variable
    // is set between two transfers of one process, so it has to be looked at again for the second.
    if (is_trusted) setenv("SSL_CERT_FILE", secure.AuthorityFile().c_str(), 1);
    _replies.clear();
    _connection.AddRequest(request);
    _connection.Start();
    ASSERT_TRUE(WaitFor([&] { return !_replies.empty(); }));
    EXPECT_EQ(_replies[0].is_success, is_trusted);
    EXPECT_EQ(_replies[0].status, is_trusted ? 200 : -1);
  }
  // What was sent over TLS isn't led out of it.
  secure.GetFaults().Add({{"path", "/pages/"}, {"status", 302}, {"location", Url("/text")}});
  request->URL = "https://127.0.0.1:" + std::to_string(secure.TlsPort()) + "/pages/help/help.html";
  _replies.clear();
  _connection.AddRequest(request);
  _connection.Start();
  ASSERT_TRUE(WaitFor([&] { return !_replies.empty(); }));
  // The new address is plain HTTP, so it isn't followed and the redirect itself is the reply.
  EXPECT_EQ(_replies[0].status, 302);
  // The variable belongs to the whole process and would reach later tests.
  unsetenv("SSL_CERT_FILE");
}

}  // namespace
}  // namespace tovrik
