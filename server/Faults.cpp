/*
 * Makes the server misbehave as planned: Serve takes the fault that is due for a request's path
 * and alters or replaces the handler's response with it. Add checks and queues faults, and Take
 * counts the request, picks a fault and uses it up. Serve then applies its parts in a fixed order,
 * so later ones work on the result of earlier ones. Faults and counts share a mutex, which is free
 * again while the handler runs.
 */
#include "server/Faults.h"

#include <algorithm>
#include <iterator>
#include <random>

#include "server/Codec.h"
#include "server/game/Game.h"

namespace server {

namespace {

// Add has checked the types, so as_int64 doesn't throw for a member that is there.
int64_t IntOf(const json::object& fault, const char* name, int64_t otherwise) {
  const json::value* value = fault.if_contains(name);
  return value ? value->as_int64() : otherwise;
}

std::string TextOf(const json::object& fault, const char* name) {
  const json::value* value = fault.if_contains(name);
  return value ? std::string(value->as_string()) : std::string();
}

using Change = json::value(const json::value&);

// The same with all that is in it changed, also JSON inside texts; none when nothing is.
std::optional<json::value> ChangeInside(const json::value& value, Change* change) {
  // Twist and AddNulls hand themselves in as `change` and call this again for each member, which
  // takes the walk down to the leaves. Empty objects and lists give none, so the caller deals with
  // them itself.
  if (const auto* object = value.if_object(); object && !object->empty()) {
    json::object changed;
    for (const auto& [name, member] : *object) changed[name] = change(member);
    return changed;
  }
  if (const auto* array = value.if_array(); array && !array->empty()) {
    json::array changed;
    for (const json::value& item : *array) changed.push_back(change(item));
    return changed;
  }
  if (const auto* text = value.if_string()) {
    // A text like "12" is valid JSON as well, but only one that holds an object or a list is
    // opened; the rest stay plain texts.
    boost::system::error_code no_json;
    const json::value inner = json::parse(*text, no_json);
    if (!no_json && inner.is_structured()) return json::value(json::serialize(change(inner)));
  }
  return std::nullopt;
}

// The same members, but each with a value of another type.
json::value Twist(const json::value& value) {
  // {"a":5,"b":"x"} becomes {"a":"twisted","b":[1]}, and an empty list becomes "twisted".
  if (auto twisted = ChangeInside(value, &Twist)) return *std::move(twisted);
  return value.is_string() ? json::value(json::array{1}) : json::value("twisted");
}

// Null comes first in all lists but those of numbers and texts.
json::value AddNulls(const json::value& value) {
  // [[],{"a":[3]}] becomes [null,[null],{"a":[3]}]: the empty list gets a null, the list of
  // numbers doesn't, and the outer one does because its first item is a list.
  json::value changed = ChangeInside(value, &AddNulls).value_or(value);
  if (auto* array = changed.if_array(); array && (array->empty() || array->front().is_structured()))
    array->insert(array->begin(), json::value());
  return changed;
}

std::string ChangeFile(const std::string& text, Change* change) {
  boost::system::error_code no_json;
  const json::value file = json::parse(text, no_json);
  return no_json ? text : json::serialize(change(file));
}

// A packed reply is JSON inside gzip inside Base64. `part` says which layer is damaged, and the
// layers around it are made anew, so that a reader gets as far as the damage.
std::string Spoil(const std::string& packed, const std::string& part) {
  if (part == "noise") {
    std::string noise = packed;
    // The generator starts from its default seed, so the same length gives the same noise each
    // time.
    std::minstd_rand random;
    for (char& byte : noise) byte = static_cast<char>(random());
    return noise;
  }
  if (part == "base64") return "%%%" + packed;
  if (part == "gzip") return ToBase64("no gzip at all");
  if (part == "json") return ToBase64(Gzip("{\"code\":0,"));
  // A body that can't be unpacked is taken for a plain file: "types" and "nulls" then change its
  // own JSON, and it stays unpacked.
  const std::optional<std::string> text = Gunzip(FromBase64(packed).value_or(""));
  Change* const change = part == "types" ? &Twist : part == "nulls" ? &AddNulls : nullptr;
  if (!text && change) return ChangeFile(packed, change);
  if (!text && part == "res") return "";
  json::object reply = json::parse(text.value_or("{}")).as_object();
  if (change || part == "res") {
    // The envelope stays whole, else nobody would look inside.
    json::object value = json::parse(reply["value"].as_string()).as_object();
    // JSON texts lie within each other here: the reply holds "value" as a text, and that holds
    // "res" as another. Each has to be parsed on the way in and serialized on the way out.
    value["res"] = change ? ChangeFile(std::string(value["res"].as_string()), change) : "";
    reply["value"] = json::serialize(value);
    if (change) reply["i_data_str"] = ChangeFile(std::string(reply["i_data_str"].as_string()), change);
    return ToBase64(Gzip(json::serialize(reply)));
  }
  // Part names not dealt with above end here, and those other than "value" damage i_data_str. The
  // new text is JSON that breaks off, while the reply around it still parses.
  reply[part == "value" ? "value" : "i_data_str"] = "{\"";
  return ToBase64(Gzip(json::serialize(reply)));
}

}  // namespace

void Faults::Add(const json::object& fault) {
  // A misspelt name or a wrong type is refused when the fault is planned, since Serve would pass
  // over the one and throw at the other. The kinds must match exactly: 1.0 is no int64.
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

// Planned faults stay, just as Clear leaves the counts.
void Faults::Forget() {
  const std::lock_guard lock(_mutex);
  _counts.clear();
}

std::optional<json::object> Faults::Take(const std::string& path) {
  constexpr size_t MOST_PATHS = 10'000;  // anybody can ask for one more
  const std::lock_guard lock(_mutex);
  // Requests are counted whether or not a fault meets them. Once the map is full, new paths are
  // left out but known ones still count.
  if (_counts.size() < MOST_PATHS || _counts.contains(path)) ++_counts[path];
  // The first fault that fits and has nothing left to skip is taken, and those passed on the way
  // each lose one skip. With a skip of 2, the third matching request is hit. A fault without a
  // path fits every request.
  for (json::value& entry : _faults) {
    json::object& fault = entry.as_object();
    if (!path.starts_with(TextOf(fault, "path"))) continue;
    if (const int64_t skip = IntOf(fault, "skip", 0); skip > 0) {
      fault["skip"] = skip - 1;
      continue;
    }
    // Copied first, because `fault` refers into the list and may be erased next. After the erase
    // the loop can't go on, so the return has to follow.
    json::object taken = fault;
    const int64_t times = IntOf(fault, "times", 1);
    // A `times` of zero or less matches neither branch, so such a fault stays until Clear.
    if (times == 1)
      _faults.erase(_faults.begin() + (&entry - _faults.data()));
    else if (times > 1)
      fault["times"] = times - 1;
    return taken;
  }
  return std::nullopt;
}

Response Faults::Serve(const Request& request, const Handler& handler) {
  const std::optional<json::object> taken = Take(request.path);
  if (!taken) return handler(request);
  const json::object& fault = *taken;

  const int64_t code = IntOf(fault, "code", 0);
  const int64_t status = IntOf(fault, "status", 0);
  const json::value* handled = fault.if_contains("handled");
  // The handler also runs when neither a code nor a status replaces its answer, as there would be
  // nothing to alter otherwise. With "handled" and a code, the request takes effect although the
  // reply refuses it.
  const bool is_handled = (handled && handled->as_bool()) || (code == 0 && status == 0);
  Response response;
  if (is_handled) response = handler(request);
  // The steps below change only the body, so a file's content is moved there first.
  if (response.file.is_open()) {
    response.body.assign(std::istreambuf_iterator(response.file), {});
    response.file.close();
  }
  if (code != 0) {
    Refusal refusal{static_cast<int>(code), TextOf(fault, "message"), TextOf(fault, "vek_error_code")};
    if (const json::value* info = fault.if_contains("sys_info")) refusal.info = info->as_object();
    response = {.body = Game::Refuse(refusal).Pack()};
  }
  // When both are given, the status replaces the refusal made from the code.
  if (status != 0)
    response = {.status = static_cast<int>(status),
                .body = "status " + std::to_string(status),
                .location = TextOf(fault, "location")};
  // "half" cuts at the last line end up to the middle, or at the middle itself when there is none,
  // since npos is the larger number. Of "abc\ndefghi", 10 bytes long, "abc" remains.
  if (const std::string part = TextOf(fault, "broken"); part == "body")
    response.body.clear();
  else if (part == "half")
    response.body.resize(
        std::min(response.body.rfind('\n', response.body.size() / 2), response.body.size() / 2));
  else if (!part.empty())
    response.body = Spoil(response.body, part);
  if (fault.contains("text")) response.body = TextOf(fault, "text");
  // Applied after "text", this cuts the body or fills it up with zero bytes: "abc" with a size of
  // 5 gets two.
  if (const int64_t size = IntOf(fault, "size", -1); size >= 0) response.body.resize(size);

  response.delay = std::chrono::milliseconds(IntOf(fault, "delay_ms", 0));
  response.bytes_per_second = IntOf(fault, "bytes_per_second", 0);
  const int64_t cut = IntOf(fault, "cut", INT64_MAX);
  // A negative cut marks the response as lost and leaves its own `cut` as it was.
  response.is_lost = cut < 0;
  if (cut >= 0) response.cut = cut;
  return response;
}

}  // namespace server
