// The debug menu's page for the social network: it makes users, and has them post, like and follow at random.
#pragma once

#include "src/debug/menu/DebugPageView.h"

namespace engine {
class InputField;
class RawImage;
class TextGraphic;
class Toggle;
class VideoPlayer;
}  // namespace engine

namespace tovrik {

class DebugPage6Panel;

class DebugPage6 : public DebugPageView {
 public:
  std::string GetTitle() const override { return "内部SNS用"; }
  void Initialize() override;

 private:
  void BindPanel(Ref<Toggle> toggle, Ref<DebugPage6Panel> panel);
  void InitDebugAPI();
  void RunJob(const std::string& name);
  void OnDateEnded(const std::string& text);

  Ref<Toggle> _self_tgl;
  Ref<Toggle> _another_tgl;
  Ref<Toggle> _existing_tgl;
  Ref<TextGraphic> _description_text;
  Ref<DebugPage6Panel> _debug_page_6_self;
  Ref<DebugPage6Panel> _debug_page_6_another;
  Ref<DebugPage6Panel> _debug_page_6_existing;
  Ref<InputField> _dateInputField;
  Ref<SceneObject> _jobs;  // a button for each of the server's regular jobs
  Ref<RawImage> _raw_image;
  Ref<VideoPlayer> _video_player;

  std::string _defaultDateTimeString;  // the last that was a date

  ENGINE_DESCRIBE(DebugPage6, DebugPageView, _self_tgl, _another_tgl, _existing_tgl, _description_text,
                  _debug_page_6_self, _debug_page_6_another, _debug_page_6_existing, _dateInputField, _jobs,
                  _raw_image, _video_player)
};

}  // namespace tovrik
