// A strip of posts, to be put on any page. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/social/AppSNSResourceManager.h"
#include "src/ui/CustomScroll.h"

namespace tovrik::AppSNS {

class HorizontalAppSNSObject : public Component, public CustomScroll::ICustomScroll {
 public:
  using Post = std::shared_ptr<AppSNSData>;

  class IHorizontalAppSNSObject {
   public:
    virtual ~IHorizontalAppSNSObject() = default;
    virtual void OnClick(const Post& post) = 0;
  };

  // The manager must outlive the strip.
  void Init(Host<IHorizontalAppSNSObject> host, AppSNSResourceManager& media);
  void SetData(std::vector<Post> posts) { _snsDataList = std::move(posts); }
  void Show();
  void UpdateList() { _customScroll->UpdateList(); }  // after pictures have come

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

  Ref<CustomScroll> _customScroll;
  Ref<SceneObject> _listElementObject;  // a button with its picture "image"

 private:
  struct ScrollListData;
  class ListElement;

  Host<IHorizontalAppSNSObject> _interfaceObject;
  AppSNSResourceManager* _appSNSResourceManager = nullptr;
  std::vector<Post> _snsDataList;

  ENGINE_DESCRIBE(HorizontalAppSNSObject, Component, _customScroll, _listElementObject)
};

}  // namespace tovrik::AppSNS
