/*
 * Opens the ports, keeps the table of routes and joins the game, the microblog and the store to
 * it. The listeners hand requests to Site::Answer, which turns away foreign ones and then calls
 * the first route that fits, so the order in which routes are added decides between those that
 * overlap. Routes made with Add pass through the shared _faults, those of AddControl go around
 * them. The table is filled in the constructor, before the listeners are started, and isn't
 * changed afterwards; answers read it without a lock.
 */
#include "server/Server.h"

#include <algorithm>
#include <boost/url/encode.hpp>
#include <boost/url/rfc/unreserved_chars.hpp>
#include <filesystem>
#include <sstream>
#include <vector>

#include "server/Certificates.h"
#include "server/Codec.h"
#include "server/DeviceStore.h"
#include "server/Http2Proxy.h"
#include "server/HttpServer.h"
#include "server/Microblog.h"
#include "server/Pages.h"
#include "server/Visitor.h"
#include "server/game/Game.h"

namespace server {

namespace {

// Whether a path from outside stays in the folder that it's looked up in.
bool IsPlainPath(const std::string& path) {
  // An empty part also stands for a slash at the front, so absolute paths fail, and the leading
  // point rules out ".." as well as hidden files: "a/../b" is refused at its second part.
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
  if (path.ends_with(".jpg")) return "image/jpeg";
  return "application/octet-stream";
}

Response SendFile(const std::string& folder, const std::string& path) {
  const std::string file_path = folder + "/" + path;
  std::error_code fault;
  // A folder without a name has no files. With the error code, a path that can't be looked up
  // counts as not found instead of throwing.
  if (folder.empty() || !IsPlainPath(path) || !std::filesystem::is_regular_file(file_path, fault))
    return Failure(404, "not found");
  Response response{.type = PageType(path), .file = std::ifstream(file_path, std::ios::binary)};
  // A file that is there but can't be opened is a fault of the server, not a 404.
  if (!response.file) throw std::runtime_error("can't read " + file_path);
  return response;
}

Response SendPage(const Request& request, const std::string& path, const std::string& state = "") {
  const std::string language = LanguageOf(request);
  // SendFile checks the path and finds the type; the file is then read whole, since its marks must
  // be filled before it goes out.
  Response response = SendFile(SERVER_FOLDER "/pages/" + language, path);
  if (response.status != 200) return response;
  std::ostringstream part;
  part << response.file.rdbuf();
  return Response{.type = response.type, .body = FramePage(part.str(), language, request, state)};
}

Response SendMedia(std::optional<std::string> bytes) {
  if (!bytes) return Failure(404, "not found");
  // The type is taken from the bytes before they are moved away: members are initialized in the
  // order in which they're written.
  return Response{.type = MediaType(*bytes), .body = std::move(*bytes)};
}

// Who tries passwords must not keep the others waiting.
bool HashesPassword(const Request& request) {
  // Whole paths are compared, so another endpoint that hashes passwords counts only once it's
  // listed here.
  constexpr std::string_view PATHS[] = {"/api/group/login", "/api/inherit/input", "/api/inherit/make"};
  return request.method == "POST" && std::ranges::count(PATHS, request.path) > 0;
}

// What follows the path of a route for all paths below.
std::string Rest(const Request& request, const char* path) {
  // The request's path must begin with the given one: "/media/a/b" under "/media/" leaves "a/b".
  return request.path.substr(std::string_view(path).size());
}

}  // namespace

// All that answers behind its ports.
class Server::Site {
 public:
  explicit Site(const Settings& settings);
  std::string Address() const;

 private:
  friend class Server;
  struct Route {
    std::string method;
    std::string path;  // with a slash at its end it stands for all paths below
    Handler handler;
  };

  void AddTls(const Handler& answer);
  void AddRoutes();
  void AddMicroblog();
  void AddStore();
  void AddControl();
  // With the fault that a test has asked for.
  void Add(const char* method, const char* path, const Handler& handler);
  Response Answer(const Request& request) const;
  std::string AddressFor(const Request& request) const;

