// What the app reports of itself.
#pragma once

#include "src/net/AnalysisLogData.h"
#include "src/net/WebApiMessage.h"

namespace tovrik {

struct WebApi_AnalysisLogSet {
  static constexpr const char* END_POINT = "analysis_log/set";

  struct Request : WebApiRequest<Request> {
    // A list, so that several log entries can go up in one request.
    std::vector<AnalysisLogDataModel> analysis_log_list;
    BOOST_DESCRIBE_CLASS(Request, (), (analysis_log_list), (), ())
  };
};

struct WebApi_ErrorReport {
  // Unlike the other endpoints, this path has capitals; keep its spelling when the paths are
  // tidied or compared.
  static constexpr const char* END_POINT = "App/ErrorReport";

  struct Request : WebApiRequest<Request> {
    std::string vek_error_code;
    std::string error_msg;
    BOOST_DESCRIBE_CLASS(Request, (), (vek_error_code, error_msg), (), ())
  };
};

}  // namespace tovrik
