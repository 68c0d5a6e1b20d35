#include "server/Server.h"

#include <sys/socket.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

#include "server/Certificates.h"
#include "server/Codec.h"
#include "server/Connections.h"
#include "server/Pages.h"

namespace server {

namespace {

constexpr size_t MAX_REQUEST_SIZE = 128 << 20;
constexpr size_t THREADS = 32;  // each open connection holds one

void AnswerText(httplib::Response& response, int status, const std::string& text) {
  response.status = status;
  response.set_content(text, "text/plain; charset=utf-8");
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
  response.body.resize(std::filesystem::file_size(file_path));
  std::ifstream(file_path, std::ios::binary)
      .read(response.body.data(), static_cast<std::streamsize>(response.body.size()));
  response.set_header("Content-Type", PageType(path));
}

void SendPage(const httplib::Request& request, httplib::Response& response, const std::string& path,
              bool is_refused = false) {
  const std::string language = LanguageOf(request);
  SendFile(response, SERVER_FOLDER "/pages/" + language, path);
  if (response.status != 404) response.body = FramePage(response.body, language, request, is_refused);
}

bool IsThisMachine(const std::string& address) {
  return address == "::1" || address.starts_with("127.") || address.starts_with("::ffff:127.");
}

}  // namespace

Server::Server(const Settings& settings) : _settings(settings), _game(_settings) {
  _port = Listen(std::make_unique<httplib::Server>(), _settings.port);
  if (_settings.tls_port < 0 && _settings.http2_port < 0) return;
  if (_settings.data.empty()) throw std::runtime_error("TLS needs a data folder for its certificates");
  const Certificates certificates = MakeCertificates(_settings.data + "/tls", _settings.host);
  _authority_file = certificates.authority_file;
  if (_settings.tls_port >= 0)
    _tls_port = Listen(
        std::make_unique<httplib::SSLServer>(certificates.server_file.c_str(), certificates.key_file.c_str()),
        _settings.tls_port);
  if (_settings.http2_port >= 0)
    _http2 = std::make_unique<Http2Proxy>(_settings.host, _settings.http2_port, _port, certificates);
}

Server::Listener::Listener(std::unique_ptr<httplib::Server> http_, int port_)
    : http(std::move(http_)), port(port_), thread([this] { http->listen_after_bind(); }) {
  // Stopping it before it runs would have no effect.
  while (!http->is_running()) std::this_thread::yield();
}

Server::Listener::~Listener() {
  http->stop();
  BreakConnections(port);  // else each would be waited for until it has been idle for some seconds
  thread.join();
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

  int socket = -1;
  server.set_socket_options([&socket](int opened) {
    httplib::default_socket_options(opened);
    socket = opened;
  });
  if (port == 0)
    port = server.bind_to_any_port(_settings.host.c_str());
  else if (!server.bind_to_port(_settings.host.c_str(), port))
    port = -1;
  if (port < 0)
    throw std::runtime_error("can't listen on " + _settings.host + ", port " + std::to_string(port));
  // The library lets only five connections wait. When ten come at once, each further one would lose its first
  // packet, and a fifth of a second.
  ::listen(socket, 128);
  _listeners.push_back(std::make_unique<Listener>(std::move(listener), port));
  return port;
}

std::string Server::Address() const {
  return "http://" + _settings.host + ":" + std::to_string(_port);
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
  using Handler = httplib::Server::Handler;
  const auto with_faults = [this](const Handler& handler) {
    return [this, handler](const Request& request, Response& response) {
      _faults.Serve(request, response, handler);
    };
  };
  const auto get = [&](const char* path, const Handler& handler) {
    listener.Get(path, with_faults(handler));
  };
  const auto post = [&](const char* path, const Handler& handler) {
    listener.Post(path, with_faults(handler));
  };

  // Before the game's endpoints, among which it stands.
  const char* const contact = "/api/Enquire/contact_input.php";
  get(contact,
      [](const Request& request, Response& response) { SendPage(request, response, "contact/form.html"); });
  post(contact, [this](const Request& request, Response& response) {
    const std::string mail = request.get_file_value("mail").content;
    const std::string text = request.get_file_value("text").content;
    const bool is_complete = !mail.empty() && !text.empty();
    if (is_complete) _game.KeepEnquiry(request.get_file_value("user_id").content, mail, text);
    SendPage(request, response, is_complete ? "contact/thanks.html" : "contact/form.html", !is_complete);
  });

  const char* const group_login = "/api/group/login";
  get(group_login,
      [](const Request& request, Response& response) { SendPage(request, response, "group/login.html"); });
  post(group_login, [this](const Request& request, Response& response) {
    // Codes go to apps on the user's own machine only.
    const std::string target = request.get_param_value("return");
    const std::string code = std::regex_match(target, std::regex("http://127\\.0\\.0\\.1:\\d+/"))
                                 ? _game.LogInToGroup(request.get_file_value("account").content,
                                                      request.get_file_value("password").content)
                                 : "";
    if (code.empty()) return SendPage(request, response, "group/login.html", true);
    response.set_redirect(target + "?code=" + code + "&state=" + request.get_param_value("state"), 303);
  });

  post("/api/(.+)", [this](const Request& request, Response& response) {
    try {
      const Reply reply = _game.Answer(request.matches[1], request.body, AddressFor(request));
      response.set_content(reply.Pack(), "text/plain");
    } catch (const NoSuchEndpoint& fault) {
      AnswerText(response, 404, fault.what());
    } catch (const BadEnvelope& fault) {
      AnswerText(response, 400, fault.what());
    }
  });
  post("/switch_server/get_url.php", [this](const Request& request, Response& response) {
    const std::string address = AddressFor(request);
    const json::object addresses = {{"DataServerUrl", address + "/data"},
                                    {"ApiServerUrl", address + "/api"},
                                    {"HtmlServerUrl", address + "/pages"}};
    response.set_content(WrapText(json::serialize(addresses), _settings.text_password), "text/plain");
  });

  get("/pages/style.css",
      [](const Request&, Response& response) { SendFile(response, SERVER_FOLDER "/pages", "style.css"); });
  get("/pages/(.+)",
      [](const Request& request, Response& response) { SendPage(request, response, request.matches[1]); });
  get("/data/(.+)", [this](const Request& request, Response& response) {
    SendFile(response, _settings.content, request.matches[1]);
  });
  get("/media/(.+)", [this](const Request& request, Response& response) {
    const std::optional<std::string> bytes = _game.LoadMedia(request.matches[1]);
    if (!bytes) return AnswerText(response, 404, "not found");
    response.set_content(*bytes, MediaType(*bytes));
  });
}

void Server::AddControl(httplib::Server& listener) {
  using Request = httplib::Request;
  // Wraps an action that takes the request's text and returns the reply.
  const auto for_tests = [](const std::function<json::object(const std::string&)>& action) {
    return [action](const Request& request, httplib::Response& response) {
      if (!IsThisMachine(request.remote_addr)) return AnswerText(response, 403, "only from this machine");
      try {
        response.set_content(json::serialize(action(request.body)), "application/json");
      } catch (const std::exception& fault) {
        AnswerText(response, 400, fault.what());
      }
    };
  };
  const auto add_fault = [this](const std::string& text) {
    _faults.Add(json::parse(text).as_object());
    return json::object();
  };
  const auto clear_faults = [this](const std::string&) {
    _faults.Clear();
    return json::object();
  };
  const auto count_requests = [this](const std::string&) { return _faults.Counts(); };
  const auto forget_requests = [this](const std::string&) {
    _faults.Forget();
    return json::object();
  };
  const auto change_settings = [this](const std::string& text) {
    const json::object settings = json::parse(text).as_object();
    for (const auto& [name, value] : settings)
      _game.SetSetting(name, value.is_string() ? std::string(value.get_string()) : json::serialize(value));
    return json::object();
  };
  listener.Post("/control/faults", for_tests(add_fault));
  listener.Delete("/control/faults", for_tests(clear_faults));
  listener.Get("/control/requests", for_tests(count_requests));
  listener.Delete("/control/requests", for_tests(forget_requests));
  listener.Post("/control/settings", for_tests(change_settings));
}

}  // namespace server
