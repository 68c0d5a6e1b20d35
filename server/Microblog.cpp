/*
 * Plays a small Twitter with OAuth 1.0a, on an SQLite database. RequestToken gives an app a
 * "login" token, Answer stores the user's decision and makes a verifier, and AccessToken exchanges
 * the two for an "access" token, which Upload and Update demand. These requests of the app all
 * pass Check, which tests the signature and returns their values together with what is stored for
 * the token. Check changes the database without taking _mutex: its callers hold it.
 */
#include "server/Microblog.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <algorithm>
#include <boost/url/encode.hpp>
#include <boost/url/parse.hpp>
#include <boost/url/rfc/unreserved_chars.hpp>
#include <regex>

#include "server/Codec.h"
#include "server/Pages.h"

namespace server {

namespace {

using Values = std::map<std::string, std::string>;

constexpr size_t MAX_NAME = 40;  // letters, as the login's page has it
constexpr size_t MAX_POST = 4000;

constexpr const char* SCHEMA = R"(
CREATE TABLE IF NOT EXISTS accounts (user_id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL UNIQUE);
CREATE TABLE IF NOT EXISTS tokens (
  token TEXT PRIMARY KEY,
  kind TEXT NOT NULL,                   -- "login" until the app has exchanged it for one of "access"
  secret TEXT NOT NULL,
  callback TEXT NOT NULL DEFAULT '',
  verifier TEXT NOT NULL DEFAULT '',    -- once the user has let the app in
  user_id INTEGER REFERENCES accounts ON DELETE CASCADE);
CREATE TABLE IF NOT EXISTS nonces (nonce TEXT PRIMARY KEY, time INTEGER NOT NULL);
CREATE TABLE IF NOT EXISTS media (media_id TEXT PRIMARY KEY, user_id INTEGER NOT NULL, bytes BLOB NOT NULL);
CREATE TABLE IF NOT EXISTS posts (
  id INTEGER PRIMARY KEY AUTOINCREMENT, user_id INTEGER NOT NULL, text TEXT NOT NULL, media_id TEXT NOT NULL);
)";

std::string DatabasePath(const Settings& settings) {
  // Without a data directory everything is gone when the database is closed.
  return settings.data.empty() ? ":memory:" : settings.data + "/microblog.sqlite";
}

std::string Escape(const std::string& text) {
  // Encodes a space as %20, not as a plus sign. The signature is made over this text, so any other
  // spelling would make it differ.
  return boost::urls::encode(text, boost::urls::unreserved_chars);
}

std::string Form(const Values& values) {
  std::string form;
  // The map yields the names in order, which the signature needs: b="x y" and a="1" become
  // a=1&b=x%20y.
  for (const auto& [name, value] : values)
    form += (form.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
  return form;
}

Response Reply(const Values& values) {
  return {.type = "application/x-www-form-urlencoded", .body = Form(values)};
}

Values ReadForm(const std::string& text) {
  // Put behind a made-up path, the form can be read as the parameters of an address. `target` has
  // to outlive `address`, which only refers to it.
  const std::string target = "/?" + text;
  const auto address = boost::urls::parse_origin_form(target);
  if (!address) throw Unaccepted{400, "damaged form"};
  Values values;
  for (const auto& parameter : address->params())
    if (!parameter.key.empty()) values[parameter.key] = parameter.value;
  return values;
}

// Of the form: OAuth name="value", name="value"
Values ReadHeader(const std::string& header) {
  // The values in the header are percent-encoded like those of a form, so the pairs are joined to
  // one and decoded there. The leading word OAuth has no value and doesn't match.
  static const std::regex PAIR("(\\w+)=\"([^\"]*)\"");
  std::string form;
  for (std::sregex_iterator pair(header.begin(), header.end(), PAIR), end; pair != end; ++pair)
    form += (form.empty() ? "" : "&") + (*pair)[1].str() + "=" + (*pair)[2].str();
  return ReadForm(form);
}

std::string Signature(const std::string& base, const std::string& key) {
  unsigned char sum[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  HMAC(EVP_sha1(), key.data(), static_cast<int>(key.size()),
       reinterpret_cast<const unsigned char*>(base.data()), base.size(), sum, &length);
  return ToBase64({reinterpret_cast<const char*>(sum), length});
}

std::string NewToken() {
  return ToHex(RandomBytes(16));
}

}  // namespace

Microblog::Microblog(const Settings& settings) : _settings(settings), _database(DatabasePath(settings)) {
  _database.RunScript(SCHEMA);
}

// An empty `token_kind` is for an app that has no token yet. `address` is what stands before the
// path in the address that the app has signed. Throws Unaccepted for whatever doesn't fit.
Values Microblog::Check(const Request& request, const std::string& address, const char* token_kind) {
  Values values = ReadHeader(request.Header("authorization"));
  const std::string signature = values["oauth_signature"];
  // A signature can't cover itself, so it is taken out before the text is built.
  values.erase("oauth_signature");
  if (values["oauth_consumer_key"] != _settings.twitter_key) throw Unaccepted{401, "unknown app"};
  json::object token;
  if (*token_kind != '\0') {
    // The kind is part of the search: a "login" token can't post, and an "access" token can't be
    // exchanged again.
    token =
        _database.Find("SELECT secret, callback, verifier, user_id FROM tokens WHERE token = ? AND kind = ?",
                       {values["oauth_token"], token_kind});
    if (token.empty()) throw Unaccepted{401, "unknown token"};
  }
  // Reading a name with [] adds it when it isn't there. The time and the nonce are read from
  // `values` after this copy, so the signed text doesn't change by it.
  Values all = values;
  // Neither insert nor merge replaces a name that is there: the header goes before the parameters,
  // and these before the form. By the rules of OAuth, a multipart body isn't signed.
  all.insert(request.parameters.begin(), request.parameters.end());
  if (request.Header("content-type").starts_with("application/x-www-form-urlencoded"))
    all.merge(ReadForm(request.body));
  const std::string secret = token.empty() ? "" : std::string(token.at("secret").as_string());
  // The values are encoded a second time here: "x y" is x%20y in the form and x%2520y in the
  // signed text. The key keeps its "&" even when there is no token secret.
  const std::string wanted =
      Signature(request.method + "&" + Escape(address + request.path) + "&" + Escape(Form(all)),
                Escape(_settings.twitter_secret) + "&" + Escape(secret));
  // CRYPTO_memcmp takes equally long wherever the first difference is. It reads the same number of
  // bytes from both, so the lengths are compared first.
  if (wanted.size() != signature.size() || CRYPTO_memcmp(wanted.data(), signature.data(), wanted.size()) != 0)
    throw Unaccepted{401, "wrong signature"};

  // A request that somebody has recorded can't be sent again.
  constexpr int64_t LIFETIME = 600;
  const int64_t now = std::time(nullptr);
  const int64_t time = std::atoll(values["oauth_timestamp"].c_str());
  // A nonce is forgotten just when its time alone is enough to refuse it. With time 1000, it is
  // still found at 1600; at 1601 it is deleted, and the age of 601 is too much. This comes after
  // the signature, so that unsigned requests store nothing.
  _database.Run("DELETE FROM nonces WHERE time < ?", {now - LIFETIME});
  if (std::abs(now - time) > LIFETIME ||
      !_database.Find("SELECT nonce FROM nonces WHERE nonce = ?", {values["oauth_nonce"]}).empty())
    throw Unaccepted{401, "too old, or sent twice"};
  _database.Run("INSERT INTO nonces (nonce, time) VALUES (?, ?)", {values["oauth_nonce"], time});
  // Stored values replace those of the same name in the request, so an app can't choose its own
  // user_id or verifier. Numbers become text.
  for (const auto& [name, value] : token)
    all[name] = value.is_string() ? std::string(value.get_string()) : json::serialize(value);
  return all;
}

// ---- Letting an app in ------------------------------------------------------------------------

Response Microblog::RequestToken(const Request& request, const std::string& address) {
  const std::lock_guard lock(_mutex);
  const std::string callback = Check(request, address, "")["oauth_callback"];
  // "oob" means that the app can't be called back: the user carries a pin over to it.
  if (callback != "oob" && !IsAppAddress(callback)) return Failure(403, "no address of an app");
  const std::string token = NewToken(), secret = NewToken();
  _database.Run("INSERT INTO tokens (token, kind, secret, callback) VALUES (?, 'login', ?, ?)",
                {token, secret, callback});
  return Reply(
      {{"oauth_token", token}, {"oauth_token_secret", secret}, {"oauth_callback_confirmed", "true"}});
}

// An empty name means that the user refuses. The result is either an address to go on to or a pin
// to show; there is none when the token is unknown or already answered.
std::optional<Microblog::Way> Microblog::Answer(const std::string& token, const std::string& name) {
  const std::lock_guard lock(_mutex);
  const json::object login = _database.Find(
      "SELECT callback FROM tokens WHERE token = ? AND kind = 'login' AND verifier = ''", {token});
  // A name that is too long leaves the token as it is, so the user can try again.
  if (login.empty() || LetterCount(name) > MAX_NAME) return std::nullopt;
  const std::string callback(login.at("callback").as_string());
  if (name.empty()) {
    _database.Run("DELETE FROM tokens WHERE token = ?", {token});
    return Way{.address = callback == "oob" ? "/twitter/" : callback + "?" + Form({{"oauth_token", token}})};
  }
  // A known name keeps its row, so whoever logs in with it again gets the same user_id.
  _database.Run("INSERT OR IGNORE INTO accounts (name) VALUES (?)", {name});
  // People type the short one.
  constexpr size_t PIN_LENGTH = 7;
  std::string verifier = NewToken();
  if (callback == "oob") {
    verifier = RandomBytes(PIN_LENGTH);
    // A byte of 137 gives the digit 7. Without the unsigned cast, a negative char would give a
    // character below '0'.
    for (char& digit : verifier) digit = static_cast<char>('0' + static_cast<unsigned char>(digit) % 10);
  }
  _database.Run(
      "UPDATE tokens SET verifier = ?, user_id = (SELECT user_id FROM accounts WHERE name = ?) WHERE token = "
      "?",
      {verifier, name, token});
  if (callback == "oob") return Way{.pin = verifier};
  return Way{.address = callback + "?" + Form({{"oauth_token", token}, {"oauth_verifier", verifier}})};
}

Response Microblog::AccessToken(const Request& request, const std::string& address) {
  const std::lock_guard lock(_mutex);
  Values values = Check(request, address, "login");
  // One try: a number of seven digits could be guessed.
  _database.Run("DELETE FROM tokens WHERE token = ?", {values["oauth_token"]});
  // Until the user has answered, the stored verifier is empty and would equal one that the app
  // left out, hence the first test.
  if (values["verifier"].empty() || values["verifier"] != values["oauth_verifier"])
    return Failure(401, "wrong verifier");
  const std::string token = NewToken(), secret = NewToken();
  _database.Run("INSERT INTO tokens (token, kind, secret, user_id) VALUES (?, 'access', ?, ?)",
                {token, secret, values["user_id"]});
  const json::object account =
      _database.Find("SELECT name FROM accounts WHERE user_id = ?", {values["user_id"]});
  return Reply({{"oauth_token", token},
                {"oauth_token_secret", secret},
                {"user_id", values["user_id"]},
                {"screen_name", std::string(account.at("name").as_string())}});
}

// ---- Posts ------------------------------------------------------------------------------------

Response Microblog::Upload(const Request& request, const std::string& address) {
  const std::lock_guard lock(_mutex);
  Values values = Check(request, address, "access");
  // Empty when the body is no multipart form or has no such field.
  const std::string bytes = request.Form()["media"];
  if (bytes.empty()) return Failure(400, "no media");
  const std::string media_id = NewToken();
  _database.Run("INSERT INTO media (media_id, user_id, bytes) VALUES (?, ?, ?)",
                {media_id, values["user_id"], bytes});
  return Reply({{"media_id", media_id}});
}

Response Microblog::Update(const Request& request, const std::string& address) {
  const std::lock_guard lock(_mutex);
  Values values = Check(request, address, "access");
  const std::string media_id = values["media_ids"];
  if (LetterCount(values["status"]) > MAX_POST) return Failure(403, "too long");
  // The owner is part of the search, so media of somebody else count as not found.
  const bool has_media = !_database
                              .Find("SELECT media_id FROM media WHERE media_id = ? AND user_id = ?",
                                    {media_id, values["user_id"]})
                              .empty();
  // Without media there must be text; with media the text may be empty, but the media must exist.
  // So "hi" with an unknown id is refused, too.
  if (media_id.empty() ? values["status"].empty() : !has_media) return Failure(403, "nothing to post");
  _database.Run("INSERT INTO posts (user_id, text, media_id) VALUES (?, ?, ?)",
                {values["user_id"], values["status"], media_id});
  return Reply({{"id", std::to_string(_database.LastId())}});
}

std::string Microblog::Timeline() {
  const std::lock_guard lock(_mutex);
  std::string page = "<h1>Twitter</h1>\n";
  // The second join keeps posts without media, whose head is then null. As a BLOB, substr counts
  // bytes, and eight of them tell the type without loading whole films.
  for (const json::value& post : _database.Run(
           "SELECT name, text, posts.media_id, substr(CAST(bytes AS BLOB), 1, 8) AS head FROM posts JOIN "
           "accounts USING (user_id) "
           "LEFT JOIN media USING (media_id) ORDER BY id DESC LIMIT 50")) {
    // Names and texts come from users: escaped, they can't bring tags into the page.
    const auto text = [&](const char* name) { return EscapedHtml(std::string(post.at(name).as_string())); };
    page += "<section><h2>" + text("name") + "</h2><p>" + text("text") + "</p>";
    if (post.at("head").is_string()) {
      // Whatever isn't recognised as a picture is shown as a video.
      const bool is_picture = MediaType(post.at("head").as_string()).starts_with("image/");
      page += std::string(is_picture ? "<img" : "<video controls") + " width=\"100%\" src=\"/twitter/media/" +
              text("media_id") + (is_picture ? "\">" : "\"></video>");
    }
    page += "</section>\n";
  }
  return page;
}

std::optional<std::string> Microblog::LoadMedia(const std::string& media_id) {
  const std::lock_guard lock(_mutex);
  const json::object media = _database.Find("SELECT bytes FROM media WHERE media_id = ?", {media_id});
  if (media.empty()) return std::nullopt;
  return std::string(media.at("bytes").as_string());
}

}  // namespace server
