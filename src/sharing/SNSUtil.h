// Clients of the outside social networks.
#pragma once

#include "src/core/Basics.h"
#include "src/sharing/OAuth.h"

namespace tovrik::SNSUtil {

// The account that the user has linked. Its tokens stand in the user file, and the game server has them too.
class TwitterLib {
 public:
  // The app's own keys, which the first connection brings.
  static void SetAPIKey(std::string key, std::string secret);
  // Links the account of these tokens; nothing changes when one is empty.
  static void Init(std::string access_token, std::string access_token_secret);
  static bool IsAuthed() { return !_keys.token.empty(); }

  // Sends the user to the network's page in the browser. The account is linked afterwards unless the user or
  // the network has refused.
  static Task StartAuthentication();
  static void Logout();

  // A text with one picture or movie, or none with an empty path. False and a log line when it failed.
  static TaskOf<bool> Post(std::string text, std::string file_path);

  static const std::string& GetAccessToken() { return _keys.token; }
  static const std::string& GetAccessTokenSecret() { return _keys.token_secret; }
  static const std::string& GetUserId() { return _userId; }

  // ---- No screen calls these ----
  // As StartAuthentication, with a number that the page shows and the user types in.
  static Task StartPinAuthentication();
  struct TextAnalyzer {
    bool _isValid = false;  // whether the network takes it
    int _weightedLength = 0;
  };
  static TextAnalyzer AnalyzeText(const std::string& text);

 private:
  static TaskOf<OAuth::Keys> BeginSession(std::string callback);
  static Task EndSession(OAuth::Keys session, std::string verifier);

  inline static OAuth::Keys _keys;
  inline static std::string _userId;
  inline static std::string _userName;
};

// Link and unlink the account together with the game server. IsAuthed tells how it went; the user has been
// told why.
Task TwitterAuthenticationCoroutinue();
Task UnauthTwitterCoroutine();

class FacebookLib {
 public:
  static void Initialize();
  // False when nothing was shared.
  static bool ShareImage(const std::string& path, const std::string& hashtag);
  static bool ShareVideo(const std::string& path, const std::string& hashtag);
};

class InstagramLib {
 public:
  static bool IsInstagramInstalled();
  // The text waits in the clipboard: the user pastes it there.
  static bool Post(const std::string& text, bool is_image, const std::string& path);
};

}  // namespace tovrik::SNSUtil
