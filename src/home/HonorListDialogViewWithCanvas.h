// Lets the user choose which badge of honour others see.
#pragma once

#include "src/ui/ClosableWindow.h"
#include "src/ui/CustomScroll.h"

namespace tovrik {

// Those that the user has. In front of everything; gone when it has closed.
class HonorListDialogViewWithCanvas : public ClosableWindow, public CustomScroll::ICustomScroll {
 public:
  using SelectCallback = std::function<void(int honor_id)>;

  static HonorListDialogViewWithCanvas& CreateHonorListDialogView(SelectCallback on_select);
  void SetHonorId(int honor_id) { _oldHonorId = honor_id; }  // the one that is marked
  void Show() override;
  void OnHideCallback() override { Owner().Destroy(); }

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

  Ref<SceneObject> _listObject;  // what a badge looks like
  Ref<CustomScroll> _customScroll;

 private:
  struct HonorScrollData;
  struct ListElementOwn;
  void SetupList();
  void OnSelectHonor(int honor_id);

  SelectCallback _onSelectCallback;
  int _oldHonorId = -1;

  ENGINE_DESCRIBE(HonorListDialogViewWithCanvas, ClosableWindow, _listObject, _customScroll)
};

}  // namespace tovrik
