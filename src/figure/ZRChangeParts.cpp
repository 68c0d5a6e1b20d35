/*
 * Carries a saved choice over to a figure: finds the part by name, copies group, display name and
 * active flag into it, and in Apply shows or hides its object to match.
 */
#include "src/figure/ZRChangeParts.h"

#include "engine/core/ComponentType.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

ENGINE_COMPONENT(ZRChangeParts)

Ref<ZRChangeParts> ZRChangeParts::MODEL::Apply(const ZRObj& figure) const {
  const Ref<ZRChangeParts> parts = toZRChangeParts(figure);
  if (parts) parts->Apply();
  return parts;
}

Ref<ZRChangeParts> ZRChangeParts::MODEL::toZRChangeParts(const ZRObj& figure) const {
  const Ref<ZRChangeParts> parts = figure.GetFindZRChangeParts(name);
  if (parts) parts->SetData_fromModel(*this);
  return parts;
}

void ZRChangeParts::SetData_fromModel(const MODEL& model) {
  _group_name = model.group_name;
  _disp_name = model.disp_name;
  _is_active = model.is_active;
}

void ZRChangeParts::SetUse() {
  // A part that belongs to no figure stays as it is.
  if (_zr_obj) _zr_obj->SetUseChangeParts(_group_name, GetName());
}

}  // namespace tovrik
