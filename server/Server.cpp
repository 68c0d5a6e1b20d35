#include "server/Server.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "server/Certificates.h"
#include "server/Codec.h"

namespace server {

namespace {

constexpr size_t MAX_REQUEST_SIZE = 128 << 20;
constexpr size_t THREADS = 32;  // each open connection holds one

void AnswerText(httplib::Response& response, int status, const std::string& text) {
  response.status = status;
  response.set_content(text, "text/plain; charset=utf-8");
}

void AnswerJson(httplib::Response& response, const json::value& value) {
  response.set_content(json::serialize(value), "application/json");
}

// Whether a path from outside stays in the folder that it's looked up in.
bool IsPlainPath(const std::string& path) {
  std::istringstream parts(path);
  for (std::string part; std::getline(parts, part, '/');)
    if (part.empty() || part[0] == '.' || part.find('\\') != std::string::npos ||
        part.find('\0') != std::string::npos)
      return false;
  return !path.empty();
}

const char* PageType(const std::string& path) {
  if (path.ends_with(".html")) return "text/html; charset=utf-8";
  if (path.ends_with(".css")) return "text/css; charset=utf-8";
  return "application/octet-stream";
}

void SendFile(httplib::Response& response, const std::string& folder, const std::string& path) {
  const std::string file_path = folder + "/" + path;
  std::error_code fault;
  if (folder.empty() || !IsPlainPath(path) || !std::filesystem::is_regular_file(file_path, fault))
    return AnswerText(response, 404, "not found");
  std::ifstream file(file_path, std::ios::binary);
  std::stringstream bytes;
  bytes << file.rdbuf();
  response.set_content(bytes.str(), PageType(path));
}

bool IsThisMachine(const std::string& address) {
  return address == "::1" || address.starts_with("127.") || address.starts_with("::ffff:127.");
}

}  // namespace

Server::Server(const Settings& settings) : _settings(settings), _game(_settings) {
  _port = Listen(std::make_unique<httplib::Server>(), _settings.port);
  if (_settings.tls_port < 0) return;
  const Certificates certificates = MakeCertificates(_settings.data + "/tls", _settings.host);
  _tls_port = Listen(
      std::make_unique<httplib::SSLServer>(certificates.server_file.c_str(), certificates.key_file.c_str()),
      _settings.tls_port);
}

Server::~Server() {
  for (const auto& listener : _listeners) listener->stop();
  for (std::thread& thread : _threads) thread.join();
}

int Server::Listen(std::unique_ptr<httplib::Server> listener, int port) {
  httplib::Server& server = *listener;
  server.set_payload_max_length(MAX_REQUEST_SIZE);
  server.set_keep_alive_max_count(1000);
  server.set_tcp_nodelay(true);
  server.new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
  server.set_exception_handler(
      [](const auto& request, httplib::Response& response, std::exception_ptr fault) {
        try {
          std::rethrow_exception(fault);
        } catch (const std::exception& exception) {
          std::fprintf(stderr, "%s failed: %s\n", request.path.c_str(), exception.what());
        } catch (...) {
        }
        AnswerText(response, 500, "the server failed");
      });
  AddRoutes(server);
  if (IsThisMachine(_settings.host)) AddControl(server);

  if (port == 0)
    port = server.bind_to_any_port(_settings.host.c_str());
  else if (!server.bind_to_port(_settings.host.c_str(), port))
    port = -1;
  if (port < 0)
    throw std::runtime_error("can't listen on " + _settings.host + ", port " + std::to_string(port));
  _listeners.push_back(std::move(listener));
  _threads.emplace_back([&server] { server.listen_after_bind(); });
  // Stopping it before it runs would have no effect.
  while (!server.is_running()) std::this_thread::yield();
  return port;
}

std::string Server::Address() const {
  return "http://" + _settings.host + ":" + std::to_string(_port);
}

std::string Server::AuthorityFile() const {
  return _tls_port ? _settings.data + "/tls/" + AUTHORITY_FILE : std::string();
}

// The address that the app itself used leads back here through any proxy.
std::string Server::AddressFor(const httplib::Request& request) const {
  if (!_settings.address.empty()) return _settings.address;
  const bool is_tls =
      request.local_port == _tls_port || request.get_header_value("X-Forwarded-Proto") == "https";
  const std::string host = request.get_header_value("Host");
  return host.empty() ? Address() : (is_tls ? "https://" : "http://") + host;
}

void Server::AddRoutes(httplib::Server& listener) {
  using Request = httplib::Request;
  using Response = httplib::Response;
  const auto with_faults = [this](httplib::Server::Handler handler) {
    return [this, handler = std::move(handler)](const Request& request, Response& response) {
      _faults.Serve(request, response, handler);
    };
  };

  listener.Post("/api/(.+)", with_faults([this](const Request& request, Response& response) {
                  try {
                    const Reply reply = _game.Answer(request.matches[1], request.body, AddressFor(request));
                    response.set_content(reply.Pack(), "text/plain");
                  } catch (const NoSuchEndpoint& fault) {
                    AnswerText(response, 404, fault.what());
                  } catch (const BadEnvelope& fault) {
                    AnswerText(response, 400, fault.what());
                  }
                }));
  listener.Post("/switch_server/get_url.php", with_faults([this](const Request& request, Response& response) {
                  const std::string address = AddressFor(request);
                  const json::object addresses = {{"DataServerUrl", address + "/data"},
                                                  {"ApiServerUrl", address + "/api"},
                                                  {"HtmlServerUrl", address + "/pages"}};
                  response.set_content(WrapText(json::serialize(addresses), _settings.text_password),
                                       "text/plain");
                }));

  const std::string pages = SERVER_FOLDER "/pages";
  listener.Get("/pages/(.+)", with_faults([pages](const Request& request, Response& response) {
                 SendFile(response, pages, request.matches[1]);
               }));
  listener.Get("/api/Enquire/contact_input.php", with_faults([pages](const Request&, Response& response) {
                 SendFile(response, pages, "contact/form.html");
               }));
  listener.Get("/data/(.+)", with_faults([this](const Request& request, Response& response) {
                 SendFile(response, _settings.content, request.matches[1]);
               }));
  listener.Get("/media/(.+)", with_faults([this](const Request& request, Response& response) {
                 const std::optional<std::string> bytes = _game.LoadMedia(request.matches[1]);
                 if (!bytes) return AnswerText(response, 404, "not found");
                 response.set_content(*bytes, MediaType(*bytes));
               }));
}

void Server::AddControl(httplib::Server& listener) {
  using Request = httplib::Request;
  using Response = httplib::Response;
  const auto for_tests = [](httplib::Server::Handler handler) {
    return [handler = std::move(handler)](const Request& request, Response& response) {
      if (!IsThisMachine(request.remote_addr)) return AnswerText(response, 403, "only from this machine");
      try {
        handler(request, response);
      } catch (const std::exception& fault) {
        AnswerText(response, 400, fault.what());
      }
    };
  };
  listener.Post("/control/faults", for_tests([this](const Request& request, Response& response) {
                  _faults.Add(json::parse(request.body).as_object());
                  AnswerJson(response, json::object());
                }));
  listener.Delete("/control/faults", for_tests([this](const Request&, Response& response) {
                    _faults.Clear();
                    AnswerJson(response, json::object());
                  }));
  listener.Get("/control/requests", for_tests([this](const Request&, Response& response) {
                 AnswerJson(response, _faults.Counts());
               }));
  listener.Delete("/control/requests", for_tests([this](const Request&, Response& response) {
                    _faults.Forget();
                    AnswerJson(response, json::object());
                  }));
  listener.Post("/control/settings", for_tests([this](const Request& request, Response& response) {
                  for (const auto& [name, value] : json::parse(request.body).as_object())
                    _game.SetSetting(
                        name, value.is_string() ? std::string(value.get_string()) : json::serialize(value));
                  AnswerJson(response, json::object());
                }));
}

}  // namespace server
