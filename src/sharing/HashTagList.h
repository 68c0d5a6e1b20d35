// The hashtags of a photo or movie, each with a check box.
#pragma once

#include "src/ui/CustomScroll.h"

namespace tovrik {

// Stands beside a CustomScroll. A row has a "checkBox" and a "Text".
class HashTagList : public Component, public CustomScroll::ICustomScroll {
 public:
  struct HashTagListData : CustomScroll::ScrollData {
    float GetHeight() const override { return _aspect; }

    std::string _hashTag;
    float _aspect = 1;
    bool _isOn = true;
  };

  void SetData(const std::vector<std::string>& hashtags);  // all are on

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

  Ref<SceneObject> _listObject;  // the template of a row

 private:
  ENGINE_DESCRIBE(HashTagList, Component, _listObject)
};

}  // namespace tovrik
