// The sheet with the poses of a figure: those that come with it, and the user's own.
#pragma once

#include "src/browse/DataSelectScroller.h"
#include "src/ui/HalfSheet.h"

namespace tovrik {

class ReleaseItemDialog;
class ReleaseMissingItmeDialog;
class ShopTagButton;
class ZRObj;

class PoseSelectDialog : public HalfSheet {
 public:
  struct Question {
    std::string figure_name;
    Ref<ZRObj> figure;                           // that is there; none for one to be added
    std::function<bool(int cost)> is_cost_fine;  // of the figure in that pose; tells the user when it isn't
    Ref<ReleaseItemDialog> release_item_dialog;
    Ref<ReleaseMissingItmeDialog> release_missing_item_dialog;
  };

  // The unique name of the chosen pose; empty when there is none. The caller closes the sheet then.
  TaskOf<std::string> Choose(Question question);

  void OnDisabled() override;

  Ref<ShopTagButton> _preset_tab;
  Ref<ShopTagButton> _user_tab;
  Ref<PoseSelectScroller> _scroller;

 private:
  Scroller::Rows CreatePresetRows() const;
  void ShowList(bool is_preset);
  void OnRowTap(const DataSelectScrollerData& row);
  void Take(const std::string& pose);

  Question _question;
  std::string _selected_pose;

  ENGINE_DESCRIBE(PoseSelectDialog, HalfSheet, _preset_tab, _user_tab, _scroller)
};

}  // namespace tovrik
