// What a figure can swap: one of a group is shown.
#pragma once

#include "src/figure/ZRParts.h"

namespace tovrik {

class ZRChangeParts : public ZRPartsBase {
 public:
  // As it is saved.
  struct MODEL {
    std::string group_name;
    std::string name;
    std::string disp_name;
    bool is_active = false;

    // None when the figure hasn't got it.
    Ref<ZRChangeParts> Apply(const ZRObj& figure) const;
    Ref<ZRChangeParts> toZRChangeParts(const ZRObj& figure) const;  // the same, but shows or hides nothing
    bool IsValEqual(const MODEL& other) const { return is_active == other.is_active; }
    BOOST_DESCRIBE_CLASS(MODEL, (), (group_name, name, disp_name, is_active), (), ())
  };

  void SetData_fromModel(const MODEL& model);
  MODEL CreateModel() const { return {_group_name, GetName(), _disp_name, Owner().IsActiveSelf()}; }
  void Apply() { Owner().SetActive(_is_active); }

  std::string _group_name;
  bool _is_active = false;
  std::string _disp_name;

  // ---- No screen calls these ----
  void SetUse();  // in place of the others of its group

  ENGINE_DESCRIBE(ZRChangeParts, ZRPartsBase, _group_name, _is_active, _disp_name)
};

}  // namespace tovrik
