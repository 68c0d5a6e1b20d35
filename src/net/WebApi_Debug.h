// For developers: they change the user and the server's clock.
#pragma once

#include "src/net/IUserModel.h"
#include "src/net/WebApiMessage.h"

namespace tovrik {

// The user is looked up by an id sent as two strings, its kind and its value, so a numeric id has
// to be turned into text first.
struct WebApi_DebugGetUserData {
  static constexpr const char* END_POINT = "debug/get_user_data";

  struct Request : WebApiRequest<Request> {
    std::string id_type_str;
    std::string id_val;
    // BOOST_DESCRIBE_CLASS takes the bases, then the public, protected and private members. The
    // names are repeated by hand: a field that is missing here still compiles, but code that walks
    // the description doesn't see it.
    BOOST_DESCRIBE_CLASS(Request, (), (id_type_str, id_val), (), ())
  };
  struct Response : WebApiResponse<Response> {
    // Null until a reply fills it, so test it before use.
    std::shared_ptr<IUserModel> i_user;
    BOOST_DESCRIBE_CLASS(Response, (), (i_user), (), ())
  };
};

// There is no Response type here, so generic code that names one can't be used with this endpoint.
struct WebApi_DebugSetLevel {
  static constexpr const char* END_POINT = "debug/set_level";

  struct Request : WebApiRequest<Request> {
    int set_level = 0;
    BOOST_DESCRIBE_CLASS(Request, (), (set_level), (), ())
  };
};

struct WebApi_DebugSnsBlockAtRandom {
  static constexpr const char* END_POINT = "debug/app_sns_block";

  // With the defaults, a request asks for no removal and for zero blocks; a caller has to set what
  // it wants.
  struct Request : WebApiRequest<Request> {
    bool is_all_remove = false;
    bool use_existing_user_data = false;
    int block_num = 0;
    int use_existing_user_num = 0;
    BOOST_DESCRIBE_CLASS(Request, (),
                         (is_all_remove, use_existing_user_data, block_num, use_existing_user_num), (), ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_success = false;
    int blocked_num = 0;
    int removed_block_num = 0;
    BOOST_DESCRIBE_CLASS(Response, (), (is_success, blocked_num, removed_block_num), (), ())
  };
};

struct WebApi_DebugSnsFollowAtRandom {
  static constexpr const char* END_POINT = "debug/app_sns_follow";

  struct Request : WebApiRequest<Request> {
    bool is_all_remove = false;
    // The block and like requests have no such flag, so this one can't be treated as the same set
    // of fields under other names.
    bool is_add_follower = false;
    bool use_existing_user_data = false;
    int follow_num = 0;
    int use_existing_user_num = 0;
    BOOST_DESCRIBE_CLASS(Request, (),
                         (is_all_remove, is_add_follower, use_existing_user_data, follow_num,
                          use_existing_user_num),
                         (), ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_success = false;
    int followed_num = 0;
    int removed_follow_num = 0;
    BOOST_DESCRIBE_CLASS(Response, (), (is_success, followed_num, removed_follow_num), (), ())
  };
};

struct WebApi_DebugSnsLikeAtRandom {
  static constexpr const char* END_POINT = "debug/app_sns_like";

  struct Request : WebApiRequest<Request> {
    bool is_all_remove = false;
    bool use_existing_user_data = false;
    int like_num = 0;
    int use_existing_user_num = 0;
    BOOST_DESCRIBE_CLASS(Request, (),
                         (is_all_remove, use_existing_user_data, like_num, use_existing_user_num), (), ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_success = false;
    int liked_num = 0;
    int removed_like_num = 0;
    BOOST_DESCRIBE_CLASS(Response, (), (is_success, liked_num, removed_like_num), (), ())
  };
};

struct WebApi_DebugTimeCtrl {
  static constexpr const char* END_POINT = "debug/time_ctrl";

  struct Request : WebApiRequest<Request> {
    // The values start at 1, so the default `param_type` of 0 is none of them and a caller must
    // choose one. The enum is unscoped: `param_type = Hour` stores 2 without a cast, while the way
    // back from int needs one.
    enum ParamType { TimeFormatStr = 1, Hour = 2, Day = 3, Reset = 99 };
    int param_type = 0;
    // One string serves every kind of change, so a number of hours or days has to be written as
    // text.
    std::string param;
    BOOST_DESCRIBE_CLASS(Request, (), (param_type, param), (), ())
  };
  using Response = WebApiResult;
};

}  // namespace tovrik
