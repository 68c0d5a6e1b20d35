#include "server/Faults.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "server/Codec.h"
#include "server/Connections.h"

namespace server {

namespace {

int64_t IntOf(const json::object& fault, const char* name, int64_t otherwise) {
  const json::value* value = fault.if_contains(name);
  return value ? value->as_int64() : otherwise;
}

std::string TextOf(const json::object& fault, const char* name) {
  const json::value* value = fault.if_contains(name);
  return value ? std::string(value->as_string()) : std::string();
}

std::string Spoil(const std::string& packed, const std::string& part) {
  if (part == "base64") return "%%%" + packed;
  if (part == "gzip") return ToBase64("no gzip at all");
  if (part == "json") return ToBase64(Gzip("{\"code\":0,"));
  const std::string text = Gunzip(FromBase64(packed).value_or("")).value_or("{}");
  json::object reply = json::parse(text).as_object();
  reply[part == "value" ? "value" : "i_data_str"] = "{\"";
  return ToBase64(Gzip(json::serialize(reply)));
}

// Sends `body` at some speed and stops the connection after `end` bytes.
void Drip(httplib::Response& response, const std::string& body, size_t end, int64_t bytes_per_second) {
  const std::string type = response.get_header_value("Content-Type");
  response.headers.erase("Content-Type");
  response.body.clear();
  const size_t step = bytes_per_second > 0 ? std::max<int64_t>(1, bytes_per_second / 10) : body.size();
  response.set_content_provider(
      body.size(), type, [body, end, step, bytes_per_second](size_t offset, size_t, httplib::DataSink& sink) {
        if (offset >= end) return false;
        if (bytes_per_second > 0) std::this_thread::sleep_for(std::chrono::milliseconds(100));
        return sink.write(body.data() + offset, std::min(step, end - offset));
      });
}

}  // namespace

void Faults::Add(const json::object& fault) {
  static const std::map<std::string, json::kind> MEMBERS = {{"path", json::kind::string},
                                                            {"times", json::kind::int64},
                                                            {"skip", json::kind::int64},
                                                            {"handled", json::kind::bool_},
                                                            {"status", json::kind::int64},
                                                            {"location", json::kind::string},
                                                            {"code", json::kind::int64},
                                                            {"message", json::kind::string},
                                                            {"vek_error_code", json::kind::string},
                                                            {"sys_info", json::kind::object},
                                                            {"broken", json::kind::string},
                                                            {"text", json::kind::string},
                                                            {"size", json::kind::int64},
                                                            {"delay_ms", json::kind::int64},
                                                            {"cut", json::kind::int64},
                                                            {"bytes_per_second", json::kind::int64}};
  for (const auto& [name, value] : fault) {
    const auto member = MEMBERS.find(std::string(name));
    if (member == MEMBERS.end() || member->second != value.kind())
      throw std::invalid_argument("no such member of a fault: " + std::string(name));
  }
  const std::lock_guard lock(_mutex);
  _faults.push_back(fault);
}

void Faults::Clear() {
  const std::lock_guard lock(_mutex);
  _faults.clear();
}

json::object Faults::Counts() const {
  const std::lock_guard lock(_mutex);
  json::object counts;
  for (const auto& [path, count] : _counts) counts[path] = count;
  return counts;
}

void Faults::Forget() {
  const std::lock_guard lock(_mutex);
  _counts.clear();
}

std::optional<json::object> Faults::Take(const std::string& path) {
  const std::lock_guard lock(_mutex);
  ++_counts[path];
  for (json::value& entry : _faults) {
    json::object& fault = entry.as_object();
    if (!path.starts_with(TextOf(fault, "path"))) continue;
    if (const int64_t skip = IntOf(fault, "skip", 0); skip > 0) {
      fault["skip"] = skip - 1;
      continue;
    }
    json::object taken = fault;
    const int64_t times = IntOf(fault, "times", 1);
    if (times == 1)
      _faults.erase(_faults.begin() + (&entry - _faults.data()));
    else if (times > 1)
      fault["times"] = times - 1;
    return taken;
  }
  return std::nullopt;
}

void Faults::Serve(const httplib::Request& request, httplib::Response& response,
                   const httplib::Server::Handler& handler) {
  const std::optional<json::object> taken = Take(request.path);
  if (!taken) return handler(request, response);
  const json::object& fault = *taken;

  const int64_t code = IntOf(fault, "code", 0);
  const int64_t status = IntOf(fault, "status", 0);
  const json::value* handled = fault.if_contains("handled");
  const bool is_handled = (handled && handled->as_bool()) || (code == 0 && status == 0);
  if (is_handled) handler(request, response);
  if (code != 0) {
    Refusal refusal{static_cast<int>(code), TextOf(fault, "message"), TextOf(fault, "vek_error_code")};
    if (const json::value* info = fault.if_contains("sys_info")) refusal.info = info->as_object();
    response.set_content(Game::Refuse(refusal).Pack(), "text/plain");
  }
  if (status != 0) {
    response.status = static_cast<int>(status);
    response.set_content("status " + std::to_string(status), "text/plain");
    if (const std::string location = TextOf(fault, "location"); !location.empty())
      response.set_header("Location", location);
  }
  if (const std::string part = TextOf(fault, "broken"); part == "body")
    response.set_content("", "text/plain");
  else if (!part.empty())
    response.set_content(Spoil(response.body, part), "text/plain");
  if (fault.contains("text")) response.set_content(TextOf(fault, "text"), "text/plain");
  if (const int64_t size = IntOf(fault, "size", -1); size >= 0) response.body.resize(size);

  std::this_thread::sleep_for(std::chrono::milliseconds(IntOf(fault, "delay_ms", 0)));
  const json::value* cut = fault.if_contains("cut");
  if (cut && cut->as_int64() < 0) return BreakConnections(request.local_port, request.remote_port);
  const size_t end = cut ? cut->as_int64() : response.body.size();
  const int64_t bytes_per_second = IntOf(fault, "bytes_per_second", 0);
  if (response.body.empty()) return;
  if (cut || bytes_per_second > 0) Drip(response, std::string(response.body), end, bytes_per_second);
}

}  // namespace server
