// The user's account: profile, linked services, and its transfer to another device.
#pragma once

#include "src/net/WebApi_UserContent.h"

namespace tovrik {

struct WebApi_UserProfileChange {
  static constexpr const char* END_POINT = "user/profile_change";

  // The flags say what to change, because the values can't: an empty `img_base64` with
  // `is_icon_change` set asks for the default icon, while with the flag off the icon isn't meant
  // to change. Set `is_honor_change` along with `honor_id` in the same way.
  struct Request : WebApiRequest<Request> {
    int honor_id = -1;
    bool is_icon_change = false;
    bool is_honor_change = false;
    std::string img_base64;  // a JPEG; empty for the default icon
    BOOST_DESCRIBE_CLASS(Request, (), (honor_id, is_icon_change, is_honor_change, img_base64), (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_UserBirthdayChange {
  static constexpr const char* END_POINT = "user/birthday_change";

  struct Request : WebApiRequest<Request> {
    // Starts at -1, while the birthday in WebApi_ApiInAppPurchaseStart starts at 0, so one test
    // for an unset value doesn't fit both.
    int birthday = -1;
    BOOST_DESCRIBE_CLASS(Request, (), (birthday), (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_UserTwitterRegister {
  static constexpr const char* END_POINT = "user/twitter_register";

  struct Request : WebApiRequest<Request> {
    std::string twitter_token;
    std::string twitter_token_secret;
    std::string twitter_user_id;
    BOOST_DESCRIBE_CLASS(Request, (), (twitter_token, twitter_token_secret, twitter_user_id), (), ())
  };
  using Response = WebApiResult;
};

struct WebApi_UserTwitterUnauthcs {
  static constexpr const char* END_POINT = "user/twitter_unauth";

  using Request = WebApiEmptyRequest;
  using Response = WebApiResult;
};

// The account that takes over this device.
struct WebApi_InheritResponse {
  int is_limited = 0;
  int user_id = 0;
  std::string unique_str;
  std::string profile_icon_url;
  // Each entry has the type of a gallery/load reply, so a change to that reply changes both ways
  // of taking over an account as well.
  std::vector<WebApi_GalleryLoad::Response> gallery_list;
  BOOST_DESCRIBE_CLASS(WebApi_InheritResponse, (),
                       (is_limited, user_id, unique_str, profile_icon_url, gallery_list), (), ())
};

// Tells the code that the account has. The password isn't part of the reply, so the user has to
// remember it.
struct WebApi_InheritCheck {
  static constexpr const char* END_POINT = "inherit/check";

  using Request = WebApiEmptyRequest;
  struct Response : WebApiResponse<Response> {
    std::string v3_user_id;
    std::string inherit_code;
    BOOST_DESCRIBE_CLASS(Response, (), (v3_user_id, inherit_code), (), ())
  };
};

// The old device's half of a transfer: the user picks a password and gets a code for it. The new
// device then sends both through WebApi_InheritInput.
struct WebApi_InheritMake {
  static constexpr const char* END_POINT = "inherit/make";

  struct Request : WebApiRequest<Request> {
    std::string inherit_password;
    BOOST_DESCRIBE_CLASS(Request, (), (inherit_password), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::string inherit_code;
    BOOST_DESCRIBE_CLASS(Response, (), (inherit_code), (), ())
  };
};

struct WebApi_InheritInput {
  static constexpr const char* END_POINT = "inherit/input";

  struct InheritData {
    std::string code;
    std::string password;
    BOOST_DESCRIBE_CLASS(InheritData, (), (code, password), (), ())
  };
  struct Request : WebApiRequest<Request> {
    // The pair is nested, so the body is {"inherit_data":{"code":"...","password":"..."}} and not
    // two fields at the top.
    InheritData inherit_data;
    BOOST_DESCRIBE_CLASS(Request, (), (inherit_data), (), ())
  };
  // The account's fields come from WebApi_InheritResponse. That base has to stay in the
  // description's list of bases, or code that walks the description no longer reaches `user_id`,
  // `gallery_list` and the others.
  struct Response : WebApi_InheritResponse, WebApiResponse<Response> {
    int is_success = 0;
    // Tells a lockout from a plain failure, so look at it when `is_success` is 0.
    int has_to_wait = 0;  // after too many wrong passwords
    std::string user_name;
    BOOST_DESCRIBE_CLASS(Response, (WebApi_InheritResponse), (is_success, has_to_wait, user_name), (), ())
  };
};

struct WebApi_OridRegister {
  static constexpr const char* END_POINT = "orid/register";

  struct Request : WebApiRequest<Request> {
    std::string auth_code;
    // Linking can thus take two calls: one with 1, to show the user the `v3_user_id` that comes
    // back, and one with 0 once they agree. The default of 0 links without asking.
    int is_question = 0;  // 1: only tells whose code it is, and links nothing yet
    BOOST_DESCRIBE_CLASS(Request, (), (auth_code, is_question), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::string v3_user_id;
    BOOST_DESCRIBE_CLASS(Response, (), (v3_user_id), (), ())
  };
};

struct WebApi_OridRelease {
  static constexpr const char* END_POINT = "orid/release";

  using Request = WebApiEmptyRequest;
  struct Response : WebApiResponse<Response> {
    int code = 0;
    BOOST_DESCRIBE_CLASS(Response, (), (code), (), ())
  };
};

// Takes over an account with an `auth_code` in place of the code and password of
// WebApi_InheritInput.
struct WebApi_OridInherit {
  static constexpr const char* END_POINT = "orid/inherit";

  struct Request : WebApiRequest<Request> {
    std::string auth_code;
    BOOST_DESCRIBE_CLASS(Request, (), (auth_code), (), ())
  };
  struct Response : WebApi_InheritResponse, WebApiResponse<Response> {
    // The member list is empty because all fields come from the base. There is no `is_success`
    // here, so code written for the inherit/input reply can't be reused unchanged.
    BOOST_DESCRIBE_CLASS(Response, (WebApi_InheritResponse), (), (), ())
  };
};

}  // namespace tovrik
