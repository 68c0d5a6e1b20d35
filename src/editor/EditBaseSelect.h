// What the diorama stands on.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class DioramaBaseSelectScroller;
class SeriesTabs;

class EditBaseSelect : EditPart {
 public:
  using EditPart::EditPart;

  void StartDioramaBaseSelect();
  void ClearDioramaBaseSelectScroller();
  void UpdateDioramaBaseSelectIcon(const std::string& bg_name);

 private:
  void ShowDioramaBaseList(const SeriesTabs& tabs);
  // The name comes by value: if the body suspends, the string lives on in the coroutine's frame,
  // where a reference to the caller's string could dangle.
  Task ChangeDioramaBase(std::string package_name);

  Ref<DioramaBaseSelectScroller> _diorama_base_select_scroller;
};

}  // namespace tovrik
