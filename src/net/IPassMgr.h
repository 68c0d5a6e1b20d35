// The user's passes: bought in the shop, each usable once a day until its end.
#pragma once

#include "src/core/util/JapanTime.h"
#include "src/net/NumberTextFormat.h"

#include <map>
#include <memory>

namespace tovrik {

struct IPass {
  enum class PassId { None = 0 };  // the others are numbers of the server

  PassId pass_id{};
  JapanTime last_use_date;
  JapanTime limit_date;

  bool IsValid() const;
  // How long it lasts, in its largest unit; empty once it is over.
  std::string GetLimitText() const;

  // ---- No screen calls these ----
  // Valid, and not used since the app's day began.
  bool IsAvailable() const;

  BOOST_DESCRIBE_CLASS(IPass, (), (pass_id, last_use_date, limit_date), (), ())
};

class IPassMgr {
 public:
  void Update(std::string_view text);
  // None when the user never had it.
  std::shared_ptr<IPass> GetPass(IPass::PassId pass_id) const;

 private:
  std::map<IPass::PassId, std::shared_ptr<IPass>> _dict;
};

}  // namespace tovrik

template <>
struct engine::JsonFormat<tovrik::IPass::PassId> : tovrik::NumberTextFormat<tovrik::IPass::PassId> {};
