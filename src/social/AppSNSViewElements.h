// What a feed consists of: its rows, and how they look.
#pragma once

#include "src/social/AppSNSView.h"

namespace tovrik::AppSNS {

// A post is a square; an entry of a contest has the shape of its template.
struct AppSNSView::SNSScrollData : CustomScroll::ScrollData {
  void SetSizeOf(SceneObject& element) {
    _width = static_cast<int>(element.Rect().Width());
    _height = static_cast<int>(element.Rect().Height());
  }
  float GetHeight() const override { return static_cast<float>(_height) / static_cast<float>(_width); }

  Work _appSNSDataBaseClass;
  bool _isWillRevoke = false;
  int _width = 100;
  int _height = 100;
};

// Binds what cells and rows have in common.
class AppSNSView::ListElement : public CustomScroll::ListElementObject {
 public:
  explicit ListElement(AppSNSView& view) : _view(view) {}
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override;

 protected:
  // `work` is the object that has the picture and all that lies on it.
  void InitWork(Ref<SceneObject> work);

  AppSNSView& _view;
  Ref<SceneObject> _work;
  std::shared_ptr<SNSScrollData> _scrollData;
};

class AppSNSView::AppSNSListElement : public ListElement {
 public:
  using ListElement::ListElement;
  void InitListSceneObject(SceneObject& element) override;
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override;
};

class AppSNSView::ContestResultListElement : public ListElement {
 public:
  using ListElement::ListElement;
  void InitListSceneObject(SceneObject& element) override;
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override;
};

}  // namespace tovrik::AppSNS
