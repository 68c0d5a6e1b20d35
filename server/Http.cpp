/*
 * Looks up what a request carries and takes multipart forms apart, where Form finds its boundary
 * through Header and so relies on header names in small letters.
 */
#include "server/Http.h"

namespace server {

namespace {

std::string Find(const std::map<std::string, std::string>& values, const std::string& name) {
  const auto found = values.find(name);
  return found == values.end() ? "" : found->second;
}

}  // namespace

std::string Request::Parameter(const std::string& name) const {
  return Find(parameters, name);
}

std::string Request::Header(const std::string& name) const {
  return Find(headers, name);
}

std::map<std::string, std::string> Request::Form() const {
  constexpr std::string_view BOUNDARY = "boundary=", NAME = " name=\"", HEAD_END = "\r\n\r\n";
  std::map<std::string, std::string> fields;
  const std::string type = Header("content-type");
  const size_t found = type.find(BOUNDARY);
  if (!type.starts_with("multipart/form-data") || found == std::string::npos) return fields;
  std::string boundary = type.substr(found + BOUNDARY.size());
  // Without a semicolon find gives npos, and the smaller of the two keeps the whole length.
  boundary.resize(std::min(boundary.size(), boundary.find(';')));
  std::erase(boundary, '"');
  // The line break before a delimiter belongs to it and not to the value. The one that is put
  // before the body lets the first delimiter match too.
  boundary.insert(0, "\r\n--");

  const std::string text = "\r\n" + body;
  for (size_t start = text.find(boundary), end; start != std::string::npos; start = end) {
    end = text.find(boundary, start + boundary.size());
    const std::string part = text.substr(start, end - start);
    const size_t head_end = part.find(HEAD_END);
    const size_t name = part.find(NAME);
    // The closing delimiter has none after it, which ends the loop. A name that is found behind
    // the head would be part of the value, so it doesn't count.
    if (end == std::string::npos || head_end == std::string::npos || name > head_end) break;
    const size_t name_start = name + NAME.size();
    fields[part.substr(name_start, part.find('"', name_start) - name_start)] =
        part.substr(head_end + HEAD_END.size());
  }
  return fields;
}

Response Failure(int status, const std::string& reason) {
  Response response;
  response.status = status;
  response.body = reason;
  return response;
}

}  // namespace server
