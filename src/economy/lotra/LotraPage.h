// Where the user draws items for stones or tickets.
#pragma once

#include "src/app/PageBase.h"
#include "src/economy/LotraApi.h"

namespace tovrik {

class LotraAnimation3View;
class LotraDialogView;
class LotraResultView;
class LotraShortageDialog;
class LotraTopView;
class SimpleDialog;

// The list, then a draw: the user agrees to its price, it is sent while the page's own overlay covers the
// screen, the presentation plays, and the results are shown.
class LotraPage : public PageBase {
 public:
  struct Params {
    std::optional<int> SELECT_LOTRA_ID;  // to begin with
    BOOST_DESCRIBE_CLASS(Params, (), (SELECT_LOTRA_ID), (), ())
  };
  using LotraData = std::shared_ptr<ApiLotraMgr::LotraDataModel>;

  // What a button wants. The lotra says what it is paid with.
  struct OnLotraData {
    LotraData data;
    int lotraCount = 0;
    int need_num = 0;
    bool is_discount = false;
    bool is_all_lotra = false;  // the whole box
    int now_point = 0;          // that the user has, to tell later how many came in
  };

  void StartFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }
  void DestroyFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

  void OnLotraButton(const OnLotraData& request);
  void OnBoxResetButton(const LotraData& lotra);
  // From the results back to the list.
  void OnLotraResultToTop();
  // The presentation is over.
  void OnLotraAnimationEnd();

  int LotraGaugeAddSeId() const { return _lotra_gauge_add_se_id; }
  int LotraGaugeSubSeId() const { return _lotra_gauge_sub_se_id; }

  Ref<Camera> _main_camera;  // off while the presentation plays, as is the layer
  Ref<SceneObject> _layer;   // with all views; without its camera it would lie over the presentation
  Ref<LotraTopView> _lotra_top_view;
  Ref<LotraAnimation3View> _lotra_animation_view;
  Ref<LotraResultView> _lotra_result_view;
  Ref<LotraDialogView> _lotra_dialog_view;
  Ref<LotraShortageDialog> _lotra_shortage_dialog_view;
  Ref<SimpleDialog> _box_lotra_reset_dialog;
  Ref<SimpleDialog> _simple_dialog;
  // Sounds of the presentation's gauge as it fills and as it drains; below 1: none.
  int _lotra_gauge_add_se_id = 114;
  int _lotra_gauge_sub_se_id = -1;

 private:
  void WaitApi(const Params& params);
  void Startup(const Params& params);
  void SelectLotra(int lotra_id);
  void OpenLotraDialog(const OnLotraData& request);
  void SendDraw(OnLotraData request);
  Task WaitLotraAnimStart(OnLotraData request);
  void ShowPage(bool is_shown);
  void ShowResults();
  Task FadeInLotraAnimationEnd();
  // False when the lotra is no longer there.
  bool UpdateLotraData(int lotra_data_id, const std::vector<ResponseLotraData>& rows);
  // Lotras came or went: then the page is loaded anew.
  bool CheckLotraUpdate();

  MLotraModelMgr _lotra_data_manager;
  int _lotra_fade_index = -1;  // none before the first draw
  bool _is_end_lotra_fade = false;

  ENGINE_DESCRIBE(LotraPage, PageBase, _main_camera, _layer, _lotra_top_view, _lotra_animation_view,
                  _lotra_result_view, _lotra_dialog_view, _lotra_shortage_dialog_view,
                  _box_lotra_reset_dialog, _simple_dialog, _lotra_gauge_add_se_id, _lotra_gauge_sub_se_id)
};

}  // namespace tovrik
