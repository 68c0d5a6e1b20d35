// Pages that would take minutes to lay out: anybody may write some.
#pragma once

#include <string_view>

#include <litehtml/litehtml.h>  // before its other headers, which need it

#include <litehtml/el_td.h>

namespace platform {

// Reading takes ever longer the more parts stand in each other, or in a row.
bool CanBeRead(std::string_view html);
// Whatever is as wide as its content is laid out several times, and so is all that stands in it.
bool CanBeLaidOut(const litehtml::element::ptr& root);

// A cell that spans no more columns than browsers let it.
class TableCell : public litehtml::el_td {
 public:
  using el_td::el_td;
  void set_attr(const char* name, const char* value) override;
};

}  // namespace platform
