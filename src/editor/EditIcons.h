// The icons of the placed figures or props: by them, too, a finger chooses one, or takes it away.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

// On a placed object and on its icon.
class DeployIconData : public Component {
 public:
  int index = -1;

  ENGINE_DESCRIBE(DeployIconData, Component)
};

class EditIcons : EditPart {
 public:
  using EditPart::EditPart;

  static int IndexOf(const Ref<ZRObj>& obj);  // -1 without an icon
  void AddDeployObjIcon(ZRObj& obj);
  void RemoveAllDeployObjIcon();
  void CheckDeployObjIcon();  // after the diorama has changed by itself
  Ref<SceneObject> GetDeployObjIconObj(int index) const;
  void UpdateDispDeployObjIcon(ZRObj& obj);
  void UpdateDeployObjIconSelectionDisplay(int index, bool is_enable);
  void ResetDeployObjIconSelectionDisplay();

  std::function<void(Ref<ZRObj>)> _on_tap;
  std::function<void(Ref<ZRObj>)> _on_delete;

 private:
  Ref<ZRObj> GetDeployedZRObj(int index) const;

  int _deploy_obj_icon_index_cnt = 0;
  std::vector<Ref<SceneObject>> _add_zr_obj_icon_list;
};

}  // namespace tovrik