  // A copy, declared ahead of the game, the microblog and the store: they are built from it, and
  // Microblog goes on referring to it.
  const Settings _settings;
  Game _game;
  Microblog _microblog;
  DeviceStore _store;
  Faults _faults;
  std::vector<Route> _routes;
  // Stays empty unless a TLS or HTTP/2 port is asked for.
  std::string _authority_file;
  // 0 stands for a port that isn't open; AddressFor goes by that.
  int _port = 0, _tls_port = 0, _http2_port = 0;
  // Declared behind all that the handlers use, so that the listeners are destroyed first.
  std::unique_ptr<HttpServer> _http, _https;
  std::unique_ptr<Http2Proxy> _http2;
};

Server::Server(const Settings& settings) : _site(std::make_unique<Site>(settings)) {}

// Stands here because Site must be complete where it's destroyed.
Server::~Server() = default;

int Server::Port() const {
  return _site->_port;
}
int Server::TlsPort() const {
  return _site->_tls_port;
}
int Server::Http2Port() const {
  return _site->_http2_port;
}
std::string Server::Address() const {
  return _site->Address();
}
const std::string& Server::AuthorityFile() const {
  return _site->_authority_file;
}
// The faults belong to the Site, so the reference holds no longer than the server.
Faults& Server::GetFaults() {
  return _site->_faults;
}

Server::Site::Site(const Settings& settings)
    : _settings(settings), _game(_settings), _microblog(_settings), _store(_settings) {
  _game.receipt_key = _store.ReceiptKey();
  AddRoutes();
  // Both conditions must hold for these routes to exist at all; each of them checks the sender as
  // well.
  if (_settings.debug != 0 && IsThisMachine(_settings.host)) AddControl();
  const Handler answer = [this](const Request& request) { return Answer(request); };
  _http = std::make_unique<HttpServer>(_settings.host, _settings.port, answer);
  // Must be known before AddTls, which hands it to the HTTP/2 proxy.
  _port = _http->Port();
  // A negative port means none; 0 still counts as asked for.
  if (_settings.tls_port >= 0 || _settings.http2_port >= 0) AddTls(answer);
  // Once all is there that answers need: after a restart, clients ask at once.
  _http->Start(HashesPassword);
  if (_https) _https->Start(HashesPassword);
}

void Server::Site::AddTls(const Handler& answer) {
  if (_settings.data.empty()) throw std::runtime_error("TLS needs a data folder for its certificates");
  const Certificates certificates = MakeCertificates(_settings.data + "/tls", _settings.host);
  _authority_file = certificates.authority_file;
  if (_settings.tls_port >= 0) {
    // The certificates are local to this method, so the pointer is good only until it returns.
    _https = std::make_unique<HttpServer>(_settings.host, _settings.tls_port, answer, &certificates);
    _tls_port = _https->Port();
  }
  if (_settings.http2_port >= 0) {
    // The proxy gets the number of the plain port, so the plain listener has to be made first.
    _http2 = std::make_unique<Http2Proxy>(_settings.host, _settings.http2_port, _port, certificates);
    _http2_port = _http2->Port();
  }
}

std::string Server::Site::Address() const {
  return "http://" + _settings.host + ":" + std::to_string(_port);
}

// One of the server's own, never what the request names: replies hand it on.
std::string Server::Site::AddressFor(const Request& request) const {
  if (!_settings.address.empty()) return _settings.address;
  // HTTP/2 goes before TLS if both are open: with 8443 for HTTP/2 and 8444 for TLS, a secure
  // request is told 8443, whichever of them it came by. A plain request gets the plain address.
  const int port = _http2_port ? _http2_port : _tls_port;
  if (!request.is_secure || port == 0) return Address();
  return "https://" + _settings.host + ":" + std::to_string(port);
}

Response Server::Site::Answer(const Request& request) const {
  if (IsForeign(request, _settings))
    return Failure(403, "this server doesn't go by that name: --address=... gives it one");
  // HEAD finds the routes of GET, while the handler still sees the method that was sent.
  const std::string& method = request.method == "HEAD" ? "GET" : request.method;
  for (const Route& route : _routes) {
    // A path with a slash at its end also fits itself, with nothing below it; Rest then gives "".
    const bool is_below = route.path.ends_with('/') && request.path.starts_with(route.path);
    if (route.method == method && (is_below || request.path == route.path)) return route.handler(request);
  }
  return Failure(404, "not found");
}

void Server::Site::Add(const char* method, const char* path, const Handler& handler) {
  // The handler is copied into the new one, so callers may pass a temporary. The faults are asked
  // at each request, so one that is added later works on routes that already stand.
  _routes.push_back(
      {method, path, [this, handler](const Request& request) { return _faults.Serve(request, handler); }});
}

void Server::Site::AddRoutes() {
  // Before the game's endpoints, among which it stands.
  const char* const contact = "/api/Enquire/contact_input.php";
  Add("GET", contact, [](const Request& request) { return SendPage(request, "contact/form.html"); });
  Add("POST", contact, [this](const Request& request) {
    // A copy, because looking up a missing field with [] adds it as empty text. So a form without
    // "mail" is refused like one that leaves it blank, while "user_id" may be missing.
    std::map<std::string, std::string> form = request.Form();
    const auto fits = [&](const char* field, size_t most) { return LetterCount(form[field]) <= most; };
    const bool is_in_order = !form["mail"].empty() && !form["text"].empty() && fits("user_id", 12) &&
                             fits("mail", 200) && fits("text", 4000);  // as the form has it
    if (!is_in_order) return SendPage(request, "contact/form.html", "refused");
    _game.KeepEnquiry(form["user_id"], form["mail"], form["text"]);
    return SendPage(request, "contact/thanks.html");
  });

  const char* const group_login = "/api/group/login";
  Add("GET", group_login, [](const Request& request) { return SendPage(request, "group/login.html"); });
  Add("POST", group_login, [this](const Request& request) {
    const std::string target = request.Parameter("return");
    std::map<std::string, std::string> form = request.Form();
    // Three outcomes: no value means that the login is paused, an empty code that it's refused,
    // anything else is the code. An address that isn't an app's is refused without asking the
    // game, so no password is tried for it.
    const std::optional<std::string> code =
        IsAppAddress(target) ? _game.LogInToGroup(form["account"], form["password"], VisitorOf(request)) : "";
    if (!code) return SendPage(request, "group/login.html", "paused");
    if (code->empty()) return SendPage(request, "group/login.html", "refused");
    // Encoded since it becomes part of a query: "a&b" would end the value at "a", but goes out as
    // "a%26b".
    const std::string state = boost::urls::encode(request.Parameter("state"), boost::urls::unreserved_chars);
    return Response{.status = 303, .location = target + "?code=" + *code + "&state=" + state};
  });

  AddMicroblog();
  AddStore();
  Add("POST", "/api/", [this](const Request& request) {
    try {
      // Who the visitor is gets worked out only if the game asks. The function refers to this
      // request, so it mustn't be kept beyond the call.
      const Reply reply = _game.Answer(Rest(request, "/api/"), request.body, AddressFor(request),
                                       [&request] { return VisitorOf(request); });
      // Just the two faults below become replies here; any other passes on to whoever called the
      // handler.
      return Response{.body = reply.Pack()};
    } catch (const NoSuchEndpoint& fault) {
      return Failure(404, fault.what());
    } catch (const BadEnvelope& fault) {
      return Failure(400, fault.what());
    }
  });
  Add("POST", "/switch_server/get_url.php", [this](const Request& request) {
    const std::string address = AddressFor(request);
    // These endings must agree with the routes "/data/", "/api/" and "/pages/". As the address
    // comes from AddressFor, an app that asked over TLS is sent on to a secure address.
    const json::object addresses = {{"DataServerUrl", address + "/data"},
                                    {"ApiServerUrl", address + "/api"},
                                    {"HtmlServerUrl", address + "/pages"}};
    return Response{.body = WrapText(json::serialize(addresses), _settings.text_password)};
  });

  // Must stand before "/pages/", which would look for it in a language's folder and put the frame
  // around it.
  Add("GET", "/pages/style.css",
      [](const Request&) { return SendFile(SERVER_FOLDER "/pages", "style.css"); });
  Add("GET", "/pages/", [](const Request& request) { return SendPage(request, Rest(request, "/pages/")); });
  Add("GET", "/data/",
      [this](const Request& request) { return SendFile(_settings.content, Rest(request, "/data/")); });
  // Each post has addresses of its own, whatever its number is.
  Add("GET", "/media/posts/", [](const Request& request) {
    // Only what follows the last slash counts: "/media/posts/17/news_a.jpg" and
    // "/media/posts/news_a.jpg" give the same file.
    return SendFile(SERVER_FOLDER "/posts", request.path.substr(request.path.rfind('/') + 1));
  });
  // A post's picture, its thumbnail and its film differ in the last letter only.
  Add("GET", "/media/sns/album/", [](const Request& request) {
    const std::string path = Rest(request, "/media/sns/album/");
    const size_t slash = path.rfind('/');
    const std::string medium = slash == path.npos ? "" : path.substr(slash + 1);
    // "cat/3" becomes "cat.mp4", "cat/9" "cat_small.jpg" and "cat/1" "cat.jpg". Without a slash,
    // the whole path gets ".jpg".
    const char* ending = medium == "3" ? ".mp4" : medium == "9" ? "_small.jpg" : ".jpg";
    return SendFile(SERVER_FOLDER "/album", path.substr(0, slash) + ending);
  });
  // Takes what the two routes above leave, so it has to come after them.
  Add("GET", "/media/",
      [this](const Request& request) { return SendMedia(_game.LoadMedia(Rest(request, "/media/"))); });
}

void Server::Site::AddMicroblog() {
  using Answer = Response (Microblog::*)(const Request& request, const std::string& address);
  const auto add = [this](const char* path, Answer answer) {
    Add("POST", path, [this, answer](const Request& request) {
      try {
        // The address goes along because an OAuth 1.0a signature covers the URL of the request.
        return (_microblog.*answer)(request, AddressFor(request));
      } catch (const Unaccepted& fault) {
        // Unaccepted isn't a std::exception, so a handler for those wouldn't catch it; it brings
        // its own status.
        return Failure(fault.status, fault.reason);
      }
    });
  };
  add("/twitter/oauth/request_token", &Microblog::RequestToken);
  add("/twitter/oauth/access_token", &Microblog::AccessToken);
  add("/twitter/media/upload", &Microblog::Upload);
  add("/twitter/statuses/update", &Microblog::Update);

  const char* const authorize = "/twitter/oauth/authorize";
  Add("GET", authorize, [](const Request& request) { return SendPage(request, "twitter/authorize.html"); });
  Add("POST", authorize, [this](const Request& request) {
    std::map<std::string, std::string> form = request.Form();
    const bool is_refused = form.contains("refuse");
    // An empty name tells Answer that the app isn't let in. The button to refuse wins over a name
    // that was typed, and a form without a name refuses too.
    const auto way = _microblog.Answer(request.Parameter("oauth_token"), is_refused ? "" : form["account"]);
    if (!way) return SendPage(request, "twitter/authorize.html", "refused");
    // Without a number to type, the browser goes back to the address; otherwise the page shows the
    // number.
    if (way->pin.empty()) return Response{.status = 303, .location = way->address};
    Request filled = request;
    // Put among the parameters of a copy, since that is where FramePage finds the value for a mark
    // named "pin".
    filled.parameters["pin"] = way->pin;
    return SendPage(filled, "twitter/pin.html");
  });
  // Must stand before "/twitter/", which would answer with the timeline.
  Add("GET", "/twitter/media/", [this](const Request& request) {
    return SendMedia(_microblog.LoadMedia(Rest(request, "/twitter/media/")));
  });
  Add("GET", "/twitter/", [this](const Request& request) {
    return Response{.type = PageType(".html"), .body = FrameText(_microblog.Timeline(), LanguageOf(request))};
  });
}

void Server::Site::AddStore() {
  const auto add = [this](const char* path, const std::function<json::object(const json::object&)>& answer) {
    Add("POST", path, [answer](const Request& request) {
      try {
        // A body that isn't JSON, or is JSON but no object, throws here and gets a 400 like any
        // fault of the store.
        const json::object reply = answer(json::parse(request.body).as_object());
        return Response{.type = "application/json", .body = json::serialize(reply)};
      } catch (const std::exception& fault) {
        return Failure(400, fault.what());
      }
    });
  };
  // The products are asked of the game at each request, not once at the start.
  add("/store/open",
      [this](const json::object& request) { return _store.Open(request, _game.ProductsForMoney()); });
  add("/store/buy",
      [this](const json::object& request) { return _store.Buy(request, _game.ProductsForMoney()); });
  add("/store/confirm", [this](const json::object& request) { return _store.Confirm(request); });
}

void Server::Site::AddControl() {
  // Wraps an action that takes the request's text and returns the reply.
  const auto add = [this](const char* method, const char* path,
                          const std::function<json::object(const std::string&)>& action) {
    // Goes into the table directly, not through Add: a fault that a test has set can't hit the
    // request that is to clear it.
    _routes.push_back({method, path, [action](const Request& request) {
                         if (!IsThisMachine(request.sender)) return Failure(403, "only from this machine");
                         try {
                           return Response{.type = "application/json",
                                           .body = json::serialize(action(request.body))};
                         } catch (const std::exception& fault) {
                           return Failure(400, fault.what());
                         }
                       }});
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
    // Text is passed without its quotes, anything else as JSON writes it: "5" and 5 both arrive as
    // 5, true as "true". Settings are applied one by one, so if one throws, those before it stay
    // changed.
    for (const auto& [name, value] : settings)
      _game.SetSetting(name, value.is_string() ? std::string(value.get_string()) : json::serialize(value));
    return json::object();
  };
  add("POST", "/control/faults", add_fault);
  add("DELETE", "/control/faults", clear_faults);
  add("GET", "/control/requests", count_requests);
  add("DELETE", "/control/requests", forget_requests);
  add("POST", "/control/settings", change_settings);
}

}  // namespace server
