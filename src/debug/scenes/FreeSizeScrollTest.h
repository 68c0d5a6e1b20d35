// A list whose rows are as high and wide as they like.
#pragma once

#include "src/ui/CustomScroll.h"

namespace tovrik {

class FreeSizeScrollTest : public Component, public CustomScroll::ICustomScroll {
 public:
  struct TestData {
    int Id = 0;
    int Height = 0;  // in twentieths of a column's width
    int ColNum = 1;
  };
  struct ScrollDataTest : CustomScroll::ScrollData {
    explicit ScrollDataTest(TestData data) : _testData(data) {}
    float GetHeight() const override { return static_cast<float>(_testData.Height) / 20; }
    int GetUseCol() const override { return _testData.ColNum; }
    TestData _testData;
  };

  void OnStart() override;
  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

 private:
  Ref<SceneObject> _listElementObject;
  Ref<CustomScroll> _customScroll;

  ENGINE_DESCRIBE(FreeSizeScrollTest, Component, _listElementObject, _customScroll)
};

}  // namespace tovrik
