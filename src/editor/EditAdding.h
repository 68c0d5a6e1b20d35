// Adding figures and props to the diorama.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditIcons;
class EditSelection;

class EditAdding : EditPart {
 public:
  EditAdding(EditedWork& work, EditIcons& icons, EditSelection& selection);

  Task tmp_StartAddZRObjSelectCoroutin(ZRPackage::ZR_TYPE type);

  // ---- No screen calls these ----
  // For the selected object, whose place the chosen one takes.
  Task tmp_StartChangeZRObjSelectCoroutin(ZRPackage::ZR_TYPE type);

 private:
  Task SelectZRObj(ZRPackage::ZR_TYPE type, Ref<ZRObj> replaced);
  Task PlaceZRObj(std::string package_name, std::string pose_name, Ref<ZRObj> replaced);
  void MoveToFreePlace(ZRObj& obj);

  EditIcons& _icons;
  EditSelection& _selection;
};

}  // namespace tovrik
