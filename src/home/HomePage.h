// Home: the root of all other pages.
#pragma once

#include "src/app/PageBase.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class HomePage : public PageBase {
 public:
  void StartFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

 private:
  void ShowUser();
  void ShowLoginBonus();

  Ref<SceneObject> _window_layer;
  Ref<Image> _icon;
  Ref<RichText> _name;
  Ref<RichText> _level;
  Ref<RichText> _stones;

  ENGINE_DESCRIBE(HomePage, PageBase, _window_layer, _icon, _name, _level, _stones)
};

}  // namespace tovrik
