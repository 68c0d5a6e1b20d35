/*
 * Runs an HTTP server on its own thread at a free port of the local machine and answers each POST
 * with a planned or default reply, packed as JSON, then gzip, then Base64. A request passes
 * through Serve on a thread of httplib, which notes it, picks the reply, waits while requests are
 * held, and only then writes the answer. The test's thread plans replies and reads the notes
 * meanwhile, so both share them under one mutex. WaitForServer keeps the app's frames running
 * until an awaited condition holds.
 */
#include "tests/app/ScriptedServer.h"

#include "server/Codec.h"

#include <httplib.h>

#include <algorithm>
#include <atomic>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

namespace tovrik {

using boost::json::serialize;

namespace {

ScriptedServer::Reply DefaultReply(const std::string& end_point) {
  ScriptedServer::Reply reply;
  if (end_point != "user/register") return reply;
  // The "ab" given to Xor is also what "fruits" carries in Base64, so the two literals must change
  // together.
  reply.res = serialize(boost::json::object{{"login_bonus_data", boost::json::array()},
                                            {"user_hash", "hash"},
                                            {"sports", server::ToBase64(server::Xor("key", "ab"))},
                                            {"fruits", server::ToBase64("ab")},
                                            {"warning_notice_data", boost::json::array()}});
  // The member is itself JSON text, so Serve's serialize() escapes it a second time.
  reply.state = {{"user", R"({"user_id":7,"name":"Mika"})"}};
  return reply;
}

}  // namespace

// Here, as httplib.h takes a compiler longer than most tests do.
class ScriptedServer::Listener {
 public:
  // Binds before the thread starts, so the port is known at once, and returns only once the server
  // runs: a stop() that came before listening began could leave join() waiting forever.
  Listener() {
    _server.Post("/.*", [this](const httplib::Request& in, httplib::Response& out) { Serve(in, out); });
    port = _server.bind_to_any_port("127.0.0.1");
    _thread = std::thread([this] { _server.listen_after_bind(); });
    while (!_server.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  ~Listener() {
    // Must come first: a held request loops in Serve until this is false, and the listening thread
    // can't end before its workers do.
    is_holding = false;
    _server.stop();
    _thread.join();
  }

  int port = 0;
  // Atomic, as Serve polls it without the lock.
  std::atomic<bool> is_holding = false;
  // Guards requests and replies; port is set once, before others can see it.
  std::mutex lock;
  std::vector<Request> requests;
  std::map<std::string, std::deque<Reply>> replies;

 private:
  void Serve(const httplib::Request& in, httplib::Response& out);

  httplib::Server _server;
  std::thread _thread;
};

ScriptedServer::ScriptedServer() : _listener(std::make_unique<Listener>()) {}

// Defined here because unique_ptr needs the complete Listener to delete it.
ScriptedServer::~ScriptedServer() = default;

std::string ScriptedServer::Address() const {
  return "http://127.0.0.1:" + std::to_string(_listener->port);
}

// The end point has no leading slash, as Serve cuts it off.
void ScriptedServer::Answer(const std::string& end_point, Reply reply) {
  const std::lock_guard lock(_listener->lock);
  _listener->replies[end_point].push_back(std::move(reply));
}

void ScriptedServer::Hold(bool is_holding) {
  _listener->is_holding = is_holding;
}

std::vector<ScriptedServer::Request> ScriptedServer::Requests() const {
  const std::lock_guard lock(_listener->lock);
  return _listener->requests;
}

std::vector<std::string> ScriptedServer::EndPoints() const {
  std::vector<std::string> end_points;
  for (const Request& request : Requests()) end_points.push_back(request.end_point);
  return end_points;
}

size_t ScriptedServer::Count(const std::string& end_point) const {
  return static_cast<size_t>(std::ranges::count(EndPoints(), end_point));
}

void ScriptedServer::Listener::Serve(const httplib::Request& in, httplib::Response& out) {
  Reply reply = DefaultReply(in.path.substr(1));
  {
    // Released before the wait below; otherwise a held request would block Requests() and Answer()
    // on the test's thread.
    const std::lock_guard turn(lock);
    Request request{in.path.substr(1), {}, "", in.body};
    boost::system::error_code error;
    const boost::json::value envelope = boost::json::parse(in.body, error);
    // Any other body leaves header and body empty, but raw still has it.
    if (!error && envelope.is_array()) {
      request.header = envelope.at(0).as_object();
      request.body = envelope.at(1).as_string();
    }
    std::deque<Reply>& planned = replies[request.end_point];
    // Planned A and B answer three requests with A, B, B. The choice is made before the wait, so
    // an Answer() during a hold doesn't change requests already waiting.
    if (!planned.empty()) reply = planned.front();
    if (planned.size() > 1) planned.pop_front();
    requests.push_back(std::move(request));
  }
  while (is_holding) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  out.status = reply.status;
  if (!reply.raw.empty()) return out.set_content(reply.raw, "text/plain");

  boost::json::object value{{"token", ""}, {"ver", ""},         {"data_ver", ""}, {"res", reply.res},
                            {"ut", ""},    {"time_offset", ""}, {"ccv", ""}};
  // Replaces any default above, "res" included.
  for (const auto& [name, text] : reply.value) value[name] = text;
  const boost::json::object envelope{{"code", reply.code},
                                     {"sys_info_json_str", reply.info.empty() ? "" : serialize(reply.info)},
                                     {"message", "said the server"},
                                     {"value", serialize(value)},
                                     {"i_data_str", reply.state.empty() ? "" : serialize(reply.state)},
                                     {"vek_error_code", reply.vek_error_code}};
  out.set_content(server::ToBase64(server::Gzip(serialize(envelope))), "text/plain");
}

void WaitForServer(engine::TestDriver& app, const std::string& what, const std::function<bool()>& holds) {
  // A busy machine gets few frames done in that time.
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
  // Gives up only after both 3000 frames and 60 seconds; a condition that already holds costs no
  // frame.
  for (int frames = 0; !holds() && (frames < 3000 || std::chrono::steady_clock::now() < end); ++frames) {
    app.Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  app.WaitFor(what, holds, 1);
}

}  // namespace tovrik
